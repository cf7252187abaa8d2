import type { KnownRefunds } from "../refunds/knownRefunds";
import { type JSONObject, objectValue } from "../values/json";
import { trim } from "../values/text";

/**
 * Value of a saved note that the customer has received the cash of a refund. Used if this computer has no request ID to
 * save instead.
 */
export const HANDED_BACK = "handed back";

/**
 * Notes about unfinished refunds, exchanges, checkouts and sales orders, shared by all users of this computer. Functions
 * such as `startNote` create the keys.
 */
export type MoneyNotes = ReadonlyMap<string, string>;

export const MoneyNotes = {
  /**
   * Decodes the saved notes about refunds and checkouts. Null if any is unreadable, because ignoring it could refund
   * money twice.
   */
  read(saved: unknown): MoneyNotes | null {
    const notes = Object.entries(objectValue(saved) ?? { unreadable: null });
    const texts = notes.flatMap(([name, value]) =>
      typeof value === "string" && value ? [[name, value] as const] : [],
    );
    return texts.length === notes.length ? new Map(texts) : null;
  },

  written: (notes: MoneyNotes): JSONObject => Object.fromEntries(notes),
};

/** Key of the saved note about a refund request for this invoice. Null if the user's email address is unknown. */
export function startNote(organizationID: string, email: string, invoiceID: string): string | null {
  const person = trim(email).toLowerCase();
  return person ? JSON.stringify([organizationID, person, invoiceID]) : null;
}

/** IDs of the invoices for which this user has sent a refund request whose outcome is unknown. */
export function startedInvoices(notes: MoneyNotes, organizationID: string, email: string): readonly string[] {
  return [...notesOf(notes, [organizationID, trim(email).toLowerCase()]).keys()].map(name => JSON.parse(name)[2]);
}

/**
 * Key of the saved note about a refund request that seems to have failed. The note from `startNote` is kept, because a
 * retry must use the same ID.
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
 * Key of the saved note about an exchange, in which a refund pays for this quote. The note prevents a second payment on
 * this computer.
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

/**
 * Key of the saved note that this user has submitted a quote as a sales order. The note's value is the quote's number.
 */
export function orderNote(organizationID: string, email: string, quoteID: string): string {
  return JSON.stringify([organizationID, "sales order", trim(email).toLowerCase(), quoteID]);
}

/** Numbers of the quotes with a note from `orderNote`, by quote ID. */
export function submittedQuotes(notes: MoneyNotes, organizationID: string, email: string): ReadonlyMap<string, string> {
  const found = notesOf(notes, [organizationID, "sales order", trim(email).toLowerCase()]);
  return new Map(Array.from(found, ([name, number]) => [JSON.parse(name)[3], number]));
}

/** Finds the notes whose keys begin with `words`. Each key is a JSON array. */
function notesOf(notes: MoneyNotes, words: readonly string[]): MoneyNotes {
  const start = `${JSON.stringify(words).slice(0, -1)},`;
  return new Map([...notes].filter(([name]) => name.startsWith(start)));
}

/** Key of the saved note about refunded cash that the user is handing to the customer. */
export function cashNote(organizationID: string, refundID: string, paymentID: string): string {
  return JSON.stringify([organizationID, "confirm", refundID, paymentID]);
}

/** IDs of the refunds with a note about cash that is being handed back. */
export function notedRefunds(notes: MoneyNotes, organizationID: string): ReadonlySet<string> {
  return new Set([...notesOf(notes, [organizationID, "confirm"]).keys()].map(name => JSON.parse(name)[2]));
}

/** Keys of saved notes that are no longer needed, because the refund exists or the customer has received its cash. */
export function answeredNotes(notes: MoneyNotes, known: KnownRefunds, organizationID: string): readonly string[] {
  const refunds = [...known.byID.values()];
  const cash = refunds.flatMap(({ id, tenders }) =>
    tenders.flatMap(({ confirmed, paymentID }) => (confirmed ? cashNote(organizationID, id, paymentID) : [])),
  );
  const starts = Array.from(notes, ([name, value]) => (known.byID.has(value) ? name : ""));
  return [...cash, ...starts].filter(name => notes.has(name));
}
