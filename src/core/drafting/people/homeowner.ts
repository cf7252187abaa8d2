import { namesAgree } from "../../quote/whose";
import { onceForEach } from "../../values/once";
import { fold } from "../../values/text";
import type { DraftContext } from "../draft";

/** Cached, because each typed letter redraws the sheet. */
const namesOf = onceForEach(({ rows }: DraftContext["customers"]) => new Set(rows.map(({ name }) => fold(name))));

/** Whether the name may be a homeowner's, for whom the quote's customer orders: the customer is a company. */
export function isHomeowner(name: string, { quote, customers }: Pick<DraftContext, "quote" | "customers">): boolean {
  const customer = customers.row(quote.draft.customer?.id ?? "");
  if (!name || !customer?.company || namesOf(customers).has(fold(name))) return false;
  return customer.contactName === "" || !namesAgree(customer.name, customer.contactName); // People may have their own name as their company.
}
