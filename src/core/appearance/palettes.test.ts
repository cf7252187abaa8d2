/*
 * Checks that palettes stay readable, whether they are presets, built from one accent, repaired or
 * given more contrast. Most checks measure the resulting colours with the contrast functions
 * instead of comparing whole palettes, so the exact shades may change as long as they can be read.
 * The few fixed colours and ratios pin down defaults, alpha values and rounding.
 */
import { expect, test } from "vitest";
import { contrast, oklchOf, worstContrast } from "./colors";
import {
  colorContrast,
  controlLine,
  extraColor,
  formatRatio,
  gradientEnds,
  increasedContrast,
  paletteFromAccent,
  paletteIssues,
  withVisibleText,
} from "./palettes";
import { PRESETS } from "./presets";
import { COLOR_KEYS, DEFAULT_DARK, DEFAULT_LIGHT, EXTRA_COLOR_KEYS, type ThemePalette } from "./theme";

const SCHEMES = ["light", "dark"] as const;
/**
 * A key without a required contrast would give NaN, which makes the whole minimum NaN and fails
 * every comparison, so such a key can't go unnoticed.
 */
const lowest = (palette: ThemePalette) =>
  Math.min(...COLOR_KEYS.map(key => colorContrast(palette, key)?.ratio ?? Number.NaN));

test.each(PRESETS)("$name has no contrast issue, and more contrast where that is wished", theme => {
  for (const scheme of SCHEMES) {
    const palette = theme[scheme];
    const increased = increasedContrast(palette, scheme);
    expect(paletteIssues(palette)).toEqual([]);
    expect(lowest(increased)).toBeGreaterThan(lowest(palette));
    // `lowest` can't show this, because it may come from another pair of colours. Buttons must
    // reach 7 here, not just the usual 4.5.
    expect(contrast(increased.buttonText, increased.button)).toBeGreaterThanOrEqual(7);
  }
});

test("the default's lowest contrasts are known", () => {
  expect(lowest(DEFAULT_LIGHT)).toBeCloseTo(4.81, 2);
  expect(lowest(DEFAULT_DARK)).toBeCloseTo(5.78, 2);
});

test("issues come worst first, and only of colours that the palette sets", () => {
  // The heading passes 4.5 but not the 7 that headings need. The pale button is reported once,
  // under the key of its text, although two keys share that contrast.
  const palette: ThemePalette = { ...DEFAULT_LIGHT, text: "#999999", heading: "#606060", button: "#bbbbbb" };
  const issues = paletteIssues(palette).map(({ label, ratio }) => `${label} ${formatRatio(ratio)}`);
  expect(issues).toEqual(["Text on buttons 1.9:1", "Text 2.5:1", "Headings and names 5.5:1"]);
  // Headings would follow this text colour and miss their minimum of 7, but the palette sets no
  // heading, so only the text's own minimum of 4.5 counts.
  expect(paletteIssues({ ...DEFAULT_LIGHT, text: "#606060" })).toEqual([]);
});

test("a palette around any colour can be read", () => {
  const accents = ["#000000", "#ffffff", "#808080", "#ff0000", "#ffff00", "#00ff00", "#00ffff", "#0000ff", "#ff00ff"];
  for (const accent of [...accents, "#155b60", "#c08040", "#f4c2c2"]) {
    for (const scheme of SCHEMES) {
      // 5 is above the range on purpose, and must act like 1.
      for (const tint of [0, 0.5, 5]) {
        expect(paletteIssues(paletteFromAccent(accent, scheme, tint)), `${accent} ${scheme} ${tint}`).toEqual([]);
      }
    }
  }
});

// `same` holds an accent and a tint that must lead to the same surface. Without tint the surface
// has no chroma, so even the opposite hue gives the same grey.
test.each([
  { what: "an unreadable colour as Tessan's own", accent: "teal", tint: 0.5, same: ["#155b60", 0.5] },
  { what: "more tint than there is as all of it", accent: "#c08040", tint: 5, same: ["#c08040", 1] },
  { what: "no tint as grey grounds", accent: "#c08040", tint: 0, same: ["#4080c0", 0] },
] as const)("paletteFromAccent takes $what", ({ accent, tint, same }) => {
  expect(paletteFromAccent(accent, "dark", tint).surface).toBe(paletteFromAccent(same[0], "dark", same[1]).surface);
});

test("a palette that hides text shows it, and any other stays as it is", () => {
  for (const theme of PRESETS)
    for (const scheme of SCHEMES) expect(withVisibleText(theme[scheme])).toEqual(theme[scheme]);
  // The text has a ratio of about 2.5 here: too low to read well, but above the 2 that counts as
  // visible, so nothing may be replaced.
  const faint = { ...DEFAULT_LIGHT, text: "#999999", hover: "#15596020", selection: "#155b6020" };
  expect(withVisibleText(faint)).toEqual(faint);
  for (const hiding of ["#000000", "#777777", "#ffffff"]) {
    const all = Object.fromEntries([...COLOR_KEYS, ...EXTRA_COLOR_KEYS].map(key => [key, hiding])) as ThemePalette;
    // Black text can be read on this surface but not on this background, so the background has to
    // give way.
    const blackAndWhite = { ...all, surface: "#ffffff", background: "#000000" };
    for (const palette of [all, blackAndWhite].map(withVisibleText)) {
      expect(lowest(palette)).toBeGreaterThanOrEqual(2);
      for (const key of ["hover", "selection", "input"] as const) {
        // A dropped extra colour is undefined, so the text is measured on what lies below it.
        expect(contrast(palette.text, palette[key] ?? palette.surface)).toBeGreaterThanOrEqual(2);
      }
      expect(contrast(palette.buttonText, palette.accentHover ?? palette.button)).toBeGreaterThanOrEqual(2);
    }
  }
});

test("weak eyes see what marks a control in any theme, and its own colours stay where they do", () => {
  const own = { ...DEFAULT_LIGHT, accent: "#3f7f85", border: "#80604080" };
  expect(withVisibleText(own).accent).toBe(own.accent);
  expect(controlLine({ ...own, border: "#806040" }, 0.2, false)).toBe("#806040");
  const faint = { ...DEFAULT_LIGHT, accent: "#9fd0d3", border: "#dddddd" };
  // The cases are a usable accent with a half transparent border, a pale accent and border on
  // light grounds, and a dark accent with a nearly invisible border on dark ones.
  for (const palette of [own, faint, { ...DEFAULT_DARK, accent: "#405050", border: "#ffffff20" }].map(
    withVisibleText,
  )) {
    const under = [palette.background, palette.list, palette.surface];
    expect(worstContrast(palette.accent, under)).toBeGreaterThanOrEqual(3);
    expect(worstContrast(controlLine(palette, 0.2, false), under)).toBeGreaterThanOrEqual(3);
    expect(worstContrast(controlLine(palette, 0.2, true), under)).toBeGreaterThanOrEqual(4.5);
  }
});

test("an extra colour is the palette's own, or follows its main colours", () => {
  expect(extraColor({ ...DEFAULT_LIGHT, selection: "#12345678" }, "selection", "light")).toBe("#12345678");
  // An alpha of 0.18 is 45.9 of 255, which rounds to 46, or "2e".
  expect(extraColor(DEFAULT_LIGHT, "selection", "light")).toBe("#155b602e");
  expect(extraColor(DEFAULT_LIGHT, "accentHover", "light")).toBe("#1a555b");
  expect(extraColor(DEFAULT_DARK, "accentHover", "dark")).toBe("#397479");
});

test.each(SCHEMES)("the %s gradients end in a turned hue that still reads", scheme => {
  const palette = scheme === "light" ? DEFAULT_LIGHT : DEFAULT_DARK;
  const { button, accent } = gradientEnds(palette, 90, scheme);
  // The hues are subtracted without wrapping, so this needs a starting hue below 270. The
  // tolerance leaves room for channels rounded to whole bytes.
  expect(Math.abs(oklchOf(accent).h - oklchOf(palette.accent).h - 90)).toBeLessThan(3);
  expect(paletteIssues({ ...palette, button, accent })).toEqual([]);
  expect(gradientEnds(palette, 0, scheme)).toEqual({ button: palette.button, accent: palette.accent });
});

test.each([
  [4.4999, "4.4:1"],
  [4.5, "4.5:1"],
  [21, "21.0:1"],
])("a ratio of %d is shown as %s", (ratio, text) => expect(formatRatio(ratio)).toBe(text));
