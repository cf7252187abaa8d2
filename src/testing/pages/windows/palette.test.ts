/*
 * Drives the command palette that lies over the panel, mostly by keyboard. The states differ in
 * which commands they offer, so a test can open the palette, change its rows or close it with a
 * push. Moving the highlight, searching and entering a family of commands happen in the page and
 * send no intent; running a command and closing the palette do. Since nothing answers those
 * intents, the palette stays open until a test pushes a closed state.
 */
import { expect, test } from "vitest";
import type { PaletteCommand } from "../../../core/palette/paletteView";
import type { PanelState } from "../../../core/panel/panelView";
import { paletteShowing } from "../../states/panelStates";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";
import type { OpenPage } from "../pages";

const pages = onePageForTests();

/** Commands in these tests. Others are left out, so that a new command of the app doesn't change the rows. */
const COUNTED = /^(sel\.copy(Id)?|app\.(pin|settings)|help\.(open|tour)|appearance\.scheme|(help-topic|theme)(:.*)?)$/;
/**
 * Runs while the module loads. The function below is hoisted, but COUNTED isn't, so it has to
 * stand above this line.
 */
const OPEN = offering(() => true);
/**
 * The same panel without its palette, so that a push of one after the other opens or closes it and
 * changes nothing else.
 */
const CLOSED = { ...OPEN, palette: null };

function offering(isOffered: (row: PaletteCommand) => boolean): PanelState {
  const state = paletteShowing();
  const commands = state.palette?.commands.filter(row => COUNTED.test(row.id) && isOffered(row)) ?? [];
  return { ...state, palette: { commands, usage: {} } };
}

const focused = ({ page }: OpenPage) => page.evaluate(() => document.activeElement?.ariaLabel);

/** Title of the highlighted row, as a screen reader finds it. */
const highlighted = ({ page }: OpenPage) =>
  page.evaluate(() => document.activeElement?.ariaActiveDescendantElement?.querySelector("span")?.textContent);

async function press({ page }: OpenPage, ...keys: readonly string[]): Promise<void> {
  for (const key of keys) await page.keyboard.press(key);
}

test("the arrows go round the ends, the page keys stop there, and the row stays in sight", async () => {
  const panel = await pages.open("panel", OPEN, { viewport: { width: 720, height: 460 } });
  // The highlight starts on the first row, "Copy details". ArrowUp goes round to the last,
  // "Theme…", and ArrowDown comes back. Tab changes nothing. PageDown from the second row stops at
  // the last, and PageUp from the last but one stops at the first.
  for (const [key, title] of [
    ["ArrowUp", "Theme…"],
    ["ArrowDown", "Copy details"],
    ["ArrowDown", "Copy SKU"],
    ["Tab", "Copy SKU"],
    ["PageDown", "Theme…"],
    ["ArrowUp", "Switch to dark mode"],
    ["PageUp", "Copy details"],
  ] as const) {
    await press(panel, key);
    // The key is compared as well, so that a failure tells at which step it happened.
    expect([key, await highlighted(panel)]).toEqual([key, title]);
    const row = panel.page.locator(".palette-row[aria-selected=true]");
    const isSeen = await row.evaluate(element => {
      // Looks at a point 20 px into the row and 1 px above its lower edge. If the row is scrolled
      // out of the list or covered there, another element is found.
      const { x, y, height } = element.getBoundingClientRect();
      return element.contains(document.elementFromPoint(x + 20, y + height - 1));
    });
    expect(isSeen).toBe(true);
  }
  expect(await panel.intents()).toEqual([]);
});

test("Enter runs the best match, once however long it is held, and nothing without one", async () => {
  const panel = await pages.open("panel", OPEN);
  // Moves the highlight to the third row first, so that typing has to bring it to the best match,
  // whose words here come in another order than in its title.
  await press(panel, "ArrowDown", "ArrowDown");
  await panel.page.keyboard.type("sku copy");
  // A second press without a release is what a held key gives: a repeat, which must not run the
  // command again.
  await panel.page.keyboard.down("Enter");
  await panel.page.keyboard.down("Enter");
  await panel.page.keyboard.up("Enter");
  await panel.page.keyboard.type(" twice ");
  // None of these keys may send an intent while there is no row to run.
  await press(panel, "ArrowDown", "Enter", "Control+BracketRight");
  await panel.page.getByText("Nothing matches “sku copy twice”. Try fewer words.").waitFor();
  expect(await panel.intents()).toEqual([["paletteRun", "sel.copyId"]]);
});

test("a family is entered in the page, and left by Escape, Backspace, its button or its end", async () => {
  const panel = await pages.open("panel", OPEN);
  // The push has to come last: it takes the themes away, and the family couldn't be entered again
  // after it.
  for (const leave of [
    () => press(panel, "Escape"),
    () => press(panel, "Backspace"),
    () => panel.page.getByRole("button", { name: "Back to all commands" }).click(),
    () => panel.push(offering(({ id }) => !id.startsWith("theme"))),
  ]) {
    // The line break is Enter, which enters the family, and the n searches in it. The Backspace
    // after it deletes just that letter; on the empty field, a further one leaves the family.
    await panel.page.keyboard.type("theme\nn");
    await press(panel, "Backspace");
    expect([await focused(panel), await highlighted(panel)]).toEqual(["Search theme", "Quorvel"]);
    await leave();
    expect([await focused(panel), await highlighted(panel)]).toEqual(["Search commands", "Copy details"]);
  }
  expect(await panel.intents()).toEqual([]);
});

test("the highlight follows its row through a push, and keeps its place when the row goes", async () => {
  const panel = await pages.open("panel", OPEN);
  await press(panel, "ArrowDown", "ArrowDown");
  // "Pin search" moves from the third row to the first and keeps the highlight, also when the
  // others return.
  await panel.push(offering(({ group }) => group !== "Selected"));
  expect(await highlighted(panel)).toBe("Pin search");
  await panel.push(OPEN);
  expect(await highlighted(panel)).toBe("Pin search");
  // With its row gone, the highlight stays at the third place, where "Settings…" is now.
  await panel.push(offering(({ id }) => id !== "app.pin"));
  expect(await highlighted(panel)).toBe("Settings…");
});

test("the pointer picks and closes without taking the focus, as Escape and Ctrl+K close", async () => {
  const panel = await pages.open("panel", OPEN);
  await panel.page.getByRole("option", { name: "Take the tour" }).click();
  await panel.page.click(".palette-keys");
  expect(await highlighted(panel)).toBe("Take the tour");
  await panel.page.mouse.click(20, 300);
  // The click beside the palette, Escape and Ctrl+K make up the three closes that are expected;
  // Shift+Escape adds none.
  await press(panel, "Escape", "Control+KeyK", "Shift+Escape", "Shift+Escape");
  expect(await panel.intents()).toEqual([["paletteRun", "help.tour"], ...Array(3).fill(["paletteClose"])]);
  expect(await focused(panel)).toBe("Search commands");
});

test("it keeps the focus while it is open, and gives it back", async () => {
  const panel = await pages.open("panel", CLOSED);
  await panel.page.getByRole("button", { name: "Open settings" }).focus();
  await panel.push(OPEN);
  // A new focus request must not take the focus out of the open palette.
  await panel.push({ ...OPEN, focusRequest: 9 });
  expect([await focused(panel), await panel.lastReport()]).toMatchObject(["Search commands", { modal: true }]);
  // The number stays 9, so closing brings no new request, and the focus has to return to the
  // button that had it before.
  await panel.push({ ...CLOSED, focusRequest: 9 });
  expect([await focused(panel), await panel.lastReport()]).toMatchObject(["Open settings", { modal: false }]);

  await panel.page.getByRole("button", { name: "Copy item details" }).focus();
  await panel.push({ ...OPEN, focusRequest: 9 });
  // Without items, the button that had the focus is gone, so the search field gets it instead.
  await panel.push({ ...CLOSED, focusRequest: 9, items: null });
  expect(await focused(panel)).toBe("Search items");
});

test.each(["light", "dark"] as const)("it is accessible in the %s scheme", async colorScheme => {
  const panel = await pages.open("panel", paletteShowing("app.pin"), { colorScheme, reducedMotion: "reduce" });
  // What is typed adds up on one page: first all commands, then the themes, then a search among
  // them.
  for (const typed of ["", "theme\n", "walnut"]) {
    await panel.page.keyboard.type(typed);
    expect(await barriers(panel.page)).toEqual([]);
  }
});
