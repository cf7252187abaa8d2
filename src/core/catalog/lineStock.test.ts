import { expect, test } from "vitest";
import { documentOf } from "../../testing/records/documents";
import { item } from "../../testing/records/items";
import type { DocumentKind } from "../documents/documentKind";
import { dec } from "../values/decimal";
import { documentShowsLineStock, LineStock, lineStockState } from "./lineStock";

test.each<{ kind: DocumentKind; shown: readonly string[]; hidden: readonly string[] }>([
  { kind: "quotes", shown: ["draft", "accepted", ""], hidden: ["Invoiced", "declined", "expired", "void"] },
  { kind: "salesOrders", shown: ["confirmed", "invoiced"], hidden: ["fulfilled", "closed", "void"] },
  { kind: "invoices", shown: ["Draft"], hidden: ["sent", ""] },
  { kind: "creditNotes", shown: [], hidden: ["draft"] },
])("$kind show the stock of their lines while the goods are still to go out", ({ kind, shown, hidden }) => {
  expect([...shown, ...hidden].filter(status => documentShowsLineStock(documentOf(kind, { status })))).toEqual(shown);
});

test.each([
  { available: "0.5", label: "0.5 available", out: false },
  { available: "-2", label: "Out of stock", out: true },
  { available: null, label: "Stock unknown", out: false },
])("$available for sale reads $label", ({ available, label, out }) => {
  const stock = LineStock.of(item(), null, available ? dec(available) : null, "physical");
  expect(lineStockState(stock, "", item().fetchedAt)).toMatchObject({ label, out, note: null });
});

test("a figure from another day says so", () => {
  const friday = new Date(2026, 0, 9, 14, 41).getTime();
  const stock = LineStock.of(item({ fetchedAt: friday }), null, dec("4"), "physical");
  expect(lineStockState(stock, "", new Date(2026, 0, 12, 9).getTime())?.note).toBe("as of Jan 9, 2:41 PM");
});

test("an assembled item that keeps no stock of its own has the boxed one's, and is as old as that", () => {
  const kit = item({ sku: "B30_WSx", tracksInventory: false, fetchedAt: 2000 });
  expect(LineStock.of(kit, item({ fetchedAt: 1000 }), dec("4"), "physical")?.asOf).toBe(1000);
  expect(LineStock.of(kit, null, dec("4"), "physical")).toBeNull();
});
