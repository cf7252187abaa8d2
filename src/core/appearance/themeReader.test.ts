/*
 * Checks how themes from outside are cleaned: texts, single options, palettes and whole records.
 * Several tests feed the result in again, because reading a theme that is already clean must not
 * change it further. Otherwise a theme could drift a little each time it is loaded.
 */
import { expect, test } from "vitest";
import { PRESETS } from "./presets";
import { DEFAULT_LIGHT, defaultTheme } from "./theme";
import { cleanText, normalizePalette, normalizeTheme, optionValue } from "./themeReader";

test.each([
  ["  Walnut\u200b   Light\u0007 ", "Walnut Light"],
  ["Two\r\n\u00a0lines\u3000of \ufeff text", "Two lines of text"],
  ["a \u202egnp.exe\ud83d", "a gnp.exe"],
  ["😀".repeat(41), "😀".repeat(40)],
  [`${"a".repeat(39)} b`, "a".repeat(39)],
  [40, ""],
])("cleanText of %j is %j, which stays the same", (value, text) => {
  // The second pass cleans the expected text itself. In the row with 39 letters, cutting at 40
  // leaves a space at the end, so cleanText has to trim again after the cut.
  expect([value, text].map(each => cleanText(each, 40))).toEqual([text, text]);
});

test.each([
  ["roundness", 0.333, 0.25],
  ["roundness", 1.7, 1.75],
  ["roundness", 5, 2],
  ["roundness", "1", null],
  ["roundness", Number.NaN, null],
  ["wallpaperStrength", 7 * 0.05, 0.35],
  ["wallpaperStrength", 0.575, 0.6],
  ["panelOpacity", 0.62, 0.6],
  ["gradientShift", -7.5, 0],
  ["gradientShift", -1e9, -90],
  ["gradientAngle", -15, 345],
  ["gradientAngle", 352.5, 0],
  ["gradientAngle", 7.4, 0],
  ["gradientAngle", 727.5, 15],
  ["gradientAngle", Number.POSITIVE_INFINITY, null],
  ["caps", false, false],
  ["caps", 1, null],
  ["buttons", "flat", "flat"],
  ["buttons", "glass", null],
  ["buttons", "constructor", null],
  ["picture", "", ""],
  ["picture", "https://example.com/a.png", null],
  ["customCSS", "a{b:c", "a{b:c}"],
  ["customCSS", 5, null],
  ["id", "custom:a", null],
  ["constructor", 1, null],
])("as %s, %j is read as %j, which stays the same", (field, value, read) => {
  // An angle of 352.5 is 23.5 steps of 15, rounds up to 360 and is read as 0. Reading null again
  // gives null, so refused values pass the second check too.
  expect([value, read].map(each => optionValue(field, each))).toEqual([read, read]);
});

test("a palette keeps what it can't read as it was, and extra colours automatic", () => {
  const saved = {
    text: "#ABC",
    list: "#aabbcc80",
    hover: "#aabbccff",
    link: "red",
    scrim: "#00000080",
    other: "#000000",
  };
  // `list` falls back because main colours can't be translucent, whereas `scrim` keeps its alpha.
  // An alpha of ff is dropped as it changes nothing. `link` is left out instead of getting a
  // default, which keeps it automatic.
  expect(normalizePalette(saved, DEFAULT_LIGHT)).toEqual({
    ...DEFAULT_LIGHT,
    text: "#aabbcc",
    hover: "#aabbcc",
    scrim: "#00000080",
  });
  expect(normalizePalette([], DEFAULT_LIGHT)).toEqual(DEFAULT_LIGHT);
});

test("a theme is made of any record, and of nothing else", () => {
  const unreadable = { id: "custom:Walnut", v: 9, backdrop: "fire", dark: "black", other: 1 };
  // These three fields are taken out because an unreadable record doesn't get the default theme's
  // values for them, but its own placeholders.
  const { id, name, description, ...rest } = defaultTheme();
  expect(normalizeTheme(unreadable)).toEqual({
    ...rest,
    id: "custom:imported",
    name: "Untitled theme",
    description: "",
  });
  expect([null, undefined, [], "{}", 7].map(normalizeTheme)).toEqual([null, null, null, null, null]);
});

test.each(PRESETS.map(theme => [theme.name, theme] as const))("%s is read as it was written", (_, theme) => {
  // Comparing the JSON texts is stricter than toEqual: the order of the keys and the absence of
  // additional ones count as well.
  expect(JSON.stringify(normalizeTheme(JSON.parse(JSON.stringify(theme))))).toBe(JSON.stringify(theme));
});
