/*
 * Builds the records of a large company in memory: items first, then customers, then documents
 * that refer to both. The values set here follow from a record's place in its list, mostly by
 * remainders, so the same sizes give the same company again, except for the dates, which count
 * back from now.
 */
import { DocumentKind } from "../../core/documents/documentKind";
import type { JSONObject } from "../../core/values/json";
import { manyItems } from "../records/catalog";
import { ZohoRecords, zohoItem, zohoStock } from "../service/zoho/zoho";
import { LOCATION_IDS } from "../service/zoho/zohoBooks";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { Documents, zohoDocument, zohoLine } from "../service/zoho/zohoDocuments";

const FIRST = "Ann Luis Priya Chen Zoë Marcus Olga Tariq Beth Sam Noor Ivan Grace".split(" ");
const LAST = "Smith Garcia Patel O'Neil Müller Nguyen Kowalski Johnson Rivera Okafor Brown".split(" ");
const TRADES = "Kitchens Builders Remodeling Homes Interiors Carpentry Rentals".split(" ");
/**
 * Repeated words set the shares: five of these nine are "paid", so about 56% of the invoices are.
 */
const STATUSES = "paid paid paid sent paid overdue partially_paid draft paid".split(" ");
const QUOTE_STATUSES = "sent accepted invoiced declined expired draft sent invoiced".split(" ");

/**
 * Apart from `items` and `customers`, the keys have to be the kinds of `DocumentKind`, because the
 * sizes are looked up by kind. The cast there hides a missing key from the compiler, and that kind
 * would get an empty list.
 */
export const SIZES = {
  items: 50_000,
  customers: 20_000,
  invoices: 50_000,
  quotes: 20_000,
  salesOrders: 45_000,
  paymentsReceived: 50_000,
  packages: 40_000,
  creditNotes: 3_000,
  retainerInvoices: 4_000,
  salesReturns: 2_000,
};

export function bigCompany(sizes = SIZES): ZohoRecords {
  const pick = (words: readonly string[], place: number) => words[place % words.length] ?? "";
  const items = manyItems(sizes.items).map(({ id, sku, name, invoiceDescription: description, rate }, place) =>
    zohoItem(id, sku, place % 97, {
      name,
      description,
      rate,
      locations: [
        {
          location_id: LOCATION_IDS.warehouse,
          location_name: "Foundry Road warehouse",
          ...zohoStock(place % 97, "location_"),
        },
        { location_id: "2", location_name: "Showroom", ...zohoStock(0, "location_") },
      ],
    }),
  );
  const zoho = new ZohoRecords(items);
  // Wraps around, so any place leads to an existing customer. With 20,000 customers, place 20,003
  // gives 460000000003.
  const customerID = (place: number) => String(460_000_000_000 + (place % sizes.customers));
  // Last names and trades together repeat after 11 × 7 = 77 places, so the number at the end keeps
  // the names distinct. Only that number wraps at the count of customers, not the words. A
  // document therefore has to wrap its place before it asks for the name, or the name wouldn't be
  // that of the customer with its ID.
  const name = (place: number) => `${pick(LAST, place)} ${pick(TRADES, place)} ${place % sizes.customers}`;
  zoho.of(Contacts).all = Array.from({ length: sizes.customers }, (_, place) =>
    zohoContact(customerID(place), name(place), {
      company_name: name(place),
      first_name: pick(FIRST, place),
      last_name: pick(LAST, place),
      email: `${pick(FIRST, place)}@company${place}.example`,
      phone: `(217) 555-${String(place % 10_000).padStart(4, "0")}`,
      mobile: `(312) ${200 + (place % 700)}-${String((place * 31) % 10_000).padStart(4, "0")}`,
    }),
  );
  const lines = Array.from({ length: 200 }, (_, set) =>
    Array.from({ length: 3 + (set % 15) }, (_, line) =>
      zohoLine(
        String(9_000_000 + set * 100 + line),
        items[(set * 311 + line * 17) % items.length] as JSONObject,
        1 + (line % 4),
      ),
    ),
  );
  const documents = zoho.of(Documents);
  const start = Date.now();
  DocumentKind.allCases.forEach((kind, at) => {
    const count = sizes[kind as keyof typeof sizes];
    const [prefix] = DocumentKind.standardPrefixes(kind);
    // Each kind has its own range of a billion IDs, so place 5 of the third kind gets
    // 472000000005. Dates go back and numbers count down with the place, so the newest document
    // comes first and has the highest number. Of 50,000 invoices, the one at place 25,000 is two
    // and a half years old and its number ends in 025000.
    documents.set(
      kind,
      Array.from({ length: count }, (_, place) =>
        zohoDocument(kind, String(470_000_000_000 + at * 1_000_000_000 + place), {
          customer_id: customerID(place * 7),
          customer_name: name((place * 7) % sizes.customers),
          // spread over five years
          date: new Date(start - (place * 5 * 365 * 86_400_000) / count).toISOString().slice(0, 10),
          reference_number: `REF-${String((place * 13) % 90_000).padStart(5, "0")}`,
          [DocumentKind.numberKey(kind)]: `${prefix}-${String(count - place).padStart(6, "0")}`,
          ...(kind === "invoices"
            ? { status: pick(STATUSES, place), total: 100 + place / 4, balance: place % 3 === 0 ? 50 : 0 }
            : {}),
          ...(kind === "quotes" ? { status: pick(QUOTE_STATUSES, place), total: 100 + place / 4 } : {}),
          ...(kind === "paymentsReceived"
            ? { invoice_numbers: `INV-${String(count - place).padStart(6, "0")}`, unused_amount: 0 }
            : { line_items: lines[place % lines.length] }),
        }),
      ),
    );
  });
  return zoho;
}
