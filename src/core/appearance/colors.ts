import { trim } from "../values/text";

/** Channels range from 0 to 255 and may be fractions. */
export interface Rgb {
  readonly r: number;
  readonly g: number;
  readonly b: number;
}

interface AlphaColor {
  readonly color: Rgb;
  /** From 0 (invisible) to 1 (opaque). */
  readonly alpha: number;
}

/** Colour in the OKLCH colour space. Lightness is from 0 to 1, chroma from 0 (grey) upwards, and hue in degrees. */
export interface Oklch {
  readonly l: number;
  readonly c: number;
  readonly h: number;
}

/** Light intensity of each channel, without gamma. Screens can show values from 0 to 1. */
type LinearRgb = Rgb;

const BLACK: Rgb = { r: 0, g: 0, b: 0 };
const GREY: Rgb = { r: 128, g: 128, b: 128 };
/** Below this chroma, a colour is grey and its hue is meaningless. */
const LEAST_CHROMA = 0.0001;

export function clamp(value: number, low: number, high: number): number {
  return Math.min(high, Math.max(low, value));
}

/** Six or eight hex digits of a colour such as "#1b5" or "#1155bb80". Empty if the value isn't a colour. */
function hexDigits(value: unknown): string {
  if (typeof value !== "string") return "";
  const [, digits = ""] = /^#([\da-f]{3}|[\da-f]{6}|[\da-f]{8})$/i.exec(trim(value)) ?? [];
  return digits.length === 3 ? digits.replace(/./g, "$&$&") : digits;
}

function parseHex(value: unknown): Rgb | null {
  const digits = hexDigits(value);
  if (digits.length !== 6) return null;
  const number = Number.parseInt(digits, 16);
  return { r: number >> 16, g: (number >> 8) & 255, b: number & 255 };
}

function parseAlphaHex(value: unknown): AlphaColor | null {
  const digits = hexDigits(value);
  const color = parseHex(`#${digits.slice(0, 6)}`);
  return color && { color, alpha: digits.length === 8 ? Number.parseInt(digits.slice(6), 16) / 255 : 1 };
}

function hexByte(value: number): string {
  return Math.round(value).toString(16).padStart(2, "0");
}

export function hex({ r, g, b }: Rgb): string {
  return `#${hexByte(r)}${hexByte(g)}${hexByte(b)}`;
}

export function normalizeHex(value: unknown): string | null {
  const color = parseHex(value);
  return color && hex(color);
}

/** Returns "#rrggbb" for an opaque colour and "#rrggbbaa" for a translucent one. Null if the value isn't a colour. */
export function normalizeAlphaHex(value: unknown): string | null {
  const read = parseAlphaHex(value);
  return read && hex(read.color) + (read.alpha === 1 ? "" : hexByte(read.alpha * 255));
}

/** Always returns "#rrggbbaa", even for an opaque colour. */
export function withAlpha(color: string, alpha: number): string {
  return hex(parseHex(color) ?? BLACK) + hexByte(clamp(alpha, 0, 1) * 255);
}

/** Channels for a CSS `rgba()`, such as "21, 91, 96". */
export function rgbChannels(color: string): string {
  const { r, g, b } = parseHex(color) ?? BLACK;
  return `${r}, ${g}, ${b}`;
}

function between(from: number, to: number, t: number): number {
  return from + (to - from) * t;
}

function blend(from: Rgb, to: Rgb, t: number): Rgb {
  return { r: between(from.r, to.r, t), g: between(from.g, to.g, t), b: between(from.b, to.b, t) };
}

/** Colour that results from drawing `to` over `from` with an opacity of `t`. */
export function mixRgb(from: string, to: string, t: number): string {
  return hex(blend(parseHex(from) ?? BLACK, parseHex(to) ?? BLACK, t));
}

function toLinear(channel: number): number {
  const value = channel / 255;
  return value <= 0.04045 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4;
}

function fromLinear(light: number): number {
  return 255 * (light <= 0.0031308 ? 12.92 * light : 1.055 * light ** (1 / 2.4) - 0.055);
}

export function toOklch(color: Rgb): Oklch {
  const r = toLinear(color.r);
  const g = toLinear(color.g);
  const b = toLinear(color.b);
  const long = Math.cbrt(0.4122214708 * r + 0.5363325363 * g + 0.0514459929 * b);
  const medium = Math.cbrt(0.2119034982 * r + 0.6806995451 * g + 0.1073969566 * b);
  const short = Math.cbrt(0.0883024619 * r + 0.2817188376 * g + 0.6299787005 * b);
  const greenRed = 1.9779984951 * long - 2.428592205 * medium + 0.4505937099 * short;
  const blueYellow = 0.0259040371 * long + 0.7827717662 * medium - 0.808675766 * short;
  const l = 0.2104542553 * long + 0.793617785 * medium - 0.0040720468 * short;
  const c = Math.hypot(greenRed, blueYellow);
  const degrees = (Math.atan2(blueYellow, greenRed) * 180) / Math.PI;
  return { l, c, h: c < LEAST_CHROMA ? 0 : (degrees + 360) % 360 };
}

function linearRgb({ l, c, h }: Oklch): LinearRgb {
  const angle = (h * Math.PI) / 180;
  const greenRed = c * Math.cos(angle);
  const blueYellow = c * Math.sin(angle);
  const long = (l + 0.3963377774 * greenRed + 0.2158037573 * blueYellow) ** 3;
  const medium = (l - 0.1055613458 * greenRed - 0.0638541728 * blueYellow) ** 3;
  const short = (l - 0.0894841775 * greenRed - 1.291485548 * blueYellow) ** 3;
  return {
    r: 4.0767416621 * long - 3.3077115913 * medium + 0.2309699292 * short,
    g: -1.2684380046 * long + 2.6097574011 * medium - 0.3413193965 * short,
    b: -0.0041960863 * long - 0.7034186147 * medium + 1.707614701 * short,
  };
}

function inGamut({ r, g, b }: LinearRgb): boolean {
  return Math.min(r, g, b) >= -0.0005 && Math.max(r, g, b) <= 1.0005;
}

/** Colours that screens can't show lose chroma, but keep their lightness and hue. */
export function fromOklch({ l, c, h }: Oklch): Rgb {
  const lightness = clamp(l, 0, 1);
  let light = linearRgb({ l: lightness, c, h });
  if (!inGamut(light)) {
    let low = 0;
    let high = c;
    for (let step = 0; step < 20; step += 1) {
      const middle = (low + high) / 2;
      if (inGamut(linearRgb({ l: lightness, c: middle, h }))) low = middle;
      else high = middle;
    }
    light = linearRgb({ l: lightness, c: low, h });
  }
  const channel = (value: number) => fromLinear(clamp(value, 0, 1));
  return { r: channel(light.r), g: channel(light.g), b: channel(light.b) };
}

export function oklchHex(l: number, c: number, h: number): string {
  return hex(fromOklch({ l, c, h }));
}

/** Returns mid grey if the text isn't an opaque colour. */
export function oklchOf(color: string): Oklch {
  return toOklch(parseHex(color) ?? GREY);
}

function luminance({ r, g, b }: Rgb): number {
  return 0.2126 * toLinear(r) + 0.7152 * toLinear(g) + 0.0722 * toLinear(b);
}

/** Contrast ratio from 1 to 21. Ignores the background's alpha. */
export function contrast(foreground: string, background: string): number {
  const front = parseAlphaHex(foreground);
  const back = parseAlphaHex(background);
  if (!front || !back) return 1;
  const one = luminance(blend(back.color, front.color, front.alpha)) + 0.05;
  const other = luminance(back.color) + 0.05;
  return Math.max(one, other) / Math.min(one, other);
}

export function worstContrast(color: string, backgrounds: readonly string[]): number {
  return Math.min(...backgrounds.map(background => contrast(color, background)));
}

/** Text colour for this background. White is preferred if it is readable, even if black would have more contrast. */
export function readableOn(background: string): "#ffffff" | "#000000" {
  const white = contrast("#ffffff", background);
  return white >= 4.5 || white >= contrast("#000000", background) ? "#ffffff" : "#000000";
}

/** Mixes two colours in the OKLCH colour space. The hue takes the shorter way around the colour wheel. */
export function mix(from: string, to: string, t: number): string {
  const start = oklchOf(from);
  const end = oklchOf(to);
  const startHue = start.c < LEAST_CHROMA ? end.h : start.h;
  const endHue = end.c < LEAST_CHROMA ? startHue : end.h;
  const apart = endHue - startHue;
  const turn = Math.abs(apart) > 180 ? apart - Math.sign(apart) * 360 : apart;
  return oklchHex(between(start.l, end.l, t), between(start.c, end.c, t), startHue + turn * t);
}

/** Darkens or lightens the colour until its contrast with each background reaches `minimum`, or as far as possible. */
export function pushContrast(color: string, backgrounds: readonly string[], minimum: number, darken: boolean): string {
  const { l, c, h } = oklchOf(color);
  let result = color;
  for (let step = 1; step <= 50 && worstContrast(result, backgrounds) < minimum; step += 1) {
    result = oklchHex(l + (darken ? -0.02 : 0.02) * step, c, h);
  }
  return result;
}

/**
 * Most frequent colour of a picture, preferably not grey. `pixels` has red, green, blue and alpha of each pixel. Null
 * if all are transparent.
 */
export function dominantColor(pixels: readonly number[]): string | null {
  const opaque: Rgb[] = [];
  for (let start = 0; start + 4 <= pixels.length; start += 4) {
    const [r = 0, g = 0, b = 0, alpha = 0] = pixels.slice(start, start + 4);
    if (alpha >= 128) opaque.push({ r, g, b });
  }
  const buckets: Rgb[][] = [];
  for (const color of opaque) {
    const { r, g, b } = color;
    if (Math.max(r, g, b) - Math.min(r, g, b) < 48) continue;
    const key = ((r >> 4) << 8) | ((g >> 4) << 4) | (b >> 4);
    buckets[key] ??= [];
    buckets[key].push(color);
  }
  // Goes through the buckets by key, so that the order of the pixels doesn't matter.
  const fullest = buckets.reduce((best, bucket) => (bucket.length > best.length ? bucket : best), []);
  const colors = fullest.length > 0 ? fullest : opaque;
  const mean = (channel: keyof Rgb) => colors.reduce((sum, color) => sum + color[channel], 0) / colors.length;
  return colors.length > 0 ? hex({ r: mean("r"), g: mean("g"), b: mean("b") }) : null;
}
