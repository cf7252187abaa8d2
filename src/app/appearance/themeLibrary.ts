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

/** How the app looks: the themes, the one in use, and the draft of one that is being customized. */
export class ThemeLibrary {
  draft: Theme | null = null;
  /** Another number for each draft: a late answer for an older one is told by it. */
  draftSession = 0;
  private said: string | null = null;
  /** The draft as it was opened or last saved. */
  private kept: Theme | null = null;
  /** Windows was about to end the session, and may have stopped that since. */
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
      storage.tryRemove(DRAFT_FILE); // No later start may bring changes that were saved or given up.
    }
    this.kept = this.savedDraft;
  }

  get settings(): AppearanceSettings {
    return this.saved.current;
  }

  /** What the Appearance window says about the last thing that was asked for. */
  get notice(): string | null {
    if (this.said !== UNWRITTEN) return this.said;
    return this.isUnwritten ? `${UNWRITTEN} ${this.saved.whyUnsaved} Tessan tries again until you quit.` : null;
  }

  /** What this device looked like is known. If not, these are defaults that nobody has chosen. */
  get isKnown(): boolean {
    return this.saved.isKnown;
  }

  /** Another program has the file with the settings. */
  get isHeld(): boolean {
    return this.saved.trouble === "held";
  }

  /** The disk doesn't have all of the settings yet. */
  get isUnwritten(): boolean {
    return this.isHeld || this.saved.trouble === "unwritten";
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
    if (this.theme(id)) this.change(() => ({ active: id }));
  }

  /**
   * A page stood still while it wore the shown theme. Only what comes from outside can do that. Gives the name of one that
   * isn't in use any more.
   */
  setAside(): string | null {
    const { id, name } = this.shownTheme;
    if (!id.startsWith(CUSTOM_PREFIX)) return null;
    this.edit(draft => ({ ...draft, customCSS: "", picture: "" }));
    this.change(() => ({ active: DEFAULT_THEME_ID }));
    return name;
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
    const rules = theme?.customCSS && " It brings rules of its own, which may draw backgrounds, lines, and shadows.";
    if (theme) this.add(theme, { wish: "import another", outcome: `Imported “${theme.name}”${end}${rules}` });
    else this.say(NO_THEME);
  }

  /** Ends the draft of that theme too. A built-in one stays. */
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

  /** Keeps the draft and puts it in use; it stays open. False when there is no room for it, here or on the disk. */
  saveDraft(): boolean {
    const { draft, settings } = this;
    if (!draft) return false;
    if (!this.canSaveDraft) {
      this.say(full("save this one"));
      return false;
    }
    // As it will be read back, so that the draft equals its saved form.
    const name = uniqueName(settings, draft.name, draft.id);
    const saved = { ...draft, name, description: cleanText(draft.description, MAX_DESCRIPTION) };
    this.draft = saved;
    this.kept = saved;
    const changes: Changes = ({ themes }) => ({ themes: withTheme(themes, saved), active: saved.id });
    return this.change(changes, `Saved “${name}” and put it in use.`);
  }

  /** The app ends. Changes that nobody has saved or given up are there again at its next start. */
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
    // The themes are clean already, and cleaning their pictures again would take long.
    this.change(settings => {
      const { themes, active } = settings;
      return { ...normalizeAppearance({ ...settings, ...changes, themes: [] }), themes, active };
    });
  }

  resetAccessibility(): void {
    const { textSize, boldText, increaseContrast, reduceMotion, underlineLinks } = defaultAppearance();
    this.change(() => ({ textSize, boldText, increaseContrast, reduceMotion, underlineLinks }));
  }

  /** True when the time changed. */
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
   * Another device's settings take the place of these. The draft follows its theme, but for what was changed here. One
   * with changes outlasts its theme.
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

  /** A draft without changes makes room for the new theme. Behind one with changes it isn't put in use. */
  private add(theme: Theme, { wish, outcome }: { readonly wish: string; readonly outcome: string }): void {
    if (!this.canAddTheme) {
      this.say(full(wish));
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

  /** Gives whether the disk has it. */
  private change(changes: Changes, notice: string | null = null): boolean {
    const isSaved = this.saved.change(settings => ({ ...settings, ...changes(settings) }));
    this.said = isSaved || !notice ? notice : UNWRITTEN;
    this.notify();
    return isSaved;
  }
}

/** In the place of the one with its ID, or after all others. */
function withTheme(themes: readonly Theme[], theme: Theme): readonly Theme[] {
  const isThere = themes.some(({ id }) => id === theme.id);
  return isThere ? themes.map(each => (each.id === theme.id ? theme : each)) : [...themes, theme];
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
