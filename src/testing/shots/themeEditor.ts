import type { Page } from "playwright-core";
import { PRESETS } from "../../core/appearance/presets";
import { DEFAULT_DARK, DEFAULT_LIGHT, type Theme } from "../../core/appearance/theme";
import { appearanceShowing } from "../pages/appearanceStates";
import { customizing } from "../pages/themeEditorStates";
import type { PageShot, Shot } from "../shot";

const NORMAL = { width: 900, height: 720 };
const SMALLEST = { width: 760, height: 560 };
const WHOLE = { width: 900, height: 2600 };
const GROUPS = [
  "Type",
  "Controls and borders",
  "Wallpaper",
  "Effects",
  "Accents",
  "People and messages",
  "More colors",
  "Custom CSS",
];

async function openAll(page: Page) {
  for (const name of GROUPS) await page.getByRole("region", { name }).getByRole("button").first().click();
}

const openTab = (page: Page) => page.getByRole("radio", { name: "Customize" }).click();
const openNone = (page: Page) => page.locator(".theme-options").evaluate(options => options.scrollTo(0, 9999));

const pale: Partial<Theme> = {
  name: "Saturday sale with the longest name of all",
  description:
    "Pale on pale, for whoever wants to find out how much of it can still be read by a customer across the counter.",
  light: {
    ...DEFAULT_LIGHT,
    text: "#8a9093",
    secondaryText: "#a9b0b3",
    accent: "#5fb0b6",
    button: "#9fd0d3",
    hover: "#ff000022",
    link: "#7090ff",
  },
  dark: { ...DEFAULT_DARK, secondaryText: "#6a7074", danger: "#a04038", heading: "#ffffff" },
};
const decorated: Partial<Theme> = {
  font: "serif",
  headingWeight: "bold",
  buttons: "outline",
  fields: "outlined",
  roundness: 1.75,
  wallpaper: "gradient",
  gradientShift: 60,
  panelOpacity: 0.7,
  glass: true,
  grain: true,
  backdrop: "aurora",
  titles: "gradient",
  caps: false,
  customCSS: ".card { border-width: 2px; }",
};

export const SHOTS: readonly Shot[] = [
  editing("theme-editor", NORMAL),
  editing("theme-editor-small", SMALLEST),
  { ...editing("theme-editor-all", WHOLE), prepare: openAll },
  editing("theme-editor-pale", NORMAL, pale),
  { ...editing("theme-editor-pale-all", { ...WHOLE, width: 760 }, pale), prepare: openAll },
  editing("theme-editor-decorated", NORMAL, decorated),
  { ...editing("theme-editor-decorated-end", NORMAL, decorated), prepare: openNone },
  { ...editing("theme-editor-decorated-all", WHOLE, decorated), prepare: openAll },
  editing("theme-editor-large-text", NORMAL, {}, { textSize: 1.4, boldText: true }),
  editing("theme-editor-large-text-small", SMALLEST, pale, { textSize: 1.4, boldText: true }),
  {
    ...editing("theme-editor-large-text-all", { ...WHOLE, width: 760, height: 4600 }, pale, {
      textSize: 1.4,
      boldText: true,
    }),
    prepare: openAll,
  },
  editing("theme-editor-contrast", NORMAL, {}, { increaseContrast: true }),
  ...PRESETS.slice(1).map(({ id }) =>
    editing(`theme-editor-${id.slice("preset:".length)}`, NORMAL, {}, { active: id }),
  ),
  { name: "theme-editor-none", state: appearanceShowing(), viewport: NORMAL, prepare: openTab },
];

function editing(
  name: string,
  viewport: PageShot["viewport"],
  changes: Partial<Theme> = {},
  settings: object = {},
): PageShot {
  return { name, state: customizing(changes, settings), viewport };
}
