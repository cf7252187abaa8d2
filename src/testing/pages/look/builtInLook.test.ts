import { expect, test } from "vitest";
import { withOwnTheme, wornWith } from "../../records/themes";
import { itemsShowing, panelShowing } from "../../states/panelStates";
import { onePageForTests } from "../onePage";

const pages = onePageForTests();

test.each([
  { colorScheme: "light", contrast: "no-preference" },
  { colorScheme: "dark", contrast: "no-preference" },
  { colorScheme: "light", contrast: "more" },
  { colorScheme: "dark", contrast: "more" },
] as const)("a page without a theme looks as with the default one: $colorScheme, contrast $contrast", async look => {
  const { page, push } = await pages.open("panel", undefined, look);
  const pictures = async (worn: object) => {
    const taken = [];
    for (const state of [itemsShowing("B30_WSx"), panelShowing()]) {
      await push({ ...state, ...worn });
      taken.push(await page.screenshot({ animations: "disabled" }));
    }
    return taken;
  };
  const bare = await pictures({}); // Taken first, because a page can't return to having no theme.
  for (const [place, themed] of (await pictures(wornWith({}))).entries()) {
    expect(bare[place]?.equals(themed), `picture ${place}`).toBe(true);
  }
});

test("with the few colours of high contrast, what a theme draws with fills and shadows is drawn as built in", async () => {
  const { page, push } = await pages.open("panel", undefined, { forcedColors: "active", reducedMotion: "reduce" });
  const picture = async (settings: object) => {
    await push({ ...itemsShowing("B30_WSx"), ...wornWith(settings) });
    return page.locator(".panel-body").screenshot(); // Excludes the search field, whose caret blinks.
  };
  const theme = withOwnTheme({ titles: "gradient", textGlow: true, selection: "fill", fields: "outlined" });
  const builtIn = await picture({});
  expect((await picture(theme)).equals(builtIn)).toBe(true);
});
