/*
 * Compares screenshots of the panel page byte by byte, so a single differing pixel fails a test.
 * One test draws the same panel with and without the default theme in four combinations of colours
 * and contrast. The other draws it under forced colours, once with a showy theme and once with the
 * default one.
 */
import { expect, test } from "vitest";
import { withOwnTheme, wornWith } from "../themes";
import { pagesForTests } from "./pagesForTests";
import { itemsShowing, panelShowing } from "./panelStates";

const pages = pagesForTests();

test.each([
  { colorScheme: "light", contrast: "no-preference" },
  { colorScheme: "dark", contrast: "no-preference" },
  { colorScheme: "light", contrast: "more" },
  { colorScheme: "dark", contrast: "more" },
] as const)("a page without a theme looks as with the default one: $colorScheme, contrast $contrast", async look => {
  for (const state of [itemsShowing("B30_WSx"), panelShowing()]) {
    const picture = async (shown: object) => {
      const { page } = await pages.open("panel", shown, look);
      return page.screenshot({ animations: "disabled" });
    };
    // The default theme's keys are laid over the same state, so the two pictures differ in nothing
    // but the worn theme.
    const [bare, themed] = [await picture(state), await picture({ ...state, ...wornWith({}) })];
    expect(themed.equals(bare)).toBe(true);
  }
});

test("with the few colours of high contrast, what a theme draws with fills and shadows is drawn as built in", async () => {
  const picture = async (settings: object) => {
    const state = { ...itemsShowing("B30_WSx"), ...wornWith(settings) };
    const { page } = await pages.open("panel", state, { forcedColors: "active" });
    return page.locator(".panel-body").screenshot(); // without the caret, which blinks
  };
  const theme = withOwnTheme({ titles: "gradient", textGlow: true, selection: "fill", fields: "outlined" });
  // Both sides wear a theme here, so what is compared is the four settings against none.
  expect((await picture(theme)).equals(await picture({}))).toBe(true);
});
