import type { QuoteUndoState } from "../../quote/quoteUndoState";
import { customerOf, namesAgree } from "../../quote/whose";
import { sameFolded } from "../../values/text";
import type { DraftContext } from "../draft";
import { isSameName } from "./sameName";

type Whose = Pick<DraftContext, "quote" | "customers">;

/** Name of the customer in whose account the quote is, or will be. Empty if there is none. */
export function accountOf(quote: QuoteUndoState): string {
  return quote.draft.customer || quote.newCustomer ? (customerOf(quote)?.name ?? "") : "";
}

/** Whether the name is that of the person who orders for the quote's customer, a company. */
export function isContact(name: string, { quote, customers }: Whose): boolean {
  return isSameName(name, customers.row(quote.draft.customer?.id ?? "")?.contactName ?? "");
}

/** Whether the name may be a homeowner's, for whom the quote's customer orders: the customer is a company. */
export function isHomeowner(name: string, { quote, customers }: Whose): boolean {
  const customer = customers.row(quote.draft.customer?.id ?? "");
  // People may have their own name as their company.
  if (!customer?.company || namesAgree(customer.company, customer.contactName)) return false;
  return !isContact(name, { quote, customers }) && !customers.rows.some(each => sameFolded(each.name, name));
}
