import { expect, test } from "vitest";
import { INVOICE } from "../../testing/records/squareSales";
import { DocumentDemoData } from "../documents/demoDocuments";
import type { DocumentRecord } from "../documents/document";
import { dec } from "../values/decimal";
import { ClaimDocument, claimDocument } from "./claim/claimDocument";
import { DemoSquareSales } from "./demoSquareSales";
import { ReviewText } from "./review/reviewText";
import { SquareHealth, squareHealth } from "./sale/squareHealth";

const [invoice] = DocumentDemoData.records("invoices", 0) as [DocumentRecord];

test.each<[changes: Partial<DocumentRecord>, owed: string | null]>([
  [{}, "Still owed: $567.00"],
  [{ kind: "quotes" }, "Quote total: $1,134.00"],
  [{ currency: "JPY", balance: dec("1500.4") }, "Still owed: ¥1,500"],
  [{ currency: "XXX" }, null],
  [{ balance: null }, null],
])("a sale is claimed for a record with %j: %s", (changes, owed) => {
  const document = claimDocument({ ...invoice, ...changes }, false);
  expect(document && ClaimDocument.owedText(document)).toBe(owed);
  expect(document).not.toBeNull();
});

test("only the demo's records need no customer", () => {
  const record = { ...invoice, customerID: null };
  expect([claimDocument(record, false), claimDocument(record, true)?.customerID]).toEqual([null, "0"]);
  expect(claimDocument({ ...invoice, kind: "salesOrders" }, true)).toBeNull();
});

test("the demo's sales are claimed and its queue is worked through on this device", () => {
  const begun = DemoSquareSales.begin();
  expect(begun.sales.map(sale => sale.amount)).toEqual([42_500, 10_000, 18_975]);
  expect(begun.items.map(ReviewText.title)).toEqual([
    "Sale D3M9 · $250.00",
    "Payout 2026-12-03 · -$50.00",
    "Checkout QT-DEMO · Alder Lane Kitchens · Demo · $425.00 · Needs review",
  ]);
  const claimed = DemoSquareSales.claim(begun, "DEMO-SQ-1", INVOICE);
  expect(claimed?.toast).toBe("Demo sale D3MO claimed for invoice INV-501 on this device only");
  expect(claimed && DemoSquareSales.claim(claimed.demo, "DEMO-SQ-1", INVOICE)).toBeNull();
  const actions = ["undo_claim", "resolve", "resolve"] as const;
  const toasts: string[] = [];
  const left = begun.items.reduce((demo, { id }, place) => {
    const step = DemoSquareSales.act(demo, id, actions[place] ?? "claim");
    toasts.push(step?.toast ?? "");
    return step?.demo ?? demo;
  }, begun);
  expect(toasts[2]).toBe("Checkout closed on this device only");
  expect([begun, left].map(demo => DemoSquareSales.health(demo, 0).level)).toEqual(["amber", "green"]);
});

test("the panel warns only when the import has begun and nothing is recorded", () => {
  const red = { level: "red", live: true, reasons: [" ", " Square has ended the connection. "] };
  const warning = (changes: object) => SquareHealth.warning(squareHealth({ ...red, ...changes }));
  expect(warning({})).toBe("Square sales aren't being recorded. Square has ended the connection.");
  expect(warning({ reasons: null })).toBe("Square sales aren't being recorded.");
  expect([{ live: false }, { level: "amber" }, { level: 1 }].map(warning)).toEqual([null, null, null]);
  const counts = { reviews: { open: 2 }, zoho: { calls: 1200, budget: 2000 } };
  const health = squareHealth({ ...red, ...counts, checkedAt: 5, lastOkAt: 5 });
  expect(health && SquareHealth.lines(health).slice(1, 3)).toEqual(["2 in review", "Zoho calls today: 1,200 of 2,000"]);
  expect(health && SquareHealth.lines(health)[3]).not.toContain("successful");
});
