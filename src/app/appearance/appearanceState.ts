/*
 * Turns the app model into one plain object for display, with texts already worded and formatted.
 * Theme settings, draft and save status come from the theme library, while the light or dark mode
 * comes from the preferences. Saved themes and presets become cards, and an open draft adds a
 * larger editor part. The helpers only read the library, so the result is a snapshot that has to
 * be built again after a change.
 */
import { type AppearanceMode, activeTheme, formatMinute } from "../../core/appearance/appearanceSettings";
import type { AppearanceState, ThemeEditor } from "../../core/appearance/appearanceView";
import { editedLook } from "../../core/appearance/colorRows";
import { MAX_CUSTOM_CSS } from "../../core/appearance/customCSS";
import { PRESETS } from "../../core/appearance/presets";
import { hasWallpaper, MAX_THEMES, PRESET_PREFIX, type Theme } from "../../core/appearance/theme";
import { MODE_CHOICES, sliderTitles, THEME_CHOICES, themeCard, timeValue } from "../../core/appearance/themeTexts";
import { numberLocale } from "../../core/values/format";
import type { AppModel } from "../appModel";
import { full, type ThemeLibrary } from "./themeLibrary";

/**
 * Builds the state of the Appearance window. Doesn't validate the themes again, because it runs on every move of a
 * slider.
 */
export function appearanceState({ themes, preferences }: AppModel): AppearanceState {
  const { settings, draft } = themes;
  const { name, id } = activeTheme(settings);
  const mode = preferences.current.appearance;
  // Presets and saved themes share this function, so both are compared with the same active id and
  // draft id. Without a draft the second id is null.
  const card = (theme: Theme) => themeCard(theme, id, draft?.id ?? null);
  return {
    window: "appearance",
    notice: themes.notice,
    canAddTheme: themes.canAddTheme,
    presets: PRESETS.map(card),
    themes: settings.themes.map(card),
    themeCount: themeCount(themes),
    activeName: name,
    activeIsPreset: id.startsWith(PRESET_PREFIX),
    choices: THEME_CHOICES,
    editor: draft && themeEditor(themes, draft),
    mode,
    modes: MODE_CHOICES,
    modeNote: modeNote(mode, themes),
    lightFrom: timeValue(settings.lightFrom),
    darkFrom: timeValue(settings.darkFrom),
    textSize: settings.textSize,
    boldText: settings.boldText,
    increaseContrast: settings.increaseContrast,
    underlineLinks: settings.underlineLinks,
    reduceMotion: settings.reduceMotion,
  };
}

function themeCount({ settings, canAddTheme }: ThemeLibrary): string {
  const { length } = settings.themes;
  // The limit is checked before the count, so a full library shows why no theme can be added
  // instead of a number. An empty one shows no text, and one theme out of 40 gives "1 of 40
  // themes".
  if (!canAddTheme) return full("make another");
  return length === 0 ? "" : `${length} of ${MAX_THEMES} themes`;
}

function modeNote(mode: AppearanceMode, { settings, shownTheme }: ThemeLibrary): string {
  switch (mode) {
    case "system":
      // In system mode the theme still has the last word: one with base "dark" stays dark whatever
      // Windows is set to.
      return shownTheme.base === "system"
        ? "Follows your Windows light or dark setting."
        : `This theme is always ${shownTheme.base}.`;
    case "scheduled":
      return `Light from ${formatMinute(settings.lightFrom)} to ${formatMinute(settings.darkFrom)}, dark otherwise.`;
    // The remaining modes are put into the sentence by their own value, so a new mode without a
    // case of its own would show up here as raw text.
    default:
      return `Always ${mode}, whatever Windows and the theme say.`;
  }
}

function themeEditor(themes: ThemeLibrary, draft: Theme): ThemeEditor {
  // Whatever isn't named here lands in options, including customCSS and any field added to Theme
  // later. A large field must be taken out by name, as picture is, or it travels with every state.
  const { v, id, name, description, light, dark, picture, ...options } = draft;
  // The CSS length is counted by code points, so an emoji outside the basic plane counts as one
  // character, not two.
  return {
    id,
    name,
    description,
    options,
    session: themes.draftSession,
    seed: light.accent,
    isUnsaved: themes.hasUnsavedChanges,
    canSave: themes.canSaveDraft,
    saveNote: saveNote(themes),
    card: themeCard(draft, themes.settings.active, id),
    looks: { light: editedLook(light, "light"), dark: editedLook(dark, "dark") },
    titles: sliderTitles(draft),
    hasWallpaper: hasWallpaper(draft),
    hasPicture: picture !== "",
    customCSSLength: `${count([...draft.customCSS].length)} of ${count(MAX_CUSTOM_CSS)} characters`,
  };
}

/**
 * The order matters, because several conditions can hold at once. After a save that failed on
 * disk, hasUnsavedChanges is false but isUnwritten is true, so that check must precede "All
 * changes are saved."
 */
function saveNote({ canSaveDraft, hasUnsavedChanges, savedDraft, isUnwritten }: ThemeLibrary): string {
  if (!canSaveDraft) return full("save this one");
  if (hasUnsavedChanges) return "Every window shows your changes. Save keeps them.";
  if (isUnwritten) return "Your changes aren't saved on this PC yet.";
  return savedDraft ? "All changes are saved." : "Nothing is changed yet.";
}

function count(value: number): string {
  return value.toLocaleString(numberLocale);
}
