/*
 * Drives a panel in a browser page to check how theme styles are put on, swapped and taken back.
 * The tests open a window with a first state, push further states and read the custom properties
 * computed on the root element. The accent names both its theme and its look, so a single string
 * tells which style is worn and which variant was picked. Where a change may show only after a
 * call has returned, the tests poll instead of reading once.
 */
import { expect, test } from "vitest";
import type { ThemeStyle } from "../../../core/appearance/themeStyle";
import type { PanelState } from "../../../core/panel/panelView";
import { manyMatches, panelShowing } from "../../states/panelStates";
import { onePageForTests } from "../onePage";
import type { OpenPage } from "../pages";

const pages = onePageForTests();

/** Theme style whose accent is the given name and the look, such as "teal dark". */
function style(accent: string, changes: Partial<ThemeStyle> = {}): ThemeStyle {
  // A custom property keeps any text, so the accent need not be a real color: style("teal") reads
  // as "teal light" in the light look.
  const look = (name: string) => ({ "--accent": `${accent} ${name}` });
  const looks = {
    light: look("light"),
    dark: look("dark"),
    lightIncreased: look("lightIncreased"),
    darkIncreased: look("darkIncreased"),
  };
  // The changes are spread last, so a given `shared` or `attributes` replaces the empty default as
  // a whole.
  return { css: "", shared: {}, looks, attributes: {}, ...changes };
}

/**
 * The ID is kept apart from the style: a new style under the same ID counts as an edit, while a
 * new ID counts as another theme.
 */
function wearing(theme: ThemeStyle, themeID = "first", state: PanelState = panelShowing()) {
  return { ...state, theme, themeID };
}

/**
 * The callback runs in the page and can't see the test's variables, so the name is passed as an
 * argument. A property that isn't set reads as an empty string.
 */
const property = ({ page }: OpenPage, name: string) =>
  page.evaluate(name => getComputedStyle(document.documentElement).getPropertyValue(name), name);

const red = wearing(style("red"), "second");
/**
 * Differs from `red` only in its motion attribute, so a different outcome can come from nothing
 * else.
 */
const redAndStill = wearing(style("red", { attributes: { "data-motion": "reduced" } }), "second");

test("views measure themselves in the theme of their first state", async () => {
  const large = style("teal", { shared: { "--text-scale": "1.4" } });
  const { page } = await pages.open("panel", wearing(large, "first", manyMatches(50)));
  const selected = page.getByRole("listbox").getByRole("option", { selected: true });
  const below = await selected.evaluate(row => {
    const list = row.closest(".scroller") ?? document.body;
    // A row that ends at 480 in a list that ends at 500 gives 20. A negative number means that the
    // selected row is cut off at the bottom.
    return list.getBoundingClientRect().bottom - row.getBoundingClientRect().bottom;
  });
  expect(below).toBeGreaterThanOrEqual(0);
});

test("the look follows the system without a new state", async () => {
  const panel = await pages.open("panel", wearing(style("teal")));
  // This state is built without `wearing`, yet the accent must still come from teal afterwards, so
  // the page has to keep all four looks.
  await panel.push(panelShowing({ query: "b30" }));
  for (const [colorScheme, contrast, look] of [
    ["dark", "no-preference", "dark"],
    ["dark", "more", "darkIncreased"],
    ["light", "more", "lightIncreased"],
    ["light", "no-preference", "light"],
  ] as const) {
    await panel.page.emulateMedia({ colorScheme, contrast });
    await expect.poll(() => property(panel, "--accent")).toBe(`teal ${look}`);
  }
  // The system is back to light here, and emulating only the contrast leaves that as it is. The
  // dark half of "darkIncreased" can therefore come only from the attribute, which must be set
  // before the contrast change makes the page choose again.
  await panel.page.evaluate(() => document.documentElement.setAttribute("data-theme", "dark"));
  await panel.page.emulateMedia({ contrast: "more" });
  await expect.poll(() => property(panel, "--accent")).toBe("teal darkIncreased");
});

test("a style is worn although the next state came before its own was drawn", async () => {
  const panel = await pages.open("panel", wearing(style("teal")));
  // Both states go out in one push, and the second has the theme's ID without `wearing` a style. A
  // page that looked only at the latest state would miss red.
  await panel.push(red, { ...panelShowing(), themeID: red.themeID });
  await expect.poll(() => property(panel, "--accent")).toBe("red light");
});

test("a theme that is pushed again changes nothing, and the next one takes back only what it gave", async () => {
  const first = wearing(style("teal", { shared: { "--tracking": "0.03em" } }));
  const panel = await pages.open("panel", first);
  await panel.page.evaluate(() => {
    // These values are marks: wearing teal again would set the tracking back to 0.03em. The theme
    // never gave `--spot-x`, so that mark must outlast the theme, while the tracking falls back to
    // "normal".
    for (const name of ["--tracking", "--spot-x"]) document.documentElement.style.setProperty(name, "7px");
  });
  await panel.push(first);
  expect(await property(panel, "--tracking")).toBe("7px");
  await panel.push(red);
  await expect.poll(() => property(panel, "--tracking")).toBe("normal");
  expect(await property(panel, "--spot-x")).toBe("7px");
});

// `shown` is the accent before the held fade goes on. With `red` next, teal is still worn at that
// point; with red under the ID "first", it is an edit and shows immediately.
test.each([
  { what: "at once when it is the first", next: [], shown: "teal" },
  { what: "in a fade when it takes another's place", next: [red], shown: "teal" },
  { what: "at once when it is edited", next: [wearing(style("red"))], shown: "red" },
  { what: "at once when its copy is edited", next: [wearing(style("teal"), "second"), red], shown: "red" },
  { what: "at once when it is edited in a fade", next: [red, wearing(style("blue"), "second")], shown: "blue" },
  { what: "at once for someone who wants no movement", next: [redAndStill], shown: "red" },
  { what: "at once on a system without movement", next: [red], shown: "red", reducedMotion: "reduce" },
] as const)("a theme appears $what", async ({ next, shown, reducedMotion = null }) => {
  const panel = await pages.open("panel", undefined, { reducedMotion });
  const errors: Error[] = [];
  panel.page.on("pageerror", error => errors.push(error));
  // Each fade is interrupted by the next, and applies its theme late.
  await panel.page.evaluate(() => {
    // Stands in for the browser's transition: it applies the change only on the "fade" event, and
    // its `ready` rejects as that of a skipped transition does. If the page left the rejection
    // unhandled, it would turn up in `errors`.
    document.startViewTransition = apply => {
      addEventListener("fade", () => void (apply as () => void)());
      return { ready: Promise.reject(new Error("Skipped")) } as ViewTransition;
    };
  });
  const states = [wearing(style("teal")), ...next];
  for (const state of states) await panel.push(state);
  expect(await property(panel, "--accent")).toBe(`${shown} light`);
  await panel.page.evaluate(() => dispatchEvent(new Event("fade")));
  // A late fade must end in the newest state. In the row with red and then blue, the fade begun
  // for red has to leave "blue light".
  expect(await property(panel, "--accent")).toBe(states.at(-1)?.theme.looks.light["--accent"]);
  expect(errors).toEqual([]);
});

test.each([
  { kind: "panel", repeat: "space" },
  { kind: "appearance", repeat: "repeat" },
])("in the window kind $kind a theme's own rules make the background $repeat", async ({ kind, repeat }) => {
  const panel = await pages.open("panel", wearing(style("teal", { css: "body { background-repeat: space }" })), {
    kind,
  });
  // The accent is checked for both kinds, which shows that the appearance window wears the theme's
  // properties and leaves out only its CSS.
  expect(await property(panel, "--accent")).toBe("teal light");
  expect(await panel.page.evaluate(() => getComputedStyle(document.body).backgroundRepeat)).toBe(repeat);
});

test("the spotlight follows the pointer while the theme has one", async () => {
  const panel = await pages.open("panel", wearing(style("teal", { attributes: { "data-spotlight": "0" } })));
  const place = async () => [await property(panel, "--spot-x"), await property(panel, "--spot-y")];
  const before = await place();
  // The pointer moves while the spotlight is off, so switching it on must not reveal 100, 50.
  await panel.page.mouse.move(100, 50);
  await panel.push(wearing(style("teal", { attributes: { "data-spotlight": "1" } })));
  expect(await place()).toEqual(before);
  await panel.page.mouse.move(120, 60);
  await panel.page.mouse.move(140, 70);
  await expect.poll(place).toEqual(["140px", "70px"]);
});

test("the grain is drawn once, and is almost clear", async () => {
  const grain = (on: "0" | "1") => wearing(style("teal", { attributes: { "data-grain": on } }));
  const panel = await pages.open("panel", grain("0"));
  expect(await property(panel, "--grain-image")).toBe("");
  await panel.push(grain("1"));
  const image = await property(panel, "--grain-image");
  const strongest = await panel.page.evaluate(
    async address => {
      const picture = new Image();
      picture.src = address;
      await picture.decode();
      const context = new OffscreenCanvas(128, 128).getContext("2d");
      context?.drawImage(picture, 0, 0);
      // Pixels come as four bytes each with the opacity last, so the filter keeps places 3, 7, 11
      // and so on. A maximum of 25 out of 255 is about a tenth.
      const { data } = context?.getImageData(0, 0, 128, 128) ?? { data: [] };
      return Math.max(...data.filter((_, place) => place % 4 === 3));
    },
    image.slice('url("'.length, -'")'.length),
  );
  expect(strongest).toBe(25);
  await panel.push(grain("0"));
  await panel.push(grain("1"));
  expect(await property(panel, "--grain-image")).toBe(image);
});
