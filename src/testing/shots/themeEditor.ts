/*
 * Pictures the theme editor with the default theme, with extreme themes, with each preset after
 * the first, and with large text or more contrast. `editing` combines changes to the theme with
 * other settings into the state of one shot. The tall viewports show the editor's whole length,
 * and `sunset` draws the wallpaper picture in memory, so no image file is needed.
 */
import { encode } from "fast-png";
import { PRESETS } from "../../core/appearance/presets";
import { DEFAULT_DARK, DEFAULT_LIGHT, type Theme } from "../../core/appearance/theme";
import type { PageShot, Shot } from "../shot";
import { appearanceShowing } from "../states/appearanceStates";
import { customizing } from "../states/themeEditorStates";

/**
 * These sizes and text settings are the file's own and may differ from the shared ones of the same
 * names in `../shot`.
 */
const NORMAL = { width: 900, height: 720 };
const SMALLEST = { width: 760, height: 560 };
const LARGE_TEXT = { textSize: 1.4, boldText: true };

/**
 * Combines weak contrast with a very long name and description. Both colour sets start from the
 * defaults, so colours not listed here stay complete.
 */
const PALE: Partial<Theme> = {
  name: "Saturday sale with the longest name of all",
  description: "Pale on pale, for whoever wants to find out how much of it a customer can still read at the counter.",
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

/**
 * Adds the widest lettering to the long texts of `PALE`, which tests how the editor wraps them.
 */
const WIDE: Partial<Theme> = { ...PALE, font: "mono", tracking: "wide", headingWeight: "bold" };

/**
 * Changes many kinds of decoration at once and leaves the colours alone.
 */
const DECORATED: Partial<Theme> = {
  font: "serif",
  headingWeight: "bold",
  buttons: "outline",
  fields: "outlined",
  checks: "switch",
  roundness: 1.75,
  wallpaper: "gradient",
  gradientShift: 60,
  panelOpacity: 0.7,
  glass: true,
  backdrop: "aurora",
  titles: "gradient",
  caps: false,
  customCSS: ".card { border-width: 2px; }",
};

/**
 * The first preset is skipped in the list of presets. Each of the others is named after its ID,
 * with `preset:` replaced by `theme-editor-`, and is selected through `active` instead of by
 * changes to the theme.
 */
export const SHOTS: readonly Shot[] = [
  editing("theme-editor", NORMAL),
  editing("theme-editor-small", SMALLEST),
  editing("theme-editor-pale", NORMAL, PALE),
  editing("theme-editor-decorated", NORMAL, DECORATED),
  editing("theme-editor-picture", NORMAL, { wallpaper: "picture", picture: sunset(), panelOpacity: 0.75 }),
  editing("theme-editor-large-text", SMALLEST, PALE, LARGE_TEXT),
  editing("theme-editor-wide-text", NORMAL, WIDE, LARGE_TEXT),
  editing("theme-editor-wide-text-small", SMALLEST, WIDE, LARGE_TEXT),
  editing("theme-editor-wide-text-open", { width: 760, height: 4600 }, WIDE, LARGE_TEXT),
  editing("theme-editor-contrast", NORMAL, {}, { increaseContrast: true }),
  ...PRESETS.slice(1).map(({ id }) => editing(id.replace("preset:", "theme-editor-"), NORMAL, {}, { active: id })),
  editing("theme-editor-open", { width: 900, height: 2400 }),
  editing("theme-editor-decorated-open", { width: 900, height: 2400 }, DECORATED),
  editing("theme-editor-open-small", { width: 760, height: 2800 }, PALE),
  editing("theme-editor-open-large-text", { width: 760, height: 4200 }, PALE, LARGE_TEXT),
  {
    name: "theme-editor-none",
    state: appearanceShowing(),
    viewport: NORMAL,
    // The editor isn't opened by the state here but by choosing Customize, from an appearance
    // without any changed settings.
    prepare: page => page.getByRole("radio", { name: "Customize" }).click(),
  },
];

/**
 * Must stay a function declaration, as must `sunset`: `SHOTS` calls both while the module loads,
 * before these lines are reached, and a `const` would throw there.
 */
function editing(
  name: string,
  viewport: PageShot["viewport"],
  changes: Partial<Theme> = {},
  settings: object = {},
): PageShot {
  // `customizing` is called at once, so the states of all these shots are built when the module is
  // loaded.
  return { name, state: customizing(changes, settings), viewport };
}

/**
 * Draws a sun over water and returns it as a PNG data URL. It is calculated without chance, so it
 * comes out the same each time.
 */
function sunset(width = 240, height = 150): string {
  // Holds red, green and blue for each pixel, 108,000 bytes at the default size. The clamped array
  // matters because the sums below can pass 255, which a plain byte array would wrap around to
  // dark values.
  const data = new Uint8ClampedArray(3 * width * height);
  for (let at = 0; at < width * height; at += 1) {
    // Turns the running index into column and row: at width 240, index 500 is column 20 of row 2.
    const [x, y] = [at % width, Math.floor(at / width)];
    // Is 1 at the sun's centre, column 160 and row 70, and falls evenly to 0 at 90 pixels away. At
    // the centre, red is 60 + 70 + 190 = 320 and is stored as 255.
    const sun = Math.max(0, 1 - Math.hypot(x - 160, y - 70) / 90);
    // Rows below 95 are the water, darkened to between 0.4 and 0.6 of their brightness in ripples.
    // The sky keeps its full brightness.
    const shine = y > 95 ? 0.5 + 0.1 * Math.sin(2 * y + x / 9) : 1;
    data.set(
      [60 + y + 190 * sun, 50 + y / 2 + 130 * sun, 110 - y / 4 + 60 * sun].map(part => part * shine),
      3 * at,
    );
  }
  // `channels` must agree with the three values written for each pixel, as the array holds no
  // transparency.
  return `data:image/png;base64,${Buffer.from(encode({ width, height, data, channels: 3 })).toString("base64")}`;
}
