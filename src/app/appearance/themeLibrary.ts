import {
  type AppearanceMode,
  type AppearanceSettings,
  activeTheme,
  appearanceObject,
  defaultAppearance,
  forcedScheme,
  normalizeAppearance,
  themeByID,
  uniqueName,
} from "../../core/appearance/appearanceSettings";
import { dominantColor, normalizeAlphaHex, normalizeHex } from "../../core/appearance/colors";
import { paletteFor, paletteFromAccent } from "../../core/appearance/palettes";
import {
  COLOR_KEYS,
  type ColorKey,
  CUSTOM_PREFIX,
  DEFAULT_THEME_ID,
  type ExtraColorKey,
  MAX_DESCRIPTION,
  MAX_THEMES,
  newThemeID,
  type Scheme,
  type Theme,
} from "../../core/appearance/theme";
import { cleanText } from "../../core/appearance/themeReader";
import { type Platform, type ThemeStyle, themeStyle } from "../../core/appearance/themeStyle";
import { deepEqual, isOneOf } from "../../core/values/equal";
import type { FileStorage } from "../storage/persistence";

const FILE = "appearance-v1.json";

export const SCHEDULE_CLASH = "Light and dark need different times.";

type Accessibility = Pick<
  AppearanceSettings,
  "textSize" | "boldText" | "increaseContrast" | "reduceMotion" | "underlineLinks"
>;

interface MadeStyle {
  readonly theme: Theme;
  readonly settings: AppearanceSettings;
  readonly platform: Platform;
  readonly style: ThemeStyle;
}

/** How the app looks: the themes, the one in use, and the draft of one that is being customized. */
export class ThemeLibrary {
  settings: AppearanceSettings;
  draft: Theme | null = null;
  /** Another number for each draft: a late answer for an older one is told by it. */
  draftSession = 0;
  /** What the Appearance window says about the last change. */
  notice: string | null = null;
  /** Called after each save. */
  onSaved: () => void = () => {};

  /** The draft as it was opened or last saved. */
  private kept: Theme | null = null;
  private made: MadeStyle | null = null;

  constructor(
    private readonly storage: FileStorage,
    private readonly notify: () => void,
  ) {
    this.settings = normalizeAppearance(storage.read(FILE));
  }

  get hasUnsavedChanges(): boolean {
    return !deepEqual(this.draft, this.kept);
  }

  get canAddTheme(): boolean {
    return this.settings.themes.length < MAX_THEMES;
  }

  /** What every window wears: the draft, so that each change to it shows at once, or the theme in use. */
  get shownTheme(): Theme {
    return this.draft ?? activeTheme(this.settings);
  }

  theme(id: string): Theme | null {
    return themeByID(this.settings, id);
  }

  /** The same record for as long as the shown theme and the settings are the same. */
  style(platform: Platform): ThemeStyle {
    const { shownTheme: theme, settings, made } = this;
    if (made?.theme === theme && made.settings === settings && made.platform === platform) return made.style;
    const style = themeStyle(theme, settings, platform);
    this.made = { theme, settings, platform, style };
    return style;
  }

  use(id: string): void {
    if (this.theme(id)) this.change({ active: id });
  }

  /** Adds a copy and puts it in use. Null when there is no room. */
  duplicate(theme: Theme): Theme | null {
    if (!this.canAddTheme) return null;
    const copy = this.copyOf(theme);
    this.change({ themes: [...this.settings.themes, copy], active: copy.id });
    return copy;
  }

  /** An imported theme has no ID of its own yet, and its name may be taken. */
  addImported(theme: Theme): Theme | null {
    return this.duplicate(theme);
  }

  /** Ends the draft of that theme too. */
  delete(id: string): void {
    const { themes, active } = this.settings;
    if (this.draft?.id === id) this.endDraft();
    this.change({
      themes: themes.filter(theme => theme.id !== id),
      active: active === id ? DEFAULT_THEME_ID : active,
    });
  }

  /** Opens a draft of the theme in use, or of another. A built-in theme becomes a copy, which is kept once saved. */
  customize(theme: Theme | null): void {
    const original = theme ?? activeTheme(this.settings);
    this.draft = original.id.startsWith(CUSTOM_PREFIX) ? original : this.copyOf(original);
    this.kept = this.draft;
    this.draftSession += 1;
    this.notify();
  }

  edit(change: (draft: Theme) => Theme): void {
    if (!this.draft) return;
    this.draft = change(this.draft);
    this.notify();
  }

  /** A text that is no colour changes nothing. Only extra colours can be translucent. */
  setColor(scheme: Scheme, key: ColorKey | ExtraColorKey, text: string): void {
    const color = isOneOf<string>(COLOR_KEYS, key) ? normalizeHex(text) : normalizeAlphaHex(text);
    if (color) this.edit(draft => ({ ...draft, [scheme]: { ...draft[scheme], [key]: color } }));
  }

  clearColor(scheme: Scheme, key: ExtraColorKey): void {
    this.edit(draft => {
      const { [key]: _, ...palette } = draft[scheme];
      return { ...draft, [scheme]: palette };
    });
  }

  /** Extra colours that were set by hand stay. */
  generate(accent: string, tint: number): void {
    this.edit(draft => ({
      ...draft,
      light: { ...draft.light, ...paletteFromAccent(accent, "light", tint) },
      dark: { ...draft.dark, ...paletteFromAccent(accent, "dark", tint) },
    }));
  }

  /** False when the picture has no colour. `pixels` has four bytes for each: red, green, blue, alpha. */
  generateFromPicture(pixels: readonly number[], tint: number): boolean {
    const accent = dominantColor(pixels);
    if (accent) this.generate(accent, tint);
    return accent !== null;
  }

  /** Keeps the draft and puts it in use; it stays open. False when there is no room for another theme. */
  saveDraft(): boolean {
    const { draft, settings } = this;
    if (!draft) return false;
    const isNew = !settings.themes.some(({ id }) => id === draft.id);
    if (isNew && !this.canAddTheme) return false;
    // As it will be read back, so that the draft equals its saved form.
    const name = uniqueName(settings, draft.name, draft.id);
    const saved = { ...draft, name, description: cleanText(draft.description, MAX_DESCRIPTION) };
    const themes = isNew
      ? [...settings.themes, saved]
      : settings.themes.map(theme => (theme.id === saved.id ? saved : theme));
    this.draft = saved;
    this.kept = saved;
    this.change({ themes, active: saved.id });
    return true;
  }

  discardDraft(): void {
    if (!this.draft) return;
    this.endDraft();
    this.notify();
  }

  update(changes: Partial<Accessibility>): void {
    // The themes are clean already, and cleaning their pictures again would take long.
    const { themes, active } = this.settings;
    this.change({ ...normalizeAppearance({ ...this.settings, ...changes, themes: [] }), themes, active });
  }

  resetAccessibility(): void {
    const { textSize, boldText, increaseContrast, reduceMotion, underlineLinks } = defaultAppearance();
    this.change({ textSize, boldText, increaseContrast, reduceMotion, underlineLinks });
  }

  /** True when the time changed. */
  setSchedule(start: "lightFrom" | "darkFrom", minute: number): boolean {
    if (minute === this.settings[start]) return false;
    const times: AppearanceSettings = { ...this.settings, [start]: minute };
    if (times.lightFrom === times.darkFrom) {
      this.say(SCHEDULE_CLASH);
      return false;
    }
    this.change({ [start]: minute });
    return true;
  }

  say(notice: string | null): void {
    this.notice = notice;
    this.notify();
  }

  private copyOf(theme: Theme): Theme {
    return { ...theme, id: newThemeID(), name: uniqueName(this.settings, theme.name) };
  }

  private endDraft(): void {
    this.draft = null;
    this.kept = null;
  }

  private change(changes: Partial<AppearanceSettings>): void {
    this.settings = { ...this.settings, ...changes };
    this.notice = null;
    this.storage.tryWrite(FILE, appearanceObject(this.settings));
    this.onSaved();
    this.notify();
  }
}

/** What a window shows until its page has drawn. */
export function themeBackground(
  theme: Theme,
  settings: AppearanceSettings,
  scheme: Scheme,
  increased: boolean,
): string {
  return paletteFor(theme, scheme, increased || settings.increaseContrast).background;
}

/** Null while the system decides between light and dark. */
export function forcedSchemeNow(
  mode: AppearanceMode,
  theme: Theme,
  settings: AppearanceSettings,
  now = new Date(),
): Scheme | null {
  return forcedScheme(mode, theme, settings, now.getHours() * 60 + now.getMinutes());
}

export function themeSummary({ id, description }: Theme): string {
  return description || (id.startsWith(CUSTOM_PREFIX) ? "Your theme" : "");
}
