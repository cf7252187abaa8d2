/*
 * Runs estimateTool on a small catalog and checks its totals, its SKU lookup and its refusals. The
 * first test also feeds the resulting quoteText to the import parser, so that the tool, the
 * written quote and the import must agree to the cent.
 */
import { expect, test } from "vitest";
import { cabinet, cabinets } from "../../testing/records/cabinets";
import { quotingCatalog } from "../../testing/records/quotingCatalog";
import { unresolvedTax } from "../quote/books/booksRecords";
import { Draft, makeDraft } from "../quote/quoteDraft";
import { parseQuoteText } from "../quote/textImport/parseQuoteText";
import { dec } from "../values/decimal";
import { type JSONObject, parseJSON } from "../values/json";
import { estimateTool } from "./estimateTool";

/**
 * Some items are here to cause refusals: CUSTOM has no rate, W3030_WS exists twice, and the "—"
 * item must not be taken for the "–" that a line asks for below.
 */
const items = [
  ...cabinets("B36_WS", "B30_WS", "B30_WSx", "", "—"),
  cabinet("CUSTOM", { rate: null }),
  ...["first", "second"].map(id => cabinet("W3030_WS", { id })),
];
const line = { sku: "B36_WS", quantity: 2 };
/**
 * The arguments go through JSON text and parseJSON, so the tool gets values as that parser yields
 * them and not JavaScript literals.
 */
const estimate = (given: JSONObject, currencyCode = "USD") =>
  estimateTool(parseJSON(JSON.stringify(given)) as JSONObject, quotingCatalog(items, currencyCode));

test.each(["USD", ""])("what Import reads from the text comes to the same total, in %o", currencyCode => {
  // CUSTOM's 150.02 fits a price rounded to 100.01 before it is multiplied by 1.5; the unrounded
  // product 150.0075 would give 150.01. Then 906.02 − 90.60 = 815.42, 6.25% of which is 50.96, and
  // delivery counts as 50.00, which makes 916.38.
  const lines = [line, { sku: "CUSTOM", quantity: "1.5", unitPrice: 100.005 }, line];
  const charges = { discountPercent: 10, taxPercent: 6.25, delivery: 49.999 };
  const result = estimate({ lines, ...charges, customerName: " Acme\nKitchens " }, currencyCode);
  expect(result).toMatchObject({
    lines: [
      { sku: "B36_WS", unitPrice: "189.00", lineTotal: "378.00", price: "catalog" },
      { sku: "CUSTOM", unitPrice: "100.005", lineTotal: "150.02", price: "stated" },
      { sku: "B36_WS" },
    ],
    subtotal: "906.02",
    discount: "90.60",
    tax: "50.96",
    total: "916.38",
  });

  const imported = parseQuoteText(result.quoteText);
  expect(imported.customerName).toBe("Acme Kitchens");
  const tax = unresolvedTax(imported.taxName ?? "", imported.taxPercentage);
  expect(Draft.total(makeDraft({ ...imported, tax }))).toEqual(dec("916.38"));
});

// Case, spaces and punctuation may differ from the catalog's SKU, but the final x still separates
// B30_WSx from B30_WS.
test.each([
  { sku: "B30_WSx", found: "B30_WSx" },
  { sku: " b30-ws ", found: "B30_WS" },
  { sku: "B30 WSX", found: "B30_WSx" },
])("“$sku” is the catalog's $found", ({ sku, found }) => {
  expect(estimate({ lines: [{ sku, quantity: 1 }] }).lines).toMatchObject([{ sku: found }]);
});

// Rows without lines get the valid line of 2 × 189.00, so 378.01 is one cent more than the
// subtotal. toThrow looks for a part of the message, which is why some texts stop early. X1 is
// asked for twice but named once.
test.each([
  { lines: [], said: "lines must list at least one SKU and quantity." },
  { lines: Array(201).fill(line), said: "A quote holds at most 200 lines." },
  { lines: [line, "B36_WS"], said: "lines[1] must have a sku and a quantity." },
  { lines: [{ quantity: 1 }], said: "sku is required." },
  { lines: [{ sku: "B36_WS" }], said: "lines[0].quantity is required." },
  { lines: [{ ...line, quantity: 0 }], said: "lines[0].quantity must be more than 0." },
  { lines: [{ ...line, quantity: 100_001 }], said: "lines[0].quantity must be at most 100000." },
  { lines: [{ ...line, unitPrice: -1 }], said: "lines[0].unitPrice must be at least 0." },
  { lines: ["X1", "B36_WS", "–", "X1"].map(sku => ({ sku, quantity: 1 })), said: "Not in the catalog: X1, –. Use" },
  { lines: [{ sku: "w3030 ws", quantity: 1 }], said: "More than one catalog item has the SKU w3030 ws, so" },
  { lines: [{ sku: "custom", quantity: 1 }], said: "No catalog price for CUSTOM. Ask" },
  { discountPercent: 101, said: "discountPercent must be at most 100." },
  { discountPercent: 5, discountAmount: 5, said: "Use discountPercent or discountAmount, not both." },
  { discountAmount: 378.01, said: "The discount is more than the cabinets' subtotal." },
  { delivery: "soon", said: "delivery must be a number." },
])("$said", ({ said, ...given }) => expect(() => estimate({ lines: [line], ...given })).toThrow(said));
