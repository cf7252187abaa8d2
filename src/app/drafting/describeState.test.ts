import { expect, test } from "vitest";
import type { StreamedDraftLine } from "../../core/drafting/answer/draftLineReader";
import type { DraftChange, DraftProposal } from "../../core/drafting/draft";
import { dec } from "../../core/values/decimal";
import { lineID, Quoting } from "../../testing/people/quoting";
import { draftChange, draftOf } from "../../testing/records/draftAsks";
import type { DraftConversation } from "./draftConversation";
import type { QuoteDraftSession } from "./draftSession";

/** State of "Describe a quote" for a quote with one B30_WS at $100. */
async function sheet(session: Partial<QuoteDraftSession>, turns: DraftConversation["turns"] = []) {
  const at = await Quoting.with("B30_WS");
  at.send.openDescribe();
  Object.assign(at.app.drafting, session);
  at.app.drafting.conversation.turns = turns;
  const { describe } = at.pane;
  if (!describe) throw new Error("Describe a quote is closed.");
  return describe;
}

async function card(changes: readonly DraftChange[], others: Partial<DraftProposal> = {}) {
  const { proposal } = await sheet({ proposal: draftOf(changes, others) });
  if (!proposal) throw new Error("There is no draft.");
  return proposal;
}

const onQuote = { before: dec("1"), lineID: lineID("B30_WS"), rate: dec("100") };

test.each([
  {
    what: "adds",
    change: draftChange("A", "2", { rate: dec("10.004") }),
    line: "+ × 2 $20.00",
    heard: "2 A, A, $20.00",
    subtotal: "$100.00 > $120.00",
  },
  {
    what: "changes",
    change: draftChange("A", "3", onQuote),
    line: "→ 1 → 3 $300.00",
    heard: "3 A instead of 1, A, $300.00",
    subtotal: "$100.00 > $300.00",
  },
  {
    what: "keeps",
    change: draftChange("A", "1", onQuote),
    line: "= × 1, kept $100.00",
    heard: "1 A as before, A, $100.00",
    subtotal: "$100.00",
  },
  {
    what: "removes",
    change: draftChange("A", "0", onQuote),
    line: "− remove (was 1) null",
    heard: "removing 1 A, A",
    subtotal: "$100.00 > $0.00",
  },
  {
    what: "has no price for",
    change: draftChange("A", "1"),
    line: "+ × 1 no price",
    heard: "1 A, A, no price",
    subtotal: "$100.00 > no price",
  },
  {
    what: "has a price list for",
    change: draftChange("A", "1", { listed: true }),
    line: "+ × 1 price list",
    heard: "1 A, A, price list",
    subtotal: "Set by the price list",
  },
])("a draft that $what a line says so, and what it comes to", async ({ change, line, heard, subtotal }) => {
  const { areas, subtotal: sum } = await card([change]);
  const [drawn] = areas[0]?.lines ?? [];
  expect([`${drawn?.sign} ${drawn?.quantity} ${drawn?.price}`, drawn?.spoken]).toEqual([line, heard]);
  expect(sum.before === null ? sum.after : `${sum.before} > ${sum.after}`).toBe(subtotal);
});

test("lines stand by area, in the order of the first of each", async () => {
  const { areas } = await card([
    draftChange("B", "1", { area: "Island" }),
    draftChange("A", "0", onQuote),
    draftChange("C", "1"),
    draftChange("D", "1", { area: "Island" }),
  ]);
  expect(areas.map(({ title, lines }) => `${title}: ${lines.map(({ sku }) => sku)}`)).toEqual([
    "Island: B,D",
    "Removed: A",
    "Lines: C",
  ]);
});

test("a draft names all that it sets besides the lines", async () => {
  const { details, applyTitle, applyDisabled } = await card([], {
    details: { customerName: "Ann Plain", phone: "", project: "Lake house" },
    pricing: { discountPercent: dec("7.5"), tax: "exempt", deliveryFee: dec("150"), assemblyFee: dec("0") },
    assembly: "unassembled",
    followUps: ["make picture"],
  });
  expect(details.join(", ")).toBe(
    "For Ann Plain, Project Lake house, No phone number, Unassembled (RTA), 7.5% off, Tax exempt, Delivery $150.00, No assembly fee, Then: make picture",
  );
  expect([applyTitle, applyDisabled]).toEqual(["Apply", false]);
});

const streamed = (action: "add" | "set", quantity: number): StreamedDraftLine => ({
  ...{ action, quantity, sku: "B30_WS", area: "", reason: "", source: "said" },
});

test("lines that stream in have their item's name, and say what becomes of them", async () => {
  const lines = [streamed("add", 2), streamed("set", 3), streamed("set", 0), { ...streamed("add", 1), sku: "GONE" }];
  const { drafting } = await sheet({ drafting: { by: "The AI", started: 0, refining: false, attempt: 1, lines } });
  expect(drafting?.lines.map(({ name, quantity }) => `${name}: ${quantity}`)).toEqual([
    "Cabinet B30_WS: 2",
    "Cabinet B30_WS: make it 3",
    "Cabinet B30_WS: remove",
    "null: 1",
  ]);
});

test("the last reply stands in the conversation only, and of that four turns", async () => {
  const turns = ["1", "2", "3", "4", "5"].map(said => ({ said, reply: `Did ${said}.`, leftOut: "", outcome: "" }));
  const held = { reply: "Did 5.", proposal: draftOf([]) };
  const state = await sheet(held, turns);
  expect([state.reply, state.turns, state.history.map(({ said }) => said).join("")]).toEqual([null, 5, "2345"]);
  expect((await sheet({ ...held, reply: "Busy.", failed: true }, turns)).reply).toBe("Busy.");
});
