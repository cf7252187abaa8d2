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
import { KeptChoices } from "../storage/keptChoices";
import type { FileStorage } from "../storage/persistence";

const FILE = "appearance-v1.json";
const DRAFT_FILE = "appearance-draft-v1.json";

export const SCHEDULE_CLASH = "Light and dark need different times.";
const UNSAVED = "Save or discard the theme you're customizing first.";
const UNWRITTEN = "This shows now, but isn't saved on this PC yet.";
const NO_THEME =
  "That isn't a Tessan theme. Paste the whole share code, from quorvel-theme:v1. to its end, or a theme file's text.";

type Accessibility = Pick<
  AppearanceSettings,
  "textSize" | "boldText" | "increaseContrast" | "reduceMotion" | "underlineLinks"
>;

type Changes = (settings: AppearanceSettings) => Partial<AppearanceSettings>;

interface MadeStyle {
  readonly theme: Theme;
  readonly settings: AppearanceSettings;
  readonly platform: Platform;
  readonly style: ThemeStyle;
}

/** Manages the themes, the theme in use, and the draft of the theme being customized. */
export class ThemeLibrary {
  draft: Theme | null = null;
  /** Increases with each draft, so that late results for an earlier draft can be ignored. */
  draftSession = 0;
  private said: string | null = null;
  /** Draft as it was opened or last saved, to detect unsaved changes. */
  private kept: Theme | null = null;
  /**
   * True if unsaved changes were written to a file for the next start. The file becomes outdated if Windows cancels its
   * shutdown and the user continues.
   */
  private hasKeptChanges = false;
  private made: MadeStyle | null = null;
  private readonly saved: KeptChoices<AppearanceSettings>;

  constructor(
    private readonly storage: FileStorage,
    private readonly notify: () => void,
  ) {
    this.saved = new KeptChoices(storage, FILE, { decode: normalizeAppearance, encode: appearanceObject });
    this.saved.onRead = notify;
    const draft = storage.read(DRAFT_FILE, normalizeTheme);
    if (draft.kind === "there") {
      this.draft = draft.value;
      storage.tryRemove(DRAFT_FILE); // Prevents a later start from restoring changes that were saved or discarded since.
    }
    this.kept = this.savedDraft;
  }

  get settings(): AppearanceSettings {
    return this.saved.current;
  }

  /** Message about the last action, shown in the Appearance window. */
  get notice(): string | null {
    if (this.said !== UNWRITTEN) return this.said;
    return this.isUnwritten ? `${UNWRITTEN} ${this.saved.whyUnsaved} Tessan tries again until you quit.` : null;
  }

  /** False if no saved settings could be read, so that the current settings are defaults. */
  get isKnown(): boolean {
    return this.saved.isKnown;
  }

  /** True while another program locks the settings file. */
  get isHeld(): boolean {
    return this.saved.trouble === "held";
  }

  /** True if the file on disk lacks the latest settings. */
  get isUnwritten(): boolean {
    return this.isHeld || this.saved.trouble === "unwritten";
  }

  get hasUnsavedChanges(): boolean {
    return !deepEqual(this.draft, this.kept);
  }

  get canAddTheme(): boolean {
    return this.settings.themes.length < MAX_THEMES;
  }

  /** False if saving the draft would exceed the maximum number of themes. */
  get canSaveDraft(): boolean {
    return this.canAddTheme || this.savedDraft !== null;
  }

  /** Saved theme that the draft will replace. Null if the draft is a new theme. */
  get savedDraft(): Theme | null {
    return withID(this.settings.themes, this.draft?.id);
  }

  /** Theme that all windows show: the open draft, so that edits are visible at once, or else the theme in use. */
  get shownTheme(): Theme {
    return this.draft ?? activeTheme(this.settings);
  }

  theme(id: string): Theme | null {
    return themeByID(this.settings, id);
  }

  /** Theme to share or export, including unsaved changes of the draft. */
  shared(id: string): Theme | null {
    return this.draft?.id === id ? this.draft : this.theme(id);
  }

  /**
   * Returns the styles with which pages show the current theme. They are cached until the theme, the settings or the
   * platform change.
   */
  style(platform: Platform): ThemeStyle {
    const { shownTheme: theme, settings, made } = this;
    if (made?.theme === theme && made.settings === settings && made.platform === platform) return made.style;
    const style = themeStyle(theme, settings, platform);
    this.made = { theme, settings, platform, style };
    return style;
  }

  use(id: string): void {
    if (this.theme(id)) this.change(() => ({ active: id }));
  }

  /**
   * Switches to the default theme, because a page froze. Also removes the draft's CSS and picture, which may be the
   * cause. Returns the name of the user's own theme, or null if none was shown.
   */
  abandonShownTheme(): string | null {
    const { id, name } = this.shownTheme;
    if (!id.startsWith(CUSTOM_PREFIX)) return null;
    this.edit(draft => ({ ...draft, customCSS: "", picture: "" }));
    this.change(() => ({ active: DEFAULT_THEME_ID }));
    return name;
  }

  /** Adds a copy of the theme and uses it. Does nothing while a draft has unsaved changes. */
  duplicate(theme: Theme): void {
    if (this.hasUnsavedChanges) return;
    const copy = this.copyOf(theme);
    this.add(copy, { goal: "make another", outcome: `Added “${copy.name}” to your themes and put it in use.` });
  }

  /** Imports a shared theme from a theme file's text, or from a message that contains a share code. */
  importText(text: string): void {
    const shared = themeFromText(text);
    const theme = shared && this.copyOf(shared);
    const end = this.hasUnsavedChanges
      ? ". Save or discard the theme you're customizing to use it."
      : " and put it in use.";
    const rules = theme?.customCSS && " It brings rules of its own, which may draw backgrounds, lines, and shadows.";
    if (theme) this.add(theme, { goal: "import another", outcome: `Imported “${theme.name}”${end}${rules}` });
    else this.say(NO_THEME);
  }

  /** Deletes the theme and its open draft. Built-in themes can't be deleted. */
  delete(id: string): void {
    const theme = withID(this.settings.themes, id);
    if (!theme) return;
    if (this.draft?.id === id) this.endDraft();
    const changes: Changes = ({ themes, active }) => ({
      themes: themes.filter(each => each.id !== id),
      active: active === id ? DEFAULT_THEME_ID : active,
    });
    this.change(changes, `Deleted “${theme.name}”.`);
  }

  /**
   * Opens the theme for customizing, or the theme in use if null. A built-in theme is copied first. Fails while another
   * draft has unsaved changes.
   */
  customize(theme: Theme | null = null): void {
    const original = theme ?? activeTheme(this.settings);
    this.open(original.id.startsWith(CUSTOM_PREFIX) ? original : this.copyOf(original));
  }

  /** Opens a draft of a new theme, which starts as a copy of the theme in use. */
  beginNew(): void {
    this.open(this.copyOf(activeTheme(this.settings)));
  }

  edit(change: (draft: Theme) => Theme): void {
    const { draft } = this;
    if (draft) this.draft = change(draft);
    if (this.draft !== draft) this.notify();
  }

  /** Saves the draft and makes it the theme in use. Returns false if it can't be saved. */
  saveDraft(): boolean {
    const { draft, settings } = this;
    if (!draft) return false;
    if (!this.canSaveDraft) {
      this.say(full("save this one"));
      return false;
    }
    // Cleans the texts as reading the file would, so that the draft equals its saved version.
    const name = uniqueName(settings, draft.name, draft.id);
    const saved = { ...draft, name, description: cleanText(draft.description, MAX_DESCRIPTION) };
    this.draft = saved;
    this.kept = saved;
    const changes: Changes = ({ themes }) => ({ themes: withTheme(themes, saved), active: saved.id });
    return this.change(changes, `Saved “${name}” and put it in use.`);
  }

  /** Stores unsaved changes of the draft for the next start. Called when the app ends. */
  keepChanges(): void {
    if (this.draft && this.hasUnsavedChanges) {
      this.storage.tryWrite(DRAFT_FILE, this.draft);
      this.hasKeptChanges = true;
    } else if (this.hasKeptChanges) this.storage.tryRemove(DRAFT_FILE);
  }

  discardDraft(): void {
    if (!this.draft) return;
    this.endDraft();
    this.notify();
  }

  update(changes: Partial<Accessibility>): void {
    // Leaves out the themes, because they are valid already and checking their pictures takes long.
    this.change(settings => {
      const { themes, active } = settings;
      return { ...normalizeAppearance({ ...settings, ...changes, themes: [] }), themes, active };
    });
  }

  resetAccessibility(): void {
    const { textSize, boldText, increaseContrast, reduceMotion, underlineLinks } = defaultAppearance();
    this.change(() => ({ textSize, boldText, increaseContrast, reduceMotion, underlineLinks }));
  }

  /**
   * Sets when light or dark begins, in minutes after midnight. Returns false if nothing changed. Both can't begin at
   * the same time.
   */
  setSchedule(start: "lightFrom" | "darkFrom", minute: number): boolean {
    if (minute === this.settings[start]) return false;
    const times: AppearanceSettings = { ...this.settings, [start]: minute };
    if (times.lightFrom === times.darkFrom) {
      this.say(SCHEDULE_CLASH);
      return false;
    }
    this.change(() => ({ [start]: minute }));
    return true;
  }

  say(notice: string | null): void {
    this.said = notice;
    this.notify();
  }

  /**
   * Applies settings from another device. Unsaved changes of the draft are kept, even if the other device deleted the
   * theme.
   */
  replace(settings: AppearanceSettings): void {
    const { draft, kept } = this;
    const saved = withID(settings.themes, draft?.id);
    if (this.savedDraft && !this.hasUnsavedChanges) this.draft = saved;
    else if (draft && kept && saved) this.draft = withEditsOf(draft, kept, saved);
    if (saved || !this.draft) this.kept = saved;
    this.change(() => settings, this.said);
  }

  private copyOf(theme: Theme): Theme {
    return { ...theme, id: newThemeID(), name: uniqueName(this.settings, theme.name) };
  }

  /**
   * Adds a theme and switches to it. Doesn't switch while the user is editing another theme and hasn't saved the
   * changes.
   */
  private add(theme: Theme, { goal, outcome }: { readonly goal: string; readonly outcome: string }): void {
    if (!this.canAddTheme) {
      this.say(full(goal));
      return;
    }
    const isUsed = !this.hasUnsavedChanges;
    if (isUsed) this.endDraft();
    this.change(
      ({ themes, active }) => ({ themes: withTheme(themes, theme), active: isUsed ? theme.id : active }),
      outcome,
    );
  }

  private open(draft: Theme): void {
    if (this.hasUnsavedChanges) {
      this.say(UNSAVED);
      return;
    }
    this.draft = draft;
    this.kept = draft;
    this.draftSession += 1;
    this.said = null;
    this.notify();
  }

  private endDraft(): void {
    this.draft = null;
    this.kept = null;
  }

  /** Changes the settings. Returns true if they were saved on disk. */
  private change(changes: Changes, notice: string | null = null): boolean {
    const isSaved = this.saved.change(settings => ({ ...settings, ...changes(settings) }));
    this.said = isSaved || !notice ? notice : UNWRITTEN;
    this.notify();
    return isSaved;
  }
}

/** Replaces the theme with the same ID, or adds the theme at the end. */
function withTheme(themes: readonly Theme[], theme: Theme): readonly Theme[] {
  const isThere = themes.some(({ id }) => id === theme.id);
  return isThere ? themes.map(each => (each.id === theme.id ? theme : each)) : [...themes, theme];
}

/** Says that the maximum number of themes is reached. `goal` is what the user wanted to do, such as "make another". */
export function full(goal: string): string {
  return `You have ${MAX_THEMES} themes. Delete one to ${goal}.`;
}

/** Background colour of a window until its page is drawn. */
export function themeBackground(
  theme: Theme,
  settings: AppearanceSettings,
  scheme: Scheme,
  increased: boolean,
): string {
  return paletteFor(theme, scheme, increased || settings.increaseContrast).background;
}

/** Light or dark, as set by the user or the theme. Null to follow the Windows setting. */
export function forcedSchemeNow(
  mode: AppearanceMode,
  theme: Theme,
  settings: AppearanceSettings,
  now = new Date(),
): Scheme | null {
  return forcedScheme(mode, theme, settings, now.getHours() * 60 + now.getMinutes());
}
