import { madeDocument, type ZohoWork } from "../documents/zohoWork";
import type { AddressFields } from "../records/addressFields";
import { calendarDate } from "../values/calendarDate";
import type { Decimal } from "../values/decimal";
import type { SalesOrderCheck } from "./salesOrderCheck";
import type { SalesOrderState } from "./salesOrderState";

/** Check results of a quote, as returned by the service. */
export interface SalesOrderView {
  readonly organizationID: string;
  readonly estimateID: string;
  readonly estimateNumber: string;
  readonly customerName: string;
  readonly state: SalesOrderState;
  readonly checks: readonly SalesOrderCheck[];
  /**
   * Identifies these check results. Sent back with a change, so that the service can refuse it if the user saw outdated
   * results.
   */
  readonly fingerprint: string;
  readonly checkedAt: number | null;
  /** IDs of the warnings that the user has acknowledged. */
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
  /** True if the signed-in user may override errors. */
  readonly canOverride: boolean;
}

/** Values for the sales order that replace the quote's own. */
export interface SalesOrderChoices {
  readonly deliveryMethod: string;
  /** "2026-10-22" */
  readonly shipmentDate: string;
  readonly shippingCharge: Decimal | null;
  readonly taxID: string | null;
}

/** Customer's details in Books, which the user can correct. */
export interface SalesOrderCustomer {
  readonly name: string;
  readonly email: string;
  readonly phone: string;
  readonly billing: AddressFields;
  readonly shipping: AddressFields;
  /** Version of the customer's record, sent back with a change. */
  readonly version: string | null;
}

/** Data of the quote, as it was when the service checked it. */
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

/** Lists what creating a sales order has changed in Zoho: the order and its quote. Empty if there is no order yet. */
export function orderInZoho(view: SalesOrderView): ZohoWork {
  const { estimateID, state, salesOrderID, salesOrderNumber: number, customerName: customer, submittedAt } = view;
  const date = submittedAt === null ? {} : { date: calendarDate(submittedAt) }; // Without a date, the new sales order wouldn't be at the top of the list.
  const order = { kind: "salesOrders", id: salesOrderID, known: { number, customer, ...date } } as const;
  const documents = salesOrderID === null ? [] : [order, ...madeDocument("quotes", null, estimateID)];
  return { id: estimateID, step: state, since: submittedAt, documents };
}
