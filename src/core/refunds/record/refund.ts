import type { DocumentKind } from "../../documents/documentKind";
import { type ChangedDocument, madeDocument, type ZohoWork } from "../../documents/zohoWork";
import { fieldAmount } from "../../paymentLinks/paymentLink";
import { serviceTime } from "../../shop/serviceTime";
import { type ShopRecord, shopRecord } from "../../shop/shopRecord";
import type { Decimal } from "../../values/decimal";
import { isOneOf } from "../../values/equal";
import { type JSONObject, JSONValue, objectArray } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { fieldPayments, fieldTexts, fieldWord, unusable } from "./refundFields";
import { providerName, type RefundProvider, refundProvider } from "./refundProvider";
import { RefundTender, refundTender } from "./refundTender";
import type { RefundUnits } from "./refundUnits";

/** Used when the service gives no title. `provider` is Square's or Shopify's name. */
const STATE_TITLES = {
  refunding: provider => `Refunding in ${provider}`,
  awaiting_handoff: () => "Waiting for staff to hand the money back",
  awaiting_provider: provider => `Waiting for ${provider} to complete the refund`,
  recording: () => "Recording in Zoho Books",
  collecting: () => "Collecting the difference on Register",
  completed: () => "Refund complete",
  review: () => "Needs review",
  closed: () => "Closed",
  unknown: () => "In progress (update Tessan to see this step)",
} satisfies { readonly [state: string]: (provider: string) => string };
export const REFUND_MODES = ["paid_return", "before_pickup", "retainer", "exchange"] as const;
const KINDS = ["refund", "exchange"] as const;
const LONGEST_ID = 64;

/** The service's words. `unknown` is a state that it has learnt since. */
export type RefundState = keyof typeof STATE_TITLES;
/**
 * - `paid_return`: the customer has the goods, or some of them.
 * - `before_pickup`: nothing of it was collected yet.
 * - `retainer`: a deposit is paid back.
 * - `exchange`: what comes back pays for another quote first.
 */
export type RefundMode = (typeof REFUND_MODES)[number];

/** What of an invoice is taken back. The service refunds the payments, and records all of it in Books. */
export interface Refund extends ShopRecord {
  /** That of the request by which it was started. */
  readonly id: string;
  readonly kind: (typeof KINDS)[number] | "unknown";
  readonly mode: RefundMode | "unknown";
  readonly invoiceID: string;
  /** The money that goes back to the customer. */
  readonly amount: Decimal;
  /** What all that is taken back is worth. An exchange keeps some of it, or all. */
  readonly credit: Decimal;
  /** The part of the credit that takes goods off the invoice which nobody has collected. Null when that isn't said. */
  readonly freed: Decimal | null;
  readonly state: RefundState;
  readonly stateTitle: string;
  readonly provider: RefundProvider;
  readonly tenders: readonly RefundTender[];
  readonly lines: readonly RefundLine[];
  readonly salesReturnNumber: string | null;
  readonly creditNoteNumber: string | null;
  /** The new invoice of an exchange. */
  readonly exchangeInvoiceNumber: string | null;
  /** By which an exchange's difference is collected on Register. */
  readonly checkoutID: string | null;
  /** The quote that an exchange sells. */
  readonly exchangeQuoteID: string | null;
  /** What staff have to record in Books by hand. */
  readonly manualBooks: readonly string[];
  /** The payments whose refunds aren't in Books yet. */
  readonly booksPending: readonly string[];
}

/** A line of the invoice. */
export interface RefundLine extends RefundUnits {
  readonly lineItemID: string;
  readonly name: string;
}

/** For each kind of document those that a refund has made or changed, as far as the service says. */
const IN_ZOHO: { readonly [Kind in DocumentKind]: (refund: Refund) => readonly ChangedDocument[] } = {
  quotes: refund => (isSold(refund) ? madeDocument("quotes", null, refund.exchangeQuoteID) : []),
  invoices: ({ invoiceID, exchangeInvoiceNumber }) => [
    ...madeDocument("invoices", null, invoiceID),
    ...madeDocument("invoices", exchangeInvoiceNumber),
  ],
  // An exchange makes one, and what nobody has collected comes off that of the sale. The service names neither.
  salesOrders: refund =>
    isSold(refund) || refund.lines.some(({ uncollected }) => !uncollected.isZero())
      ? [{ kind: "salesOrders", id: null }]
      : [],
  packages: () => [],
  retainerInvoices: ({ mode }) => (mode === "retainer" ? [{ kind: "retainerInvoices", id: null }] : []),
  // With a checkout there is one more, for what an exchange has yet to collect.
  paymentsReceived: ({ tenders, checkoutID }) => [
    ...tenders.flatMap(({ paymentID }) => madeDocument("paymentsReceived", null, paymentID)),
    ...(checkoutID === null ? [] : [{ kind: "paymentsReceived", id: null } as const]),
  ],
  salesReturns: ({ salesReturnNumber }) => madeDocument("salesReturns", salesReturnNumber),
  creditNotes: ({ creditNoteNumber }) => madeDocument("creditNotes", creditNoteNumber),
};

export const Refund = {
  stateTitle: (state: RefundState, provider: RefundProvider): string => STATE_TITLES[state](providerName(provider)),

  /** "Refund of INV-501" */
  title: ({ kind, number }: Pick<Refund, "kind" | "number">): string =>
    `${kind === "exchange" ? "Exchange" : "Refund"} of ${number}`,

  /** Money still moves or is recorded. That may be so in a state that isn't known here, too. */
  isOpen: ({ state }: Pick<Refund, "state">): boolean => state !== "completed" && state !== "closed",

  /** This version knows every word of it. Any other refund is left to the service's own pages. */
  isUnderstood: ({ state, mode, kind, provider, tenders }: Refund): boolean =>
    ![state, mode, kind, provider].includes("unknown") && tenders.every(RefundTender.isUnderstood),

  inZoho(refund: Refund): ZohoWork {
    const { id, state, updatedAt } = refund;
    const documents = Object.values(IN_ZOHO).flatMap(documentsOf => documentsOf(refund));
    return { id, step: state, since: serviceTime(updatedAt), documents };
  },

  /** Of two copies the one that says more. An answer that was long on its way changes nothing. */
  newer(answer: Refund, shown: Refund | undefined): Refund {
    if (!shown) return answer;
    const lead = timeOf(answer.updatedAt) - timeOf(shown.updatedAt);
    return lead < 0 || (lead === 0 && confirmedPayments(answer) < confirmedPayments(shown)) ? shown : answer;
  },

  /** Changes as soon as anything has happened to the refund. */
  mark({ id, state, updatedAt, tenders }: Refund): string {
    const payments = tenders.map(({ paymentID, status, confirmed }) => [paymentID, status, confirmed]);
    return JSON.stringify([id, state, updatedAt, payments]);
  },

  /** The newest of those that are open, or else the newest. */
  latest(refunds: Iterable<Refund>): Refund | null {
    const byAge = [...refunds].toSorted((left, right) => timeOf(right.createdAt) - timeOf(left.createdAt));
    return byAge.find(Refund.isOpen) ?? byAge[0] ?? null;
  },
};

/** Throws when it can't be told which one it is, or which payments go back. */
export function refund(row: JSONObject): Refund {
  const [id, payments, booksPending] = [fieldText(row.id), fieldPayments(row.tenders), fieldTexts(row.booksPending)];
  const tenders = payments?.flatMap(payment => refundTender(payment, booksPending) ?? []);
  if (!id || id.length > LONGEST_ID || !tenders || tenders.length < (payments?.length ?? 0)) {
    throw unusable("The Plandrel returned a refund Tessan could not read. Try again.");
  }
  const [kind, mode, provider] = [fieldText(row.kind), fieldText(row.mode), refundProvider(row.provider)];
  const state = refundState(fieldText(row.state));
  return {
    ...shopRecord(row),
    id,
    kind: isOneOf(KINDS, kind) ? kind : "unknown",
    mode: isOneOf(REFUND_MODES, mode) ? mode : "unknown",
    invoiceID: fieldText(row.invoiceId),
    amount: fieldAmount(row.amount),
    credit: fieldAmount(row.credit),
    freed: JSONValue.number(row.freed),
    state,
    stateTitle: fieldText(row.stateTitle) || Refund.stateTitle(state, provider),
    provider,
    tenders,
    lines: objectArray(row.lines)?.map(refundLine) ?? [],
    salesReturnNumber: fieldText(row.salesReturnNumber) || null,
    creditNoteNumber: fieldText(row.creditNoteNumber) || null,
    exchangeInvoiceNumber: fieldText(row.exchangeInvoiceNumber) || null,
    checkoutID: fieldText(row.checkoutId) || null,
    exchangeQuoteID: fieldText(row.exchangeQuoteId) || null,
    manualBooks: fieldTexts(row.manualBooks),
    booksPending,
  };
}

function refundLine({ lineItemId, name, quantity, uncollected, returned, received }: JSONObject): RefundLine {
  return {
    lineItemID: fieldWord(lineItemId),
    name: fieldWord(name),
    quantity: fieldAmount(quantity),
    uncollected: fieldAmount(uncollected),
    returned: fieldAmount(returned),
    received: fieldAmount(received),
  };
}

/** An exchange has sold its quote. */
function isSold({ exchangeInvoiceNumber }: Refund): boolean {
  return exchangeInvoiceNumber !== null;
}

export function refundState(text: string): RefundState {
  return Object.hasOwn(STATE_TITLES, text) ? (text as RefundState) : "unknown";
}

/** It only ever grows. */
function confirmedPayments({ tenders }: Refund): number {
  return tenders.filter(({ confirmed }) => confirmed).length;
}

/** What is no time comes before all others. */
function timeOf(text: string): number {
  return serviceTime(text) ?? 0;
}
