/*
 * Covers the ways into Quick Look from a quote's line, the sheet itself, and the lines of a
 * document. The panel is opened with a ready state and nothing answers its intents, so the page
 * stays as it was while several keys are tried in a row. The last tests build their state from a
 * stocked app, where the lines also have stock figures.
 */
import { expect, test } from "vitest";
import { panelState } from "../../../app/panel/panelState";
import { NORMAL, SMALLEST } from "../../shot";
import { BUILD, composing } from "../../states/panelStates";
import { stockedQuote } from "../../states/quickLookStates";
import { QUOTES } from "../../states/quoteStates";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";
import { spilling } from "../sight";

const pages = onePageForTests();
const BUTTON = "Quick Look at this item";

test("a line's keys ask once, and only with exactly their modifiers", async () => {
  const { page, intents } = await pages.open("panel", composing());
  const quantity = page.getByLabel("Quantity of B30_WS");
  await quantity.focus();
  for (const keys of ["Control+i", "Control+Shift+I", "Control+Meta+i", "Control+Alt+i"]) await quantity.press(keys);
  // The first event is a held key repeating. The second is what AltGr can look like, Ctrl and Alt
  // with a letter as the result, and must stay plain typing.
  await quantity.dispatchEvent("keydown", { code: "KeyI", key: "i", ctrlKey: true, repeat: true });
  await quantity.dispatchEvent("keydown", { code: "KeyI", key: "í", ctrlKey: true, altKey: true });
  expect(await intents()).toEqual([
    ["quickLook", "101", true],
    ["openItem", "101"],
  ]);
});

test("a right-click asks for the menu though a field's text is selected, but not while the page's is", async () => {
  const { page, intents } = await pages.open("panel", composing());
  const sku = page.locator(".quote-line strong").first();
  await page.getByLabel("Quantity of SB30_WS").focus();
  await sku.click({ button: "right" });
  expect(await page.locator(":focus").getAttribute("aria-label")).toBe("Quantity of SB30_WS");
  // A double click selects the word on the page, so the right-click after it asks for nothing, and
  // one intent remains in all.
  await sku.dblclick();
  await sku.click({ button: "right" });
  expect(await intents()).toEqual([["showLineItemMenu", "101", true]]);
});

test("the button works while the quote is locked", async () => {
  const state = await QUOTES.creating();
  // Makes sure the state is really locked, or the click below would prove nothing.
  expect(state.quote?.linesDisabled).toBe(true);
  const { page, intents } = await pages.open("panel", state);
  await page.getByRole("button", { name: BUTTON }).first().click();
  expect(await intents()).toEqual([["quickLook", state.quote?.lines[0]?.itemID, true]]);
});

test("Tab stays in the sheet, which is accessible, and a click beside it asks to close", async () => {
  const state = composing(app => app.quickLook.open("102", true));
  const { page, intents } = await pages.open("panel", state, { viewport: { ...NORMAL, height: 800 } });
  // Two Tabs and Enter open the item, one more Tab reaches closing, and Shift+Tab goes back to the
  // item. The sheet stays open throughout, since closing is only asked for and no new state is
  // pushed.
  for (const key of ["Tab", "Tab", "Enter", "Tab", "Enter", "Shift+Tab", "Enter"]) await page.keyboard.press(key);
  await page.mouse.click(20, 300);
  expect(await intents()).toEqual([["openItem", "102"], ["closeQuickLook"], ["openItem", "102"], ["closeQuickLook"]]);
  expect([...(await barriers(page)), ...(await spilling(page))]).toEqual([]);
});

test("a document's lines are one Tab stop, and the arrows pass a line without an item", async () => {
  const { page, intents, lastReport } = await pages.open("panel", panelState(await stockedQuote(), ...BUILD));
  // The focus starts just behind the lines, so a single Shift+Tab enters them, and Enter there
  // asks for item 1. Two ArrowDown presses then lead to item 3.
  await page.getByRole("button", { name: "All checkouts…" }).focus();
  for (const key of ["Shift+Tab", "Enter", "ArrowDown", "ArrowDown", "Control+i"]) await page.keyboard.press(key);
  expect(await intents()).toEqual([
    ["quickLook", "1", true],
    ["quickLook", "3", true],
  ]);
  expect(await lastReport()).toMatchObject({ control: true, arrows: true });
});

test.each([NORMAL, SMALLEST])("at $width px nothing in a document moves when its stock arrives", async viewport => {
  const app = await stockedQuote();
  // Taken before the catalog is reset, because the same app then gives the state without stock
  // that the page opens with.
  const stocked = panelState(app, ...BUILD);
  app.catalog.reset();
  const { page, push } = await pages.open("panel", panelState(app, ...BUILD), { viewport });
  const places = () =>
    page
      .locator(".document-lines :is(li, .figure, .line-name)")
      .evaluateAll(parts => parts.map(part => JSON.stringify(part.getBoundingClientRect())));
  const before = await places();
  await push(stocked);
  // Without this wait the places could be measured before the stock is drawn, and would match for
  // the wrong reason.
  await page.getByText("24 available").waitFor();
  expect(await places()).toEqual(before);
});
