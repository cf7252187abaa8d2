/*
 * Opens records with odd or sparse contents in the editors for customers, payments, returns, items
 * and packages, changes one field and compares the save request with the expected body. EDITORS
 * gives the five test helpers a common shape, so that one parameterised test can run through the
 * rows of CASES. For each row, the record comes from an answer queued in the memory service,
 * passes through the real editor and is picked up again from the request that the service
 * received. A separate test saves a customer twice, to show that a sparse answer to the first save
 * blanks nothing.
 */
import { expect, test } from "vitest";
import { type JSONObject, stringifyJSON } from "../../../core/values/json";
import { annAndBob, CustomerEditing } from "../../../testing/people/customerEditing";
import { ItemEditing, PackageEditing } from "../../../testing/people/inventoryEditing";
import { PaymentEditing } from "../../../testing/people/paymentEditing";
import { ReturnEditing } from "../../../testing/people/returnEditing";
import { MemoryService } from "../../../testing/service/memoryService";
import { READ_CUSTOMER, SAVE_CUSTOMER } from "../../../testing/service/records/customers";
import { READ_ITEM } from "../../../testing/service/records/items";
import { READ_PACKAGE } from "../../../testing/service/records/packages";
import { READ_PAYMENT } from "../../../testing/service/records/payments";
import { READ_RETURN } from "../../../testing/service/records/salesReturns";
import { Refusal } from "../../../testing/service/routes";

/**
 * The value is text even for numeric fields, as a user would type it: the item case types "5" and
 * expects the number 5 in the request.
 */
type Type = (field: string, text: string) => void;

/** Opens a record in each editor. `type` enters text into a field. */
const EDITORS = {
  // The keys of EDITORS are also property names in the service's JSON. The test wraps the record
  // as { [name]: read } and looks for the saved one in body[name], so renaming a key breaks both.
  customer: async () => {
    const service = new MemoryService(annAndBob());
    const at = await CustomerEditing.of("Ann", service);
    const type: Type = (field, text) => at.type({ [field]: text });
    return { at, type, editor: at.app.editors.current.customer, service, route: READ_CUSTOMER };
  },
  // Payments are read and saved under "record", so this key differs from the record's kind, which
  // is "payment".
  record: async () => {
    const at = await PaymentEditing.at();
    const type: Type = (field, text) => at.send.updatePaymentEdit(field, text);
    return { at, type, editor: at.editor, service: at.service, route: READ_PAYMENT };
  },
  salesReturn: async () => {
    const at = await ReturnEditing.at();
    const type: Type = (field, text) => at.type(field, text);
    return { at, type, editor: at.editor, service: at.service, route: READ_RETURN };
  },
  item: async () => {
    const at = await ItemEditing.at();
    // Handed over without a wrapper because it already takes a field and a text. The test calls it
    // detached from `at`, so it mustn't depend on `this`.
    return { at, type: at.type, editor: at.editor, service: at.service, route: READ_ITEM };
  },
  package: async () => {
    const at = await PackageEditing.at();
    return { at, type: at.type, editor: at.editor, service: at.service, route: READ_PACKAGE };
  },
};

/**
 * 5,600 characters that end in a space. The expected requests contain the same constant, so
 * shortening or trimming an untouched text would fail the test.
 */
const LONG = "Delivered to the side door. ".repeat(200);
/**
 * The zip code is a number here, while the customer case expects the text "43215" in the request.
 * The line break and the trailing space in the address have to survive.
 */
const STREET = { address: "12 Elm St\nSuite 4 ", street2: "", city: "Columbus", state: "Ohio", zip: 43215 };
/**
 * Amounts with three decimals and below zero. The request must repeat them exactly, without
 * rounding 120.555 or dropping the -5.
 */
const APPLIED = [
  { invoiceId: "77", applied: 120.555 },
  { invoiceId: "501", applied: -5 },
];
/**
 * `number` is only read: the expected shipment in the request leaves it out.
 */
const SHIPPED = { number: "SHP-1", date: "", carrier: "Own van\nDave", trackingNumber: "none ", notes: LONG };
/**
 * The request repeats the line's ID and its quantity of 0, but not the rate.
 */
const RETURNED = { lineId: "601", quantity: 0, rate: -12.5 };

/**
 * A field that is missing from `read` has to be missing from `sent` too, unless it is the one
 * typed. An editor that fills gaps with empty texts would otherwise overwrite data in the service.
 */
interface Case {
  readonly what: string;
  readonly editor: keyof typeof EDITORS;
  /** Record as the service returns it. */
  readonly read: JSONObject;
  /**
   * A dot reaches into a nested object: "shipping.city" with "Dublin" is sent as shipping: { city:
   * "Dublin" }.
   */
  readonly typed: readonly [field: string, text: string];
  /** All fields that saving sends to the service. */
  readonly sent: JSONObject;
}

/**
 * Most kinds have one row full of odd values and one with hardly any. Typed text loses its
 * trailing space, as the phone number shows, while untouched text keeps its own. Returns send
 * `receipts: null` when no receipt was edited, even if the record has some.
 */
const CASES: readonly Case[] = [
  {
    what: "a customer of whom nothing is in order",
    editor: "customer",
    read: {
      ...{ id: 201, name: `Ann\t${LONG}`, company: " Smith\nInteriors", currency: "cad", billing: STREET },
      ...{ firstName: "", lastName: "", email: "ann@smith.example; joe@smith.example", phone: 6145550101, mobile: "" },
      shipping: { attention: "Dock", address: LONG },
    },
    typed: ["phone", "+1 614 555 0101 ext. 22 "],
    sent: {
      ...{ name: `Ann\t${LONG}`, company: " Smith\nInteriors", billing: { ...STREET, zip: "43215" } },
      ...{ firstName: "", lastName: "", email: "ann@smith.example; joe@smith.example", mobile: "" },
      ...{ phone: "+1 614 555 0101 ext. 22", shipping: { attention: "Dock", address: LONG } },
    },
  },
  {
    what: "a customer of whom the service says little",
    editor: "customer",
    read: { id: "201", name: "Ann Smith", company: null, billing: null },
    typed: ["shipping.city", "Dublin"],
    sent: { name: "Ann Smith", shipping: { city: "Dublin" } },
  },
  {
    what: "a payment on an invoice that is gone, taken in a way that nobody lists",
    editor: "record",
    read: {
      ...{ kind: "payment", id: "901", editable: true, amount: 100, applications: APPLIED },
      ...{ date: "", mode: "", reference: "INV-501\nINV-77", notes: "Check 42" },
    },
    typed: ["notes", "Check 43"],
    sent: { date: "", mode: "", reference: "INV-501\nINV-77", notes: "Check 43", applications: APPLIED },
  },
  {
    what: "a payment without its texts",
    editor: "record",
    read: { kind: "payment", id: "901", editable: true, amount: 300, applications: [] },
    typed: ["reference", "1042"],
    sent: { reference: "1042", applications: [] },
  },
  {
    what: "a return of what is no item, received more often than it was returned",
    editor: "salesReturn",
    read: {
      ...{ kind: "salesReturn", id: "501", editable: true, receiptsAllowed: true },
      ...{ number: "", date: "28.05.2015", reason: LONG, lines: [RETURNED] },
      receipts: [{ id: "801", date: "", notes: LONG, lines: [{ lineId: "601", quantity: 3 }] }],
    },
    typed: ["number", "RMA-00001"],
    sent: {
      ...{ number: "RMA-00001", date: "28.05.2015", reason: LONG, receipts: null },
      lines: [{ lineId: "601", quantity: 0 }],
    },
  },
  {
    what: "a return without its texts",
    editor: "salesReturn",
    read: { kind: "salesReturn", id: "501", editable: true, lines: [RETURNED], receipts: [] },
    typed: ["date", "2026-01-09"],
    sent: { date: "2026-01-09", lines: [{ lineId: "601", quantity: 0 }], receipts: null },
  },
  {
    what: "an item without an SKU, at an odd rate",
    editor: "item",
    read: {
      ...{ kind: "item", id: "1", editable: true, unit: "sq ft", name: "Oak\ndoor", sku: "", description: LONG },
      ...{ rate: "12.3456", purchaseRate: -0.0001 },
    },
    typed: ["name", "Oak door"],
    sent: { name: "Oak door", sku: "", description: LONG, rate: 12.3456, purchaseRate: -0.0001 },
  },
  {
    what: "an item of which the service says little",
    editor: "item",
    read: { kind: "item", id: "1", editable: true, name: "", rate: -5 },
    typed: ["rate", "5"],
    sent: { name: "", rate: 5 },
  },
  {
    what: "a package with its dates in another form",
    editor: "package",
    read: {
      ...{ kind: "package", id: "501", editable: true, detailsEditable: true },
      ...{ date: "2017-01-11 00:00:00", notes: `${LONG}\n`, shipment: SHIPPED },
    },
    typed: ["trackingNumber", "1Z999"],
    sent: {
      ...{ date: "2017-01-11 00:00:00", notes: `${LONG}\n` },
      shipment: { date: "", carrier: "Own van\nDave", trackingNumber: "1Z999", notes: LONG },
    },
  },
  {
    what: "a package without its notes, and a shipment without anything",
    editor: "package",
    read: { kind: "package", id: "501", editable: true, date: "", shipment: {} },
    typed: ["carrier", "UPS"],
    sent: { date: "", shipment: { carrier: "UPS" } },
  },
];

test.each(CASES)("$what is saved with one change, and with no other", async ({ editor: name, read, typed, sent }) => {
  const { at, type, editor, service, route } = await EDITORS[name]();
  // Closed first, so that at.open() reads the record again and receives the answer queued on the
  // next line.
  editor.close();
  // With status 200, Refusal delivers the row's record as a successful answer, exactly as written
  // in the row.
  service.next(route, { answer: new Refusal(200, { [name]: read }) });
  await at.open();
  // Converting odd values for display, such as a numeric zip code, mustn't count as an edit by the
  // user.
  expect(editor.hasChanges).toBe(false);
  type(...typed);
  // Values that the user didn't touch, such as the date "28.05.2015", mustn't block saving.
  expect(editor.problems).toEqual([]);
  await at.save();
  // A record is saved to the path it was read from, so only the HTTP method differs.
  const [save] = service.askedOf(route.replace("GET", "PUT"));
  // Going through JSON compares the plain values that are sent, rather than the editor's own
  // objects.
  expect(JSON.parse(stringifyJSON(save?.body[name]))).toEqual(sent);
});

test("an answer to a save that says little empties nothing, here or at the next save", async () => {
  const service = new MemoryService(annAndBob());
  const at = await CustomerEditing.of("Ann", service);
  const { fields } = at.customer;
  const shown = at.app.customers.selected;
  // The answer has no phone or company, and its billing address is empty. Taking it as the whole
  // customer would blank those fields.
  service.next(SAVE_CUSTOMER, { answer: new Refusal(200, { customer: { id: "201", billing: {} } }) });
  at.type({ phone: "614 555 0199", "shipping.city": "Columbus" });
  await at.save();
  // `fields` was taken before typing, so this is the old customer plus the two edits.
  const changed = { ...fields, phone: "614 555 0199", shipping: { ...fields.shipping, city: "Columbus" } };
  expect(at.customer.fields).toEqual(changed);
  const { billingAddress, company } = shown ?? {};
  // The customer list has its own copy of some fields, which must keep the old address and company
  // but show the new phone number.
  expect(at.app.customers.selected).toMatchObject({ billingAddress, company, phone: changed.phone });
  at.type({ company: "Smith & Co" });
  await at.save();
  // The second request shows what the editor really holds: a field emptied by the first answer
  // would be sent empty here and lost in the service.
  expect(service.askedOf(SAVE_CUSTOMER).at(-1)?.body.customer).toEqual({ ...changed, company: "Smith & Co" });
});
