/*
 * Checks the colour functions in two ways. Conversion, gamut fitting and contrast are compared
 * with colorjs.io over a grid of colours, so that an error in the formulas can't hide in expected
 * values made by the same code. Parsing, alpha, mixing, contrast pushing and picture colours are
 * checked with small tables of known results.
 */
import Color from "colorjs.io";
import { expect, test } from "vitest";
import {
  contrast,
  dominantColor,
  fromOklch,
  hex,
  mix,
  normalizeAlphaHex,
  normalizeHex,
  oklchHex,
  oklchOf,
  pushContrast,
  type Rgb,
  readableOn,
  toOklch,
  withAlpha,
} from "./colors";

/**
 * Includes both ends, so `count` must be at least 2, or the division is by zero.
 */
const steps = (from: number, to: number, count: number) =>
  Array.from({ length: count }, (_, place) => from + ((to - from) * place) / (count - 1));

const channels = steps(0, 255, 16);
/**
 * The 16 levels are 17 apart, from 0 to 255, which makes 4096 colours, greys included.
 */
const colors: readonly Rgb[] = channels.flatMap(r => channels.flatMap(g => channels.map(b => ({ r, g, b }))));

const asRead = ({ r, g, b }: Rgb) => new Color("srgb", [r / 255, g / 255, b / 255]);
const lab = (color: Color) => color.to("oklab").coords.map(Number) as [l: number, a: number, b: number];

test("an independent library converts each colour to the same OKLCH, and it comes back unchanged", () => {
  const distances = colors.map(color => {
    const { l, c, h } = toOklch(color);
    // The comparison uses a and b instead of hue, because the hue of a grey is arbitrary and 359
    // degrees lies next to 0.
    const angle = (h * Math.PI) / 180;
    const [otherL, otherA, otherB] = lab(asRead(color));
    return Math.hypot(l - otherL, c * Math.cos(angle) - otherA, c * Math.sin(angle) - otherB);
  });
  expect(Math.max(...distances)).toBeLessThan(0.0001);
  expect(colors.filter(color => hex(fromOklch(toOklch(color))) !== hex(color))).toEqual([]);
});

test("a colour outside sRGB keeps its lightness and hue, and as much chroma as fits", () => {
  let worst = 0;
  for (const l of steps(0.3, 1, 15)) {
    for (const h of steps(0, 357, 120)) {
      for (const c of [0.1, 0.2, 0.4]) {
        const angle = (h * Math.PI) / 180;
        const [shownL, a, b] = lab(asRead(fromOklch({ l, c, h })));
        // Splits the shown colour into a part along the wanted hue and a part across it. `aside`
        // is the hue error as a distance and should be near 0.
        const chroma = a * Math.cos(angle) + b * Math.sin(angle);
        const aside = b * Math.cos(angle) - a * Math.sin(angle);
        const isWhole = Math.abs(c - chroma) < 0.005;
        // The chroma is as full as it can be if 0.005 more would leave sRGB. A colour that is
        // neither whole nor fullest adds 1 to the error and so fails the limit below.
        const isFullest = !new Color("oklch", [l, chroma + 0.005, h]).inGamut("srgb", { epsilon: 0 });
        worst = Math.max(worst, Math.hypot(shownL - l, aside), isWhole || isFullest ? 0 : 1);
      }
    }
  }
  expect(worst).toBeLessThan(0.005);
});

test("an independent library measures the same contrast", () => {
  const differences = colors.map((color, place) => {
    // 1009 is odd and shares no factor with 4096, so each colour serves as partner exactly once.
    const other = colors[(place * 1009) % colors.length] ?? color;
    return Math.abs(contrast(hex(color), hex(other)) - asRead(color).contrastWCAG21(asRead(other)));
  });
  expect(Math.max(...differences)).toBeLessThan(0.001);
});

test.each([
  ["#777777", "#ffffff", 4.478],
  ["#00000080", "#ffffff", 4.004],
  ["#000000", "#ffffff00", 21],
  ["#000", "white", 1],
])("the contrast of %s on %s is %d", (front, back, ratio) => expect(contrast(front, back)).toBeCloseTo(ratio, 3));

// `normalizeHex` refuses eight digits even if the alpha is ff, while `normalizeAlphaHex` drops an
// ff and keeps any other alpha.
test.each([
  [" #ABC\n", "#aabbcc", "#aabbcc"],
  ["#AABBCCFF", null, "#aabbcc"],
  ["#aabbcc80", null, "#aabbcc80"],
  ["#abcd", null, null],
  ["#abcde", null, null],
  ["aabbcc", null, null],
  ["#aabbcc;", null, null],
  [0xaabbcc, null, null],
])("%j reads as the opaque colour %s, and as %s with alpha", (value, opaque, translucent) => {
  expect(normalizeHex(value)).toBe(opaque);
  expect(normalizeAlphaHex(value)).toBe(translucent);
});

// Alpha is scaled to 255 and rounded: 0.06 gives 15, or 0f. Values above 1 are clamped, and a
// colour that can't be read becomes black.
test.each([
  ["#123456", 0.06, "#1234560f"],
  ["#123456", 2, "#123456ff"],
  ["red", 0.5, "#00000080"],
])("%s at an alpha of %d is %s", (color, alpha, result) => expect(withAlpha(color, alpha)).toBe(result));

// 350 and 20 are 30 degrees apart across 0, so the middle is 5, where a plain average would give
// 185. Grey has no hue of its own to contribute.
test.each([
  { what: "goes the shorter way round the hues", from: oklchHex(0.6, 0.1, 350), to: oklchHex(0.6, 0.1, 20), hue: 5 },
  { what: "goes it backwards too", from: oklchHex(0.6, 0.1, 20), to: oklchHex(0.6, 0.1, 350), hue: 5 },
  { what: "keeps the only hue", from: "#808080", to: oklchHex(0.6, 0.2, 140), hue: 140 },
])("mix $what", ({ from, to, hue }) => {
  expect(Math.abs(oklchOf(mix(from, to, 0.5)).h - hue)).toBeLessThan(1);
});

test("pushContrast leaves a colour that reads as it is, and goes no further than it has to", () => {
  // The result is the very text passed in, not its normalized form.
  expect(pushContrast("#ABC", ["#000"], 4.5, false)).toBe("#ABC");
  const pushed = pushContrast("#8899ff", ["#ffffff", "#eeeeee"], 4.5, true);
  expect(contrast(pushed, "#eeeeee")).toBeGreaterThanOrEqual(4.5);
  expect(contrast(pushed, "#eeeeee")).toBeLessThan(5);
  // Even black falls short of 4.5 on this dark background, so the push ends at black without
  // reaching the goal.
  expect(pushContrast("#808080", ["#333333"], 4.5, true)).toBe("#000000");
});

// White is preferred where it reads well enough: on #767676 it has about 4.54:1, although black
// would have slightly more.
test.each([
  ["#1e6167", "#ffffff"],
  ["#767676", "#ffffff"],
  ["#78ded6", "#000000"],
])("text on %s is %s", (background, text) => expect(readableOn(background)).toBe(text));

const RED = [250, 20, 10, 255];
const BLUE = [10, 20, 250, 255];
const GREY = [90, 100, 110, 255];
// Similar colours are pooled and averaged, so the two reds give 251, 21, 11. In the tie blue wins
// although red comes first. GREY's channels differ by 20 and it still counts as grey. Pixels with
// an alpha of 127, or with channels missing, are left out.
test.each([
  { what: "the most frequent colour", pixels: [BLUE, RED, [252, 22, 12, 255]], main: "#fb150b" },
  { what: "the same whatever the order", pixels: [RED, BLUE], main: "#0a14fa" },
  { what: "a colour before any grey", pixels: [GREY, GREY, BLUE], main: "#0a14fa" },
  { what: "the mean of greys alone", pixels: [GREY, [110, 100, 90, 255]], main: "#646464" },
  { what: "nothing of what is transparent", pixels: [[250, 20, 10, 127], [250]], main: null },
])("the main colour of a picture is $what", ({ pixels, main }) => expect(dominantColor(pixels.flat())).toBe(main));
