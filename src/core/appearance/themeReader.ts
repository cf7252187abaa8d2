import { isOneOf } from "../values/equal";
import { type JSONObject, objectValue } from "../values/json";
import { clamp, normalizeAlphaHex, normalizeHex } from "./colors";
import { sanitizeCSS } from "./customCSS";
import {
  CHOICE_TITLES,
  COLOR_KEYS,
  CUSTOM_PREFIX,
  DEFAULT_DARK,
  DEFAULT_LIGHT,
  DEFAULT_OPTIONS,
  EXTRA_COLOR_KEYS,
  FLAG_FIELDS,
  ID,
  MAX_DESCRIPTION,
  MAX_NAME,
  NUMBER_FIELDS,
  THEME_VERSION,
  type Theme,
  type ThemeOptions,
  type ThemePalette,
} from "./theme";
import { normalizePicture } from "./themePicture";

/** ID given to themes that have no valid ID. */
export const IMPORTED_THEME_ID = `${CUSTOM_PREFIX}imported`;

type Steps = readonly [least: number, greatest: number, step: number];
const STEPS = new Map<string, Steps>(Object.entries(NUMBER_FIELDS));
const TITLES = new Map<string, object>(Object.entries(CHOICE_TITLES));
/** Invisible characters, which are removed from names and descriptions. */
const REMOVED = /[\p{Cc}\p{Cs}\u200b-\u200f\u202a-\u202e\u2060-\u2069\ufeff]/gu;

/** Replaces missing and invalid values by defaults. Valid themes stay unchanged. Null if the value isn't an object. */
export function normalizeTheme(value: unknown): Theme | null {
  const theme = objectValue(value);
  if (!theme) return null;
  return {
    v: THEME_VERSION,
    id: typeof theme.id === "string" && ID.test(theme.id) ? theme.id : IMPORTED_THEME_ID,
    name: themeName(theme.name),
    description: cleanText(theme.description, MAX_DESCRIPTION),
    light: normalizePalette(theme.light, DEFAULT_LIGHT),
    dark: normalizePalette(theme.dark, DEFAULT_DARK),
    ...themeOptions(theme),
  };
}

export function normalizePalette(value: unknown, fallback: ThemePalette): ThemePalette {
  const colors = objectValue(value) ?? {};
  const main = COLOR_KEYS.map(key => [key, normalizeHex(colors[key]) ?? fallback[key]]);
  const extra = EXTRA_COLOR_KEYS.map(key => [key, normalizeAlphaHex(colors[key])]).filter(([, color]) => color);
  return Object.fromEntries([...main, ...extra]) as ThemePalette;
}

function themeOptions(theme: JSONObject): ThemeOptions {
  const defaults = Object.entries(DEFAULT_OPTIONS);
  return Object.fromEntries(
    defaults.map(([field, fallback]) => [field, optionValue(field, theme[field]) ?? fallback]),
  ) as ThemeOptions;
}

/** Cleans the value of a theme option. Null if the option doesn't exist, or doesn't allow the value. */
export function optionValue(field: string, value: unknown): ThemeOptions[keyof ThemeOptions] | null {
  if (typeof value === "boolean") return isOneOf(FLAG_FIELDS, field) ? value : null;
  if (typeof value === "string") return textOption(field, value);
  if (field === "gradientAngle") return steppedAngle(value);
  const steps = STEPS.get(field);
  return steps ? stepped(value, steps) : null;
}

function textOption(field: string, value: string): string | null {
  if (field === "customCSS") return sanitizeCSS(value);
  if (field === "picture") return normalizePicture(value) === value ? value : null;
  return Object.hasOwn(TITLES.get(field) ?? {}, value) ? value : null;
}

/** Rounds a number to the nearest step within the range. Halves are rounded up. Null if the value isn't a number. */
export function stepped(value: unknown, [least, greatest, step]: Steps): number | null {
  if (typeof value !== "number" || !Number.isFinite(value)) return null;
  // Dividing would make 0.575 less than 11.5 steps of 0.05, and Math.round can return -0.
  const steps = Math.floor(clamp(value, least, greatest) * (1 / step) + 0.5);
  return tidy(steps * step);
}

/** Rounds to three decimals, which removes errors such as in 0.30000000000000004. */
export function tidy(value: number): number {
  return Math.round(value * 1000) / 1000;
}

/** Rounds an angle to steps of 15 degrees, from 0 to 345: -15 becomes 345, and 355 becomes 0. */
function steppedAngle(value: unknown): number | null {
  const angle = typeof value === "number" ? ((value % 360) + 360) % 360 : value;
  const nearest = stepped(angle, NUMBER_FIELDS.gradientAngle);
  return nearest === 360 ? 0 : nearest;
}

export function themeName(value: unknown): string {
  return cleanText(value, MAX_NAME) || "Untitled theme";
}

/** Puts the text on one line, removes invisible characters, and cuts it to `limit` code points. */
export function cleanText(value: unknown, limit: number): string {
  if (typeof value !== "string") return "";
  const line = value
    .replace(/[^\S\ufeff]+/g, " ")
    .replace(REMOVED, "")
    .replace(/ {2,}/g, " ")
    .trim();
  return [...line].slice(0, limit).join("").trim();
}
