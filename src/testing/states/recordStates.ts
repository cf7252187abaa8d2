/*
 * Captures the panel's record search, for customers and for each kind of document. States from the
 * demo are read at once, while the others fill a set of Zoho records, build an office on it and
 * wait for `lookUp`. The records must be in place before that lookup, since it loads them. Denied
 * access is simulated by giving the office a list of paths to refuse. The long texts further down
 * are shared by the customer and the documents of `longestShowing`.
 */
import type { AppModel } from "../../app/appModel";
import { panelState } from "../../app/panel/panelState";
import { DocumentKind } from "../../core/documents/documentKind";
import type { PanelState } from "../../core/panel/panelView";
import type { SearchMode } from "../../core/panel/searchMode";
import type { JSONObject } from "../../core/values/json";
import { demoModel } from "../people/models";
import { atRest, lookUp, officeModel } from "../people/office";
import { company } from "../service/company/company";
import { ZohoRecords } from "../service/zoho/zoho";
import { Contacts, zohoContact } from "../service/zoho/zohoCustomers";
import { Documents, zohoDocument } from "../service/zoho/zohoDocuments";
import { BUILD } from "./panelStates";

/**
 * Follows the list of document kinds, so a new kind is included without a change here.
 */
export const RECORD_MODES: readonly SearchMode[] = ["customers", ...DocumentKind.allCases];

/**
 * Keeps all rows, unlike the function of the same name in the quote states, which cuts search
 * results to eight.
 */
const shown = (app: AppModel) => panelState(app, ...BUILD);

export function demoShowing(mode: SearchMode, text = "", status = ""): PanelState {
  const app = demoModel();
  app.search.search(text, mode);
  // Set after the search, because the active document list depends on the mode. If the mode has
  // none, `status` has no effect.
  if (app.activeDocument) app.activeDocument.statusFilter = status;
  return shown(app);
}

/** Customers of the demo. The first customer is on the quote. */
export function quoteCustomerShowing(): PanelState {
  const app = demoModel();
  app.search.switchMode("customers");
  // No customer is picked here, so the one that the mode selects by itself goes on the quote.
  app.quoteActions.addSelectedToQuote();
  return shown(app);
}

/** Search in the large test company. */
export async function companyShowing(mode: SearchMode, text = ""): Promise<PanelState> {
  return withPayments(company(), mode, text);
}

/** Record with the longest texts seen in practice. Documents have 60 lines. */
export async function longestShowing(mode: SearchMode): Promise<PanelState> {
  const zoho = new ZohoRecords();
  // A short record follows the longest one, here and in each list of documents, so that both can
  // be seen in one list.
  zoho.of(Contacts).all = [LONGEST_CUSTOMER, zohoContact("202", "Zoe Lee")];
  for (const kind of DocumentKind.allCases)
    zoho.of(Documents).set(kind, [longestDocument(kind), zohoDocument(kind, "2")]);
  return withPayments(zoho, mode, "");
}

/** Quote with headings above its lines. */
export async function sectionsShowing(): Promise<PanelState> {
  const zoho = new ZohoRecords();
  // A heading or subtotal is a line with zero quantity and amounts, told from an ordinary line by
  // its category.
  const section = (line_item_id: string, line_item_category: string, name: string, description = "") => {
    return { line_item_id, line_item_category, name, description, quantity: 0, rate: 0, item_total: 0 };
  };
  // Skips the line at place 0. The three others come to 236,250 + 378 + 378 = 237,006, which is
  // the quote's total below, so a change to `LINES` calls for a new total.
  const [, first, second, third] = LINES;
  const line_items = [
    section("901", "header", "Kitchen", "Along the window, white shaker."),
    ...[first, second],
    section("902", "subtotal", "Subtotal"),
    section("903", "header", "Pantry"),
    third,
  ];
  zoho.of(Documents).set("quotes", [zohoDocument("quotes", "9", { line_items, total: "237006.00" })]);
  return withPayments(zoho, "quotes", "");
}

/** Quote whose lines show the stock of some hours ago. */
export async function oldStockShowing(): Promise<PanelState> {
  const state = await companyShowing("quotes");
  const { documents } = state;
  // Fails here with a clear reason, since the code below needs a detail to put the stock in.
  if (!documents?.detail) throw new Error("No quote is shown.");
  const { detail } = documents;
  const lines = detail.lines ?? { rows: [], empty: null };
  // Replaces the stock texts of a finished state instead of letting time pass. Place 0 shows 1,250
  // with the plain note, place 1 shows 24 with the longer note, and place 3 shows 1,250 with the
  // longer note.
  const rows = lines.rows.map((row, place) => ({
    ...row,
    mayShowStock: true,
    stock: {
      label: `${place % 3 ? 24 : "1,250"} available`,
      note: place % 2 ? "as of 9:41 AM, with B30_WS" : "as of 9:41 AM",
      help: "Available for sale · physical, as of Jan 5, 2026, 9:41 AM.",
      out: false,
    },
  }));
  // Copies each level on the way down to the rows, so the state that was read stays unchanged.
  return { ...state, documents: { ...documents, detail: { ...detail, lines: { ...lines, rows } } } };
}

/**
 * Invoices need the payments loaded beforehand to show them, so those are looked up first. The
 * lookup of the requested mode comes last, as it decides what the panel shows.
 */
async function withPayments(zoho: ZohoRecords, mode: SearchMode, text: string): Promise<PanelState> {
  const app = officeModel(zoho);
  if (mode === "invoices") await lookUp(app, "paymentsReceived");
  return shown(await lookUp(app, mode, text));
}

/** Search mode during its first sync. */
export function firstSyncOf(mode: SearchMode): PanelState {
  const app = officeModel(new ZohoRecords());
  app.search.switchMode(mode);
  // Starts the sync without waiting for it, so the panel is seen before any records have arrived.
  app.search.records.sync();
  return shown(app);
}

/** Search mode whose whole list Zoho refuses to show. */
export async function deniedList(mode: "customers" | "invoices"): Promise<PanelState> {
  // Names whole lists rather than single records, and covers both modes at once.
  return shown(await lookUp(officeModel(new ZohoRecords(), ["contacts", "invoices"]), mode));
}

/** Panel while the second record is loading, and after Zoho has denied access to it. */
export async function deniedRecord(
  mode: "customers" | "invoices",
): Promise<{ reading: PanelState; denied: PanelState }> {
  // Handed over empty, so the list loads, and filled later. This works only while `officeModel`
  // keeps this very array and not a copy.
  const denied: string[] = [];
  const app = await lookUp(officeModel(company(), denied), mode);
  app.search.records.moveSelection(1);
  // Taken before anything is awaited, while the record that was just selected is still loading. It
  // also supplies the id for the path to deny.
  const reading = shown(app);
  // Customers are called contacts in Zoho's paths, as in "contacts/202". The path must be added
  // before the wait below, during which the record's request is answered.
  denied.push(`${mode === "customers" ? "contacts" : mode}/${reading.selectedID}`);
  await atRest(app);
  return { reading, denied: shown(app) };
}

const NAME = "Abernathy-Featherstonehaugh Custom Kitchens, Baths and Fine Millwork of Greater Columbus, LLC";
const PERSON = {
  contact_person_id: "211",
  first_name: "Maximiliana Josephine",
  last_name: "Abernathy-Featherstonehaugh",
  email: "maximiliana.abernathy-featherstonehaugh@accounts-payable.fine-millwork.example",
  phone: "+1 (614) 555-0134 ext. 20417",
};

/**
 * Must stay below `NAME` and `PERSON`, which it reads while the module is loading. The functions
 * above may use it because they run later. The second contact person has a mobile number and no
 * name.
 */
const LONGEST_CUSTOMER = zohoContact("201", NAME, {
  company_name: "Abernathy-Featherstonehaugh Holdings and Property Management Group, Incorporated",
  contact_persons: [
    { ...PERSON, is_primary_contact: true },
    { contact_person_id: "212", mobile: "(614) 555-0188" },
  ],
  billing_address: {
    attention: "Accounts payable, second floor",
    address: "12845 Old Worthington-Galena Turnpike Northeast",
    street2: "Building C, Suite 2200",
    city: "Washington Court House",
    state: "OH",
    zip: "43160-1234",
  },
});

/**
 * Place 0 has the long name and a description. Place 1 is "W1030_WS" with 1,250 × 189 = 236,250,
 * and the other lines have 2 × 189 = 378. Long names return at every fourth place, descriptions at
 * every third.
 */
const LINES = Array.from({ length: 60 }, (_, place) => ({
  line_item_id: String(place),
  name:
    place % 4
      ? `${9 + place}″ White Shaker Wall Cabinet`
      : "30″ White Shaker Base Cabinet with two full-extension soft-close drawers and a finished left end panel",
  sku: place % 4 ? `W${9 + place}30_WS` : "B30-2DR-FE-SC-FINISHED-LEFT_WSx",
  description: place % 3 ? "" : "Hinged left.\nFor the island, facing the window.",
  quantity: place === 1 ? 1250 : 2,
  unit: "pcs",
  rate: "189.00",
  item_total: place === 1 ? "236250.00" : "378.00",
}));

function longestDocument(kind: DocumentKind): JSONObject {
  const hasPrices = kind !== "packages" && kind !== "salesReturns";
  // Packages and returns carry no prices, so the rate and total are taken out of copies of the
  // lines.
  const lines = hasPrices ? LINES : LINES.map(({ rate, item_total, ...line }) => line);
  // The amount fields are given to each kind alike. The last spread adds what belongs to one kind,
  // and adds nothing for a kind without an entry. A payment is divided over sixty invoices:
  // 177,698 for the first and 59 × 378 = 22,302 for the rest, 200,000 together.
  return zohoDocument(kind, "9", {
    [DocumentKind.numberKey(kind)]: `${DocumentKind.standardPrefixes(kind)[0]}-COLUMBUS-2026-000184-R2`,
    customer_name: NAME,
    reference_number: "Worthington Hills clubhouse, kitchen and both pantries, second phase, PO 4500-118274",
    salesperson_name: "Bartholomew Vanderbilt-Okonkwo",
    total: "1234567.89",
    amount: "1234567.89",
    balance: "1034567.89",
    unused_amount: "1034567.89",
    line_items: lines,
    notes: "Call an hour before delivery.\nThe lift takes nothing longer than 96″, so tall cabinets go by the stairs.",
    terms: "Half is due with the order and half before delivery. Assembled cabinets can't be returned.",
    ...{
      invoices: { status: "overdue", due_date: "2026-02-04" },
      packages: {
        total_quantity: 1368,
        salesorder_number: "SO-COLUMBUS-2026-000184-R2",
        shipment_order: { tracking_number: "9400111899223397658538420431601234", carrier: "Prairie Freight Lines" },
      },
      paymentsReceived: {
        invoices: lines.map((_, place) => ({
          invoice_id: String(9 + place),
          invoice_number: place ? `INV-${9 + place}` : "INV-COLUMBUS-2026-000184-R2",
          date: "2026-01-05",
          amount_applied: place ? "378.00" : "177698.00",
          invoice_amount: place ? "378.00" : "1234567.89",
        })),
      },
      salesReturns: {
        salesorder_number: "SO-COLUMBUS-2026-000184-R2",
        salesreturnreceives: [
          { receive_id: "1", receive_number: "RR-00012", date: "2026-01-12", line_items: lines.slice(0, 3) },
        ],
      },
    }[kind as string],
  });
}
