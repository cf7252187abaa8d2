import { showroom, type ZohoRecords } from "../zoho/zoho";
import { Contacts } from "../zoho/zohoCustomers";
import { Documents, zohoLine } from "../zoho/zohoDocuments";
import { companyContacts, nth } from "./companyContacts";
import { type Outcome, Sale } from "./companySale";

const CONTACTS = 260;
const SALES = 400;
const LONGEST_SALE = 60;
/** Sales of one customer with several quotes and a deposit, counted back from the newest sale. */
const HOME = [6, 11, 13];

/** Outcomes of the sales, used in turn. Their number is a prime, so that this cycle doesn't match others. */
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
 * Items of the showroom with customers and documents, always the same. With the default number of sales, most lists
 * have several pages. The newest sale has the longest name and the most lines.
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
