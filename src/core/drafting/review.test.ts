import { expect, test } from "vitest";
import { draftChange, draftOf } from "../../testing/records/draftAsks";
import { available, item } from "../../testing/records/items";
import { line } from "../../testing/records/quotes";
import { QuoteStockCatalog } from "../catalog/stockCatalog";
import { quoteStock } from "../quote/stock/quoteLineStock";
import { dec } from "../values/decimal";
import type { DraftChange, DraftProposal } from "./draft";
import {
  type CountStock,
  draftedLines,
  draftLineStock,
  draftStockNote,
  draftUnchangedShortages,
  proposalChanges,
  proposalSubtotals,
  toggleChange,
} from "./review";

/** Each item's SKU is also its ID. */
const ITEMS = Object.entries({ B30_WS: "5", B30_WSx: "0", W30_WS: "2", SB36_WS: "0" }).map(([sku, count]) =>
  item({ id: sku, sku, rate: dec("100"), stock: available(count) }),
);
const SOURCE = { catalog: QuoteStockCatalog.of(ITEMS), details: new Map(), basis: "physical" } as const;
const count: CountStock = lines => quoteStock(SOURCE, lines, null);

const quoted = (sku: string, quantity: string, rate: string | null = "100") =>
  line({ sourceItemID: sku, sku, quantity: dec(quantity), rate: rate === null ? null : dec(rate) });

/** "0 > 2": quantity before and after. If the first is 0, the change adds a line. */
function change(sku: string, quantities: string, changes: Partial<DraftChange> = {}): DraftChange {
  const [before = "", after = ""] = quantities.split(" > ");
  return draftChange(sku, after, {
    ...{ before: dec(before), lineID: before === "0" ? null : sku, rate: dec("100") },
    item: ITEMS.find(each => each.sku === sku) ?? null,
    ...changes,
  });
}

const OFF = { included: false };

test("two that go together are ticked together, whatever the other was", () => {
  const swap = draftOf([
    change("B30_WS", "2 > 0", { pair: "B30_WSx" }),
    change("B30_WSx", "0 > 2", { ...OFF, pair: "B30_WS" }),
    change("W30_WS", "0 > 1"),
  ]);
  const ticks = (proposal: DraftProposal) => proposal.changes.map(({ included }) => included);
  const off = toggleChange(swap, "B30_WS");
  expect([ticks(off), ticks(toggleChange(off, "B30_WSx"))]).toEqual([
    [false, false, true],
    [true, true, true],
  ]);
  expect(toggleChange(swap, "SB36_WS")).toBe(swap);
});

test.each([
  {
    what: "changes, removes and adds",
    proposal: draftOf([change("B30_WS", "2 > 3"), change("W30_WS", "1 > 0"), change("SB36_WS", "0 > 1")]),
    lines: "3 B30_WS, 1 SB36_WS",
  },
  {
    what: "starts over, and keeps what it names even if that is unticked",
    proposal: draftOf([change("W30_WS", "1 > 4", OFF), change("SB36_WS", "0 > 1")], { startOver: "lines" }),
    lines: "1 W30_WS, 1 SB36_WS",
  },
  {
    what: "can't remove what isn't there, nor add what the catalog hasn't",
    proposal: draftOf([change("SB36_WS", "1 > 0"), change("GONE", "0 > 1")]),
    lines: "2 B30_WS, 1 W30_WS",
  },
])("a draft $what", ({ proposal, lines }) => {
  const drafted = draftedLines(proposal, [quoted("B30_WS", "2"), quoted("W30_WS", "1")]);
  expect(drafted.map(({ quantity, sku }) => `${quantity} ${sku}`).join(", ")).toBe(lines);
});

test.each([
  { what: "counts with the quote's", changes: [change("B30_WSx", "0 > 4")], notes: ["3 available"] },
  { what: "that is out says so", changes: [change("SB36_WS", "0 > 1")], notes: ["None available"] },
  { what: "that is enough or goes says nothing", changes: [change("W30_WS", "0 > 2"), change("B30_WS", "2 > 0")] },
  {
    what: "is counted as if it were ticked, and no other unticked one",
    changes: [change("W30_WS", "0 > 3", OFF), change("B30_WS", "2 > 5", OFF), change("B30_WSx", "0 > 3", OFF)],
    notes: ["2 available"],
  },
  {
    what: "is counted with the one that it goes with",
    changes: [
      change("B30_WS", "2 > 0", { ...OFF, pair: "B30_WSx" }),
      change("B30_WSx", "0 > 5", { ...OFF, pair: "B30_WS" }),
    ],
  },
])("a change $what", ({ changes, notes = [] }) => {
  const stock = draftLineStock(draftOf(changes), [quoted("B30_WS", "2")], count);
  expect(changes.flatMap(each => draftStockNote(stock.get(each)) ?? [])).toEqual(notes);
});

test("warns of lines that only the draft would leave short", () => {
  const lines = [quoted("B30_WSx", "3"), quoted("SB36_WS", "1"), quoted("W30_WS", "1")];
  const shortages = (...changes: DraftChange[]) => draftUnchangedShortages(draftOf(changes), lines, count);
  expect(shortages(change("B30_WS", "0 > 3"))).toEqual(["B30_WSx, left as it is, would be short: 2 available."]);
  expect(shortages(change("B30_WS", "0 > 5"))).toEqual(["B30_WSx, left as it is, would be out of stock."]);
  expect(shortages(change("B30_WS", "0 > 5", OFF), change("W30_WS", "1 > 9"))).toEqual([]);
});

test.each([
  { what: "nothing but an assembly", proposal: draftOf([], { assembly: "assembled" }), changes: false },
  { what: "only unticked lines", proposal: draftOf([change("B30_WS", "0 > 1", OFF)]), changes: false },
  { what: "a detail that it takes off", proposal: draftOf([], { details: { phone: "" } }), changes: true },
  { what: "a charge", proposal: draftOf([], { pricing: { noDiscount: true } }), changes: true },
  { what: "something to do afterwards", proposal: draftOf([], { followUps: ["make picture"] }), changes: true },
  { what: "a quote that starts over", proposal: draftOf([], { startOver: "lines" }), changes: true },
])("a draft with $what changes something: $changes", ({ proposal, changes }) =>
  expect(proposalChanges(proposal)).toBe(changes),
);

test.each([
  {
    what: "as the page's figures add up",
    changes: [change("W30_WS", "0 > 3", { rate: dec("10.004") })],
    sums: "200 230",
  },
  { what: "without a line that goes", changes: [change("B30_WS", "2 > 0")], sums: "200 0" },
  { what: "not while a rate is missing", changes: [change("W30_WS", "0 > 1", { rate: null })], sums: "200 null" },
  {
    what: "once the line without a rate goes",
    lines: [quoted("B30_WS", "2"), quoted("SB36_WS", "1", null)],
    changes: [change("SB36_WS", "1 > 0", { rate: null })],
    sums: "null 200",
  },
  {
    what: "without the lines that a new start leaves behind",
    changes: [change("W30_WS", "0 > 1")],
    startOver: "lines" as const,
    sums: "200 100",
  },
])("the subtotal counts $what", ({ lines = [quoted("B30_WS", "2")], changes, startOver = null, sums }) => {
  const { before, after } = proposalSubtotals(draftOf(changes, { startOver }), lines);
  expect(`${before} ${after}`).toBe(sums);
});
