import { isOneOf } from "../values/equal";
import { objectValue } from "../values/json";
import { PRESETS, presetByID } from "./presets";
import {
  CUSTOM_PREFIX,
  DEFAULT_THEME_ID,
  defaultTheme,
  ID,
  MAX_NAME,
  MAX_THEMES,
  type Scheme,
  THEME_VERSION,
  type Theme,
  themeObject,
} from "./theme";
import { cleanText, normalizeTheme, stepped, themeName } from "./themeReader";

/**
 * The user's themes, schedule and accessibility settings. The choice between light and dark is stored with the
 * preferences.
 */
export interface AppearanceSettings {
  readonly v: typeof THEME_VERSION;
  /** ID of the theme in use. */
  readonly active: string;
  /** Themes that the user created or imported. */
  readonly themes: readonly Theme[];
  /** Minutes after midnight at which the schedule switches to light and to dark. Never equal. */
  readonly lightFrom: number;
  readonly darkFrom: number;
  /** Factor for the size of all text. 1 is the normal size. */
  readonly textSize: number;
  readonly boldText: boolean;
  readonly increaseContrast: boolean;
  readonly reduceMotion: boolean;
  readonly underlineLinks: boolean;
}

/** Ways to choose between light and dark. "system" follows Windows, unless the theme is always light or always dark. */
export const APPEARANCE_MODES = ["system", "light", "dark", "scheduled"] as const;
export type AppearanceMode = (typeof APPEARANCE_MODES)[number];

/** Minimum, maximum and step of the text size factor. */
export const TEXT_SIZES = [0.85, 1.4, 0.05] as const;

const DAY = 24 * 60;

export function defaultAppearance(): AppearanceSettings {
  return {
    v: THEME_VERSION,
    active: DEFAULT_THEME_ID,
    themes: [],
    lightFrom: 7 * 60,
    darkFrom: 19 * 60,
    textSize: 1,
    boldText: false,
    increaseContrast: false,
    reduceMotion: false,
    underlineLinks: false,
  };
}

/** Replaces missing and invalid values by defaults. */
export function normalizeAppearance(value: unknown): AppearanceSettings {
  const saved = objectValue(value) ?? {};
  const defaults = defaultAppearance();
  const lightFrom = minuteOfDay(saved.lightFrom, defaults.lightFrom);
  const darkFrom = minuteOfDay(saved.darkFrom, defaults.darkFrom);
  const settings = {
    ...defaults,
    themes: ownThemes(saved.themes),
    ...(lightFrom === darkFrom ? {} : { lightFrom, darkFrom }),
    textSize: stepped(saved.textSize, TEXT_SIZES) ?? defaults.textSize,
    boldText: saved.boldText === true,
    increaseContrast: saved.increaseContrast === true,
    reduceMotion: saved.reduceMotion === true,
    underlineLinks: saved.underlineLinks === true,
  };
  const active = typeof saved.active === "string" && themeByID(settings, saved.active);
  return active ? { ...settings, active: active.id } : settings;
}

function ownThemes(value: unknown): readonly Theme[] {
  const themes = new Map<string, Theme>();
  for (const saved of Array.isArray(value) ? value : []) {
    const id = objectValue(saved)?.id;
    if (themes.size === MAX_THEMES) break;
    if (typeof id !== "string" || !ID.test(id) || !id.startsWith(CUSTOM_PREFIX) || themes.has(id)) continue;
    const theme = normalizeTheme(saved);
    if (theme) themes.set(id, theme);
  }
  return [...themes.values()];
}

export function minuteOfDay(value: unknown, fallback: number): number {
  return stepped(value, [0, DAY - 1, 1]) ?? fallback;
}

/** Format in which the settings are saved and synced. */
export function appearanceObject(settings: AppearanceSettings): object {
  return { ...settings, themes: settings.themes.map(theme => themeObject(theme)) };
}

export function themeByID({ themes }: Pick<AppearanceSettings, "themes">, id: string): Theme | null {
  return presetByID(id) ?? themes.find(theme => theme.id === id) ?? null;
}

export function activeTheme(settings: AppearanceSettings): Theme {
  return themeByID(settings, settings.active) ?? defaultTheme();
}

/** Returns the name, with a number if another theme already has it: "Navy 2". Ignores upper and lower case. */
export function uniqueName({ themes }: AppearanceSettings, wanted: string, except = ""): string {
  const others = [...PRESETS, ...themes].filter(theme => theme.id !== except);
  const taken = new Set(others.map(theme => theme.name.toLowerCase()));
  const base = themeName(wanted);
  let name = base;
  for (let count = 2; taken.has(name.toLowerCase()); count += 1) {
    name = `${cleanText(base, MAX_NAME - ` ${count}`.length)} ${count}`;
  }
  return name;
}

/**
 * Whether the schedule asks for light or dark at this minute of the day. Light may begin later than dark, for users who
 * work at night.
 */
export function scheduledScheme({ lightFrom, darkFrom }: AppearanceSettings, minute: number): Scheme {
  const sinceLight = (minute - lightFrom + DAY) % DAY;
  const lightLasts = (darkFrom - lightFrom + DAY) % DAY;
  return sinceLight < lightLasts ? "light" : "dark";
}

/** Light or dark, as set by the user or the theme. Null to follow the Windows setting. */
export function forcedScheme(
  mode: AppearanceMode,
  theme: Theme,
  settings: AppearanceSettings,
  minute: number,
): Scheme | null {
  if (mode === "scheduled") return scheduledScheme(settings, minute);
  if (mode !== "system") return mode;
  return theme.base === "system" ? null : theme.base;
}

/** Formats minutes after midnight: 420 becomes "7:00 AM". */
export function formatMinute(minute: number): string {
  const hour = Math.floor(minute / 60);
  return `${hour % 12 || 12}:${String(minute % 60).padStart(2, "0")} ${hour < 12 ? "AM" : "PM"}`;
}

export function appearanceMode(value: unknown): AppearanceMode {
  return isOneOf(APPEARANCE_MODES, value) ? value : "system";
}
