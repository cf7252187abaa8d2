import { expect, test } from "vitest";
import { plainText } from "../../core/quote/quoteText";
import { lineID, Quoting } from "../../testing/people/quoting";
import { finishInTessan } from "../../testing/service/quote/plandrelPage";
import { PRICE_LIST_RATES } from "../../testing/service/quote/priceLists";
import { Refusal } from "../../testing/service/routes";
import { ZOHO } from "../../testing/service/zoho/zoho";
import { PRICE_LIST_IDS } from "../../testing/service/zoho/zohoBooks";
import { replacing } from "../../testing/states/replaceStates";

const AT_TRADE_PRICES = ["1 B30_WS 90.00", "1 W3030_WS 45.00"];
const [B30, W3030, TK8] = [lineID("B30_WS"), lineID("W3030_WS"), lineID("TK8_WS")];

async function atTradePrices(): Promise<Quoting> {
  const at = await Quoting.with("B30_WS", "W3030_WS");
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await at.atRest();
  return at;
}

async function apply(at: Quoting): Promise<void> {
  at.send.applyReplace();
  await at.atRest();
}

test("ticked lines give way to the picks in one step, which the footer offers to undo", async () => {
  const at = replacing(await Quoting.with("B30_WS", "HINGE_SC", "W3030_WS"), 2, "tk8", "unpriced");
  const before = at.lines;
  at.send.tickReplaceLine(B30, true);
  at.send.setReplacementQuantity(TK8, "1,200");
  await apply(at);
  expect([at.lines, at.pane.replace]).toEqual([["1200 TK8_WS 20.00", "1 UNPRICED", "1 HINGE_SC 4.50"], null]);
  expect(at.pane.lines[0]?.linked).toBe(true);
  expect(at.notice).toMatch(/^Replaced 2 lines with 2 items\. Enter selling rates/);
  expect(at.quote.edits).toMatchObject({ undoTitle: "Replaced 2 lines with 2 items", offersUndo: true });
  at.send.undoQuote();
  expect(at.lines).toEqual(before);
});

test("only what is offered can be picked, and nothing is replaced while a quantity is no number", async () => {
  const at = replacing(await Quoting.with("B30_WS"), 0);
  at.send.searchReplacement("w3030");
  at.send.pickReplacement(TK8);
  expect(at.pane.replace?.picks).toEqual([]);
  at.send.pickReplacement(W3030);
  at.send.setReplacementQuantity(W3030, "two");
  await apply(at);
  expect([at.lines, at.pane.replace?.locked]).toEqual([["1 B30_WS 100.00"], false]);
});

test.each<[string, (at: Quoting) => void]>([
  ["on a line that has gone", at => at.send.removeLine(B30)],
  ["under another sheet", at => at.app.palette.open()],
])("it doesn't open %s", async (_, before) => {
  const at = await atTradePrices();
  before(at);
  at.send.openReplace(B30);
  expect(at.pane.replace).toBeNull();
});

test("an item in its own line's place is priced anew, and the lines that stay keep their rates", async () => {
  const at = await atTradePrices();
  at.send.setRate(W3030, "7");
  at.quote.edits.edit({ preservedRateLineIDs: new Set([B30, W3030]) });
  await apply(replacing(at, 0, "b30_ws", "w3030"));
  expect([at.lines, [...at.quote.state.preservedRateLineIDs]]).toEqual([
    ["1 B30_WS 90.00", "2 W3030_WS 7.00"],
    [W3030],
  ]);
  at.send.selectPriceList("");
  await apply(replacing(at, 1, "w3030"));
  expect([at.lines[1], at.quote.state.preservedRateLineIDs.size]).toEqual(["2 W3030_WS 50.00", 0]);
});

test("it is locked while Books prices, says why that failed, and replaces once for two presses", async () => {
  const at = replacing(await atTradePrices(), 0, "b30_wsx");
  at.service.next(PRICE_LIST_RATES, { answer: new Refusal(400, { error: "Not now." }) });
  await apply(at);
  const error = "Price-list rates could not be applied. The quote was kept. Not now.";
  expect([at.lines, at.pane.replace]).toMatchObject([AT_TRADE_PRICES, { error, locked: false }]);
  at.send.applyReplace();
  at.send.applyReplace();
  expect(at.pane.replace).toMatchObject({ error: null, locked: true, applyDisabled: true });
  await at.atRest();
  expect([at.lines, at.pane.replace]).toEqual([["1 B30_WSx 130.50", "1 W3030_WS 45.00"], null]);
});

test("Enter picks the version that the line has", async () => {
  const at = await Quoting.with("B30_WSx", "B30_WS");
  for (const line of ["B30_WSx", "B30_WS"] as const) {
    at.send.openReplace(lineID(line));
    at.send.searchReplacement("b30");
    at.send.pickFirstReplacement();
    expect(at.pane.replace?.picks).toMatchObject([{ label: line }]);
    at.send.closeReplace();
  }
});

test("it waits for what is being priced", async () => {
  const at = replacing(await atTradePrices(), 0, "b30_wsx");
  at.send.setQuantity(W3030, "20");
  await apply(at);
  expect(at.lines).toEqual(["1 B30_WSx 130.50", "20 W3030_WS 40.00"]);
});

test("a quantity that was typed right before Apply counts, though its price is still to come", async () => {
  const at = await atTradePrices();
  at.send.setQuantity(B30, "5");
  replacing(at, 0, "b30_wsx");
  await apply(at);
  expect(at.lines[0]).toBe("5 B30_WSx 130.50");
});

test("during a sync nothing is replaced, and after it the picks are as the catalog has them", async () => {
  const at = replacing(await Quoting.with("B30_WS"), 0, "tk8", "w3030");
  at.send.setReplacementQuantity(TK8, "7");
  at.service.zoho.change(TK8, { rate: 22 });
  at.service.zoho.change(W3030, { status: "inactive" });
  const release = at.service.hold(ZOHO);
  at.app.catalogSync.sync();
  at.send.applyReplace();
  expect(at.pane.replace?.error).toBe("The catalog is syncing, so nothing was replaced. Replace once it finishes.");
  release();
  await at.app.catalogSync.atRest();
  expect(at.pane.replace).toMatchObject({
    error: null,
    blocker: "W3030_WS isn't in the catalog any more. Take it off, or pick another item.",
    picks: [{ price: "$22.00", quantity: "7" }, {}],
  });
  at.send.unpickReplacement(W3030);
  await apply(at);
  expect(at.lines).toEqual(["7 TK8_WS 22.00"]);
});

test.each<[string, (at: Quoting) => unknown, object | null]>([
  ["Cancel", at => at.send.closeReplace(), null],
  [
    "a sync that brings another rate",
    at => {
      at.service.zoho.change(lineID("B30_WSx"), { rate: 150 });
      at.app.catalogSync.sync();
      return at.app.catalogSync.atRest();
    },
    { locked: false, error: expect.stringMatching(/has just changed, so nothing was replaced/) },
  ],
])("after %s the rates that were on their way replace nothing", async (_, meanwhile, sheet) => {
  const at = replacing(await atTradePrices(), 0, "b30_wsx");
  const release = at.service.hold(PRICE_LIST_RATES);
  at.send.applyReplace();
  await meanwhile(at);
  release();
  await at.atRest();
  expect([at.lines, at.pane.replace]).toEqual([AT_TRADE_PRICES, sheet && expect.objectContaining(sheet)]);
});

test("what was picked comes back with its quote after a look at the demo", async () => {
  const at = await Quoting.with("B30_WS", "W3030_WS");
  replacing(at, 0);
  expect(at.pane.replace?.holdsWork).toBe(false);
  at.send.tickReplaceLine(W3030, true);
  at.send.searchReplacement("tk8");
  at.send.pickFirstReplacement();
  const before = at.pane.replace;
  await at.lookAtDemo();
  expect(at.pane.replace).toEqual(before);

  at.send.tryDemo();
  at.app.tour.startTour(); // Nothing opens in the panel before the tour ends.
  at.app.connection.returnToConnectedCatalog();
  at.books.items = at.books.items.map(each => ({ ...each, item_id: `9${each.item_id}` }));
  await at.sync();
  expect(at.app.replace.isOpen).toBe(false);
  at.app.tour.finishTour();
  expect(at.pane.replace).toEqual(before);
  expect(before?.holdsWork).toBe(true);
});

test.each<[string, (at: Quoting) => void]>([
  ["an import", ({ quote }) => quote.importing.importQuoteText(plainText(quote.draft, "USD"))],
  ["Clear", at => at.send.clearQuote()],
  ["Undo", at => at.send.undoQuote()],
  ["a design", at => at.finishDesign(finishInTessan({ B30_WS: 2 }))],
  ["the demo", at => at.app.connection.useDemo()],
])("%s closes it", async (_, swap) => {
  const at = replacing(await Quoting.with("B30_WS"), 0, "tk8");
  expect(at.app.covers.hasOpenSheet).toBe(true);
  swap(at);
  expect(at.app.covers.hasOpenSheet).toBe(false);
});
