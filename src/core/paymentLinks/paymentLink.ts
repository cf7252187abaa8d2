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

/**
 * - `creating`: the service hasn't finished it, and can be asked to.
 * - `open`: the customer can pay it.
 * - `paid`: Square has the whole amount, Books not yet.
 * - `unknown`: a state that the service has learnt since.
 */
type LinkState = keyof typeof STATUS_LABELS;

/**
 * A page of Square's on which a customer pays an amount toward a quote, with the retainer invoice for it in Books. One link
 * can be for several quotes. Then each of them has it as its own.
 */
export interface PaymentLink {
  readonly id: string;
  readonly organizationID: string;
  /** The quote. */
  readonly estimateID: string;
  readonly estimateNumber: string;
  readonly customerID: string;
  /** What it asks of the quote. */
  readonly amount: Decimal;
  /** What the quote came to when the link was made. Zero where nobody knows. */
  readonly quoteTotal: Decimal;
  readonly currency: string;
  readonly state: LinkState;
  /** The customer's page. */
  readonly url: string | null;
  /** Square's. */
  readonly invoiceNumber: string;
  /** The retainer invoice. */
  readonly retainerID: string;
  readonly retainerNumber: string;
  /** Those that the service has recorded in Books. */
  readonly payments: readonly LinkPayment[];
  readonly notInBooks: readonly UnrecordedPayment[];
  readonly collected: Decimal;
  readonly refunded: Decimal;
  /** Sentences of the service: what the link waits for, and what went wrong. */
  readonly waiting: string | null;
  readonly problem: string | null;
  /** The service would ask Square about it now. */
  readonly checkable: boolean;
  readonly canCancel: boolean;
  readonly closedByHand: { readonly name: string; readonly note: string } | null;
  /** The whole of a link for several quotes. */
  readonly combined: CombinedLink | null;
}

interface LinkPayment {
  readonly amount: Decimal;
  /** Square's own. */
  readonly fee: Decimal;
  readonly date: string;
  /** Somebody has taken it out of Books since. */
  readonly removedInBooks: boolean;
}

interface UnrecordedPayment {
  readonly amount: Decimal;
  /** May be empty. */
  readonly why: string;
}

export const PaymentLink = {
  displayNumber: ({ invoiceNumber, retainerNumber }: PaymentLink): string =>
    invoiceNumber || retainerNumber || "Payment link",

  statusLabel({ state, collected, closedByHand }: PaymentLink): string {
    if (closedByHand) return "Closed by hand";
    return state === "open" && collected.gt(Decimal.zero) ? "Partly paid" : STATUS_LABELS[state];
  },

  /** "RET-00012: Cancelled" */
  news: (link: PaymentLink): string => `${PaymentLink.displayNumber(link)}: ${PaymentLink.statusLabel(link)}`,

  /** What the customer can still pay of it, or soon can. Whatever its state means, one that can be cancelled isn't over. */
  unpaid({ state, canCancel, amount, collected, combined }: PaymentLink): Decimal {
    const isOpen = state === "creating" || state === "open" || (state === "unknown" && canCancel);
    // Nobody says which of several quotes a part was for.
    return isOpen ? lesser(amount, atLeastZero((combined?.amount ?? amount).minus(collected))) : Decimal.zero;
  },

  isPayable: (link: PaymentLink): boolean => PaymentLink.unpaid(link).gt(Decimal.zero),

  /** A part of it is paid, and the service doesn't cancel it any more. */
  isBegun: ({ canCancel, collected }: PaymentLink): boolean => !canCancel && collected.gt(Decimal.zero),

  isPaid: ({ state }: PaymentLink): boolean => state === "paid" || state === "recorded",

  /** The customer has paid since the link was as in `before`. That the service records it in Books is no payment. */
  hasMorePaid: (link: PaymentLink, before: PaymentLink): boolean =>
    !PaymentLink.isPaid(before) && (PaymentLink.isPaid(link) || link.collected.gt(before.collected)),

  /** The service still has something to do for it. */
  isUnfinished: ({ state }: PaymentLink): boolean => state === "creating" || state === "open" || state === "paid",

  /** Its retainer invoice, and the payments of that. `since`: when it got where it is, if that is known. */
  inZoho({ id, state, retainerID, retainerNumber, payments }: PaymentLink, since: number | null): ZohoWork {
    const paid = payments.map(() => ({ kind: "paymentsReceived", id: null }) as const).slice(0, 1);
    const documents = [...madeDocument("retainerInvoices", retainerNumber, retainerID || null), ...paid];
    return { id, step: `${state} ${payments.length}`, since, documents };
  },

  /** The link as each of its quotes has it. */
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

/** Throws when it can't be told which quote the link is for, or what it asks. */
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

/** Zero for a missing one. */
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
