import { madeDocument, type ZohoWork } from "../documents/zohoWork";
import type { AddressFields } from "../records/addressFields";
import { calendarDate } from "../values/calendarDate";
import type { Decimal } from "../values/decimal";
import type { SalesOrderCheck } from "./salesOrderCheck";
import type { SalesOrderState } from "./salesOrderState";

/** A paid quote's checks, as the service has them. */
export interface SalesOrderView {
  readonly organizationID: string;
  /** The quote's, in Books. */
  readonly estimateID: string;
  readonly estimateNumber: string;
  readonly customerName: string;
  readonly state: SalesOrderState;
  readonly checks: readonly SalesOrderCheck[];
  /** Goes back with a change, so that nobody changes what they haven't seen. */
  readonly fingerprint: string;
  readonly checkedAt: number | null;
  /** The IDs of the warnings that somebody has taken note of. */
  readonly acknowledged: readonly string[];
  readonly choices: SalesOrderChoices;
  readonly customer: SalesOrderCustomer | null;
  readonly quote: QuoteFacts | null;
  readonly deliveryMethods: readonly string[];
  readonly taxes: readonly SalesOrderTax[];
  /** Null until the sales order is made. */
  readonly salesOrderID: string | null;
  readonly salesOrderNumber: string;
  readonly submittedAt: number | null;
  /** The person who is signed in may pass over errors. */
  readonly canOverride: boolean;
}

/** What the sales order will be made with, in place of what the quote has. */
export interface SalesOrderChoices {
  readonly deliveryMethod: string;
  /** "2026-10-22" */
  readonly shipmentDate: string;
  readonly shippingCharge: Decimal | null;
  readonly taxID: string | null;
}

/** The customer in Books. */
export interface SalesOrderCustomer {
  readonly name: string;
  readonly email: string;
  readonly phone: string;
  readonly billing: AddressFields;
  readonly shipping: AddressFields;
  /** Goes back with a change of them. */
  readonly version: string | null;
}

/** These are only shown. */
interface QuoteFacts {
  readonly total: Decimal;
  readonly currency: string;
  readonly shipping: Decimal | null;
  readonly lines: number | null;
}

export interface SalesOrderTax {
  readonly id: string;
  readonly name: string;
  readonly percentage: Decimal;
}

/** The sales order, and the quote that it was made of. */
export function orderInZoho(view: SalesOrderView): ZohoWork {
  const { estimateID, state, salesOrderID, salesOrderNumber: number, customerName: customer, submittedAt } = view;
  const date = submittedAt === null ? {} : { date: calendarDate(submittedAt) }; // The newest are listed first.
  const order = { kind: "salesOrders", id: salesOrderID, known: { number, customer, ...date } } as const;
  const documents = salesOrderID === null ? [] : [order, ...madeDocument("quotes", null, estimateID)];
  return { id: estimateID, step: state, since: submittedAt, documents };
}
