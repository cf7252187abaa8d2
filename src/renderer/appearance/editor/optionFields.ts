import type { ThemeEditor } from "../../../core/appearance/appearanceView";
import {
  type ChoiceField,
  FLAG_FIELDS,
  type FlagField,
  NUMBER_FIELDS,
  type NumberField,
} from "../../../core/appearance/theme";
import type { SymbolName } from "../../../core/bridge/symbols";
import { isOneOf } from "../../../core/values/equal";

export type OptionField = ChoiceField | FlagField | NumberField;

/** Section of theme options in the editor. `fields` has the label of each option. */
export interface FieldGroup {
  readonly label: string;
  readonly symbol: SymbolName;
  readonly fields: { readonly [Field in OptionField]?: string };
}

export const TYPE: FieldGroup = {
  label: "Type",
  symbol: "textformat",
  fields: {
    font: "Typeface",
    tracking: "Letter spacing",
    headingWeight: "Headings",
    lineSpacing: "Line spacing",
    caps: "Section headings in capitals",
  },
};

export const ACCENTS: FieldGroup = {
  label: "Accents",
  symbol: "wand.and.stars",
  fields: {
    gradientAngle: "Gradient angle",
    gradientShift: "Gradient turn",
    titles: "Titles",
    textGlow: "Titles glow in the accent",
    glow: "Accent glow on main buttons and the selected row",
  },
};

export const CONTROLS: FieldGroup = {
  label: "Controls and borders",
  symbol: "slider.horizontal.3",
  fields: {
    roundness: "Corners",
    density: "Spacing in lists",
    buttons: "Main buttons",
    checks: "Checkboxes",
    selection: "Selected row",
    header: "Top bar",
    fields: "Fields",
    borders: "Borders",
    borderStyle: "Border lines",
    shadows: "Shadows",
    shadowColor: "Shadow color",
    dividers: "Lines between the list, details, and quote",
    lift: "Cards and rows lift under the pointer",
  },
};

export const EFFECTS: FieldGroup = {
  label: "Effects",
  symbol: "sparkles",
  fields: {
    panelOpacity: "Panes",
    living: "Living accent",
    iconWeight: "Icons",
    backdrop: "Moving background",
    backdropSpeed: "Speed",
    glass: "Frosted-glass panes",
    grain: "Film grain",
    vignette: "Vignette",
    spotlight: "Spotlight that follows the pointer",
  },
};

export const WALLPAPER: FieldGroup = {
  label: "Wallpaper",
  symbol: "photo",
  fields: {
    wallpaper: "Wallpaper",
    wallpaperStrength: "Strength",
    wallpaperGradient: "Shape",
    wallpaperMotion: "Motion",
    pattern: "Pattern",
    pictureFit: "Picture",
  },
};

export const PEOPLE: FieldGroup = {
  label: "People",
  symbol: "person.2",
  fields: {
    avatars: "Pictures",
    avatarRing: "Ring",
    names: "Names",
  },
};

export const MESSAGES: FieldGroup = {
  label: "Messages",
  symbol: "text.bubble",
  fields: {
    messages: "Messages",
    pulse: "Unread markers pulse",
  },
};

export function isFlag(field: OptionField): field is FlagField {
  return isOneOf(FLAG_FIELDS, field);
}

export function isNumber(field: OptionField): field is NumberField {
  return field in NUMBER_FIELDS;
}

/** Leaves out options that have no effect now, such as the speed if there is no moving background. */
export function offeredFields(
  { fields }: FieldGroup,
  editor: ThemeEditor,
): readonly (readonly [OptionField, string])[] {
  return (Object.entries(fields) as [OptionField, string][]).filter(([field]) => isOffered(field, editor));
}

function isOffered(field: OptionField, { options, hasPicture }: ThemeEditor): boolean {
  switch (field) {
    case "backdropSpeed":
      return options.backdrop !== "none";
    case "wallpaperStrength":
      return options.wallpaper !== "none";
    case "wallpaperGradient":
    case "wallpaperMotion":
      return options.wallpaper === "gradient";
    case "pattern":
      return options.wallpaper === "pattern";
    case "pictureFit":
      return options.wallpaper === "picture" || hasPicture;
    default:
      return true;
  }
}

/** True for options that are disabled because the theme has no wallpaper or moving background, such as translucent panes. */
export function isLocked(field: OptionField, { hasWallpaper }: ThemeEditor): boolean {
  return (field === "glass" || field === "panelOpacity") && !hasWallpaper;
}
