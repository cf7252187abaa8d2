/*
 * Checks the context menu of a quote line, and how Quick Look behaves towards the panel's keys and
 * the palette. The menu is tested by capturing its entries and running them directly, and the keys
 * by calling `panelKey` with made-up key presses.
 */
import { expect, test } from "vitest";
import type { AppModel } from "../../app/appModel";
import { openPalette } from "../../app/palette/palettePicks";
import { demoModel, testWindows } from "../../testing/people/models";
import { stockedQuote } from "../../testing/states/quickLookStates";
import { NO_FOCUS } from "../bridge/dispatch";
import type { MenuItem } from "../desktop/desktop";
import { panelKey } from "../panel/panelKeys";
import { quickLookIntents } from "./quickLookIntents";

/**
 * Returns the entries that the intent hands to `showPanelMenu`, without separators. The list is
 * also empty if no menu is shown at all.
 */
function menuOf(app: AppModel, id: string, canOpen: unknown): readonly Exclude<MenuItem, "separator">[] {
  const shown: MenuItem[] = [];
  const windows = { ...testWindows(), showPanelMenu: (items: readonly MenuItem[]) => shown.push(...items) };
  quickLookIntents(app, windows).showLineItemMenu(id, canOpen);
  return shown.filter(entry => entry !== "separator");
}

// Parentheses mark a disabled entry. The text "yes" isn't `true`, so "Open in Items" is missing
// there. The demo has no "Open in Zoho", and an ID without an item shows no menu.
test.each([
  { made: stockedQuote, id: "1", canOpen: true, has: "Quick Look, Open in Items, Copy SKU, Open in Zoho" },
  { made: stockedQuote, id: "5", canOpen: "yes", has: "Quick Look, (Copy SKU), Open in Zoho" },
  { made: demoModel, id: "101", canOpen: true, has: "Quick Look, Open in Items, Copy SKU" },
  { made: demoModel, id: "9", canOpen: true, has: "" },
])("the menu of item $id has “$has”", async ({ made, id, canOpen, has }) => {
  const entries = menuOf(await made(), id, canOpen);
  expect(entries.map(({ title, isEnabled = true }) => (isEnabled ? title : `(${title})`)).join(", ")).toBe(has);
});

test("the menu acts on the line's item, not on the one that is selected in Items", async () => {
  const app = await stockedQuote();
  const reached: string[] = [];
  const reach = async (text: string) => void reached.push(text);
  Object.assign(app.options.platform, { copy: reach, openURL: reach });
  // With `canOpen` false, "Open in Items" is left out, so these three are Quick Look, Copy SKU and
  // Open in Zoho.
  const [look, copy, open] = menuOf(app, "3", false);
  for (const entry of [look, copy, open]) entry?.run();
  await expect.poll(() => reached).toEqual(["W0936_WS", expect.stringMatching(/\/items\/3$/)]);
  expect([app.quickLook.item?.id, app.quickLook.canOpen]).toEqual(["3", false]);
});

test("under Quick Look no key of the panel runs, and Escape closes nothing else, however long it is held", () => {
  const app = demoModel();
  // The composer lies under Quick Look and must still be open at the end.
  app.quoteActions.showQuoteComposer();
  app.quickLook.open("101", true);
  const scene = { app, windows: testWindows(), focus: NO_FOCUS, isBlocked: false };
  const plain = { key: "", ctrl: false, alt: false, shift: false, meta: false, repeat: false };
  for (const code of ["Digit2", "KeyK", "Enter"]) expect(panelKey({ ...plain, code, ctrl: true }, scene)).toBe(false);
  // The first press closes Quick Look. The second is a repeat from holding the key, and must not
  // go on to close the composer.
  for (const repeat of [false, true]) panelKey({ ...plain, code: "Escape", repeat }, scene);
  expect([app.quickLook.isOpen, app.quote.isPresented]).toEqual([false, true]);
});

// Opening the palette has to close Quick Look, which would otherwise cover it.
test("the palette that the tray asks for isn't left under it", () => {
  const app = demoModel();
  app.quickLook.open("101", true);
  openPalette(app, testWindows());
  expect([app.quickLook.isOpen, app.palette.isOpen]).toEqual([false, true]);
});
