/*
 * Extends the small test shop with two customers and with documents whose states suit the forms,
 * such as quotes with paid retainers. The ID lists are shared with the forms, so each ID used
 * there must get its record here. Documents are added to those of the shop, while its customers
 * are replaced.
 */
import type { DocumentKind } from "../../core/documents/documentKind";
import type { JSONObject } from "../../core/values/json";
import { lineID, smallShop } from "../people/quoting";
import type { ZohoRecords } from "../service/zoho/zoho";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { Documents, zohoDocument, zohoLine } from "../service/zoho/zohoDocuments";

/** IDs of two customers, and of two records of each kind. */
export const PAIR = ["501", "502"] as const;
/** IDs of paid invoices. */
export const SOLD = ["503", "504"] as const;
/** IDs of quotes, each with a quote that can be combined with it. */
export const PACKED: { readonly [id: string]: string } = { "503": "505", "504": "506" };
/** IDs of quotes whose retainer is paid. */
export const ORDERED = ["507", "508"] as const;
/** ID of a quote whose retainer isn't paid. */
export const UNPAID = "509";

export const ITEMS = { base: lineID("B30_WS"), wall: lineID("W3030_WS"), hinge: lineID("HINGE_SC") };

export function shopOfPairs(): ZohoRecords {
  const zoho = smallShop();
  const [documents, [cabinet = {}]] = [zoho.of(Documents), zoho.items];
  zoho.of(Contacts).all = PAIR.map((id, place) => zohoContact(id, ["Ann Smith", "Bob Lee"][place] ?? ""));
  // Appends to the documents of the kind, so it can be called again for the same kind with other
  // IDs and changes.
  const add = (kind: DocumentKind, ids: readonly string[], changes: (id: string) => JSONObject = () => ({})) => {
    const made = ids.map(id => {
      // Odd IDs go to customer 501 and even ones to 502. Quotes to be combined, such as 503 and
      // 505, thus have the same customer.
      const sale = {
        customer_id: PAIR[(Number(id) + 1) % 2],
        line_items: [zohoLine(`${id}1`, cabinet, 2)],
        total: 200,
        balance: 200,
      };
      // The changes come last and win, so a paid invoice has a balance of 0 instead of 200.
      return zohoDocument(kind, id, { ...sale, ...changes(id) });
    });
    documents.set(kind, [...documents.all(kind), ...made]);
  };
  add("quotes", [...PAIR, ...Object.entries(PACKED).flat(), ...ORDERED, UNPAID]);
  add("invoices", PAIR);
  add("invoices", SOLD, () => ({ status: "paid", balance: 0 }));
  add("salesOrders", PAIR);
  add("packages", PAIR);
  add("creditNotes", PAIR);
  add("retainerInvoices", PAIR);
  // The name ties a retainer to its quote: 507 gives "QT-507".
  add("retainerInvoices", ORDERED, id => ({ status: "paid", balance: 0, project_or_estimate_name: `QT-${id}` }));
  add("retainerInvoices", [UNPAID], id => ({ status: "sent", project_or_estimate_name: `QT-${id}` }));
  add("salesReturns", PAIR, id => ({
    reason: "Damaged",
    salesreturnreceives: [
      {
        ...{ receive_id: "801", receive_number: "RR-801", date: "2026-01-09", notes: "" },
        line_items: [zohoLine(`${id}1`, cabinet)],
      },
    ],
  }));
  // Payment 501 covers invoice 503 and 502 covers 504, each in full, so nothing is unused.
  add("paymentsReceived", PAIR, id => ({
    ...{ invoices: [{ invoice_id: SOLD[Number(id) - 501], amount_applied: 200 }], amount: 200, unused_amount: 0 },
  }));
  return zoho;
}
