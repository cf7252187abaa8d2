import { type Choice, choices } from "../controls/choice";
import { APPEARANCE_MODES, type AppearanceMode } from "./appearanceSettings";
import type { AppearanceState, ThemeCard } from "./appearanceView";
import { CHOICE_TITLES, CUSTOM_PREFIX, type NumberField, PRESET_PREFIX, type Theme } from "./theme";

const MODE_TITLES: { readonly [Mode in AppearanceMode]: string } = {
  system: "System",
  light: "Light",
  dark: "Dark",
  scheduled: "On a schedule",
};
export const MODE_CHOICES = choices(APPEARANCE_MODES, mode => MODE_TITLES[mode]);

export const THEME_CHOICES = Object.fromEntries<readonly Choice[]>(
  Object.entries(CHOICE_TITLES).map(([field, titles]) => [field, Object.entries(titles).map(choice)]),
) as AppearanceState["choices"];

function choice([value, title]: readonly [string, string]): Choice {
  return { value, title };
}

/** Creates the gallery's entry for a theme. `edited` is the ID of the theme that the user is customizing, or null. */
export function themeCard(theme: Theme, active: string, edited: string | null): ThemeCard {
  const { id, name, light, dark, roundness, header, selection, buttons } = theme;
  return {
    id,
    name,
    light,
    dark,
    look: { roundness, header, selection, buttons },
    summary: themeSummary(theme),
    isPreset: id.startsWith(PRESET_PREFIX),
    isInUse: id === (edited ?? active),
    isEdited: id === edited,
  };
}

function themeSummary({ id, description }: Theme): string {
  return description || (id.startsWith(CUSTOM_PREFIX) ? "Your theme" : "");
}

/** Values shown beside the theme's sliders, such as "80%". */
export function sliderTitles(theme: Theme): { readonly [Field in NumberField]: string } {
  return {
    roundness: roundnessTitle(theme.roundness),
    gradientAngle: degrees(theme.gradientAngle),
    gradientShift: (theme.gradientShift > 0 ? "+" : "") + degrees(theme.gradientShift),
    panelOpacity: percent(theme.panelOpacity),
    wallpaperStrength: percent(theme.wallpaperStrength),
  };
}

function roundnessTitle(roundness: number): string {
  if (roundness === 0) return "Square";
  if (roundness === 1) return "Standard";
  if (roundness === 2) return "Round";
  return roundness < 1 ? "Crisp" : "Soft";
}

/** Text such as "−15°", with a minus sign instead of a hyphen. */
function degrees(value: number): string {
  return `${value < 0 ? "−" : ""}${Math.abs(value)}°`;
}

export function percent(value: number): string {
  return `${Math.round(value * 100)}%`;
}

/** 420 becomes "07:00", the format of time fields. */
export function timeValue(minute: number): string {
  return [Math.floor(minute / 60), minute % 60].map(part => String(part).padStart(2, "0")).join(":");
}

/** Minutes after midnight of a time such as "07:00". Null if the time is missing or invalid. */
export function minuteOf(time: string): number | null {
  const [, hours, minutes] = /^(\d{1,2}):(\d\d)$/.exec(time) ?? [];
  const minute = Number(hours) * 60 + Number(minutes);
  return Number(hours) < 24 && Number(minutes) < 60 ? minute : null;
}
