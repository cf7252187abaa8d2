/*
 * Turns a palette into the rows that the theme editor shows for one scheme. Main and extra colours
 * both get their label, hint and contrast from `described`, and each kind of row then adds its
 * value and what was measured. The warnings come from `paletteIssues` in the order it returns
 * them.
 */
import { joinPresent } from "../values/text";
import type { ColorRow, EditedLook, ExtraColorRow } from "./appearanceView";
import { colorContrast, extraColor, formatRatio, paletteIssues } from "./palettes";
import {
  COLOR_INFO,
  COLOR_KEYS,
  type ColorKey,
  EXTRA_COLOR_KEYS,
  type ExtraColorKey,
  type Scheme,
  type ThemePalette,
} from "./theme";

const EVERYWHERE = "on the window, lists, and panes, whichever reads worst";

/** Colours of the edited theme for light or for dark, with warnings about poor contrast. */
export function editedLook(palette: ThemePalette, scheme: Scheme): EditedLook {
  return {
    colors: COLOR_KEYS.map(key => colorRow(palette, key, scheme)),
    moreColors: EXTRA_COLOR_KEYS.map(key => extraColorRow(palette, key, scheme)),
    issues: paletteIssues(palette).map(
      ({ label, ratio, minimum }) => `${label}: ${formatRatio(ratio)}, aim for ${formatRatio(minimum)}`,
    ),
  };
}

function colorRow(palette: ThemePalette, key: ColorKey, scheme: Scheme): ColorRow {
  return { key, ...described(palette, key, scheme), value: palette[key], measures: whatIsRead(key) };
}

function extraColorRow(palette: ThemePalette, key: ExtraColorKey, scheme: Scheme): ExtraColorRow {
  // Yields a colour even if the palette leaves the key out, so the row can show the derived one.
  // `isAutomatic` therefore has to test the palette itself and not this value.
  const value = extraColor(palette, key, scheme);
  const { label, automatic = "" } = COLOR_INFO[key];
  const measure = colorContrast(palette, key, scheme);
  return {
    key,
    ...described(palette, key, scheme),
    value,
    measures: measure ? `${label} ${EVERYWHERE}; aim for ${formatRatio(measure.minimum)}` : "",
    isAutomatic: palette[key] === undefined,
    automaticNote: automatic,
    swatch: value.slice(0, "#rrggbb".length),
  };
}

/**
 * A colour without a measurement counts as readable, with a null ratio and no contrast in its
 * description. Otherwise the number itself is compared with the minimum, not its formatted text:
 * 3.6 against 4.5 adds "hard to read".
 */
function described(palette: ThemePalette, key: ColorKey | ExtraColorKey, scheme: Scheme) {
  const { label, hint } = COLOR_INFO[key];
  const measure = colorContrast(palette, key, scheme);
  const ratio = measure && formatRatio(measure.ratio);
  const isReadable = !measure || measure.ratio >= measure.minimum;
  const contrast = ratio ? `contrast ${ratio}` : "";
  return {
    label,
    hint,
    ratio,
    isReadable,
    description: joinPresent([hint, contrast, isReadable ? "" : "hard to read"], ", "),
  };
}

/**
 * For a background the contrast is that of the text on it, so "Lists" becomes "Text on lists".
 * Both button colours share one wording, because they are measured as a pair. The remaining keys
 * are read on several backgrounds, and the worst one counts.
 */
function whatIsRead(key: ColorKey): string {
  const { label } = COLOR_INFO[key];
  switch (key) {
    case "background":
    case "list":
    case "surface":
      return `Text on ${label.toLowerCase()}`;
    case "button":
    case "buttonText":
      return "Text on buttons";
    default:
      return `${label} ${EVERYWHERE}`;
  }
}
