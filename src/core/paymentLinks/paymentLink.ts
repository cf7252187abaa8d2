import { madeDocument, type ZohoWork } from "../documents/zohoWork";
import { type CombinedLink, combinedLink } from "../quotePackage/combinedLink";
import { atLeastZero, lesser } from "../quotePackage/deductible";
import { Decimal } from "../values/decimal";
import { TessanError } from "../values/errors";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../values/json";
import { fieldText } from "../zoho/fields";
import { squarePage } from "./squarePage";

const STATUS_LABELS = {
  creating: "Being made",
  open: "Waiting for payment",
  paid: "Paid",
  recorded: "Recorded in Zoho",
  cancelled: "Cancelled",
  unknown: "Status unknown",
};

/** State of a payment link. "paid" means that Square has received the whole amount, but it isn't in Books yet. */
type LinkState = keyof typeof STATUS_LABELS;

/** Link to a Square page where the customer pays for a quote. A link for several quotes is listed with each of them. */
export interface PaymentLink {
  readonly id: string;
  readonly organizationID: string;
  /** ID of the quote, which Books calls an estimate. */
  readonly estimateID: string;
  readonly estimateNumber: string;
  readonly customerID: string;
  /** Amount requested for this quote. */
  readonly amount: Decimal;
  /** Total of the quote when the link was made. Zero if unknown. */
  readonly quoteTotal: Decimal;
  readonly currency: string;
  readonly state: LinkState;
  /** Address of the customer's payment page. Null if there is none or it isn't on Square's website. */
  readonly url: string | null;
  /** Number of the invoice in Square, not in Books. */
  readonly invoiceNumber: string;
  /** ID of the link's retainer invoice in Books. */
  readonly retainerID: string;
  readonly retainerNumber: string;
  /** Payments that the service has recorded in Books. */
  readonly payments: readonly LinkPayment[];
  readonly notInBooks: readonly UnrecordedPayment[];
  readonly collected: Decimal;
  readonly refunded: Decimal;
  /** `waiting`: what the link is waiting for. `problem`: what went wrong. Both are texts from the service. */
  readonly waiting: string | null;
  readonly problem: string | null;
  /** True if the service can ask Square about the link now. */
  readonly checkable: boolean;
  readonly canCancel: boolean;
  readonly closedByHand: { readonly name: string; readonly note: string } | null;
  /** Details of a link for several quotes. Null for a single quote. */
  readonly combined: CombinedLink | null;
}

interface LinkPayment {
  readonly amount: Decimal;
  /** Fee that Square has charged. */
  readonly fee: Decimal;
  readonly date: string;
  /** True if the payment was later deleted in Books. */
  readonly removedInBooks: boolean;
}

interface UnrecordedPayment {
  readonly amount: Decimal;
  /** Why the payment isn't in Books, in the service's words. May be empty. */
  readonly why: string;
}

export const PaymentLink = {
  displayNumber: ({ invoiceNumber, retainerNumber }: PaymentLink): string =>
    invoiceNumber || retainerNumber || "Payment link",

  statusLabel({ state, collected, closedByHand }: PaymentLink): string {
    if (closedByHand) return "Closed by hand";
    return state === "open" && collected.gt(Decimal.zero) ? "Partly paid" : STATUS_LABELS[state];
  },

  /** Message about the link's status: "RET-00012: Cancelled" */
  news: (link: PaymentLink): string => `${PaymentLink.displayNumber(link)}: ${PaymentLink.statusLabel(link)}`,

  /**
   * Amount that the customer can still pay by the link. A link in an unknown state counts as open if it can be
   * cancelled.
   */
  unpaid({ state, canCancel, amount, collected, combined }: PaymentLink): Decimal {
    const isOpen = state === "creating" || state === "open" || (state === "unknown" && canCancel);
    // A partial payment isn't assigned to any of several quotes.
    return isOpen ? lesser(amount, atLeastZero((combined?.amount ?? amount).minus(collected))) : Decimal.zero;
  },

  isPayable: (link: PaymentLink): boolean => PaymentLink.unpaid(link).gt(Decimal.zero),

  /** True if the customer has paid part of the amount and the link can no longer be cancelled. */
  isBegun: ({ canCancel, collected }: PaymentLink): boolean => !canCancel && collected.gt(Decimal.zero),

  isPaid: ({ state }: PaymentLink): boolean => state === "paid" || state === "recorded",

  /** True if the customer has paid more since `before`, an older version of the link. */
  hasMorePaid: (link: PaymentLink, before: PaymentLink): boolean =>
    !PaymentLink.isPaid(before) && (PaymentLink.isPaid(link) || link.collected.gt(before.collected)),

  /** True until the payment is recorded in Books or the link is cancelled. False for an unknown state. */
  isUnfinished: ({ state }: PaymentLink): boolean => state === "creating" || state === "open" || state === "paid",

  /**
   * Lists the documents that the service has created in Books for this link. `since`: when the link reached its state,
   * or null if unknown.
   */
  inZoho({ id, state, retainerID, retainerNumber, payments }: PaymentLink, since: number | null): ZohoWork {
    const paid = payments.map(() => ({ kind: "paymentsReceived", id: null }) as const).slice(0, 1);
    const documents = [...madeDocument("retainerInvoices", retainerNumber, retainerID || null), ...paid];
    return { id, step: `${state} ${payments.length}`, since, documents };
  },

  /** One copy of the link for each of its quotes, with the amount requested for that quote. */
  ofEachQuote(link: PaymentLink): readonly PaymentLink[] {
    const quotes = link.combined?.quotes.map(({ estimateID, number: estimateNumber, charge: amount }) => ({
      ...link,
      estimateID,
      estimateNumber,
      amount,
      quoteTotal: estimateID === link.estimateID ? link.quoteTotal : Decimal.zero,
    }));
    return quotes ?? [link];
  },
};

/**
 * Reads a payment link from a response. Throws if the link can't be read, for example because its quote or amount is
 * missing.
 */
export function paymentLink(row: JSONObject, service: string): PaymentLink {
  const [id, estimateID, amount] = [fieldText(row.id), fieldText(row.estimateId), JSONValue.number(row.amount)];
  if (!id || !estimateID || !amount) {
    throw TessanError.message("The Plandrel returned a payment link Tessan could not read.");
  }
  const closed = objectValue(row.closedByHand);
  return {
    id,
    organizationID: fieldText(row.organizationId),
    estimateID,
    estimateNumber: fieldText(row.estimateNumber),
    customerID: fieldText(row.customerId),
    amount,
    quoteTotal: fieldAmount(row.quoteTotal),
    currency: fieldText(row.currency).toUpperCase(),
    state: linkState(fieldText(row.state)),
    url: squarePage(row.url, service),
    invoiceNumber: fieldText(row.invoiceNumber),
    retainerID: fieldText(row.retainerId),
    retainerNumber: fieldText(row.retainerNumber),
    payments: (objectArray(row.payments) ?? []).map(linkPayment),
    notInBooks: (objectArray(row.notInBooks) ?? []).map(payment => ({
      amount: fieldAmount(payment.amount),
      why: fieldText(payment.why),
    })),
    collected: fieldAmount(row.collected),
    refunded: fieldAmount(row.refunded),
    waiting: fieldText(row.waiting) || null,
    problem: fieldText(row.problem) || null,
    checkable: JSONValue.bool(row.checkable) ?? false,
    canCancel: JSONValue.bool(row.canCancel) ?? false,
    closedByHand: closed && { name: fieldText(closed.name), note: fieldText(closed.note) },
    combined: combinedLink(row.combined, estimateID, amount),
  };
}

/** Amount from a field of a response. Zero if it is missing. */
export function fieldAmount(value: unknown): Decimal {
  return JSONValue.number(value) ?? Decimal.zero;
}

function linkState(text: string): LinkState {
  return Object.hasOwn(STATUS_LABELS, text) ? (text as LinkState) : "unknown";
}

function linkPayment({ amount, fee, date, removedInBooks }: JSONObject): LinkPayment {
  return {
    amount: fieldAmount(amount),
    fee: fieldAmount(fee),
    date: fieldText(date),
    removedInBooks: JSONValue.bool(removedInBooks) ?? false,
  };
}
