import type { KnownRefunds } from "../refunds/knownRefunds";
import { type JSONObject, objectValue } from "../values/json";
import { trim } from "../values/text";

/** In place of an operation key, for cash of which the service doesn't share who hands it back. */
export const HANDED_BACK = "handed back";

/**
 * What this computer must not forget, whoever uses it next, until the service has answered: the request ID of a refund's Start,
 * and once more for the quote that an exchange sells, the operation key of a quote's Checkout, and the cash that somebody hands
 * back or has handed back. By the names that `startNote`, `exchangeNote`, `checkoutNote` and `cashNote` give.
 */
export type MoneyNotes = ReadonlyMap<string, string>;

export const MoneyNotes = {
  /** Null when any of it can't be read: a note that is lost could let money go out twice. */
  read(saved: unknown): MoneyNotes | null {
    const notes = Object.entries(objectValue(saved) ?? { unreadable: null });
    const texts = notes.flatMap(([name, value]) =>
      typeof value === "string" && value ? [[name, value] as const] : [],
    );
    return texts.length === notes.length ? new Map(texts) : null;
  },

  written: (notes: MoneyNotes): JSONObject => Object.fromEntries(notes),
};

/** Of a Start whose outcome isn't known. It is only for the person who sent it. Null without one. */
export function startNote(organizationID: string, email: string, invoiceID: string): string | null {
  const person = trim(email).toLowerCase();
  return person ? JSON.stringify([organizationID, person, invoiceID]) : null;
}

/** The invoices for which this person has such notes. */
export function startedInvoices(notes: MoneyNotes, organizationID: string, email: string): readonly string[] {
  return [...notesOf(notes, [organizationID, trim(email).toLowerCase()]).keys()].map(name => JSON.parse(name)[2]);
}

/** Long after a Start of this ID had left, there was no refund. Its own note stays, so that the next Start has the same ID. */
export function unmadeNote(organizationID: string, requestID: string): string {
  return JSON.stringify([organizationID, "unmade", requestID]);
}

/** An exchange was started, and nobody knows what became of that. It may still sell its quote. */
export interface ExchangeDoubt {
  readonly requestID: string;
  /** The invoice's. */
  readonly number: string;
  readonly sentAt: number;
}

/** Of an exchange that is started now. It is for everybody, since nothing else may sell the quote meanwhile. */
export function exchangeNote(organizationID: string, quoteID: string, number: string, now: number): string {
  return JSON.stringify([organizationID, "exchange", quoteID, number, now]);
}

export function exchangesInDoubt(notes: MoneyNotes, organizationID: string, quoteID: string): readonly ExchangeDoubt[] {
  return Array.from(notesOf(notes, [organizationID, "exchange", quoteID]), ([name, requestID]) => {
    const [, , , number, sentAt] = JSON.parse(name);
    return { requestID, number, sentAt };
  });
}

/** Of a quote's Checkout. Its value is the operation key. It is for everybody, too. */
export function checkoutNote(organizationID: string, quoteID: string, operationKey: string): string {
  return JSON.stringify([organizationID, "checkout", quoteID, operationKey]);
}

export function checkoutNotes(notes: MoneyNotes, organizationID: string, quoteID: string): MoneyNotes {
  return notesOf(notes, [organizationID, "checkout", quoteID]);
}

/** Those whose names go on after these words. */
function notesOf(notes: MoneyNotes, words: readonly string[]): MoneyNotes {
  const start = `${JSON.stringify(words).slice(0, -1)},`;
  return new Map([...notes].filter(([name]) => name.startsWith(start)));
}

/** Of one payment's cash. It is for everybody. */
export function cashNote(organizationID: string, refundID: string, paymentID: string): string {
  return JSON.stringify([organizationID, "confirm", refundID, paymentID]);
}

/** The refunds of whose cash something is noted. */
export function notedRefunds(notes: MoneyNotes, organizationID: string): ReadonlySet<string> {
  return new Set([...notesOf(notes, [organizationID, "confirm"]).keys()].map(name => JSON.parse(name)[2]));
}

/** The names of the notes that have done their work: the refund is there, or the customer has the cash for certain. */
export function answeredNotes(notes: MoneyNotes, known: KnownRefunds, organizationID: string): readonly string[] {
  const refunds = [...known.byID.values()];
  const cash = refunds.flatMap(({ id, tenders }) =>
    tenders.flatMap(({ confirmed, paymentID }) => (confirmed ? cashNote(organizationID, id, paymentID) : [])),
  );
  const starts = Array.from(notes, ([name, value]) => (known.byID.has(value) ? name : ""));
  return [...cash, ...starts].filter(name => notes.has(name));
}
