import { deepEqual } from "../values/equal";
import { normalizeAlphaHex, normalizeHex } from "./colors";
import { paletteFromAccent } from "./palettes";
import {
  COLOR_KEYS,
  type ColorKey,
  type ExtraColorKey,
  MAX_DESCRIPTION,
  MAX_NAME,
  type Scheme,
  type Theme,
} from "./theme";
import { optionValue } from "./themeReader";

/** Sets one field of the theme. Returns the same object if the value isn't valid for the field. */
export function editThemeField(theme: Theme, field: string, value: unknown): Theme {
  const edited = editedValue(field, value);
  if (edited === null) return theme;
  const changed: Theme = { ...theme, [field]: edited };
  return field === "picture" ? showingPicture(changed) : changed;
}

function editedValue(field: string, value: unknown) {
  if (field === "name") return typed(value, MAX_NAME);
  if (field === "description") return typed(value, MAX_DESCRIPTION);
  return optionValue(field, value);
}

/**
 * Cuts a typed text to `limit` code points. Keeps extra spaces until the theme is saved, because the user is still
 * typing.
 */
function typed(value: unknown, limit: number): string | null {
  if (typeof value !== "string") return null;
  return [...value.slice(0, 2 * limit)].slice(0, limit).join("");
}

/** Updates the wallpaper setting after the theme's picture was changed or removed. */
function showingPicture(theme: Theme): Theme {
  if (theme.picture) return { ...theme, wallpaper: "picture" };
  return theme.wallpaper === "picture" ? { ...theme, wallpaper: "none" } : theme;
}

/** Sets a colour of the theme. Ignores a text that isn't a colour. Only extra colours can be translucent. */
export function withColor(theme: Theme, scheme: Scheme, key: ColorKey | ExtraColorKey, text: string): Theme {
  const isMain = COLOR_KEYS.some(each => each === key);
  const color = isMain ? normalizeHex(text) : normalizeAlphaHex(text);
  return color ? { ...theme, [scheme]: { ...theme[scheme], [key]: color } } : theme;
}

/** Resets an extra colour to its default, which is derived from the main colours. */
export function withAutomaticColor(theme: Theme, scheme: Scheme, key: ExtraColorKey): Theme {
  const { [key]: _, ...palette } = theme[scheme];
  return { ...theme, [scheme]: palette };
}

/** Creates the light and dark colours from one colour. Extra colours set by the user stay. */
export function withLooksFrom(theme: Theme, accent: string, tint: number): Theme {
  return {
    ...theme,
    light: { ...theme.light, ...paletteFromAccent(accent, "light", tint) },
    dark: { ...theme.dark, ...paletteFromAccent(accent, "dark", tint) },
  };
}

/** Applies the user's edits since `before` to `saved`, the version that another device has saved meanwhile. */
export function withEditsOf(edited: Theme, before: Theme, saved: Theme): Theme {
  return {
    ...withChanges(edited, before, saved),
    light: withChanges(edited.light, before.light, saved.light),
    dark: withChanges(edited.dark, before.dark, saved.dark),
  };
}

function withChanges<Fields extends object>(edited: Fields, before: Fields, saved: Fields): Fields {
  const names = Object.keys({ ...saved, ...before, ...edited }) as (keyof Fields)[];
  const latest = names.map(name => [name, deepEqual(edited[name], before[name]) ? saved[name] : edited[name]] as const);
  return Object.fromEntries(latest.filter(([, value]) => value !== undefined)) as Fields;
}
