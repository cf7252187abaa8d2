import { NewCustomerForm } from "../newCustomers/newCustomerForm";
import { sameFolded, trim } from "../values/text";
import type { ChosenCustomer } from "./choices/followingChoices";
import type { QuoteUndoState } from "./quoteUndoState";

/** Whom the quote is for by name. Without an ID they aren't known in Books yet. Null while it is for nobody. */
export function customerOf(quote: QuoteUndoState): { readonly id: string; readonly name: string } | null {
  const { draft, newCustomer, sheet, preservesImportedChoices } = quote;
  if (draft.customer) return draft.customer;
  const named = preservesImportedChoices ? sheet.prospectName : "";
  const name = trim(newCustomer ? NewCustomerForm.displayName(newCustomer.form) : named);
  return name === "" ? null : { id: "", name };
}

/** It is for whoever was chosen already. Somebody whom an import names may be new. */
export function isFor(quote: QuoteUndoState, chosen: ChosenCustomer): boolean {
  const customer = customerOf(quote);
  if (!customer || !chosen) return false;
  if (chosen === "new") return customer.id === "" && quote.newCustomer === null;
  return customer.id ? customer.id === chosen.id : sameFolded(trim(customer.name), trim(chosen.name));
}
