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
import { paletteFor } from "../../core/appearance/palettes";
import { themeFromText } from "../../core/appearance/shareCode";
import {
  CUSTOM_PREFIX,
  DEFAULT_THEME_ID,
  MAX_DESCRIPTION,
  MAX_THEMES,
  newThemeID,
  type Scheme,
  type Theme,
} from "../../core/appearance/theme";
import { withEditsOf } from "../../core/appearance/themeEditing";
import { cleanText, normalizeTheme } from "../../core/appearance/themeReader";
import { type Platform, type ThemeStyle, themeStyle } from "../../core/appearance/themeStyle";
import { deepEqual } from "../../core/values/equal";
import { withID } from "../../core/values/lists";
import type { FileStorage } from "../storage/persistence";

const FILE = "appearance-v1.json";
const DRAFT_FILE = "appearance-draft-v1.json";

export const SCHEDULE_CLASH = "Light and dark need different times.";
const UNSAVED = "Save or discard the theme you're customizing first.";
const NO_THEME =
  "That isn't a Tessan theme. Paste the whole share code, from quorvel-theme:v1. to its end, or a theme file's text.";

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
  /** What the Appearance window says about the last thing that was asked for. */
  notice: string | null = null;
  /** The draft as it was opened or last saved. */
  private kept: Theme | null = null;
  private made: MadeStyle | null = null;

  constructor(
    private readonly storage: FileStorage,
    private readonly notify: () => void,
  ) {
    this.settings = normalizeAppearance(storage.read(FILE));
    this.draft = normalizeTheme(storage.read(DRAFT_FILE));
    this.kept = this.savedDraft;
    storage.tryRemove(DRAFT_FILE); // No later start may bring changes that were saved or given up.
  }

  get hasUnsavedChanges(): boolean {
    return !deepEqual(this.draft, this.kept);
  }

  get canAddTheme(): boolean {
    return this.settings.themes.length < MAX_THEMES;
  }

  /** False when the draft would be one theme too many. */
  get canSaveDraft(): boolean {
    return this.canAddTheme || this.savedDraft !== null;
  }

  /** The theme that saving the draft replaces. Null for a new one. */
  get savedDraft(): Theme | null {
    return withID(this.settings.themes, this.draft?.id);
  }

  /** What every window wears: the draft, so that each change to it shows at once, or the theme in use. */
  get shownTheme(): Theme {
    return this.draft ?? activeTheme(this.settings);
  }

  theme(id: string): Theme | null {
    return themeByID(this.settings, id);
  }

  /** What somebody gets who is given this theme: a draft as it is now, saved or not. */
  shared(id: string): Theme | null {
    return this.draft?.id === id ? this.draft : this.theme(id);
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

  /** Adds a copy and puts it in use. Changes of the draft come first: nothing happens while there are any. */
  duplicate(theme: Theme): void {
    if (this.hasUnsavedChanges) return;
    const copy = this.copyOf(theme);
    this.add(copy, { wish: "make another", outcome: `Added “${copy.name}” to your themes and put it in use.` });
  }

  /** Adds what somebody shared: a share code, whatever stands around it, or the text of a theme file. */
  importText(text: string): void {
    const shared = themeFromText(text);
    const theme = shared && this.copyOf(shared);
    const end = this.hasUnsavedChanges
      ? ". Save or discard the theme you're customizing to use it."
      : " and put it in use.";
    if (theme) this.add(theme, { wish: "import another", outcome: `Imported “${theme.name}”${end}` });
    else this.say(NO_THEME);
  }

  /** Ends the draft of that theme too. A built-in one stays. */
  delete(id: string): void {
    const { themes, active } = this.settings;
    const theme = withID(themes, id);
    if (!theme) return;
    if (this.draft?.id === id) this.endDraft();
    const changes = {
      themes: themes.filter(each => each !== theme),
      active: active === id ? DEFAULT_THEME_ID : active,
    };
    this.change(changes, `Deleted “${theme.name}”.`);
  }

  /**
   * Opens a draft of a theme, or of the one in use. A built-in theme becomes a copy, which is kept once it is saved. An
   * open draft has to be without changes.
   */
  customize(theme: Theme | null = null): void {
    const original = theme ?? activeTheme(this.settings);
    this.open(original.id.startsWith(CUSTOM_PREFIX) ? original : this.copyOf(original));
  }

  /** Opens a draft that begins as the theme in use, and leaves that one as it is. */
  beginNew(): void {
    this.open(this.copyOf(activeTheme(this.settings)));
  }

  edit(change: (draft: Theme) => Theme): void {
    const { draft } = this;
    if (draft) this.draft = change(draft);
    if (this.draft !== draft) this.notify();
  }

  /** Keeps the draft and puts it in use; it stays open. False when there is no room for another theme. */
  saveDraft(): boolean {
    const { draft, settings, savedDraft } = this;
    if (!draft) return false;
    if (!this.canSaveDraft) {
      this.say(full("save this one"));
      return false;
    }
    // As it will be read back, so that the draft equals its saved form.
    const name = uniqueName(settings, draft.name, draft.id);
    const saved = { ...draft, name, description: cleanText(draft.description, MAX_DESCRIPTION) };
    const themes = savedDraft
      ? settings.themes.map(theme => (theme === savedDraft ? saved : theme))
      : [...settings.themes, saved];
    this.draft = saved;
    this.kept = saved;
    this.change({ themes, active: saved.id }, `Saved “${name}” and put it in use.`);
    return true;
  }

  /** The app ends. Changes that nobody has saved or given up are there again at its next start. */
  keepChanges(): void {
    if (this.draft && this.hasUnsavedChanges) this.storage.tryWrite(DRAFT_FILE, this.draft);
    else this.storage.tryRemove(DRAFT_FILE); // Windows may have stopped ending the session since.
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

  /**
   * Another device's settings take the place of these. The draft follows its theme, but for what was changed here. One
   * with changes outlasts its theme.
   */
  replace(settings: AppearanceSettings): void {
    const { draft, kept } = this;
    const saved = withID(settings.themes, draft?.id);
    if (this.savedDraft && !this.hasUnsavedChanges) this.draft = saved;
    else if (draft && kept && saved) this.draft = withEditsOf(draft, kept, saved);
    if (saved || !this.draft) this.kept = saved;
    this.change(settings, this.notice);
  }

  private copyOf(theme: Theme): Theme {
    return { ...theme, id: newThemeID(), name: uniqueName(this.settings, theme.name) };
  }

  /** A draft without changes makes room for the new theme. Behind one with changes it isn't put in use. */
  private add(theme: Theme, { wish, outcome }: { readonly wish: string; readonly outcome: string }): void {
    if (!this.canAddTheme) {
      this.say(full(wish));
      return;
    }
    const active = this.hasUnsavedChanges ? this.settings.active : theme.id;
    if (!this.hasUnsavedChanges) this.endDraft();
    this.change({ themes: [...this.settings.themes, theme], active }, outcome);
  }

  private open(draft: Theme): void {
    if (this.hasUnsavedChanges) {
      this.say(UNSAVED);
      return;
    }
    this.draft = draft;
    this.kept = draft;
    this.draftSession += 1;
    this.notice = null;
    this.notify();
  }

  private endDraft(): void {
    this.draft = null;
    this.kept = null;
  }

  private change(changes: Partial<AppearanceSettings>, notice: string | null = null): void {
    this.settings = { ...this.settings, ...changes };
    this.notice = notice;
    this.storage.tryWrite(FILE, appearanceObject(this.settings));
    this.notify();
  }
}

/** Why there can't be another theme. The wish is what there is no room for: "make another". */
export function full(wish: string): string {
  return `You have ${MAX_THEMES} themes. Delete one to ${wish}.`;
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
