import { expect, test } from "vitest";
import { documentOf } from "../../testing/records/documents";
import { dec } from "../values/decimal";
import { JSONNumber, type JSONObject } from "../values/json";
import { Document } from "./document";
import { documentRecord } from "./documentReader";

test.each([
  {
    what: "an invoice, with every digit",
    kind: "invoices",
    row: {
      invoice_id: new JSONNumber("4600000000000000123"),
      customer_id: "",
      status: " Partially_Paid ",
      total: new JSONNumber("9007199254740993.01"),
      balance: "",
    },
    record: {
      id: "4600000000000000123",
      customerID: null,
      status: "partially_paid",
      total: dec("9007199254740993.01"),
      balance: null,
    },
  },
  {
    what: "an order, which is no shipment and not its own order",
    kind: "salesOrders",
    row: { salesorder_id: "1", salesorder_number: "SO-1", quantity: 4, shipment_date: "2026-01-09" },
    record: { number: "SO-1", salesOrderNumber: "", quantity: null, shipmentDate: "2026-01-09" },
  },
  {
    what: "a package's row",
    kind: "packages",
    row: { package_id: "1", quantity: 4, tracking_number: "T1", shipment_date: "2026-01-09" },
    record: { quantity: dec("4"), trackingNumber: "T1", shipmentDate: "2026-01-09" },
  },
  {
    what: "a package's detail",
    kind: "packages",
    row: { package_id: "1", total_quantity: 4, shipment_order: { tracking_number: "T1", status: "shipped" } },
    record: { quantity: dec("4"), trackingNumber: "T1", shipmentStatus: "shipped" },
  },
  {
    what: "a payment's row",
    kind: "paymentsReceived",
    row: { payment_id: "1", amount: 50, unused_amount: 5, invoice_numbers: "INV-1, INV-2," },
    record: { total: dec("50"), balance: dec("5"), invoiceNumbers: ["INV-1", "INV-2"], applications: null },
  },
  {
    what: "a payment's detail",
    kind: "paymentsReceived",
    row: { payment_id: "1", invoices: [{ invoice_id: "7", invoice_number: "INV-1", amount_applied: 45, total: 90 }] },
    record: { invoiceNumbers: ["INV-1"], applications: [{ id: "7", amount: dec("45"), total: dec("90") }] },
  },
  {
    what: "a return with its receipts",
    kind: "salesReturns",
    row: {
      salesreturn_id: "1",
      salesreturn_status: "approved",
      salesreturnreceives: [{ receive_id: "8", receive_number: "RR-1", line_items: [{ sku: "B30", quantity: 1 }] }],
    },
    record: {
      status: "approved",
      receipts: [{ id: "8", number: "RR-1", lines: [{ sku: "B30", quantity: dec("1") }] }],
    },
  },
] as const)("reads $what", ({ kind, row, record }) => expect(documentRecord(row, kind, 1000)).toMatchObject(record));

test("a return without receipts has none only when it was read in detail", () => {
  const receipts = (isDetail: boolean) => documentRecord({ salesreturn_id: "1" }, "salesReturns", 0, isDetail).receipts;
  expect([receipts(false), receipts(true)]).toEqual([null, []]);
});

test("lines without an ID or with the same one are told apart", () => {
  const row = { invoice_id: "1", line_items: [{ line_item_id: "5" }, { line_item_id: "5" }, {}, {}] };
  expect(new Set(documentRecord(row, "invoices", 0).lines.map(({ id }) => id)).size).toBe(4);
});

test("a heading has no figures, whether it is a line, marked or not, or is told with those below it", () => {
  const item = { name: "Base", quantity: 1, rate: 10, item_total: 10 };
  const section = { line_item_category: "header", name: "Kitchen", quantity: 0, rate: 0, item_total: 0 };
  const below = { ...item, header_id: "7", header_name: "Kitchen" };
  const linesOf = (...line_items: JSONObject[]) =>
    documentRecord({ estimate_id: "1", line_items }, "quotes", 0, true).lines;
  const shape = [
    { name: "Island" },
    { category: "header", name: "Kitchen", quantity: null, rate: null, total: null },
    { name: "Base", total: dec("10") },
    { name: "Base", total: dec("10") },
  ];
  const island = { ...item, name: "Island" };
  for (const lines of [
    linesOf(island, section, item, item),
    linesOf(island, { ...section, line_item_category: undefined }, item, item),
    linesOf(island, below, below),
    linesOf(island, section, below, below),
  ]) {
    expect(lines).toMatchObject(shape);
    expect(Document.copySummary(documentOf("quotes", { lines }))).toContain("\nKitchen:\n1 × Base at $10.00");
  }
});
