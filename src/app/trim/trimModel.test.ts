/*
 * Drives the trim sheet, which works out pieces of toe kick, crown and shoe from the cabinets on a
 * quote and sets them as lines. Trimming.over starts a test with the sheet open; the test then
 * sends the page's messages and reads back the sheet, the quantities or the notice. Setting and
 * toggling carry the sheet's version, so a test can keep an older one to show that a late key is
 * refused. With a price list selected, setting waits for Books, and holding that answer makes room
 * for something else to happen in between.
 */
import { expect, test } from "vitest";
import { plainText } from "../../core/quote/quoteText";
import { trimIntents } from "../../main/trim/trimIntents";
import { testWindows } from "../../testing/people/models";
import { BASES, Trimming } from "../../testing/people/trimming";
import { finishInTessan } from "../../testing/service/quote/plandrelPage";
import { PRICE_LIST_RATES } from "../../testing/service/quote/priceLists";
import { PRICE_LIST_IDS } from "../../testing/service/zoho/zohoBooks";

const CABINETS = ["2 B24_WS", "1 B36_WS"];
const OTHER_PIECES = expect.stringMatching(/has just changed, so nothing was set/);

/**
 * Waits until the price list has been applied, so that an answer a test later drops or holds
 * belongs to the test's own step.
 */
async function withPriceList(): Promise<Trimming> {
  const at = await Trimming.over(BASES);
  at.send.selectPriceList(PRICE_LIST_IDS.trade);
  await at.atRest();
  return at;
}

async function syncCatalog({ app }: Trimming): Promise<void> {
  app.items.sync();
  await app.catalogSync.atRest();
}

// The cabinets give 2 × 24 + 36 = 84 inches. An empty field keeps that length, and 15' is read as
// 180 inches.
test.each([
  ["", 1],
  ["120", 2],
  ["15'", 3],
])("84″ of toe kick, typed over with “%s” just before Enter, sets %i", async (typed, pieces) => {
  const at = await Trimming.over(BASES);
  // The version is read before the length is typed, as when Enter comes before the page has drawn
  // again. It must still be accepted, and with the new length.
  const { version, rows } = at.sheet;
  expect([rows[0]?.lengthPlaceholder, at.ticked]).toEqual(["84″", ["1 piece TK8_WS"]]);
  at.send.typeTrimLength("toe-kick", typed);
  at.send.setTrimOnQuote(version);
  expect([at.pane.trim, at.quantities]).toEqual([null, [...CABINETS, `${pieces} TK8_WS`]]);
  expect(at.pane.notice).toEqual({ text: `Set ${pieces} TK8_WS on the quote.`, isProblem: false });
});

test("all kinds are one step, which joins no change of a quantity just before or after it", async () => {
  // The 5 pieces already on the quote are replaced by the 1 that is needed, not added to. A single
  // undo brings back the 5 and takes the crown away too.
  const at = await Trimming.over({ ...BASES, W3030_WS: 4, TK8_WS: 5 });
  at.send.setTrimIncluded("crown", true);
  await at.set();
  expect(at.quantities).toEqual([...CABINETS, "4 W3030_WS", "1 TK8_WS", "2 CM4_WS"]);
  at.send.undoQuote();
  expect(at.quantities).toEqual([...CABINETS, "4 W3030_WS", "5 TK8_WS"]);

  at.send.setQuantity(at.idOf("TK8_WS"), "7");
  at.send.openTrim("click");
  await at.set();
  // The quantity goes from 7 to 1 by the sheet and then to 2 by hand. If the sheet's step joined
  // either neighbour, an undo would skip the 1 or the 7.
  at.send.setQuantity(at.idOf("TK8_WS"), "2");
  at.send.undoQuote();
  expect(at.quantities.at(-1)).toBe("1 TK8_WS");
  at.send.undoQuote();
  expect(at.quantities.at(-1)).toBe("7 TK8_WS");
});

// Four wall cabinets of 30 inches need 2 pieces of crown, but 4 are on the quote. The same profile
// is corrected to 2, while a different profile gets a line of its own and leaves the 4 alone.
test.each([
  {
    what: "a kind that was counted by hand or by a design",
    choose: ({ send }: Trimming) => send.setTrimIncluded("shoe", true),
    summary: "Sets 1 TK8_WS, CM4_WS 4 → 2, 1 SHOE_WS on the quote.",
    staying: null,
    set: ["2 CM4_WS", "1 TK8_WS", "1 SHOE_WS"],
  },
  {
    what: "another profile beside the one that is there",
    choose: ({ send }: Trimming) => send.chooseTrim("crown", "CM2_WS"),
    summary: "Sets 1 TK8_WS, 2 CM2_WS on the quote.",
    staying: "Stays on the quote as it is: 4 CM4_WS.",
    set: ["4 CM4_WS", "1 TK8_WS", "2 CM2_WS"],
  },
])("before Set one reads what becomes of $what", async ({ choose, summary, staying, set }) => {
  const at = await Trimming.over({ ...BASES, W3030_WS: 4, CM4_WS: 4 });
  choose(at);
  expect(at.sheet).toMatchObject({ summary, staying });
  await at.set();
  expect(at.quantities.slice(3)).toEqual(set);
});

test("it counts with the item as it was last read, and says when that has no rate", async () => {
  const at = await Trimming.over(BASES);
  at.send.closeTrim();
  at.service.zoho.change(at.idOf("TK8_WS"), { rate: null });
  // The search reads the item again without a catalog sync, and the poll waits until the missing
  // rate has arrived. Opening the sheet earlier would count with the old rate.
  at.app.search.search("TK8_WS", "items");
  await expect.poll(() => at.app.items.selected?.rate).toBeNull();
  at.send.openTrim("click");
  await at.set();
  expect(at.notice).toBe(
    "Set 1 TK8_WS on the quote. Enter selling rates for the lines without one before creating the quote.",
  );
});

test("it counts a quote and a catalog that change under it, and keeps what the person has settled", async () => {
  const at = await Trimming.over({ ...BASES, W3030_WS: 4 });
  at.send.typeTrimLength("toe-kick", "120");
  at.send.chooseTrim("crown", "CM2_WS");
  at.send.setTrimIncluded("crown", true);
  const before = at.sheet;
  await syncCatalog(at);
  // A sync without news must leave the whole sheet equal, its version included. Otherwise a key
  // pressed during a sync would be lost.
  expect(at.sheet).toEqual(before);

  // Eight cabinets make 240 inches of crown, so 3 pieces. The toe kick stays at 2, because its
  // typed length outranks the measured one.
  at.send.setQuantity(at.idOf("W3030_WS"), "8");
  await at.atRest();
  expect(at.ticked).toEqual(["2 pieces TK8_WS", "3 pieces CM2_WS"]);
  // The changed quote has made this version outdated, so nothing is set and the 3 cabinet lines
  // remain alone.
  at.send.setTrimOnQuote(before.version);
  expect(at.lines).toHaveLength(3);

  // An inactive profile can't be kept as a choice. The sheet goes back to CM4_WS and says so, but
  // the crown stays ticked and the typed toe kick length stays too.
  at.service.zoho.change(at.idOf("CM2_WS"), { status: "inactive" });
  await syncCatalog(at);
  expect(at.ticked).toEqual(["2 pieces TK8_WS", "3 pieces CM4_WS"]);
  expect(at.sheet.problem).toBe("CM2_WS can't be chosen any more.");
  await at.set();
  expect(at.quantities.slice(3)).toEqual(["2 TK8_WS", "3 CM4_WS"]);
});

test("keys for an older drawing, another kind or an earlier sheet do nothing, nor does Enter on what is no length", async () => {
  const at = await Trimming.over({ ...BASES, W3030_WS: 1 });
  const { send } = at;
  // The sheet is closed and opened again after this, so a version must not be valid for a later
  // sheet even if that looks the same.
  const earlier = at.sheet.version;
  send.closeTrim();
  send.openTrim("click");
  send.setTrimOnQuote(earlier);
  const older = at.sheet.version;
  send.moveTrimHighlight(1);
  const before = at.sheet;
  send.toggleTrimHighlighted("crown", older);
  // The version is current here, but the highlight has moved on to the crown, so a key meant for
  // the toe kick is refused as well.
  send.toggleTrimHighlighted("toe-kick", before.version);
  send.stepTrimProfile("crown", older, 1);
  send.getTrimDesignCounts(older);
  send.setTrimOnQuote(older);
  send.setTrimOnQuote(undefined);
  send.highlightTrim("crown");
  expect(at.sheet).toEqual(before);

  send.toggleTrimHighlighted("crown", before.version);
  send.stepTrimProfile("crown", at.sheet.version, -1);
  expect(at.ticked).toEqual(["1 piece TK8_WS", "1 piece CM2_WS"]);
  send.typeTrimLength("crown", "two walls");
  await at.set();
  expect([at.sheet.setDisabled, at.lines.length]).toEqual([true, 3]);
});

test("while Books prices it nothing can be changed or set twice, and after a failure it can be tried again", async () => {
  const at = await withPriceList();
  // Two answers in a row are dropped, so that the pricing fails even when the request is repeated.
  for (const _ of ["at first", "again"]) at.service.next(PRICE_LIST_RATES, { answer: "dropped" });
  await at.set();
  expect(at.sheet).toMatchObject({ pricing: false, problem: expect.stringContaining("The quote was kept.") });

  const release = at.service.hold(PRICE_LIST_RATES);
  at.send.setTrimOnQuote(at.sheet.version);
  // The set is already under way. Neither this length, nor the shoe, nor the second set may count,
  // so the quote ends up with the 1 piece that was confirmed.
  at.send.typeTrimLength("toe-kick", "500");
  at.send.setTrimIncluded("shoe", true);
  at.send.setTrimOnQuote(at.sheet.version);
  expect(at.sheet).toMatchObject({ pricing: true, problem: null, lengthReset: 1 });
  release();
  await at.atRest();
  expect([at.pane.trim, at.quantities]).toEqual([null, [...CABINETS, "1 TK8_WS"]]);
  expect(at.notice).toBe("Set 1 TK8_WS on the quote. Trade has no rate for TK8_WS, so it keeps its rate.");
});

test("pricing that is called off isn't explained by what the quote had said before", async () => {
  const at = await withPriceList();
  // The quote's last notice is about something else. The sheet must not show it as the reason why
  // its own pricing ended.
  at.quote.tell("Applied Trade.");
  at.service.hold(PRICE_LIST_RATES);
  at.send.setTrimOnQuote(at.sheet.version);
  at.quote.prices.reset();
  await expect.poll(() => at.sheet.problem).toMatch(/^The quote wasn't changed\./);
});

// Each case gives what happens during the wait, the sheet expected afterwards, with null for
// closed, and the trim lines that were set. A new rate changes what was confirmed, so nothing is
// set and the sheet stays open with the reason.
test.each<[string, (at: Trimming) => unknown, object | null, readonly string[]]>([
  ["Cancel", at => at.send.closeTrim(), null, []],
  ["a sync that brings the same items", syncCatalog, null, ["1 TK8_WS"]],
  [
    "a sync that brings another rate",
    at => {
      at.service.zoho.change(at.idOf("TK8_WS"), { rate: 77 });
      return syncCatalog(at);
    },
    { pricing: false, problem: OTHER_PIECES },
    [],
  ],
])("when rates come after %s, only what was confirmed is set", async (_, interrupt, sheet, set) => {
  const at = await withPriceList();
  const release = at.service.hold(PRICE_LIST_RATES);
  at.send.setTrimOnQuote(at.sheet.version);
  await interrupt(at);
  release();
  await at.atRest();
  expect([at.pane.trim, at.quantities]).toEqual([sheet && expect.objectContaining(sheet), [...CABINETS, ...set]]);
});

test("what was settled comes back with its quote after a look at the demo, and goes with an untouched sheet", async () => {
  const at = await Trimming.over(BASES);
  at.send.typeTrimLength("toe-kick", "120");
  expect(at.sheet.holdsWork).toBe(true);
  await at.lookAtDemo();
  expect([at.sheet.holdsWork, at.ticked]).toEqual([true, ["2 pieces TK8_WS"]]);
  // Emptying the field takes back the only thing that was settled. With no work to hold, the sheet
  // doesn't return from the second look at the demo.
  at.send.typeTrimLength("toe-kick", "");
  expect(at.sheet.holdsWork).toBe(false);
  await at.lookAtDemo();
  expect(at.pane.trim).toBeNull();
});

test("its key needs the composer, a click shows that first, and a quantity that is being priced is counted", async () => {
  const at = await withPriceList();
  const { app, send } = at;
  send.closeTrim();
  send.switchMode("invoices");
  send.openTrim("shortcut");
  expect(app.trim.isOpen).toBe(false);
  send.openTrim("click");
  expect([app.search.mode, at.pane.trimDisabled, app.covers.hasOpenSheet]).toEqual(["items", true, true]);

  send.closeTrim();
  app.tour.startTour();
  send.openTrim("click");
  expect(app.trim.isOpen).toBe(false);
  app.tour.finishTour();
  app.quoteActions.showQuoteComposer();
  // The new quantity is still being priced when the shortcut comes. The sheet must count it: 4 ×
  // 24 + 36 = 132 inches.
  send.setQuantity(at.idOf("B24_WS"), "4");
  send.openTrim("shortcut");
  await at.atRest();
  expect(at.sheet.rows[0]?.lengthPlaceholder).toBe("132″");
});

test.each<[string, (at: Trimming, windows: { isPanelModal: boolean }) => void, string[]]>([
  ["the picture is asked for", at => at.send.makeQuotePicture(), ["quotePictures"]],
  ["Quick Look opens", at => at.send.quickLook(at.idOf("B24_WS"), true), ["trim"]],
  ["the page opens Import", (_, windows) => Object.assign(windows, { isPanelModal: true }), []],
  ["the composer is hidden", at => at.send.hideQuoteComposer(), []],
  ["the demo begins", at => at.send.tryDemo(), []],
])("when %s while it waits for prices to open, no sheet comes to lie under another", async (_, meanwhile, open) => {
  const at = await withPriceList();
  const { app, send } = at;
  const windows = testWindows();
  send.closeTrim();
  send.setSheet("prospectName", "Ann");
  // Proves that a picture could be made, since the first case would otherwise show nothing about
  // which sheet wins.
  expect(at.quote.picture.pictureBlocker).toBeNull();
  // On a quote with a price list, this starts the pricing that the sheet has to wait for before it
  // opens. Each case then acts within that wait.
  send.setQuantity(at.idOf("B24_WS"), "4");
  trimIntents(app, windows).openTrim("click");
  meanwhile(at, windows);
  await at.atRest();
  expect((["trim", "quotePictures", "quickLook"] as const).filter(name => app[name].isOpen)).toEqual(open);
});

// Switching to the customers hides the composer with the sheet still open. Each wish brings back
// that sheet with its typed 120 inches, instead of opening what was asked for over it.
test.each<[string, (at: Trimming) => void]>([
  ["itself", at => at.send.openTrim("click")],
  ["Describe a quote", at => at.send.openDescribe()],
  ["Paste a list", at => at.send.requestPasteList()],
  ["Import", at => at.send.requestQuoteImport()],
])("under a hidden composer it holds back nothing, and comes back as it was with a wish for %s", async (_, wish) => {
  const at = await Trimming.over(BASES);
  const { covers, palette, drafting, pasting } = at.app;
  at.send.typeTrimLength("toe-kick", "120");
  at.send.switchMode("customers");
  expect(covers.pageHasKeys).toBe(false);
  at.send.paletteOpen();
  expect(palette.isOpen).toBe(true);
  at.send.paletteClose();

  wish(at);
  expect(at.ticked).toEqual(["2 pieces TK8_WS"]);
  expect([drafting.isOpen, pasting.isOpen]).toEqual([false, false]);
});

// The last case imports the quote's own text. The lines are equal, but it is another quote, so
// comparing lines wouldn't be enough to close the sheet.
test.each<[string, (at: Trimming) => void]>([
  ["a sign-out", at => at.app.connection.disconnect()],
  ["the demo", at => at.send.tryDemo()],
  ["another design", at => at.finishDesign(finishInTessan({ B30_WS: 1 }))],
  ["another quote with the same lines", ({ quote }) => quote.importing.importQuoteText(plainText(quote.draft, "USD"))],
])("%s closes it", async (_, end) => {
  const at = await Trimming.over(BASES);
  end(at);
  expect([at.app.trim.isOpen, at.app.covers.hasOpenSheet]).toEqual([false, false]);
});

// The rule is checked in both directions: the open trim sheet refuses the others, and an open
// Replace lines or list refuses the trim sheet, by click or by shortcut, and disables its button.
test("of it, Replace lines and Paste a list, none opens over another", async () => {
  const at = await Trimming.over(BASES);
  const { app, send } = at;
  send.openReplace(at.idOf("B24_WS"));
  send.requestPasteList();
  expect([app.replace.isOpen, app.pasting.isOpen]).toEqual([false, false]);

  send.closeTrim();
  send.openReplace(at.idOf("B24_WS"));
  send.openTrim("click");
  expect([app.replace.isOpen, app.trim.isOpen, at.pane.trimDisabled]).toEqual([true, false, true]);

  send.closeReplace();
  app.list.match("2 B30", "first");
  send.openTrim("shortcut");
  expect([app.list.isOpen, app.trim.isOpen, at.pane.trimDisabled]).toEqual([true, false, true]);
});
