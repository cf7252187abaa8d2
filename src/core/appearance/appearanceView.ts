import type { Choice } from "../controls/choice";
import type { AppearanceMode } from "./appearanceSettings";
import type { ChoiceField, ColorKey, ExtraColorKey, NumberField, Scheme, Theme, ThemeOptions } from "./theme";

export interface AppearanceState {
  readonly window: "appearance";
  /** Message about the result of the last action. */
  readonly notice: string | null;
  /** False if the user has the maximum number of themes. */
  readonly canAddTheme: boolean;
  readonly presets: readonly ThemeCard[];
  readonly themes: readonly ThemeCard[];
  /** For example "3 of 40 themes". Empty if the user has no themes. */
  readonly themeCount: string;
  readonly activeName: string;
  readonly activeIsPreset: boolean;
  /** Options of the dropdowns in the theme editor. */
  readonly choices: { readonly [Field in ChoiceField]: readonly Choice[] };
  /** Theme that is being customized. Null if there is none. */
  readonly editor: ThemeEditor | null;
  readonly mode: AppearanceMode;
  readonly modes: readonly Choice<AppearanceMode>[];
  readonly modeNote: string;
  /** Times at which a schedule switches to light and to dark, as "07:00". */
  readonly lightFrom: string;
  readonly darkFrom: string;
  readonly textSize: number;
  readonly boldText: boolean;
  readonly increaseContrast: boolean;
  readonly underlineLinks: boolean;
  readonly reduceMotion: boolean;
}

/** Theme in the gallery, with the values that its preview is drawn from. */
export interface ThemeCard extends Pick<Theme, "id" | "name" | "light" | "dark"> {
  readonly look: Pick<Theme, "roundness" | "header" | "selection" | "buttons">;
  readonly summary: string;
  readonly isPreset: boolean;
  /**
   * True if the windows currently show this theme. While the user customizes a theme, the windows show that theme
   * instead of the active one.
   */
  readonly isInUse: boolean;
  readonly isEdited: boolean;
}

export interface ThemeEditor {
  readonly id: string;
  /** Identifies the draft, so that a picture chosen for an earlier draft is ignored. */
  readonly session: number;
  /** Initial colour for generating the theme's light and dark colours. */
  readonly seed: string;
  readonly isUnsaved: boolean;
  /** False if saving would exceed the maximum number of themes. */
  readonly canSave: boolean;
  readonly saveNote: string;
  readonly name: string;
  readonly description: string;
  readonly card: ThemeCard;
  readonly looks: { readonly [Name in Scheme]: EditedLook };
  /** Leaves out the picture, because it is large and the page has it already. */
  readonly options: Omit<ThemeOptions, "picture">;
  readonly titles: { readonly [Field in NumberField]: string };
  /** True if the theme has a wallpaper or an animated background. Only then can panes be translucent. */
  readonly hasWallpaper: boolean;
  readonly hasPicture: boolean;
  readonly customCSSLength: string;
}

/** Colours of the edited theme, for light or for dark. */
export interface EditedLook {
  readonly colors: readonly ColorRow[];
  readonly moreColors: readonly ExtraColorRow[];
  /** Colours with too little contrast, worst first. */
  readonly issues: readonly string[];
}

export interface ColorRow {
  readonly key: ColorKey | ExtraColorKey;
  readonly label: string;
  readonly hint: string;
  readonly value: string;
  /** Contrast ratio, such as "4.8:1". Null if the colour isn't measured. */
  readonly ratio: string | null;
  readonly isReadable: boolean;
  /** Says what the contrast was measured on, such as "Text on buttons". */
  readonly measures: string;
  /** Description of the colour for screen readers: its hint and its contrast, such as "contrast 3.6:1, hard to read". */
  readonly description: string;
}

export interface ExtraColorRow extends ColorRow {
  readonly key: ExtraColorKey;
  /** True if the theme doesn't set the colour. It is then derived from the main colours, as the note explains. */
  readonly isAutomatic: boolean;
  readonly automaticNote: string;
  /** Colour without its transparency, as "#rrggbb". */
  readonly swatch: string;
}

export type AccessibilitySwitch = "boldText" | "increaseContrast" | "reduceMotion" | "underlineLinks";
type EditedFields = Pick<Theme, "name" | "description"> & ThemeOptions;

export interface AppearanceIntents {
  /** Asks for confirmation if unsaved changes would be lost. */
  useTheme(id: string): void;
  /** Opens the editor with a new theme, which starts as a copy of the theme in use. */
  newTheme(): void;
  /** Opens a theme in the editor. Null opens the theme in use. */
  customize(id: string | null): void;
  duplicate(id: string): void;
  /** Asks for confirmation first. */
  deleteTheme(id: string): void;
  copyShareCode(id: string): void;
  exportTheme(id: string): void;
  /** Accepts a theme file's text, or a message that contains a share code. */
  importTheme(text: string): void;
  importThemeFile(): void;
  dismissNotice(): void;
  /** Changes a field of the theme being customized. An empty picture removes the picture. */
  edit<Field extends keyof EditedFields>(field: Field, value: EditedFields[Field]): void;
  setColor(scheme: Scheme, key: ColorKey | ExtraColorKey, text: string): void;
  /** Resets an extra colour to its default, which is derived from the main colours. */
  clearColor(scheme: Scheme, key: ExtraColorKey): void;
  /**
   * Creates the light and dark colours from one colour. `tint` sets how strongly it colours the backgrounds, from 0 to
   * 1.
   */
  generate(accent: string, tint: number): void;
  /**
   * Creates the light and dark colours from a small copy of a picture. `pixels` has red, green, blue and alpha of each
   * pixel.
   */
  generateFromPicture(pixels: readonly number[], tint: number, session: number): void;
  /** Sets the wallpaper to a picture, given as a data URL. */
  pictureFor(session: number, picture: string): void;
  pictureProblem(kind: "tooLarge" | "unreadable"): void;
  saveDraft(): void;
  discardDraft(): void;
  setAppearance(mode: AppearanceMode): void;
  /** Sets when the schedule switches to light or to dark. `time` looks like "07:00". */
  setSchedule(start: "lightFrom" | "darkFrom", time: string): void;
  /**
   * Changes the text size or an accessibility setting. `value` is a number for the text size, and true or false for the
   * other settings.
   */
  setAccess(field: "textSize" | AccessibilitySwitch, value: number | boolean): void;
  resetAccess(): void;
}
