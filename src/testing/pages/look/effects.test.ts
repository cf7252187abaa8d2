/*
 * Checks that decoration never gets in the way: not of reading, printing, clicking, a wish for
 * less movement, or quick drawing. A theme made by `withOwnTheme` and `wornWith` is pushed into
 * the panel or set as attributes on the gallery, and then the test compares screenshots or asks
 * the browser for its running animations. `EVERYTHING` turns on many effects at once, so one run
 * covers their combination.
 */
import { decode } from "fast-png";
import { expect, test } from "vitest";
import { CHOICE_TITLES, type ThemeOptions } from "../../../core/appearance/theme";
import { withOwnTheme, wornWith } from "../../records/themes";
import { SMALLEST } from "../../shot";
import { itemsShowing, unrefreshedItem } from "../../states/panelStates";
import { onePageForTests } from "../onePage";

const pages = onePageForTests();

const EVERYTHING: Partial<ThemeOptions> = {
  wallpaper: "gradient",
  wallpaperMotion: "turn",
  backdrop: "rain",
  panelOpacity: 0.5,
  glass: true,
  grain: true,
  vignette: true,
  spotlight: true,
  living: "breathe",
};

const wearing = (options: Partial<ThemeOptions>) => ({
  ...itemsShowing("B30_WSx"),
  ...wornWith(withOwnTheme(options)),
});

// What a row has besides `what` and `options` goes to `emulateMedia`. The last row has nothing
// more, so it runs on a normal screen.
test.each([
  { what: "on paper", options: EVERYTHING, media: "print" },
  { what: "in the system's own few colours", options: EVERYTHING, forcedColors: "active" },
  { what: "without a wallpaper", options: { panelOpacity: 0.5, glass: true } },
] as const)("the panel is plain and solid $what", async ({ options, ...media }) => {
  const { page, push } = await pages.open("panel");
  await page.emulateMedia(media);
  const picture = async (worn: Partial<ThemeOptions>, panelOpacity: string) => {
    await push(wearing(worn));
    // An inline style on the root outranks what ordinary rules of a style sheet set there, so both
    // pictures have a known opacity.
    await page.evaluate(value => document.documentElement.style.setProperty("--panel-opacity", value), panelOpacity);
    // With `animations: "disabled"` Playwright finishes or resets CSS animations. Otherwise two
    // pictures of the same state could differ by the moment they were taken.
    return page.locator(".panel-body").screenshot({ animations: "disabled" });
  };
  const plain = await picture({}, "1");
  // Compares the bytes of the image files, so a single pixel that differs fails the test.
  expect((await picture(options, "0.5")).equals(plain)).toBe(true);
});

test("no line that is scrolled under a notice can be read through it", async () => {
  const look = wornWith(withOwnTheme({ wallpaper: "gradient", panelOpacity: 0.5 }));
  const { page } = await pages.open("panel", { ...unrefreshedItem, ...look }, { viewport: SMALLEST });
  const notice = page.locator(".detail-problem");
  const clip = (await notice.boundingBox()) ?? expect.unreachable();
  const picture = async () => decode(await page.screenshot({ animations: "disabled", clip })).data;
  const over = await picture();
  // `visibility` hides the neighbors without changing the layout, so the notice stays inside
  // `clip` and the two pictures match pixel by pixel. Elements with the notice's own class stay
  // visible.
  await notice.evaluate(({ parentElement, className }) => {
    for (const other of parentElement?.children ?? [])
      if (other instanceof HTMLElement && other.className !== className) other.style.visibility = "hidden";
  });
  const alone = await picture();
  // The largest difference in any color channel, out of 255. Text that shows through faintly, say
  // as 120 instead of 130, passes with 10, but readable letters would differ by much more.
  expect(Math.max(...over.map((part, place) => Math.abs(part - (alone[place] ?? 0))))).toBeLessThan(32);
});

test("what lies over the page takes no clicks", async () => {
  const panel = await pages.open("panel", wearing(EVERYTHING));
  // Playwright waits until the element itself would receive the click, so a layer that caught the
  // pointer would make this fail.
  await panel.page.getByRole("option", { name: "SB30_WS" }).click();
  await panel.page.getByRole("button", { name: "Copy SKU" }).click();
  expect(await panel.intents()).toEqual([["selectItem", "104"], ["copySKU"]]);
});

test.each([
  { who: "nobody", moving: ["spinner", "button", "row", "button::after", "html::before", "body::before"] },
  { who: "the system", reducedMotion: "reduce", moving: ["spinner"] },
  { who: "the person", reduceMotion: true, moving: ["spinner"] },
] as const)(
  "when $who wants no movement, $moving move",
  async ({ reducedMotion = null, reduceMotion = false, moving }) => {
    // `null` switches the emulation of this setting off, so a row that doesn't name it isn't
    // treated as a wish of the system.
    const { page } = await pages.open("gallery", null, { reducedMotion });
    const { attributes } = wornWith({ ...withOwnTheme(EVERYTHING), reduceMotion }).theme;
    const found = await page.evaluate(attributes => {
      for (const [name, value] of Object.entries(attributes)) document.documentElement.setAttribute(name, value);
      return document.getAnimations().map(({ effect }) => {
        const { target, pseudoElement } = effect as KeyframeEffect;
        // An animated element is named by its first class, or else by its tag and pseudo-element,
        // as in `html::before`. The set below counts many spinners as one.
        return target?.classList[0] ?? `${target?.localName}${pseudoElement}`;
      });
    }, attributes);
    expect(new Set(found)).toEqual(new Set(moving));
  },
);

test("what always moves leaves the page free to draw a letter at once", async () => {
  // Browsers can usually animate these properties in the compositor, without a new layout or paint
  // on the page's main thread. An endless animation of anything else could delay a typed letter.
  const drawnWithoutThePage = ["transform", "translate", "rotate", "scale", "opacity", "filter"];
  const { backdrop, wallpaperMotion, living } = CHOICE_TITLES;
  const { page } = await pages.open("panel", wearing({ wallpaper: "gradient" }), { reducedMotion: null });
  const animated = await page.evaluate(options => {
    const root = document.documentElement;
    return options.flatMap(([option, choices]) =>
      Object.keys(choices).flatMap(choice => {
        // Tries the choices one after another on the same root. The last choice of an option stays
        // on while the next option is tried.
        root.dataset[option] = choice;
        const endless = document.getAnimations().filter(({ effect }) => effect?.getTiming().iterations === Infinity);
        const keyframes = endless.flatMap(({ effect }) => (effect as KeyframeEffect).getKeyframes());
        // The four named fields describe the keyframe itself. What remains are the properties that
        // it animates.
        return keyframes.flatMap(({ offset, computedOffset, easing, composite, ...properties }) =>
          Object.keys(properties),
        );
      }),
    );
  }, Object.entries({ backdrop, wallpaperMotion, living }));
  // Equality works both ways: a property outside the list fails, and so does a listed one that no
  // choice animates.
  expect(new Set(animated)).toEqual(new Set(drawnWithoutThePage));
});
