/*
 * Turns what the Appearance window sends into changes of the theme draft, the theme settings and
 * the app's preferences. `appearanceIntents` joins the intents for a draft's looks with those of
 * `themeIntents`, and both share the same dialogs. Arguments can be of any type, so they are
 * checked here or in the functions that edit a draft. Edits stay in the draft until it is saved,
 * and `mayCloseAppearance` settles unsaved ones before the window closes.
 */
import type { AppModel } from "../../app/appModel";
import { APPEARANCE_MODES } from "../../core/appearance/appearanceSettings";
import type { AccessibilitySwitch, AppearanceIntents } from "../../core/appearance/appearanceView";
import { dominantColor, normalizeHex } from "../../core/appearance/colors";
import { COLOR_KEYS, EXTRA_COLOR_KEYS, type Scheme } from "../../core/appearance/theme";
import { editThemeField, withAutomaticColor, withColor, withLooksFrom } from "../../core/appearance/themeEditing";
import { minuteOf } from "../../core/appearance/themeTexts";
import type { IntentTable } from "../../core/bridge/intents";
import { isOneOf } from "../../core/values/equal";
import { type AppearanceDialogs, themeIntents } from "./themeIntents";

const SCHEMES: readonly Scheme[] = ["light", "dark"];
const STARTS = ["lightFrom", "darkFrom"] as const;
const SWITCHES: readonly AccessibilitySwitch[] = ["boldText", "increaseContrast", "reduceMotion", "underlineLinks"];
/** Maximum length of a picture's pixel data: four values for each of 128 × 128 pixels. */
const MAX_SAMPLE = 4 * 128 * 128;
const PICTURE_PROBLEMS = {
  tooLarge: "That picture couldn't be made small enough to keep in a theme. Try a smaller or simpler one.",
  unreadable: "That picture couldn't be read. Choose a PNG, JPEG, or WebP picture.",
};

export function appearanceIntents(app: AppModel, dialogs: AppearanceDialogs): IntentTable<AppearanceIntents> {
  const { themes, preferences } = app;
  return {
    ...themeIntents(app, dialogs),
    edit: (field, value) => {
      // Only the type of the field's name is checked here. Which fields may change, and to what,
      // is up to `editThemeField`.
      if (typeof field === "string") themes.edit(draft => editThemeField(draft, field, value));
    },
    setColor: (scheme, key, text) => {
      // The key has to be in one of the lists, so names such as `constructor` never reach the
      // draft.
      if (!isOneOf(SCHEMES, scheme) || !isOneOf([...COLOR_KEYS, ...EXTRA_COLOR_KEYS], key)) return;
      if (typeof text === "string") themes.edit(draft => withColor(draft, scheme, key, text));
    },
    clearColor: (scheme, key) => {
      // Only the extra colors can go back to automatic ones. A key such as `text` is ignored.
      if (!isOneOf(SCHEMES, scheme) || !isOneOf(EXTRA_COLOR_KEYS, key)) return;
      themes.edit(draft => withAutomaticColor(draft, scheme, key));
    },
    generate: (accent, tint) => {
      const color = normalizeHex(accent);
      if (color && isNumber(tint)) themes.edit(draft => withLooksFrom(draft, color, tint));
    },
    generateFromPicture: (pixels, tint, session) => {
      // The draft may have been replaced since the picture was chosen. Without the session check,
      // its colors would land in another draft.
      if (session !== themes.draftSession || !isSample(pixels) || !isNumber(tint)) return;
      const color = dominantColor(pixels);
      if (color) themes.edit(draft => withLooksFrom(draft, color, tint));
      else themes.say("That picture has no colors to make a theme from.");
    },
    pictureFor: (session, picture) => {
      if (session === themes.draftSession) themes.edit(draft => editThemeField(draft, "picture", picture));
    },
    // Any kind other than “tooLarge” counts as unreadable, so the lookup always finds a message.
    pictureProblem: kind => themes.say(PICTURE_PROBLEMS[kind === "tooLarge" ? kind : "unreadable"]),
    saveDraft: () => {
      // A draft without changes isn't saved, and it stays open.
      if (themes.hasUnsavedChanges) themes.saveDraft();
    },
    discardDraft: () => themes.discardDraft(),
    setAppearance: appearance => {
      if (isOneOf(APPEARANCE_MODES, appearance)) preferences.change({ appearance });
    },
    setSchedule: (start, time) => {
      // Midnight is minute 0, so the result is compared with null below and not tested for truth.
      // “20:30” gives 1230, and “24:00” gives null.
      const minute = typeof time === "string" ? minuteOf(time) : null;
      if (isOneOf(STARTS, start) && minute !== null) themes.setSchedule(start, minute);
    },
    setAccess: (field, value) => {
      if (field === "textSize" && isNumber(value)) themes.update({ textSize: value });
      // The field comes from a fixed list, so the computed key can't overwrite another setting,
      // such as `themes`. Any value but true switches the option off.
      if (isOneOf(SWITCHES, field)) themes.update({ [field]: value === true });
    },
    resetAccess: () => themes.resetAccessibility(),
  };
}

/**
 * Asks whether to save unsaved changes of a theme before the window closes. Returns false if the window has to stay
 * open.
 */
export async function mayCloseAppearance({ themes }: AppModel, dialogs: AppearanceDialogs): Promise<boolean> {
  if (themes.hasUnsavedChanges) {
    const answer = await dialogs.ask({
      kind: "question",
      message: `Save your changes to “${themes.draft?.name ?? ""}”?`,
      detail: "If you don't save, the windows go back to the theme in use.",
      buttons: ["Save", "Don't Save", "Cancel"],
      defaultButton: 0,
      cancelButton: 2,
    });
    // The numbers are positions in `buttons`. Saving can fail, and then the window stays open,
    // because going on would discard the very changes that the user wanted to keep. “Don't Save”
    // gives 1 and goes on.
    if (answer === 2 || (answer === 0 && !themes.saveDraft())) return false;
  }
  // Ends the draft in each remaining case: it had no changes, it has been saved, or the user gave
  // its changes up.
  themes.discardDraft();
  return true;
}

function isNumber(value: unknown): value is number {
  // NaN and the infinities have the type number too, but no tint, size or pixel value can be made
  // from them.
  return typeof value === "number" && Number.isFinite(value);
}

function isSample(value: unknown): value is readonly number[] {
  // The length comes first, so an array that is too long is refused without a walk through its
  // values.
  return Array.isArray(value) && value.length <= MAX_SAMPLE && value.every(isNumber);
}
