import { afterEach, expect, test, vi } from "vitest";
import { SHEET_TEXTS } from "../../core/quotePicture/quoteSheet";
import { Chance } from "../../testing/badDay/chance";
import { lineID, Quoting, type ShopSKU } from "../../testing/people/quoting";
import { EXEMPTION_IDS, LOCATION_IDS, PRICE_LIST_IDS, TAX_IDS } from "../../testing/service/zoho/zohoBooks";
import { clock } from "../http/runtime";

type Action = (at: Quoting) => unknown;

const [B30, W30] = [lineID("B30_WS"), lineID("W3030_WS")];

afterEach(() => void vi.restoreAllMocks());

/** Runs the actions on a quote of two lines. Returns the titles of its undo steps, latest first. */
async function steps(actions: readonly Action[]): Promise<readonly string[]> {
  const at = await Quoting.with("B30_WS", "W3030_WS");
  at.quote.edits.endUndo();
  vi.spyOn(clock, "now").mockReturnValue(clock.now()); // Stops the clock, so that only `pause` takes time, however slow the computer is.
  for (const action of actions) {
    await action(at);
    await at.atRest();
  }
  const titles: string[] = [];
  for (; at.quote.canUndo; at.send.undoQuote()) titles.push(at.quote.edits.undoTitle ?? "");
  return titles;
}

const quantity =
  (id: string, text: string): Action =>
  at =>
    at.send.setQuantity(id, text);
const shipping =
  (text: string): Action =>
  at =>
    at.send.setShippingText(text);
const pause: Action = () => vi.spyOn(clock, "now").mockReturnValue(clock.now() + 10_000);

test.each<{ what: string; actions: readonly Action[]; titles: readonly string[] }>([
  {
    what: "typing is one step, also through a text that is no amount",
    actions: [shipping("1"), shipping("1x"), shipping("15"), at => at.send.finishShipping()],
    titles: ["Changed shipping"],
  },
  { what: "typing that is deleted again is none", actions: [shipping("1"), shipping("")], titles: [] },
  {
    what: "a pause ends a run",
    actions: [shipping("1"), pause, shipping("12")],
    titles: Array(2).fill("Changed shipping"),
  },
  {
    what: "a run is on one line",
    actions: [quantity(B30, "2"), quantity(B30, "3"), quantity(W30, "2")],
    titles: ["Changed W3030_WS quantity", "Changed B30_WS quantity"],
  },
  {
    what: "each move is a step",
    actions: [at => at.send.moveLine(B30, 1), at => at.send.moveLine(B30, -1)],
    titles: ["Reordered the lines", "Reordered the lines"],
  },
  {
    what: "all that one action changes is one step",
    actions: [at => [at.send.removeLine(B30), at.send.setTaxMode("none")], at => at.choose("Carmen")],
    titles: ["Chose Carmen Resale", "Removed B30_WS"],
  },
  {
    what: "each detail of the picture is a run of its own",
    actions: [
      ...SHEET_TEXTS.flatMap(field => ["1", "12"].map<Action>(text => at => at.send.setSheet(field, text))),
      at => at.send.setTaxMode("picture"),
      at => at.send.setPictureTax("percentageText", "7"),
    ],
    titles: [
      ...["Changed the picture tax", "Edited the assembly fee", "Edited the quote number", "Edited the project"],
      ...["Edited the phone", "Edited who it's for"],
    ],
  },
  {
    what: "a step says what it changed",
    actions: [
      at => at.add("TK8_WS"),
      at => at.send.setRate(B30, "5"),
      at => at.send.setDiscountKind("amount"),
      at => at.send.selectTax(TAX_IDS.ohio),
      at => at.send.selectLocation(LOCATION_IDS.warehouse),
      at => at.send.clearQuote(),
      at => at.send.selectPriceList(PRICE_LIST_IDS.trade),
    ],
    titles: [
      ...["Chose Trade", "Cleared the quote", "Changed the location", "Changed the tax", "Chose a discount"],
      ...["Changed B30_WS rate", "Added TK8_WS"],
    ],
  },
])("$what", async ({ actions, titles }) => expect(await steps(actions)).toEqual(titles));

test("the oldest of 51 steps goes", async () => {
  const actions = Array.from({ length: 51 }, (_, place) => quantity(place % 2 ? B30 : W30, String(place + 2)));
  expect(await steps(actions)).toHaveLength(50);
});

test("Undo is offered after what takes something away, and a new edit ends Redo", async () => {
  const at = await Quoting.with("B30_WS");
  const { edits } = at.quote;
  expect(edits.offersUndo).toBe(false);
  at.send.clearQuote();
  expect([edits.offersUndo, at.notice, at.pane.clearDisabled]).toEqual([true, "Quote cleared.", true]);
  at.send.undoQuote();
  expect([at.lines, at.notice, edits.redoTitle]).toEqual([
    ["1 B30_WS 100.00"],
    "Undid: Cleared the quote.",
    "Cleared the quote",
  ]);
  at.send.setQuantity(B30, "2");
  expect([edits.offersUndo, at.quote.canRedo]).toEqual([false, false]);
});

test("a change that passes by the answer that is on its way is a fault in the code", async () => {
  const at = await Quoting.with("B30_WS");
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  const { edits, draft } = at.quote;
  expect(() => edits.edit({ draft: { ...draft, lines: [] } })).toThrow("out of turn");
  await at.atRest();
  expect(at.lines).toEqual(["1 B30_WS 90.00"]);
});

function randomAction(pick: <Value>(values: readonly Value[]) => Value): Action {
  const sku = pick<ShopSKU>(["B30_WS", "B30_WSx", "TK8_WS", "HINGE_SC", "UNPRICED"]);
  const [id, text] = [lineID(sku), pick(["1", "12", "0.5", "", "x", "150"])];
  return pick<Action>([
    at => at.press(sku),
    at => at.press(sku),
    at => at.send.setQuantity(id, text),
    at => at.send.setRate(id, text),
    at => at.send.removeLine(id),
    at => at.send.moveLine(id, pick([-1, 1])),
    at => at.send.convertQuoteAssembly(pick(["assembled", "unassembled"])),
    at => at.pick(pick(["Ann", "Bill", "Carmen"])),
    at => at.send.clearCustomer(),
    at => at.send.setTaxMode(pick(["none", "tax", "exempt", "picture"])),
    at => at.send.setSheet(pick(SHEET_TEXTS), text),
    at => at.send.selectExemption(EXEMPTION_IDS.nonprofit),
    at => at.send.selectLocation(pick(Object.values(LOCATION_IDS))),
    at => at.send.setDiscountKind(pick(["none", "amount", "percentage"])),
    at => at.send.setDiscountText(text),
    at => at.send.setShippingText(text),
    at => at.send.selectPriceList(pick(["", PRICE_LIST_IDS.trade])),
    at => at.send.clearQuote(),
  ]);
}

test.each([1, 2, 3, 4, 5, 6])("50 edits of seed %i, all undone, give the start, and all redone the end", async seed => {
  const chance = new Chance(seed);
  const at = await Quoting.with();
  const start = at.quote.state;
  for (let count = 0; count < 49; count++) {
    await randomAction(values => chance.one(values))(at);
    await at.atRest();
  }
  await at.add("W3030_WS"); // The last random edit may have cleared the quote.
  const end = at.quote.state;
  expect(end).not.toEqual(start);
  while (at.quote.canUndo) at.send.undoQuote();
  expect(at.quote.state).toEqual(start);
  while (at.quote.canRedo) at.send.redoQuote();
  expect(at.quote.state).toEqual(end);
});
