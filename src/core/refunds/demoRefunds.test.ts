import { expect, test } from "vitest";
import { documentOf } from "../../testing/records/documents";
import { refundOf } from "../../testing/records/refunds";
import { DocumentDemoData } from "../documents/demoDocuments";
import type { DocumentRecord } from "../documents/document";
import { Decimal, dec } from "../values/decimal";
import { DemoRefunds } from "./demoRefunds";
import { RefundDraft } from "./form/refundDraft";
import { refundRow } from "./plan/saleRefund";
import type { UnitField } from "./record/refundUnits";

const NOW = Date.UTC(2026, 0, 5, 15);

const demoDocument = (kind: "quotes" | "invoices", number: string): DocumentRecord => {
  const document = DocumentDemoData.records(kind, NOW).find(each => each.number === number);
  if (!document) throw new Error(`The demo has no ${number}.`);
  return document;
};
const choose = (invoice: DocumentRecord, field: UnitField, units: number) =>
  RefundDraft.withUnits(RefundDraft.make(invoice.id), null, "601", field, Decimal.of(units));
const started = (demo: DemoRefunds, invoice: DocumentRecord, draft: RefundDraft) =>
  DemoRefunds.start(demo, invoice, draft, DemoRefunds.plan(demo, invoice, draft), NOW);

/** States that the demo's newest refund goes through, one for each Check. */
function statesOf(demo: DemoRefunds): readonly string[] {
  const [newest] = demo.refunds;
  if (!newest || newest.state === "completed") return newest ? [newest.state] : [];
  return [newest.state, ...statesOf(DemoRefunds.check(demo, newest.id, NOW))];
}

test("an exchange in the demo owes the difference, and is over after two Checks", () => {
  const [invoice, quote] = [demoDocument("invoices", "INV-002"), demoDocument("quotes", "QT-002")];
  const replacement = { id: quote.id, number: quote.number, total: quote.total ?? Decimal.zero };
  const draft = { ...choose(invoice, "returned", 1), kind: "exchange", quote: replacement } as const;
  const plan = DemoRefunds.plan(DemoRefunds.none, invoice, draft);
  expect(plan).toMatchObject({ credit: dec("189"), refund: Decimal.zero, exchange: { owed: dec("567") } });
  const demo = started(DemoRefunds.none, invoice, draft);
  expect(statesOf(demo)).toEqual(["recording", "collecting", "completed"]);
  expect(demo.refunds).toMatchObject([{ tenders: [], waiting: null, exchangeQuoteID: quote.id }]);
});

test("a refund in the demo outlasts a restart, and is started once", () => {
  const invoice = demoDocument("invoices", "INV-001");
  const draft = choose(invoice, "returned", 2);
  const demo = started(DemoRefunds.none, invoice, draft);
  expect(started(demo, invoice, draft)).toBe(demo);
  expect(() => started(demo, invoice, choose(invoice, "returned", 1))).toThrow("already has a refund in progress");
  const saved = JSON.parse(JSON.stringify(DemoRefunds.written(demo)));
  expect(DemoRefunds.read(saved)).toEqual(demo);
  expect(DemoRefunds.read({ refunds: [...saved.refunds, { id: "" }, 7], owed: [["r1", "much"]] })).toEqual({
    ...demo,
    owed: new Map(),
  });
  expect(statesOf(demo)).toEqual(["awaiting_provider", "recording", "completed"]);
  const [{ id } = refundOf()] = demo.refunds;
  const over = [1, 2].reduce(each => DemoRefunds.check(each, id, NOW), demo);
  const next = DemoRefunds.plan(over, invoice, choose(invoice, "quantity", 1));
  expect(next).toMatchObject({ credit: dec("189"), lines: [{ quantity: Decimal.of(4), amount: dec("756") }] });
  expect(next.tenders).toMatchObject([{ refundable: dec("756") }]);
});

test.each([
  ["uncollected", "189"],
  ["returned", "0"],
] as const)("%s units free %s of the credit", (field, freed) => {
  const invoice = demoDocument("invoices", "INV-001");
  const { refunds } = started(DemoRefunds.none, invoice, choose(invoice, field, 1));
  expect(refunds[0]?.freed).toEqual(dec(freed));
});

test.each([
  { total: "100", prices: ["33.33", "33.33", "33.33"], worth: "33.34 33.33 33.33" },
  { total: "107.50", prices: ["33.33", "66.67", null], worth: "35.83 71.67" },
  { total: "5", prices: ["0", "0"], worth: "2.5 2.5" },
])("an invoice of $total is worth its lines: $worth", ({ total, prices, worth }) => {
  const [sold] = demoDocument("invoices", "INV-001").lines;
  if (!sold) throw new Error("It has no lines.");
  const lines = prices.map((price, place) => ({
    ...sold,
    id: `${place}`,
    quantity: Decimal.one,
    total: price ? dec(price) : null,
  }));
  const plan = DemoRefunds.plan(
    DemoRefunds.none,
    documentOf("invoices", { total: dec(total), lines }),
    RefundDraft.make("501"),
  );
  expect(plan.lines.map(({ amount }) => amount).join(" ")).toBe(worth);
});

test("a refund is written as the service answers it", () => {
  const claim = { state: "claimed", operationKey: "k1", byName: "Sam", mine: true };
  const tender = { paymentId: "p1", kind: "cash", amount: "5.10", handoff: true, handback: claim, books: "unrecorded" };
  const refund = refundOf({ tenders: [tender, { paymentId: "p2", repaid: 1 }], freed: "0.5", manualBooks: ["Soon."] });
  expect(refundOf(refundRow(refund))).toEqual(refund);
});
