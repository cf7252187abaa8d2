/*
 * Operates the theme editor by keyboard and by accessible names, and compares the intents it
 * sends. Intents gather in order, and the tests compare the whole list, so one too many fails as
 * surely as one too few. The editor's state changes only when a test pushes a new one, which plays
 * the part of the answer to an intent.
 */
import { expect, test } from "vitest";
import { DEFAULT_LIGHT, MAX_NAME } from "../../../core/appearance/theme";
import { customizing } from "../../states/themeEditorStates";
import { barriers } from "../accessibility";
import { onePageForTests } from "../onePage";

const pages = onePageForTests();

const WINDOW = { width: 900, height: 720 };

/**
 * The options are spread last, so a test can add a color scheme or override the window's size.
 */
function openEditor(state: object = customizing(), options: object = {}) {
  return pages.open("panel", state, { kind: "appearance", viewport: WINDOW, ...options });
}

test.each(["light", "dark"] as const)("in the %s scheme nothing bars anybody", async colorScheme => {
  const { page } = await openEditor(customizing({ wallpaper: "picture" }), { colorScheme });
  expect(await barriers(page)).toEqual([]);
});

test("each step of a control asks for its change", async () => {
  const { page, intents } = await openEditor();
  // End puts the caret behind the name, so that the typed characters are appended.
  await page.getByRole("textbox", { name: "Name", exact: true }).press("End");
  await page.keyboard.type("!?");
  const corners = page.getByRole("slider", { name: "Corners" });
  // No state is pushed between the two presses, so the slider has to go on from its own value:
  // 1.25, then 1.5.
  await corners.press("ArrowRight");
  await corners.press("ArrowRight");
  await page.getByRole("combobox", { name: "Main buttons" }).selectOption("Outline");
  await page.getByRole("switch", { name: "Cards and rows lift" }).press("Space");
  expect(await intents()).toEqual([
    ["edit", "name", "Quorvel 2!"],
    ["edit", "name", "Quorvel 2!?"],
    ["edit", "roundness", 1.25],
    ["edit", "roundness", 1.5],
    ["edit", "buttons", "outline"],
    ["edit", "lift", true],
  ]);
});

test("a letter typed into a full name costs none at its end", async () => {
  const { page } = await openEditor();
  const name = page.getByRole("textbox", { name: "Name", exact: true });
  const full = "The showroom's own autumn theme, Columbus";
  // The field is filled up to its limit first. Cutting the text to length after inserting at the
  // start would push letters off the end, so the digits must be refused instead.
  await name.fill(full.slice(0, MAX_NAME));
  await name.press("Home");
  await page.keyboard.type("2026");
  expect(await name.inputValue()).toBe(full.slice(0, MAX_NAME));
});

test("the first wallpaper comes with panes that let it through, and later ones leave them as they are", async () => {
  const { page, push, intents } = await openEditor();
  const wallpaper = page.getByRole("combobox", { name: "Wallpaper" });
  await wallpaper.selectOption("Gradient");
  // Tells the editor that a wallpaper is now set. The next choice is then a change of wallpaper,
  // not the first one, and sends no opacity.
  await push(customizing({ wallpaper: "gradient" }));
  await wallpaper.selectOption("Pattern");
  expect(await intents()).toEqual([
    ["edit", "wallpaper", "gradient"],
    ["edit", "panelOpacity", 0.8],
    ["edit", "wallpaper", "pattern"],
  ]);
});

test("a color is picked or typed for the look that was chosen, and a translucent one stays so", async () => {
  const state = customizing({ light: { ...DEFAULT_LIGHT, hover: "#ff000080" } });
  const { page, push, intents } = await openEditor(state, { colorScheme: "dark" });
  const accent = page.getByRole("textbox", { name: "Accent hex value" });
  await accent.fill("teal");
  await accent.press("Enter");
  // Enter has already sent "teal", and this state doesn't contain it, so the field goes back to
  // the state's own color.
  await push(state);
  expect(await accent.inputValue()).toBe("#78ded6");
  await page.getByRole("radio", { name: "Light" }).press("Space");
  expect(await accent.inputValue()).toBe("#155b60");
  await page.getByLabel("Accent", { exact: true }).fill("#112233");
  // A color input holds six digits without opacity. The editor has to add the 80 of the old
  // #ff000080 itself, which gives #00ff0080.
  await page.getByLabel("Hover", { exact: true }).fill("#00ff00");
  const automatic = page.getByRole("button", { name: "Make Hover automatic" });
  await automatic.press("Enter");
  expect(await intents()).toEqual([
    ["setColor", "dark", "accent", "teal"],
    ["setColor", "light", "accent", "#112233"],
    ["setColor", "light", "hover", "#00ff0080"],
    ["clearColor", "light", "hover"],
  ]);
  // In this state Hover has no color of its own any more. Tab must still go on from the same place
  // and reach Hover's color field, not start again at the top.
  await push(customizing());
  await page.keyboard.press("Tab");
  expect(await page.getByLabel("Hover", { exact: true }).evaluate(well => well === document.activeElement)).toBe(true);
});

test("custom CSS counts as it is typed, and its box shows what is left of it once it is left", async () => {
  const { page, push, intents } = await openEditor();
  const box = page.getByRole("textbox", { name: "Custom CSS" });
  const typed = '@import "a.css"; i { color: red }';
  await box.fill(typed);
  expect(await intents()).toEqual([["edit", "customCSS", typed]]);
  // The state arrives with the import removed while the box has focus. Replacing the text now
  // would disturb the typing, so it waits until Tab leaves the box.
  await push(customizing({ customCSS: "i { color: red }" }));
  expect(await box.inputValue()).toBe(typed);
  await box.press("Tab");
  expect(await box.inputValue()).toBe("i { color: red }");
});

test("a theme is saved only with changes, and the keyboard stays with its button", async () => {
  const { page, push, intents } = await openEditor();
  const save = page.getByRole("button", { name: "Save" });
  // Nothing has changed yet, so this press must send nothing. The single "saveDraft" below comes
  // from the second press.
  await save.press("Enter");
  await push(customizing({ grain: true }));
  await save.press("Enter");
  // Takes the changes away again while Save has focus. The button must keep it, or keyboard users
  // would lose their place.
  await push(customizing());
  expect(await save.evaluate(button => button === document.activeElement)).toBe(true);
  await page.getByRole("button", { name: "Done" }).press("Enter");
  expect(await intents()).toEqual([["saveDraft"], ["discardDraft"]]);
});
