import { showroom, type ZohoRecords } from "../zoho/zoho";
import { Contacts } from "../zoho/zohoCustomers";
import { Documents, zohoLine } from "../zoho/zohoDocuments";
import { companyContacts, nth } from "./companyContacts";
import { type Outcome, Sale } from "./companySale";

const CONTACTS = 260;
const SALES = 400;
const LONGEST_SALE = 60;
/** Ages of sales that are one customer's, who furnishes a whole home and has paid a deposit. */
const HOME = [6, 11, 13];

/** How sales end, each as often as it stands here. Their count is a prime, so that other cycles don't keep step. */
const OUTCOMES: readonly Outcome[] = [
  "paid",
  "sent",
  "partlyPaid",
  "paid",
  "declined",
  "returned",
  "ordered",
  "paid",
  "unpaid",
  "expired",
  "paid",
  "accepted",
  "paid",
  "draft",
  "partlyPaid",
  "void",
  "paid",
];

/**
 * The showroom's catalog with customers and their documents, the same each time. Unless there are fewer sales, the
 * customers, the quotes, the invoices and the payments take more than one page each. The newest sale has the longest name and the most lines.
 */
export function company(sales = SALES): ZohoRecords {
  const zoho = showroom();
  const items = zoho.items.filter(({ sku }) => !/_[GN]S$/.test(String(sku)));
  const contacts = companyContacts(CONTACTS);
  const customers = contacts.filter(contact => contact.contact_type === "customer");
  zoho.of(Contacts).all = contacts;
  for (let place = 0; place < sales; place += 1) {
    const age = sales - 1 - place;
    const lines = Array.from({ length: age === 0 ? LONGEST_SALE : 2 + (place % 7) }, (_, line) =>
      zohoLine(String(9_000_000 + place * 100 + line), nth(items, place * 31 + line * 13), 1 + ((place + line) % 3)),
    );
    new Sale(zoho.of(Documents), place, nth(customers, (HOME.includes(age) ? 6 : age) * 7), lines).write(
      nth(OUTCOMES, age),
    );
  }
  return zoho;
}
