import type { KnownRefunds } from "../refunds/knownRefunds";
import { type JSONObject, objectValue } from "../values/json";
import { trim } from "../values/text";

/** Value of a cash note without an operation key. Says only that the cash was handed back. */
export const HANDED_BACK = "handed back";

/**
 * Notes about requests that move money and whose outcome is unknown: refunds, exchanges, checkouts and cash being
 * handed back. Kept on this computer for all its users. The names come from `startNote`, `exchangeNote`, `checkoutNote`
 * and `cashNote`.
 */
export type MoneyNotes = ReadonlyMap<string, string>;

export const MoneyNotes = {
  /** Null if any note is unreadable: ignoring a note could refund money twice. */
  read(saved: unknown): MoneyNotes | null {
    const notes = Object.entries(objectValue(saved) ?? { unreadable: null });
    const texts = notes.flatMap(([name, value]) =>
      typeof value === "string" && value ? [[name, value] as const] : [],
    );
    return texts.length === notes.length ? new Map(texts) : null;
  },

  written: (notes: MoneyNotes): JSONObject => Object.fromEntries(notes),
};

/**
 * Name of the note about a refund request whose outcome is unknown. Only the user who sent the request may use it. Null
 * without an email address.
 */
export function startNote(organizationID: string, email: string, invoiceID: string): string | null {
  const person = trim(email).toLowerCase();
  return person ? JSON.stringify([organizationID, person, invoiceID]) : null;
}

/** IDs of the invoices for which this user has sent a refund request whose outcome is unknown. */
export function startedInvoices(notes: MoneyNotes, organizationID: string, email: string): readonly string[] {
  return [...notesOf(notes, [organizationID, trim(email).toLowerCase()]).keys()].map(name => JSON.parse(name)[2]);
}

/**
 * Name of the note that a refund request has made no refund, even after a long time. The note about the request itself
 * stays, so that the next try uses the same ID.
 */
export function unmadeNote(organizationID: string, requestID: string): string {
  return JSON.stringify([organizationID, "unmade", requestID]);
}

/** Exchange whose outcome is unknown. It may still sell its quote. */
export interface ExchangeDoubt {
  readonly requestID: string;
  /** Number of the invoice whose items are exchanged. */
  readonly number: string;
  readonly sentAt: number;
}

/**
 * Name of the note about a started exchange. It applies to all users of this computer, because nothing else may sell
 * the quote meanwhile.
 */
export function exchangeNote(organizationID: string, quoteID: string, number: string, now: number): string {
  return JSON.stringify([organizationID, "exchange", quoteID, number, now]);
}

export function exchangesInDoubt(notes: MoneyNotes, organizationID: string, quoteID: string): readonly ExchangeDoubt[] {
  return Array.from(notesOf(notes, [organizationID, "exchange", quoteID]), ([name, requestID]) => {
    const [, , , number, sentAt] = JSON.parse(name);
    return { requestID, number, sentAt };
  });
}

/** Name of the note about a started checkout. It applies to all users of this computer. Its value is the operation key. */
export function checkoutNote(organizationID: string, quoteID: string, operationKey: string): string {
  return JSON.stringify([organizationID, "checkout", quoteID, operationKey]);
}

export function checkoutNotes(notes: MoneyNotes, organizationID: string, quoteID: string): MoneyNotes {
  return notesOf(notes, [organizationID, "checkout", quoteID]);
}

/** Notes whose names begin with these words. */
function notesOf(notes: MoneyNotes, words: readonly string[]): MoneyNotes {
  const start = `${JSON.stringify(words).slice(0, -1)},`;
  return new Map([...notes].filter(([name]) => name.startsWith(start)));
}

/** Name of the note about the cash of one refunded payment. It applies to all users of this computer. */
export function cashNote(organizationID: string, refundID: string, paymentID: string): string {
  return JSON.stringify([organizationID, "confirm", refundID, paymentID]);
}

/** IDs of the refunds that have a note about cash. */
export function notedRefunds(notes: MoneyNotes, organizationID: string): ReadonlySet<string> {
  return new Set([...notesOf(notes, [organizationID, "confirm"]).keys()].map(name => JSON.parse(name)[2]));
}

/** Names of the notes that are no longer needed: the refund exists, or the customer has certainly received the cash. */
export function answeredNotes(notes: MoneyNotes, known: KnownRefunds, organizationID: string): readonly string[] {
  const refunds = [...known.byID.values()];
  const cash = refunds.flatMap(({ id, tenders }) =>
    tenders.flatMap(({ confirmed, paymentID }) => (confirmed ? cashNote(organizationID, id, paymentID) : [])),
  );
  const starts = Array.from(notes, ([name, value]) => (known.byID.has(value) ? name : ""));
  return [...cash, ...starts].filter(name => notes.has(name));
}
