import { expect, test } from "vitest";
import { catalogOf } from "../../core/catalog/catalog";
import { dec } from "../../core/values/decimal";
import { Showroom } from "../../testing/people/chatGPT";
import { demoModel } from "../../testing/people/models";
import { customerRecord } from "../../testing/records/customers";
import { documentOf } from "../../testing/records/documents";
import { available, item } from "../../testing/records/items";
import { customerTexts } from "./customerTexts";
import { DOCUMENT_TEXTS } from "./documentTexts";
import { itemTexts } from "./itemTexts";

const LINE = {
  ...{ id: "1", itemID: null, name: "Base cabinet", sku: "B30", description: "", unit: "pcs" },
  ...{ quantity: dec("2"), rate: dec("50"), total: dec("100") },
};
const CABINETS = Array.from({ length: 100 }, (_, place) => item({ id: `${place + 1}`, sku: `B${place + 100}` }));

test.each([
  { selected: 15, first: 1 },
  { selected: 20, first: 1 },
  { selected: 21, first: 11 },
  { selected: 35, first: 25 },
  { selected: 95, first: 81 },
])("with result $selected selected, 20 rows from $first on are told", async ({ selected, first }) => {
  const { app, panel } = await Showroom.open();
  app.catalog.replace(catalogOf(CABINETS));
  app.search.search("", "items");
  app.items.moveSelection(selected - 1);
  const { count, rows, ...shown } = panel.shown;
  expect([count, shown.selected, rows.length, rows[0]?.n]).toEqual([100, selected, 20, first]);
  expect(rows.find(({ n }) => n === selected)?.subtitle).toBe(app.items.selected?.sku);
});

test("Zoho's IDs stay here, and long texts are cut", async () => {
  const { app, panel, quoting } = await Showroom.open();
  app.catalog.replace(catalogOf([item({ id: "4600000000012345", name: "x".repeat(250) })]));
  app.search.search("", "items");
  quoting.send.addSelectedToQuote();
  const { shown } = panel;
  expect(JSON.stringify(shown)).not.toContain("4600000000012345");
  expect([shown.rows[0]?.title, shown.detail?.title]).toEqual(Array(2).fill(`${"x".repeat(199)}…`));
  expect(shown.quote?.lines[0]?.id).not.toBe(shown.rows[0]?.id);
});

test("the demo says that it is one", async () => {
  const { app, panel } = await Showroom.open();
  app.connection.useDemo();
  expect(panel.shown).toMatchObject({ demo: true, search: "B30", overlay: null });
});

test.each([
  {
    what: "an item",
    lines: itemTexts(demoModel()).detail(
      item({
        sku: "",
        unit: "",
        rate: null,
        stock: available("2.5"),
        status: "inactive",
        invoiceDescription: " 30 in.\n\nOak ",
      }),
    ),
    says: [
      ...["SKU: none", "Price: — (standard rate, USD)", "Unit: units"],
      ...["Available for sale: 2.5 units (physical stock)", "Inactive in Zoho", "Description: 30 in.", "Oak"],
    ],
  },
  {
    what: "a customer of the list",
    lines: customerTexts(demoModel()).detail(customerRecord({ company: "Ann Smith", mobile: "614 555 0101" })),
    says: ["Mobile: 614 555 0101", "Billing address: not loaded yet", "Shipping address: not loaded yet"],
  },
  {
    what: "a customer",
    lines: customerTexts(demoModel()).detail(
      customerRecord({ company: "Smith & Co.", billingAddress: "1 Main St\n Boston ", isDetail: true }),
    ),
    says: ["Company: Smith & Co.", "Billing address: 1 Main St, Boston", "Shipping address: not provided"],
  },
  {
    what: "an invoice of the list",
    lines: DOCUMENT_TEXTS.detail(documentOf("invoices", { balance: dec("40"), dueDate: "2026-02-05" })),
    says: [
      ...["Customer: Ann Smith", "Status: Sent", "Date: 2026-01-05", "Due date: 2026-02-05"],
      ...["Total: $100.00", "Balance due: $40.00", "Line items not loaded yet"],
    ],
  },
  {
    what: "a payment",
    lines: DOCUMENT_TEXTS.detail(
      documentOf("paymentsReceived", {
        status: "",
        date: "",
        isDetail: true,
        applications: [{ id: "1", number: "INV-1", date: "", amount: dec("60"), total: null }],
      }),
    ),
    says: [
      ...["Customer: Ann Smith", "Status: Received", "Amount received: $100.00", "Unused amount: —"],
      "Applied to INV-1: $60.00",
    ],
  },
  {
    what: "a quote",
    lines: DOCUMENT_TEXTS.detail(
      documentOf("quotes", { lines: [LINE, { ...LINE, sku: "", rate: null, total: null }] }),
    ),
    says: [
      ...["Customer: Ann Smith", "Status: Sent", "Date: 2026-01-05", "Total: $100.00"],
      ...["Line 1: B30 Base cabinet · Qty 2 pcs · Rate $50.00 · Total $100.00", "Line 2: Base cabinet · Qty 2 pcs"],
    ],
  },
])("$what is told line by line", ({ lines, says }) => expect(lines).toEqual(says));
