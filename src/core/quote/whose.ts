import { OFTEN_LEFT_OUT } from "../customers/customerSearch";
import { NewCustomerForm } from "../newCustomers/newCustomerForm";
import { fold, foldedWords, sameFolded, trim } from "../values/text";
import type { ChosenCustomer } from "./choices/followingChoices";
import type { QuoteUndoState } from "./quoteUndoState";

/** Customer of a quote. The ID is empty while no matching record in Books is known. */
export interface NamedCustomer {
  readonly id: string;
  readonly name: string;
}

/**
 * Customer of the quote, or null. A name typed only for the quote picture counts after the quote was imported or
 * shared, because this person may have received it.
 */
export function customerOf(quote: QuoteUndoState): NamedCustomer | null {
  const { draft, newCustomer, sheet } = quote;
  if (draft.customer) return { id: draft.customer.id, name: draft.customer.name };
  const named = quote.preservesImportedChoices || quote.hasGoneOut ? sheet.prospectName : "";
  const name = trim(newCustomer ? NewCustomerForm.displayName(newCustomer.form) : named);
  return name === "" ? null : { id: "", name };
}

export function isSameNamedCustomer(one: NamedCustomer, other: NamedCustomer): boolean {
  return one.id && other.id ? one.id === other.id : sameFolded(trim(one.name), trim(other.name));
}

/**
 * Whether two names share a word, and so may mean the same person or family: "Dan Smyth" corrects "Dan Smith". False for
 * "Dan Jones", who shares only the first name.
 */
export function maybeSamePerson(one: string, other: string): boolean {
  const [left, right] = [foldedWords(one), foldedWords(other)];
  const shared = left.filter(word => word.length > 1 && right.includes(word));
  const [last = "", otherLast = ""] = [left.at(-1), right.at(-1)];
  return shared.some(word => [last, otherLast].includes(word)) || (shared.length > 0 && last[0] === otherLast[0]);
}

/** Whether two names differ in one letter at most, so that one may be the other misheard: "Carole Reed". */
export function soundAlike(one: string, other: string): boolean {
  const [left, right] = [fold(one), fold(other)];
  const same = [...left].findIndex((letter, place) => letter !== right[place]);
  const [rest, otherRest] = same < 0 ? ["", right.slice(left.length)] : [left.slice(same), right.slice(same)];
  return [rest, rest.slice(1)].includes(otherRest.slice(1)) || rest.slice(1) === otherRest;
}

/**
 * Whether one name has all words of the other: "Mike" and "Mike Sanders" agree, "Mike Jones" and "Mike Sanders" don't.
 * First names may be short: "M. Sanders", "Rob" for "Robert".
 */
export function namesAgree(one: string, other: string): boolean {
  const [left, right] = [nameWords(one), nameWords(other)];
  const [shorter, longer] = left.length < right.length ? [left, right] : [right, left];
  const isShort = (word: string) => longer.slice(0, -1).some(each => each.startsWith(word) || word.startsWith(each));
  const isIn = (word: string, place: number) => longer.includes(word) || (place < shorter.length - 1 && isShort(word));
  return shorter.length > 0 && shorter.every(isIn);
}

/** Words of a name without titles. "The Hendersons" gives "henderson". */
export function nameWords(name: string): readonly string[] {
  const words = foldedWords(name).map(word => word.replace(/s$/, ""));
  return words.filter(word => !OFTEN_LEFT_OUT.has(word) && !["the", "family"].includes(word));
}

/** True if the quote is already for the chosen customer. "new" means a customer who isn't in Books yet. */
export function isFor(quote: QuoteUndoState, chosen: ChosenCustomer): boolean {
  const customer = customerOf(quote);
  if (!customer || !chosen) return false;
  const isImported = quote.preservesImportedChoices && quote.newCustomer === null;
  return chosen === "new" ? isImported && customer.id === "" : isSameNamedCustomer(customer, chosen);
}
