/*
 * Checks the toe kick and molding sheet from two sides. Some tests push a fixed state and read the
 * list of intents the page sends, with no model to act on them, so the drawn state stays the same
 * however many keys are pressed. The focus test runs a real Trimming model instead and pushes its
 * state again after each act, because where the focus goes depends on what changed between two
 * drawings. The last test measures the sheet in the smallest window.
 */
import type { Page } from "playwright-core";
import { expect, test } from "vitest";
import type { PanelState } from "../../../core/panel/panelView";
import { BASES, Trimming } from "../../people/trimming";
import { LARGE_TEXT, SMALLEST } from "../../shot";
import { shown } from "../../states/quoteStates";
import { TRIMS } from "../../states/trimStates";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";

const pages = onePageForTests();

/**
 * Gives the focused element a readable name: its aria-label, else the text of the label around it,
 * else its own text.
 */
function focused(page: Page): Promise<string | null | undefined> {
  return page.locator(":focus").evaluate(element => {
    // The sheet itself can hold the focus when no field can. Without this case it would be
    // reported by its label or by its whole text.
    if (element.matches(".trim-sheet")) return "the sheet";
    return element.getAttribute("aria-label") ?? (element.closest("label") ?? element).textContent?.trim();
  });
}

/**
 * The dialog locator is looked up when it is used, so this also works for a state in which the
 * sheet is still closed.
 */
async function open(state: PanelState) {
  const opened = await pages.open("panel", state, { viewport: SMALLEST });
  return { ...opened, sheet: opened.page.getByRole("dialog", { name: "Toe kick & molding" }) };
}

test("each key sends its wish with the version that was drawn, and a held one only where that helps", async () => {
  const state = await TRIMS.design();
  // The wishes that depend on what was drawn carry this version. No new state is pushed during the
  // test, so it is the same in each of them.
  const version = state.quote?.trim?.version;
  const { page, intents } = await open(state);
  const { keyboard } = page;
  await keyboard.type("9");
  for (const key of ["ArrowDown", "ArrowUp", "Control+BracketLeft", "Shift+Enter"]) await keyboard.press(key);
  await keyboard.down("Control");
  for (const key of ["KeyT", "BracketRight", "KeyG", "Enter"]) {
    // down followed by press gives one fresh keydown and one repeat. BracketRight steps the
    // profile twice this way, while KeyT and KeyG send their wish once.
    await keyboard.down(key);
    await keyboard.press(key);
  }
  await keyboard.up("Control");
  // The combinations with Alt must send nothing, although Control+T without Alt toggles the
  // highlighted trim. Shift+Enter above is silent as well.
  for (const key of ["Enter", "Control+Alt+KeyT", "Control+Alt+KeyP"]) await keyboard.press(key);
  for (const key of ["Shift+Escape", "Escape"]) await keyboard.press(key); // The first Escape only asks.
  expect(await intents()).toEqual([
    ["typeTrimLength", "toe-kick", "9"],
    ["moveTrimHighlight", 1],
    ["moveTrimHighlight", -1],
    ["stepTrimProfile", "toe-kick", version, -1],
    ["toggleTrimHighlighted", "toe-kick", version],
    ["stepTrimProfile", "toe-kick", version, 1],
    ["stepTrimProfile", "toe-kick", version, 1],
    ["getTrimDesignCounts", version],
    ["setTrimOnQuote", version],
    ["setTrimOnQuote", version],
    ["closeTrim"],
  ]);
});

test("a menu keeps its arrows and a button its Enter, and Tab stays in the sheet", async () => {
  const state = await TRIMS.estimated();
  const { page, sheet, intents } = await open(state);
  await sheet.getByLabel("Crown profile").focus();
  // In a menu the arrow changes the choice, so chooseTrim is expected here and not
  // moveTrimHighlight.
  await page.keyboard.press("ArrowUp");
  await sheet.getByRole("button", { name: "Cancel" }).focus();
  // Enter on Cancel sends closeTrim, but no new state follows and the sheet stays drawn for the
  // later keys. Control+G asks for no design counts here, and the two Tabs wrap round to the top
  // of the sheet.
  for (const key of ["Enter", "Control+Enter", "Control+KeyG", "Tab", "Tab", "Enter"]) await page.keyboard.press(key);
  expect(await focused(page)).toBe("Toe kick");
  expect(await intents()).toEqual([
    ["highlightTrim", "crown"],
    ["chooseTrim", "crown", "CM2_WS"],
    ["closeTrim"],
    ["setTrimOnQuote", state.quote?.trim?.version],
  ]);
});

test("the focus follows the highlight into sight, stays in the sheet without a field, and goes back at the end", async () => {
  const at = await Trimming.over(BASES);
  // The sheet is closed before the page opens, so that its opening, and the button the focus has
  // to return to, are part of the test.
  at.send.closeTrim();
  const { page, sheet, push } = await open(shown(at));
  // The order matters: the model acts first, then its state is drawn, and the focus is read last.
  const after = async (act: () => unknown) => {
    await act();
    await push(shown(at));
    return focused(page);
  };
  await page.getByRole("button", { name: "Toe kick & molding…" }).focus();
  expect(await after(() => at.send.openTrim("click"))).toBe("Toe kick length in inches");
  // While the design is being asked for there is no field to hold the focus, so the sheet takes
  // it. That keeps the keyboard inside the dialog.
  expect(await after(() => at.askDesign())).toBe("the sheet");
  at.send.typeTrimLength("scribe", "30");
  expect(await after(() => at.send.highlightTrim("scribe"))).toBe("Scribe length in inches");
  expect(await sheet.getByRole("list").evaluate(list => list.scrollTop)).toBeGreaterThan(0);
  await page.keyboard.type("45");
  // The field held "30" when it got the focus. The result is "45" and not "3045", so the old
  // length was selected and typing replaced it.
  expect(await page.locator(":focus").inputValue()).toBe("45");
  expect(await after(() => at.app.trim.sheet?.startPricing())).toBe("the sheet");
  // After a failed pricing the focus returns to the field it was taken from, not to the first one.
  expect(await after(() => at.app.trim.sheet?.pricingFailed("No."))).toBe("Scribe length in inches");
  // A click on plain text in the sheet must not take the focus out of the field.
  await sheet.getByText("Not estimated").click();
  expect(await focused(page)).toBe("Scribe length in inches");
  expect(await after(() => at.send.closeTrim())).toBe("Toe kick & molding…");
});

test.each([
  ["long names", TRIMS.longNames, {}],
  ["long names in large text", TRIMS.longNames, LARGE_TEXT],
  ["a failure", TRIMS.notPriced, {}],
  ["an unreadable length", TRIMS.unreadable, {}],
  ["no trim", TRIMS.none, {}],
])("with %s the smallest window has its buttons in sight, and no barriers", async (_, state, look) => {
  const { page, sheet } = await open({ ...(await state()), ...look });
  const { x = 0, y = 0, width = 0, height = 0 } = (await sheet.locator(".primary").boundingBox()) ?? {};
  // The right and bottom edges of the main button must stay more than 16 pixels inside the window.
  expect([x + width < SMALLEST.width - 16, y + height < SMALLEST.height - 16]).toEqual([true, true]);
  expect(await barriers(page)).toEqual([]);
});
