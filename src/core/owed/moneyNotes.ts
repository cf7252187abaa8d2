import type { KnownRefunds } from "../refunds/knownRefunds";
import { type JSONObject, objectValue } from "../values/json";
import { trim } from "../values/text";

/** Value of a note about cash that was handed back, if this computer has no request ID to store there. */
export const HANDED_BACK = "handed back";

/** Notes about unfinished refunds, exchanges and checkouts. Functions such as `startNote` create the keys. */
export type MoneyNotes = ReadonlyMap<string, string>;

export const MoneyNotes = {
  /** Reads the notes from the file. Null if any note is unreadable, because ignoring it could refund money twice. */
  read(saved: unknown): MoneyNotes | null {
    const notes = Object.entries(objectValue(saved) ?? { unreadable: null });
    const texts = notes.flatMap(([name, value]) =>
      typeof value === "string" && value ? [[name, value] as const] : [],
    );
    return texts.length === notes.length ? new Map(texts) : null;
  },

  written: (notes: MoneyNotes): JSONObject => Object.fromEntries(notes),
};

/** Name of the user's note about a refund request whose outcome is unknown. Null without an email address. */
export function startNote(organizationID: string, email: string, invoiceID: string): string | null {
  const person = trim(email).toLowerCase();
  return person ? JSON.stringify([organizationID, person, invoiceID]) : null;
}

/** IDs of the invoices for which this user has sent a refund request whose outcome is unknown. */
export function startedInvoices(notes: MoneyNotes, organizationID: string, email: string): readonly string[] {
  return [...notesOf(notes, [organizationID, trim(email).toLowerCase()]).keys()].map(name => JSON.parse(name)[2]);
}

/**
 * Name of the note that a refund request seems to have failed. The note from `startNote` stays, because a repeat must
 * use the same ID.
 */
export function unmadeNote(organizationID: string, requestID: string): string {
  return JSON.stringify([organizationID, "unmade", requestID]);
}

/** Exchange request whose outcome is unknown. In an exchange, the refund for one invoice pays for a new quote. */
export interface ExchangeDoubt {
  readonly requestID: string;
  /** Number of the invoice whose items are exchanged. */
  readonly number: string;
  readonly sentAt: number;
}

/**
 * Name of the note about an exchange, in which a refund pays for this quote. It keeps other users from charging the
 * customer again.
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

/**
 * Name of the note about a checkout whose outcome is unknown. `operationKey` is the ID of the request that started the
 * checkout.
 */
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

/** Name of the note that the cash of a refund is being handed back to the customer. */
export function cashNote(organizationID: string, refundID: string, paymentID: string): string {
  return JSON.stringify([organizationID, "confirm", refundID, paymentID]);
}

/** IDs of the refunds with a note about cash that is being handed back. */
export function notedRefunds(notes: MoneyNotes, organizationID: string): ReadonlySet<string> {
  return new Set([...notesOf(notes, [organizationID, "confirm"]).keys()].map(name => JSON.parse(name)[2]));
}

/**
 * Names of saved notes that can be deleted, because the outcome is known: the refund exists, or the customer has
 * received the cash.
 */
export function answeredNotes(notes: MoneyNotes, known: KnownRefunds, organizationID: string): readonly string[] {
  const refunds = [...known.byID.values()];
  const cash = refunds.flatMap(({ id, tenders }) =>
    tenders.flatMap(({ confirmed, paymentID }) => (confirmed ? cashNote(organizationID, id, paymentID) : [])),
  );
  const starts = Array.from(notes, ([name, value]) => (known.byID.has(value) ? name : ""));
  return [...cash, ...starts].filter(name => notes.has(name));
}
