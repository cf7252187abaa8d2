import { NewCustomerForm } from "../newCustomers/newCustomerForm";
import { sameFolded, trim } from "../values/text";
import type { ChosenCustomer } from "./choices/followingChoices";
import type { QuoteUndoState } from "./quoteUndoState";

/** Somebody for whom a quote is. Without an ID they aren't known in Books yet. */
export interface Person {
  readonly id: string;
  readonly name: string;
}

/** Null while the quote is for nobody: a name that was typed for a picture is somebody's once that was made. */
export function customerOf(quote: QuoteUndoState): Person | null {
  const { draft, newCustomer, sheet } = quote;
  if (draft.customer) return { id: draft.customer.id, name: draft.customer.name };
  const named = quote.preservesImportedChoices || quote.hasGoneOut ? sheet.prospectName : "";
  const name = trim(newCustomer ? NewCustomerForm.displayName(newCustomer.form) : named);
  return name === "" ? null : { id: "", name };
}

export function isSamePerson(one: Person, other: Person): boolean {
  return one.id && other.id ? one.id === other.id : sameFolded(trim(one.name), trim(other.name));
}

/** It is for whoever was chosen already. Somebody whom an import names may be new. */
export function isFor(quote: QuoteUndoState, chosen: ChosenCustomer): boolean {
  const customer = customerOf(quote);
  if (!customer || !chosen) return false;
  const isImported = quote.preservesImportedChoices && quote.newCustomer === null;
  return chosen === "new" ? isImported && customer.id === "" : isSamePerson(customer, chosen);
}
