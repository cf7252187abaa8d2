/*
 * Builds, repairs and measures the colours of a theme. A palette comes from a theme or from a
 * single accent, and may then get more contrast or have its invisible texts replaced, each time as
 * a new object. Backgrounds are settled before the colours drawn on them, because those are pushed
 * darker or lighter until they stand out from the backgrounds. Extra colours may be missing from a
 * palette, and are then derived from the main ones when they are needed.
 */
import {
  clamp,
  contrast,
  mix,
  mixRgb,
  normalizeHex,
  oklchHex,
  oklchOf,
  pushContrast,
  readableOn,
  withAlpha,
  worstContrast,
} from "./colors";
import {
  COLOR_INFO,
  type ColorKey,
  DEFAULT_LIGHT,
  EXTRA_COLOR_KEYS,
  type ExtraColorKey,
  type Scheme,
  type Theme,
  type ThemePalette,
} from "./theme";

/**
 * The colour falls short if `ratio` is below `minimum`. A ratio equal to it passes.
 */
export interface ContrastMeasure {
  readonly ratio: number;
  readonly minimum: number;
}

export interface PaletteIssue extends ContrastMeasure {
  readonly key: ColorKey | ExtraColorKey;
  readonly label: string;
}

/**
 * Minimum for ordinary text and for button labels.
 */
const READABLE = 4.5;
/**
 * Minimum for headings, and for the main text and buttons where more contrast is wished.
 */
const STRONG = 7;
/** Contrast ratio below which text is practically invisible. */
const VISIBLE = 2;
/** Contrast ratio below which users with poor eyesight miss lines, such as the outline of a button. */
const DISTINCT = 3;

/**
 * Text can lie on any of these three, so callers measure against the worst of them.
 */
function grounds({ background, list, surface }: ThemePalette): readonly string[] {
  return [background, list, surface];
}

/** Default of an extra colour that the theme doesn't set. */
export function automaticColor(palette: ThemePalette, key: ExtraColorKey, scheme: Scheme): string {
  const isLight = scheme === "light";
  // Tints such as the hover colour are translucent, so the ground shows through: 0.06 becomes an
  // alpha byte of 15. The button's hover colour is opaque instead, as it is mixed from the button
  // and 12% black or white.
  switch (key) {
    case "hover":
      return withAlpha(palette.text, 0.06);
    case "selection":
      return withAlpha(palette.accent, 0.18);
    case "input":
      return palette.list;
    case "heading":
      return palette.text;
    case "link":
      return palette.accent;
    case "accentHover":
      return mixRgb(palette.button, isLight ? "#000000" : "#ffffff", 0.12);
    case "accentSoft":
      return withAlpha(palette.accent, 0.14);
    case "border":
      return withAlpha(palette.text, 0.2);
    case "highlight":
      return withAlpha(palette.warning, 0.18);
    case "highlightBar":
      return palette.warning;
    case "code":
      return withAlpha(palette.text, 0.07);
    case "scrim":
      return withAlpha("#000000", isLight ? 0.45 : 0.6);
  }
}

/**
 * An undefined colour counts as not set. `withVisibleText` relies on this to drop a colour.
 */
export function extraColor(palette: ThemePalette, key: ExtraColorKey, scheme: Scheme): string {
  return palette[key] ?? automaticColor(palette, key, scheme);
}

export function paletteFor(theme: Theme, scheme: Scheme, increased: boolean): ThemePalette {
  return increased ? increasedContrast(theme[scheme], scheme) : theme[scheme];
}

/** Replaces colours that would make text invisible, because an imported theme could hide a text such as "Refund $597.00". */
export function withVisibleText(palette: ThemePalette): ThemePalette {
  // These two are never replaced. The other colours adapt to them, which gives the repair a fixed
  // starting point.
  const { surface, button } = palette;
  const isBright = readableOn(surface) === "#000000";
  const ink = (color: string, under: readonly string[]) => pushContrast(color, under, VISIBLE, isBright);
  // Comes first and looks at the surface only, because the fixed text then decides which other
  // grounds can stay.
  const text = ink(palette.text, [surface]);
  const isHidden = (on: string) => contrast(text, on) < VISIBLE;
  // Grounds that hide the text are left out, since the surface replaces them below. With black
  // text on a white surface, a black background has a ratio of 1 and becomes white, so no other
  // colour needs to stand out from black.
  const under = [surface, ...[palette.background, palette.list].filter(ground => !isHidden(ground))];
  const ground = (color: string) => (isHidden(color) ? surface : color);
  const buttonText = contrast(palette.buttonText, button) < VISIBLE ? readableOn(button) : palette.buttonText;
  // Headings and links are text themselves, the button's hover colour lies under the button text,
  // and some others lie under ordinary text. Borders, highlight bars and scrims hide no text, so
  // they stay. Translucent colours are laid on their ground first, because `contrast` ignores a
  // background's alpha and would take a faint black tint for solid black.
  const hidden = EXTRA_COLOR_KEYS.filter(key => {
    const color = palette[key];
    if (!color) return false;
    if (key === "heading" || key === "link") return worstContrast(color, under) < VISIBLE;
    if (key === "accentHover") return contrast(buttonText, laidOn(button, color)) < VISIBLE;
    return LIES_UNDER_TEXT.includes(key) && isHidden(laidOn(surface, color));
  });
  // The undefined entries must come last to override the palette's own values. `extraColor` then
  // falls back to the automatic colours.
  return {
    ...palette,
    background: ground(palette.background),
    list: ground(palette.list),
    text,
    secondaryText: ink(palette.secondaryText, under),
    accent: pushContrast(palette.accent, under, DISTINCT, isBright),
    buttonText,
    warning: ink(palette.warning, under),
    danger: ink(palette.danger, under),
    success: ink(palette.success, under),
    ...Object.fromEntries(hidden.map(key => [key, undefined])),
  };
}

/** Colour of the outlines of controls. Uses the theme's border colour if it has enough contrast. */
export function controlLine(palette: ThemePalette, strength: number, increased: boolean): string {
  // Controls may also lie on a ground tinted with the accent, so six colours are checked.
  const under = grounds(palette).flatMap(ground => [ground, mixRgb(ground, palette.accent, 0.15)]);
  const minimum = increased ? READABLE : DISTINCT;
  // Goes from faint to strong, so that `find` returns the faintest line that suffices. With a
  // strength of 0.2 the opacity grows by 0.02 per step and reaches 1 at step 40, after which
  // `withAlpha` clamps it.
  const inks = Array.from({ length: 50 }, (_, step) => withAlpha(palette.text, strength + step / 50));
  const lines = palette.border ? [palette.border, ...inks] : inks;
  return lines.find(line => worstContrast(line, under) >= minimum) ?? palette.text;
}

/**
 * Extra colours drawn behind ordinary text. "accentHover" isn't one of them, as it lies behind the
 * button text.
 */
const LIES_UNDER_TEXT: readonly ExtraColorKey[] = ["hover", "selection", "input", "accentSoft", "highlight", "code"];

/** Colour that results from drawing `color`, which may be translucent, on the opaque colour `ground`. */
function laidOn(ground: string, color: string): string {
  // Without alpha digits the rest is empty, and "ff" makes the colour opaque. The ending "20" is
  // 32 of 255, so about 13% of the colour covers the ground.
  return mixRgb(ground, color.slice(0, 7), Number.parseInt(color.slice(7) || "ff", 16) / 255);
}

/** Raises the contrast of the main colours. Extra colours that the theme sets stay unchanged. */
export function increasedContrast(palette: ThemePalette, scheme: Scheme): ThemePalette {
  const isLight = scheme === "light";
  // Moves light grounds 60% of the way to white, such as from 0.95 to 0.98, and takes a fifth of
  // the lightness from dark ones, such as from 0.3 to 0.24.
  const ground = (color: string) => withLightness(color, l => (isLight ? l + (1 - l) * 0.6 : l * 0.8));
  const background = ground(palette.background);
  const list = isLight ? palette.list : ground(palette.list);
  const surface = ground(palette.surface);

  // Shifts the colour by a share of its distance to black or white even if it already has enough
  // contrast, then pushes it further if it still misses the minimum. In a light scheme, a
  // lightness of 0.5 and an amount of 0.25 give 0.375.
  const ink = (color: string, amount: number, minimum: number) => {
    const shifted = withLightness(color, l => (isLight ? l * (1 - amount) : l + (1 - l) * amount));
    return pushContrast(shifted, [background, list, surface], minimum, isLight);
  };
  const colored = (color: string) => ink(color, isLight ? 0.25 : 0.5, READABLE);
  return {
    ...palette,
    background,
    list,
    surface,
    text: ink(palette.text, isLight ? 0.5 : 0.7, STRONG),
    secondaryText: colored(palette.secondaryText),
    accent: colored(palette.accent),
    button: readableButton(palette.button, palette.buttonText, STRONG),
    warning: colored(palette.warning),
    danger: colored(palette.danger),
    success: colored(palette.success),
  };
}

/**
 * Keeps the hue, and the chroma as far as screens can show it. Needs an opaque colour, because
 * `oklchOf` reads anything else as mid grey.
 */
function withLightness(color: string, change: (lightness: number) => number): string {
  const { l, c, h } = oklchOf(color);
  return oklchHex(change(l), c, h);
}

/**
 * Moves the button away from its text and leaves the text alone: darker under lighter text,
 * otherwise lighter. A button with enough contrast is returned unchanged.
 */
function readableButton(button: string, text: string, minimum: number): string {
  return pushContrast(button, [text], minimum, oklchOf(text).l > oklchOf(button).l);
}

/** Creates the main colours from one colour. `tint` sets how strongly it colours the backgrounds, from 0 to 1. */
export function paletteFromAccent(accent: string, scheme: Scheme, tint = 0.5): ThemePalette {
  const isLight = scheme === "light";
  const { l, c, h } = oklchOf(normalizeHex(accent) ?? DEFAULT_LIGHT.accent);
  // The cap keeps vivid accents from flooding the backgrounds. A chroma of 0.1 with a tint of 0.5
  // gives 0.025, of which a light background takes 0.015.
  const tinted = Math.min(c, 0.05) * clamp(tint, 0, 1);
  const neutral = Math.min(tinted, 0.012);
  const background = isLight ? oklchHex(0.975, tinted * 0.6, h) : oklchHex(0.27, tinted, h);
  const list = isLight ? oklchHex(0.958, tinted * 0.7, h) : oklchHex(0.245, tinted, h);
  const surface = isLight ? oklchHex(0.995, tinted * 0.3, h) : oklchHex(0.3, tinted, h);

  // Starts at the lightness for the scheme and moves only if the contrast with the three grounds
  // is too low.
  const ink = (light: number, dark: number, chroma: number, hue: number, minimum = READABLE) =>
    pushContrast(oklchHex(isLight ? light : dark, chroma, hue), [background, list, surface], minimum, isLight);
  // Keeps the button away from black and white: a white accent gives a lightness of 0.82.
  const fill = oklchHex(clamp(l, 0.3, 0.82), c, h);
  // White is accepted from a ratio of 3 already, because `readableButton` then darkens the fill
  // until it reaches 4.5. The text must therefore be chosen before the button.
  const buttonText = contrast("#ffffff", fill) >= 3 ? "#ffffff" : readableOn(fill);
  return {
    background,
    list,
    surface,
    text: ink(0.24, 0.94, neutral, h, STRONG),
    secondaryText: ink(0.52, 0.76, neutral, h),
    accent: ink(Math.min(l, 0.5), Math.max(l, 0.78), c, h),
    button: readableButton(fill, buttonText, READABLE),
    buttonText,
    warning: ink(0.52, 0.82, 0.13, 65),
    danger: ink(0.5, 0.74, 0.17, 29),
    success: ink(0.52, 0.8, 0.14, 150),
  };
}

/**
 * Contrast between a colour and the text or backgrounds that it is used with. Null for colours without a required
 * contrast, such as the border.
 */
export function colorContrast(
  palette: ThemePalette,
  key: ColorKey | ExtraColorKey,
  scheme: Scheme = "light",
): ContrastMeasure | null {
  switch (key) {
    case "background":
    case "list":
    case "surface":
      return { ratio: contrast(palette.text, palette[key]), minimum: READABLE };
    case "button":
    case "buttonText":
      return { ratio: contrast(palette.buttonText, palette.button), minimum: READABLE };
    case "text":
    case "secondaryText":
    case "accent":
    case "warning":
    case "danger":
    case "success":
      return { ratio: worstContrast(palette[key], grounds(palette)), minimum: READABLE };
    // An unset link or heading is measured by the colour that it follows, the accent or the text.
    // Neither depends on the scheme, so its default makes no difference.
    case "link":
    case "heading":
      return {
        ratio: worstContrast(extraColor(palette, key, scheme), grounds(palette)),
        minimum: key === "heading" ? STRONG : READABLE,
      };
    default:
      return null;
  }
}

/**
 * The grounds are missing because "text" is measured against all three, and "button" because it
 * would repeat the pair of "buttonText".
 */
const CHECKED_KEYS = ["text", "secondaryText", "accent", "buttonText", "warning", "danger", "success"] as const;

/** Colours with too little contrast, worst first. */
export function paletteIssues(palette: ThemePalette): readonly PaletteIssue[] {
  // An unset heading follows the text and would be held to 7 instead of 4.5, so it would be
  // reported for a colour that the palette never set.
  const own = (["heading", "link"] as const).filter(key => palette[key]);
  return [...CHECKED_KEYS, ...own]
    .flatMap(key => {
      const measure = colorContrast(palette, key);
      return measure && measure.ratio < measure.minimum ? [{ key, label: COLOR_INFO[key].label, ...measure }] : [];
    })
    .sort((left, right) => left.ratio - right.ratio);
}

/** Rounds down, because a ratio of 4.46 shown as "4.5:1" would seem to pass the minimum of 4.5. */
export function formatRatio(ratio: number): string {
  return `${(Math.floor(ratio * 10) / 10).toFixed(1)}:1`;
}

/** End colours of the gradients on buttons and accents. `shift` rotates their hue, in degrees. */
export function gradientEnds(
  palette: ThemePalette,
  shift: number,
  scheme: Scheme,
): { readonly button: string; readonly accent: string } {
  // The hue may pass 360, as only its sine and cosine are used. Equal OKLCH lightness doesn't mean
  // equal contrast, so both turned colours are checked again below.
  const turned = (color: string) => {
    const { l, c, h } = oklchOf(color);
    return oklchHex(l, c, h + shift);
  };
  return {
    button: readableButton(turned(palette.button), palette.buttonText, READABLE),
    accent: pushContrast(turned(palette.accent), grounds(palette), READABLE, scheme === "light"),
  };
}

/** Colour of the least prominent text. */
export function tertiaryText({ secondaryText, background }: ThemePalette): string {
  // Goes 40% of the way to the background: lightness 0.5 on 0.98 gives about 0.69.
  return mix(secondaryText, background, 0.4);
}
