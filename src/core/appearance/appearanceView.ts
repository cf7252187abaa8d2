import type { Choice } from "../controls/choice";
import type { AppearanceMode } from "./appearanceSettings";
import type { ChoiceField, ColorKey, ExtraColorKey, NumberField, Scheme, Theme, ThemeOptions } from "./theme";

/** All that the Appearance window's page draws. */
export interface AppearanceState {
  readonly window: "appearance";
  /** What came of the last thing that was asked for. */
  readonly notice: string | null;
  /** There is room for another theme of the person's own. */
  readonly canAddTheme: boolean;
  readonly presets: readonly ThemeCard[];
  readonly themes: readonly ThemeCard[];
  /** How many of the themes that fit are there. Empty when there are none. */
  readonly themeCount: string;
  readonly activeName: string;
  readonly activeIsPreset: boolean;
  /** What the theme's menus offer. Always the same. */
  readonly choices: { readonly [Field in ChoiceField]: readonly Choice[] };
  /** The theme that is being customized. */
  readonly editor: ThemeEditor | null;
  readonly mode: AppearanceMode;
  readonly modes: readonly Choice<AppearanceMode>[];
  readonly modeNote: string;
  /** When a schedule begins them, as a time field has it: "07:00". */
  readonly lightFrom: string;
  readonly darkFrom: string;
  readonly textSize: number;
  readonly boldText: boolean;
  readonly increaseContrast: boolean;
  readonly underlineLinks: boolean;
  readonly reduceMotion: boolean;
}

/** A theme in the gallery, with what its small picture is drawn from. */
export interface ThemeCard extends Pick<Theme, "id" | "name" | "light" | "dark"> {
  readonly look: Pick<Theme, "roundness" | "header" | "selection" | "buttons">;
  readonly summary: string;
  readonly isPreset: boolean;
  /** The windows show it: the theme that is being customized, or else the one in use. */
  readonly isInUse: boolean;
  readonly isEdited: boolean;
}

export interface ThemeEditor {
  readonly id: string;
  /** Goes back with a picture that was chosen for this draft. */
  readonly session: number;
  /** With which the person begins to look for one colour that makes both looks. */
  readonly seed: string;
  readonly isUnsaved: boolean;
  /** False: it would be one theme too many. */
  readonly canSave: boolean;
  readonly saveNote: string;
  readonly name: string;
  readonly description: string;
  readonly card: ThemeCard;
  readonly looks: { readonly [Name in Scheme]: EditedLook };
  /** The picture stays behind: it is large, and the page wears it already. */
  readonly options: Omit<ThemeOptions, "picture">;
  readonly titles: { readonly [Field in NumberField]: string };
  /** Panes can be seen through only over a wallpaper or a moving background. */
  readonly hasWallpaper: boolean;
  readonly hasPicture: boolean;
  readonly customCSSLength: string;
}

/** The theme by day, or by night. */
export interface EditedLook {
  readonly colors: readonly ColorRow[];
  readonly moreColors: readonly ExtraColorRow[];
  /** What is hard to read, worst first. */
  readonly issues: readonly string[];
}

export interface ColorRow {
  readonly key: ColorKey | ExtraColorKey;
  readonly label: string;
  readonly hint: string;
  readonly value: string;
  /** How well it reads: "4.8:1". Null for a colour that isn't measured. */
  readonly ratio: string | null;
  readonly isReadable: boolean;
  /** Says what was measured. */
  readonly measures: string;
  /** The hint and how well it reads, for whoever doesn't see the figure. */
  readonly description: string;
}

export interface ExtraColorRow extends ColorRow {
  readonly key: ExtraColorKey;
  /** The theme leaves it out, and it follows the main colours as the note says. */
  readonly isAutomatic: boolean;
  readonly automaticNote: string;
  /** The value without its alpha. */
  readonly swatch: string;
}

export type AccessibilitySwitch = "boldText" | "increaseContrast" | "reduceMotion" | "underlineLinks";
type EditedFields = Pick<Theme, "name" | "description"> & ThemeOptions;

export interface AppearanceIntents {
  /** Asks first when that would lose changes. */
  useTheme(id: string): void;
  /** Begins a theme that looks like the one in use at first. */
  newTheme(): void;
  /** Null: the theme in use. */
  customize(id: string | null): void;
  duplicate(id: string): void;
  /** Asks first. */
  deleteTheme(id: string): void;
  copyShareCode(id: string): void;
  exportTheme(id: string): void;
  /** A share code, whatever stands around it, or the text of a theme file. */
  importTheme(text: string): void;
  importThemeFile(): void;
  dismissNotice(): void;
  /** Changes the draft. An empty picture takes the picture away. */
  edit<Field extends keyof EditedFields>(field: Field, value: EditedFields[Field]): void;
  setColor(scheme: Scheme, key: ColorKey | ExtraColorKey, text: string): void;
  /** Makes an extra colour automatic. */
  clearColor(scheme: Scheme, key: ExtraColorKey): void;
  /** Makes both looks from one colour. `tint` says how much of it the backgrounds take on, from 0 to 1. */
  generate(accent: string, tint: number): void;
  /** The same from a small copy of a picture: red, green, blue and alpha of each pixel. */
  generateFromPicture(pixels: readonly number[], tint: number, session: number): void;
  /** Puts a picture behind the windows, as a data address. */
  pictureFor(session: number, picture: string): void;
  pictureProblem(kind: "tooLarge" | "unreadable"): void;
  saveDraft(): void;
  discardDraft(): void;
  setAppearance(mode: AppearanceMode): void;
  /** `time` as in "07:00". */
  setSchedule(start: "lightFrom" | "darkFrom", time: string): void;
  /** A number for the text size, and on or off for a switch. */
  setAccess(field: "textSize" | AccessibilitySwitch, value: number | boolean): void;
  resetAccess(): void;
}
