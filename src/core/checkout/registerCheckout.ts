import { madeDocument, type ZohoWork } from "../documents/zohoWork";
import { fieldAmount } from "../paymentLinks/paymentLink";
import { PlandrelError } from "../plandrel/plandrelError";
import { serviceTime } from "../shop/serviceTime";
import { isTrue, type ShopRecord, shopRecord } from "../shop/shopRecord";
import type { Decimal } from "../values/decimal";
import { type JSONObject, JSONValue, objectValue } from "../values/json";
import { fieldText } from "../zoho/fields";

const STATE_TITLES = {
  preparing: "Preparing Square invoice",
  awaiting_payment: "Ready on Square Register",
  recording: "Payment received · recording in Zoho",
  completed: "Sale complete",
  review: "Needs review",
  cancelled: "Checkout cancelled",
  unknown: "Unknown",
};
const DEAL_STATES = ["pending", "done", "not_linked", "failed"] as const;
const LONGEST_ID = 64;

/** State of a checkout in the service's words. `unknown`: a state that this version of the app doesn't know. */
export type CheckoutState = keyof typeof STATE_TITLES;
/** Whether the sale's CRM deal has been marked as won. */
type CheckoutDeal = (typeof DEAL_STATES)[number];

/** Payment in person on Square Register. The service puts a quote or invoice there, and records the payment in Zoho. */
export interface RegisterCheckout extends ShopRecord {
  readonly id: string;
  readonly kind: "quote" | "invoice";
  readonly quoteID: string | null;
  readonly invoiceID: string | null;
  readonly total: Decimal;
  readonly tax: Decimal;
  /** Deposits already paid, which the service takes off the total. */
  readonly applied: Decimal;
  /** Amount to collect on Square Register. */
  readonly charge: Decimal;
  readonly state: CheckoutState;
  readonly stateTitle: string;
  /** Square's invoice number, by which staff find the invoice on Register. */
  readonly registerInvoice: string | null;
  readonly payment: RegisterPayment | null;
  readonly salesOrderNumber: string | null;
  readonly invoiceNumber: string | null;
  readonly paid: boolean;
  readonly ordered: boolean;
  readonly invoicePaid: boolean;
  readonly deal: CheckoutDeal | null;
  readonly canCheck: boolean;
  readonly canCancel: boolean;
}

interface RegisterPayment {
  readonly amount: Decimal;
  readonly tender: string;
  readonly receipt: string;
  readonly date: string;
}

export const RegisterCheckout = {
  stateTitle: (state: CheckoutState): string => STATE_TITLES[state],

  /** True until the sale is complete or the checkout is cancelled. An unknown state counts as open. */
  isOpen: ({ state }: RegisterCheckout): boolean => state !== "completed" && state !== "cancelled",

  isPaid: ({ state, paid }: RegisterCheckout): boolean => paid || state === "recording" || state === "completed",

  awaitsPayment: ({ state, paid }: RegisterCheckout): boolean =>
    !paid && (state === "preparing" || state === "awaiting_payment"),

  /** True if the checkout can still be paid, but for another total than `known`. */
  hasOtherTotal: (checkout: RegisterCheckout, known: Decimal | null): boolean =>
    RegisterCheckout.awaitsPayment(checkout) && !checkout.total.isZero() && known?.eq(checkout.total) === false,

  /** Documents that the service has made or changed in Zoho for the sale. None before the customer has paid. */
  inZoho(checkout: RegisterCheckout): ZohoWork {
    const { id, state, quoteID, invoiceID, salesOrderNumber, invoiceNumber, paid, invoicePaid, updatedAt } = checkout;
    const changed = [
      ...madeDocument("quotes", null, quoteID),
      ...madeDocument("salesOrders", salesOrderNumber),
      ...madeDocument("invoices", invoiceNumber, invoiceID),
      ...(invoicePaid ? [{ kind: "paymentsReceived", id: null } as const] : []),
    ];
    return { id, step: state, since: serviceTime(updatedAt), documents: paid ? changed : [] };
  },

  /** ID of the checkout's quote. If it has no quote, the ID of its invoice. If it has neither, its own ID. */
  quoteOf: ({ quoteID, invoiceID, id }: RegisterCheckout): string => quoteID ?? invoiceID ?? id,
};

/** Reads a checkout from a response. Throws if its ID or the amount to collect is missing. */
export function registerCheckout(row: JSONObject): RegisterCheckout {
  const [id, charge] = [fieldText(row.id), JSONValue.number(row.charge)];
  if (!id || id.length > LONGEST_ID || !charge) {
    throw new PlandrelError("unavailable", "The Plandrel returned a checkout Tessan could not read. Try again.");
  }
  const state = stateOf(fieldText(row.state));
  const steps = objectValue(row.steps) ?? {};
  const deal = fieldText(row.deal);
  return {
    ...shopRecord(row),
    id,
    kind: fieldText(row.kind) === "invoice" ? "invoice" : "quote",
    quoteID: fieldText(row.quoteId) || null,
    invoiceID: fieldText(row.invoiceId) || null,
    total: fieldAmount(row.total),
    tax: fieldAmount(row.tax),
    applied: fieldAmount(row.applied),
    charge,
    state,
    stateTitle: fieldText(row.stateTitle) || STATE_TITLES[state],
    registerInvoice: fieldText(row.registerInvoice) || null,
    payment: registerPayment(objectValue(row.payment)),
    salesOrderNumber: fieldText(row.salesOrderNumber) || null,
    invoiceNumber: fieldText(row.invoiceNumber) || null,
    paid: isTrue(steps.paid),
    ordered: isTrue(steps.ordered),
    invoicePaid: isTrue(steps.invoicePaid),
    deal: DEAL_STATES.find(each => each === deal) ?? null,
    canCheck: isTrue(row.canCheck) && state !== "unknown",
    canCancel: isTrue(row.canCancel) && state !== "unknown",
  };
}

function stateOf(text: string): CheckoutState {
  return Object.hasOwn(STATE_TITLES, text) ? (text as CheckoutState) : "unknown";
}

function registerPayment(row: JSONObject | null): RegisterPayment | null {
  return (
    row && {
      amount: fieldAmount(row.amount),
      tender: fieldText(row.tender),
      receipt: fieldText(row.receipt),
      date: fieldText(row.date),
    }
  );
}
