/*
 * Puts a record into an in-memory Zoho for each row of CASES and follows it through the panel: the
 * row's record is looked up, copied as text, edited in one place and saved. The copied text shows
 * how the record was read. Two snapshots of Zoho, one from before the editor opens and one from
 * after the save, are flattened to paths by inZoho and compared by changes, so a value that the
 * save altered by accident turns up beside the intended one. Finally the record is read again, to
 * check that the panel already showed what Zoho holds.
 */
import { setImmediate as nextTurn } from "node:timers/promises";
import { expect, test } from "vitest";
import { DocumentKind } from "../../../core/documents/documentKind";
import type { SearchMode } from "../../../core/panel/searchMode";
import { JSONNumber, type JSONObject, stringifyJSON } from "../../../core/values/json";
import { panelIntents } from "../../../main/panel/panelIntents";
import { testWindows } from "../../../testing/people/models";
import { atRest, editorAtRest, lookUp } from "../../../testing/people/office";
import { signedInFiles, signedInModel } from "../../../testing/people/signedIn";
import { MemoryService } from "../../../testing/service/memoryService";
import { connectionWith } from "../../../testing/service/plandrel";
import { ZohoRecords } from "../../../testing/service/zoho/zoho";
import { Contacts } from "../../../testing/service/zoho/zohoCustomers";
import { Documents } from "../../../testing/service/zoho/zohoDocuments";
import type { AppModel } from "../../appModel";
import { panelState } from "../../panel/panelState";

/**
 * The intents that the panel itself sends, so a row types the way a user does and not by calling
 * the editors directly.
 */
type Send = ReturnType<typeof panelIntents>;

/** Longer than a double can hold exactly. Zoho writes most IDs as numbers. */
const LONG_ID = new JSONNumber("504366000000062101");
/**
 * The ZIP code is a number here. If a save writes it back as the text "94588", changes doesn't
 * count that, because it compares values as text.
 */
const STREET = { address: "4900 Hopyard Rd", city: "Pleasanton", state: "CA", zip: 94588, fax: "+1-925-924-9600" };
const PARTS = [{ item_id: 7, line_item_id: 8, name: "Spindle", quantity: 2 }];
/**
 * Spread into document lines as extra members that the copied text doesn't mention. If a save
 * altered them, a path such as "line_items.0.mapped_items.0.quantity" would appear among the
 * changes. For the composite item, the same parts are what its component list is read from.
 */
const KIT = { is_combo_product: true, combo_type: "kit", mapped_items: PARTS };
/**
 * The unit is a single space, which has to read as no unit: the invoice copies as "1 × Hard
 * Drive", while ORDER sets "qty" and copies as "2 qty × Hard Drive".
 */
const DRIVE = { line_item_id: 21, item_id: 49, name: "Hard Drive", rate: 120, quantity: 1, unit: " ", item_total: 120 };
/**
 * This customer ID is small enough for a double to hold exactly, so it can be a plain number,
 * unlike LONG_ID.
 */
const BOWMAN = { customer_id: 982000000567001, customer_name: "Bowman & Co", date: "2013-11-17" };
/**
 * The single spaces must read as missing, so the invoice is copied without a reference or
 * salesperson line. They must also survive a save: " " and "" count as different in changes.
 */
const SALE = { ...BOWMAN, currency_code: "USD", reference_number: " ", salesperson_id: " ", salesperson_name: " " };
/** Order whose totals can't be calculated from its lines. */
const ORDER = {
  ...{ ...SALE, status: "open", reference_number: 99782374, salesperson_id: 62, salesperson_name: "Lara" },
  ...{ discount: "20.00%", discount_type: "entity_level", is_discount_before_tax: true, shipping_charge: 7 },
  ...{ adjustment: 0, adjustment_description: "Rounded", sub_total: 244, tax_total: 29, total: 350 },
  ...{ notes: "Call first", billing_address: STREET },
  line_items: [{ ...DRIVE, ...KIT, rate: 122, quantity: 2, unit: "qty", item_total: 244 }],
};
/**
 * The figures don't add up on purpose of the check: 153 plus 22.6 isn't 40.6. The "$40.60" in the
 * copied text can therefore come only from the record's own total and not from a calculation.
 */
const OWED = { ...SALE, status: "draft", sub_total: 153, tax_total: 22.6, total: 40.6, balance: 40.6 };
const INVOICE = { invoice_id: "26", invoice_number: "INV-384" };

/**
 * Takes the record first and Zoho later, because the rows are built once, before the test has made
 * the Zoho that belongs to its row.
 */
const document = (kind: DocumentKind, record: JSONObject) => (zoho: ZohoRecords) =>
  zoho.of(Documents).set(kind, [record]);
/**
 * The rows that use this have one line, whose line_item_id is 21. The editor addresses a line by
 * that ID as text.
 */
const line = (field: string, text: string) => (send: Send) => send.updateRecordLine("21", field, text);

interface Case {
  readonly what: string;
  readonly mode: SearchMode;
  /**
   * Runs before the app is created, so the record is there when the app first asks.
   */
  readonly put: (zoho: ZohoRecords) => void;
  /** Complete text that the panel copies for the record. */
  readonly shown: readonly string[];
  /**
   * Makes one change in the open editor. Saving, and confirming if the editor asks for it, is left
   * to the test.
   */
  readonly type: (send: Send) => void;
  /** Values that saving changes in Zoho, by path: "line_items.0.quantity". */
  readonly written: JSONObject;
}

/**
 * Matches a path whose last member is a calculated sum, such as "total" or
 * "line_items.0.item_total". A new quantity moves these as well, so they would otherwise show up
 * beside the one change that was typed. Names that merely contain such a word, such as
 * "total_quantity" or "balance_amount", don't match and are still compared.
 */
const SUMS = /(^|\.)(item_total|(sub_|tax_|discount_)?total|balance)$/;

/**
 * To add a kind of record, add a row. The expected text leaves out blank lines and the "Checked: "
 * line, which the test strips before it compares.
 */
const CASES: readonly Case[] = [
  {
    what: "a customer",
    mode: "customers",
    // The primary contact person has a phone but no mobile number, so the saved mobile number is a
    // path that didn't exist before.
    put: zoho => {
      const person = { first_name: "Will", last_name: "Smith", email: "will@bowman.example", phone: 9259219201 };
      const contact = { contact_id: LONG_ID, contact_name: "Bowman and Co", company_name: "Bowman and Co" };
      zoho.of(Contacts).all = [
        {
          ...{ ...contact, contact_type: "customer", status: "active", primary_contact_id: 51, location_name: null },
          ...{ billing_address: STREET, shipping_address: STREET },
          contact_persons: [{ ...person, is_primary_contact: true }],
        },
      ];
    },
    shown: [
      "Bowman and Co",
      "Contact: Will Smith",
      "Email: will@bowman.example",
      "Phone: 9259219201",
      "Billing address:",
      "4900 Hopyard Rd",
      "Pleasanton, CA 94588",
      "Shipping address:",
      "4900 Hopyard Rd",
      "Pleasanton, CA 94588",
    ],
    // The number is typed into the customer but belongs to the contact person, hence the nested
    // path that is expected.
    type: send => send.updateCustomerEdit("mobile", "(614) 555-0199"),
    written: { "contact_persons.0.mobile": "(614) 555-0199" },
  },
  {
    what: "an item",
    mode: "items",
    // The location's stock is an empty text, which must be shown as "Not provided" and not as 0.
    // The rate is a text too, and is still shown as $6.50.
    put: zoho => {
      const place = { location_id: "460000000038080", location_name: "", location_available_stock: "" };
      const bag = { item_id: LONG_ID, name: "Bags-small", sku: "SK123", unit: "qty", rate: "6.50", purchase_rate: 6 };
      zoho.items = [{ ...bag, status: "active", source: null, is_combo_product: false, locations: [place] }];
    },
    shown: ["Bags-small", "SKU: SK123", "Selling price: $6.50", "Available for sale (physical): Not provided qty"],
    // Typed as text, but expected in Zoho as the number 7.
    type: send => send.updateItemEdit("rate", "7"),
    written: { rate: 7 },
  },
  {
    what: "a composite item",
    mode: "items",
    // The kit's parts give just the ID, name and quantity of the Spindle. Its SKU and the 9
    // available come from the separate item with ID 7, so that item has to be in Zoho as well.
    put: zoho => {
      const combo = { composite_item_id: LONG_ID, name: "Phone and watch", sku: "SKUIS", rate: 85000 };
      zoho.compositeItems = [{ ...combo, ...KIT, purchase_rate: 30000, unit: "units", actual_available_stock: 2 }];
      zoho.items = [{ item_id: 7, name: "Spindle", sku: "SP", track_inventory: true, actual_available_stock: 9 }];
    },
    shown: [
      "Phone and watch",
      "SKU: SKUIS",
      "Selling price: $85,000.00",
      "Available for sale (physical): 2 units",
      "Component inventory (physical):",
      "Spindle (SP) — Required per kit: 2; Available for sale: 9",
    ],
    type: send => send.updateItemEdit("name", "Phone & watch"),
    written: { name: "Phone & watch" },
  },
  {
    what: "a quote",
    mode: "quotes",
    put: document("quotes", { ...ORDER, estimate_id: LONG_ID, estimate_number: "QT-3", expiry_date: "" }),
    shown: [
      "Quote QT-3",
      "Customer: Bowman & Co",
      "Status: Open",
      "Date: 2013-11-17",
      "Reference: 99782374",
      "Salesperson: Lara",
      "Total: $350.00",
      "Line items:",
      "2 qty × Hard Drive at $122.00: $244.00",
      "Notes:",
      "Call first",
    ],
    type: line("quantity", "3"),
    written: { "line_items.0.quantity": 3 },
  },
  {
    what: "a retainer invoice",
    mode: "retainerInvoices",
    put: document("retainerInvoices", {
      ...{ ...OWED, retainerinvoice_id: LONG_ID, retainerinvoice_number: "RET-3", billing_address: STREET },
      project_or_estimate_name: "new project",
      line_items: [{ line_item_id: 21, description: "Deposit", rate: 120, item_total: 120 }],
    }),
    shown: [
      "Retainer invoice RET-3",
      "Customer: Bowman & Co",
      "Status: Draft",
      "Date: 2013-11-17",
      "Project / quote: new project",
      "Total: $40.60",
      "Balance: $40.60",
      "Line items:",
      "Deposit: $120.00",
    ],
    type: line("rate", "130"),
    written: { "line_items.0.rate": 130 },
  },
  {
    what: "a sales order",
    mode: "salesOrders",
    put: document("salesOrders", {
      ...{ ...ORDER, salesorder_id: LONG_ID, salesorder_number: "SO-3", shipment_date: "2015-06-02" },
    }),
    shown: [
      "Sales order SO-3",
      "Customer: Bowman & Co",
      "Status: Open",
      "Date: 2013-11-17",
      "Reference: 99782374",
      "Salesperson: Lara",
      "Expected shipment date: 2015-06-02",
      "Total: $350.00",
      "Line items:",
      "2 qty × Hard Drive at $122.00: $244.00",
      "Notes:",
      "Call first",
    ],
    // The editor has one field, dueDate, for the second date of a record. For a sales order it has
    // to end up in shipment_date.
    type: send => send.updateRecordEdit("dueDate", "2015-06-09"),
    written: { shipment_date: "2015-06-09" },
  },
  {
    what: "an invoice",
    mode: "invoices",
    put: document("invoices", {
      ...{ ...OWED, invoice_id: LONG_ID, invoice_number: "INV-3", due_date: "2013-12-03", discount: 0 },
      ...{ discount_type: "item_level", adjustment_description: " ", line_items: [{ ...DRIVE, ...KIT }] },
    }),
    shown: [
      "Invoice INV-3",
      "Customer: Bowman & Co",
      "Status: Draft",
      "Date: 2013-11-17",
      "Due date: 2013-12-03",
      "Total: $40.60",
      "Balance: $40.60",
      "Line items:",
      "1 × Hard Drive at $120.00: $120.00",
    ],
    type: line("quantity", "2"),
    written: { "line_items.0.quantity": 2 },
  },
  {
    what: "a package",
    mode: "packages",
    put: document("packages", {
      ...{ ...BOWMAN, package_id: LONG_ID, package_number: "PA-1", salesorder_number: "SO-1", total_quantity: 1 },
      ...{ notes: "Fragile", line_items: [{ ...KIT, line_item_id: 21, name: "Phone", sku: "SKUM", quantity: 2 }] },
      shipment_order: {
        ...{ carrier: "FedEx", delivery_method: "LocalCourier", shipping_date: "2017-01-13", status: "shipped" },
        ...{ tracking_number: "794656855217", notes: "Dock" },
      },
    }),
    shown: [
      "Package PA-1",
      "Customer: Bowman & Co",
      "Status: Shipped",
      "Date: 2013-11-17",
      "Sales order: SO-1",
      "Quantity: 1",
      "Shipment date: 2017-01-13",
      "Tracking number: 794656855217",
      "Carrier: FedEx",
      "Line items:",
      "2 × Phone (SKUM)",
      "Notes:",
      "Fragile",
    ],
    // The tracking number is kept in the nested shipment order, and so is the status "shipped"
    // that the copied text shows, since the package has none of its own.
    type: send => send.updatePackageEdit("trackingNumber", "1Z999"),
    written: { "shipment_order.tracking_number": "1Z999" },
  },
  {
    what: "a credit note",
    mode: "creditNotes",
    put: document("creditNotes", {
      ...{
        ...BOWMAN,
        creditnote_id: "90300000072369",
        creditnote_number: "CN-29",
        status: "open",
        currency_code: "USD",
      },
      ...{
        total: 450,
        balance: 450,
        invoices: [{ ...INVOICE, amount: 450 }],
        taxes: [{ tax_amount: "2.50" }],
        terms: "",
      },
      line_items: [
        { ...KIT, line_item_id: 21, item_id: "49", name: "Basic Monthly", quantity: 1, rate: 450, item_total: 450 },
      ],
    }),
    shown: [
      "Credit note CN-29",
      "Customer: Bowman & Co",
      "Status: Open",
      "Date: 2013-11-17",
      "Total: $450.00",
      "Credit remaining: $450.00",
      "Line items:",
      "1 × Basic Monthly at $450.00: $450.00",
    ],
    // The credit note has no notes at first, so this adds a member instead of replacing one.
    type: send => send.updateRecordEdit("notes", "For the referral"),
    written: { notes: "For the referral" },
  },
  {
    what: "a payment",
    mode: "paymentsReceived",
    // The invoice that the payment was applied to is put in as a record of its own, too. The
    // amounts agree: 450 received, 450 applied, and nothing left on either side.
    put: zoho => {
      const applied = { ...INVOICE, date: BOWMAN.date, invoice_amount: 450, amount_applied: 450, balance_amount: 0 };
      document("invoices", { ...INVOICE, ...BOWMAN, status: "paid", total: 450, balance: 0 })(zoho);
      document("paymentsReceived", {
        ...{ ...BOWMAN, payment_id: "9030000079467", payment_number: 2, payment_mode: "cash", currency_code: "USD" },
        ...{ amount: 450, unused_amount: 0, reference_number: "INV-384", description: "At the counter" },
        invoices: [applied],
      })(zoho);
    },
    shown: [
      "Payment 2",
      "Customer: Bowman & Co",
      "Status: Received",
      "Date: 2013-11-17",
      "Reference: INV-384",
      "Payment mode: Cash",
      "Amount received: $450.00",
      "Unused amount: $0.00",
      "Applied to invoices:",
      "INV-384: $450.00",
      "Notes:",
      "At the counter",
    ],
    // What the panel calls the notes of a payment is its description in Zoho.
    type: send => send.updatePaymentEdit("notes", "By post"),
    written: { description: "By post" },
  },
  {
    what: "a sales return",
    mode: "salesReturns",
    put: document("salesReturns", {
      ...{ ...BOWMAN, salesreturn_id: LONG_ID, salesreturn_number: "RMA-1", salesreturn_status: "approved" },
      ...{ reason: "Too many", salesorder_number: "SO-32", refund_status: "refunded" },
      line_items: [
        { ...KIT, line_item_id: 21, name: "Laptop", unit: "qty", rate: 122, quantity: 3, non_receive_quantity: 2 },
      ],
      salesreturnreceives: [
        {
          ...{ receive_id: 35, receive_number: "PR-2", date: "2015-05-28", notes: "Boxed" },
          line_items: [{ ...KIT, line_item_id: 21, name: "Laptop", unit: "qty", quantity: 3 }],
        },
      ],
    }),
    shown: [
      "Sales return RMA-1",
      "Customer: Bowman & Co",
      "Status: Approved",
      "Date: 2013-11-17",
      "Sales order: SO-32",
      "Line items:",
      "3 qty × Laptop at 122.00",
      "Return receipts:",
      "PR-2 · 2015-05-28",
      "3 qty × Laptop",
      "Notes:",
      "Too many",
    ],
    // The reason is what the copied text shows under "Notes:". The notes of the receipt, "Boxed",
    // are another field and must stay as they are.
    type: send => send.updateSalesReturnEdit("reason", "Too heavy"),
    written: { reason: "Too heavy" },
  },
];

// The snapshot has to be taken before the editor opens, and both edits and saves must have come to
// rest before the second one, or the comparison would see a half-finished save.
test.each(CASES)("$what is read right, and one change of it is all that a save writes", async row => {
  const zoho = new ZohoRecords();
  row.put(zoho);
  const copied: string[] = [];
  const { transport } = new MemoryService(zoho);
  const app = signedInModel(signedInFiles(connectionWith()), { transport, copied });
  const send = panelIntents(app, testWindows());
  // Copies the selected record and returns its lines. Items have a copy command of their own. The
  // wait for the next turn lets a copy that finishes asynchronously arrive before the newest text
  // is read.
  const copy = async () => {
    if (row.mode === "items") app.items.copyAll();
    else app.search.records.copySelection();
    await nextTurn();
    // Splitting at runs of line breaks drops the blank lines between sections.
    const lines = copied.at(-1)?.split(/\n+/) ?? [];
    return lines.filter(line => !line.startsWith("Checked: "));
  };
  app.shown();
  await lookUp(app, row.mode);
  expect(await copy()).toEqual(row.shown);
  const before = inZoho(zoho);

  send.editSelected();
  await editorsAtRest(app);
  row.type(send);
  send.saveEdit();
  // Some changes, such as a new quantity, are sent only after the user has confirmed the amounts,
  // while others are saved at once.
  if (panelState(app, "1.0.0", null).editor?.confirmation) send.confirmEdit();
  await editorsAtRest(app);
  expect(changes(before, inZoho(zoho))).toEqual(row.written);

  // After saving, the panel shows the same totals as Zoho.
  const saved = await copy();
  // Reads the record from Zoho again. The text copied before this must equal the text copied after
  // it.
  app.search.records.refreshSelected();
  await atRest(app);
  expect(saved).toEqual(await copy());
  // Without this check, a panel that went on showing the old record both times would pass the
  // comparison above.
  expect(saved).not.toEqual(row.shown);
  // A null that is a JSON value follows a colon, comma or bracket and is allowed. A null after
  // another character is part of a text, such as "$null", and means that a missing value was put
  // into words.
  expect(stringifyJSON(panelState(app, "1.0.0", null))).not.toMatch(/undefined|NaN|[^:,[]null/);
});

/** Changed values except totals. Ignores whether a ZIP code is a number or text, and whether an empty text is missing. */
function changes(before: ReadonlyMap<string, unknown>, after: ReadonlyMap<string, unknown>): JSONObject {
  // A missing value counts as "", and both sides are compared as text, so 94588 equals "94588".
  const isChanged = (place: string) => String(before.get(place) ?? "") !== String(after.get(place) ?? "");
  // Takes the paths of both snapshots, so that a value that was added is found as well as one that
  // was altered.
  const changed = [...new Set([...before.keys(), ...after.keys()])].filter(isChanged);
  return Object.fromEntries(changed.filter(place => !SUMS.test(place)).map(place => [place, after.get(place)]));
}

/** All values in Zoho by path: "line_items.0.quantity". */
function inZoho(zoho: ZohoRecords): ReadonlyMap<string, unknown> {
  // Collects the documents of every kind, so a save that wrote to another document than the edited
  // one can show up too.
  const kinds = DocumentKind.allCases.flatMap(kind => zoho.of(Documents).all(kind));
  const records = [...zoho.of(Contacts).all, ...zoho.items, ...zoho.compositeItems, ...kinds];
  // Going through JSON text turns JSONNumber objects into plain numbers; otherwise places would
  // walk into them as if they were records. Paths don't name their record, so where two records
  // share a path, the map holds the value of the later one.
  return new Map(records.flatMap(record => places(JSON.parse(stringifyJSON(record)), "")));
}

/**
 * Walks down to the plain values. Arrays are walked like objects, with the index as the name:
 * {line_items: [{quantity: 2}]} gives "line_items.0.quantity" with the value 2. A null is a value
 * of its own, and an empty list gives no path.
 */
function places(value: unknown, place: string): readonly (readonly [place: string, value: unknown])[] {
  if (typeof value !== "object" || value === null) return [[place, value]];
  return Object.entries(value).flatMap(([name, member]) => places(member, place ? `${place}.${name}` : name));
}

/**
 * Returns at once if no editor is open.
 */
async function editorsAtRest({ editors }: AppModel): Promise<void> {
  if (editors.open) await editorAtRest(editors.open);
}
