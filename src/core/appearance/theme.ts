/** Format version of saved themes and settings. */
export const THEME_VERSION = 1;

export const PRESET_PREFIX = "preset:";
export const CUSTOM_PREFIX = "custom:";
export const DEFAULT_THEME_ID = "preset:quorvel";
/** Matches theme IDs, such as "preset:navy". */
export const ID = /^(preset|custom):[a-z0-9-]{1,40}$/;

/** Maximum number of a user's own themes. Built-in themes don't count. */
export const MAX_THEMES = 40;
/** Maximum lengths of a theme's name and description, in Unicode code points. */
export const MAX_NAME = 40;
export const MAX_DESCRIPTION = 120;

export const COLOR_KEYS = [
  "background",
  "list",
  "surface",
  "text",
  "secondaryText",
  "accent",
  "button",
  "buttonText",
  "warning",
  "danger",
  "success",
] as const;

export const EXTRA_COLOR_KEYS = [
  "hover",
  "selection",
  "input",
  "heading",
  "link",
  "accentHover",
  "accentSoft",
  "border",
  "highlight",
  "highlightBar",
  "code",
  "scrim",
] as const;

export type ColorKey = (typeof COLOR_KEYS)[number];
export type ExtraColorKey = (typeof EXTRA_COLOR_KEYS)[number];

export type Scheme = "light" | "dark";

/**
 * Colours as "#rrggbb". Extra colours may be translucent, as "#rrggbbaa". Missing extra colours are derived from the
 * main colours.
 */
export type ThemePalette = { readonly [Key in ColorKey]: string } & { readonly [Key in ExtraColorKey]?: string };

interface ColorInfo {
  readonly label: string;
  readonly hint: string;
  /** Describes the default of an extra colour, such as "Accent at 14%". */
  readonly automatic?: string;
}

export const COLOR_INFO: { readonly [Key in ColorKey | ExtraColorKey]: ColorInfo } = {
  background: { label: "Window", hint: "The top bar, mode tabs, and footer" },
  list: { label: "Lists", hint: "Search results and help topics" },
  surface: { label: "Panes", hint: "Details, the quote, and cards" },
  text: { label: "Text", hint: "Names, amounts, and everything you read" },
  secondaryText: { label: "Secondary text", hint: "Captions, hints, and labels" },
  accent: { label: "Accent", hint: "Icons, links, headings, and the selected row" },
  button: { label: "Buttons", hint: "Main buttons and ticked boxes" },
  buttonText: { label: "Text on buttons", hint: "Labels on main buttons" },
  warning: { label: "Warnings", hint: "Notices and things to check" },
  danger: { label: "Problems", hint: "Out of stock, errors, and Remove" },
  success: { label: "Success", hint: "Sent, created, and in stock" },
  hover: { label: "Hover", hint: "Rows and buttons under the pointer", automatic: "Text at 6%" },
  selection: { label: "Selected", hint: "The selected row", automatic: "Accent at 18%" },
  input: { label: "Inputs", hint: "Text fields and dropdowns", automatic: "The list color" },
  heading: {
    label: "Headings and names",
    hint: "Titles, headings, and people's names",
    automatic: "The text color",
  },
  link: { label: "Links", hint: "Links and text buttons", automatic: "The accent" },
  accentHover: {
    label: "Accent under the pointer",
    hint: "Main buttons under the pointer",
    automatic: "Buttons, 12% lighter by night and darker by day",
  },
  accentSoft: { label: "Accent tint", hint: "Badges and tinted backgrounds", automatic: "Accent at 14%" },
  border: { label: "Borders", hint: "Lines around cards, fields, and panes", automatic: "Text at 20%" },
  highlight: { label: "Highlight", hint: "Search matches and mentions", automatic: "Warnings at 18%" },
  highlightBar: { label: "Highlight bar", hint: "The bar beside a highlight", automatic: "The warning color" },
  code: {
    label: "Code background",
    hint: "Behind blocks of code, such as the MCP settings",
    automatic: "Text at 7%",
  },
  scrim: {
    label: "Dialog backdrop",
    hint: "Behind dialogs and sheets",
    automatic: "Black at 45% by day, 60% by night",
  },
};

/** Theme options that are chosen from a list, with the titles of their values in display order. */
export const CHOICE_TITLES = {
  font: { system: "System", rounded: "Rounded", serif: "Serif", mono: "Monospaced" },
  density: { compact: "Compact", regular: "Regular", spacious: "Spacious" },
  buttons: { gradient: "Gradient", flat: "Flat", outline: "Outline" },
  checks: { box: "Box", circle: "Circle", switch: "Switch" },
  selection: { bar: "Bar and tint", fill: "Filled", outline: "Outlined" },
  header: { plain: "Plain", tint: "Tinted", gradient: "Gradient" },
  borders: { subtle: "Subtle", regular: "Regular", strong: "Strong" },
  shadows: { none: "None", soft: "Soft", strong: "Strong" },
  base: { system: "Light and dark", light: "Always light", dark: "Always dark" },
  tracking: { tight: "Tight", normal: "Normal", wide: "Wide" },
  headingWeight: { regular: "Regular", semibold: "Semibold", bold: "Bold", heavy: "Heavy" },
  lineSpacing: { compact: "Compact", normal: "Normal", relaxed: "Relaxed" },
  titles: { plain: "Plain", accent: "Accent", gradient: "Gradient" },
  fields: { filled: "Filled", outlined: "Outlined", underline: "Underlined" },
  borderStyle: { solid: "Solid", dashed: "Dashed" },
  shadowColor: { black: "Black", accent: "Accent" },
  living: { none: "Still", breathe: "Breathing glow", hue: "Cycling hues" },
  iconWeight: { light: "Light", regular: "Regular", bold: "Bold" },
  backdrop: {
    none: "None",
    aurora: "Aurora",
    mesh: "Mesh",
    stars: "Stars",
    snow: "Snow",
    waves: "Waves",
    rain: "Rain",
    fireflies: "Fireflies",
    nebula: "Nebula",
  },
  backdropSpeed: { slow: "Slow", normal: "Normal", fast: "Fast" },
  wallpaper: { none: "None", gradient: "Gradient", pattern: "Pattern", picture: "Picture" },
  wallpaperGradient: { linear: "Linear", radial: "Radial", conic: "Conic" },
  wallpaperMotion: { none: "Still", drift: "Drifting", breathe: "Breathing", turn: "Turning" },
  pattern: { dots: "Dots", grid: "Grid", diagonal: "Diagonal lines", crosses: "Crosses" },
  pictureFit: { cover: "Fill the window", tile: "Tile" },
  messages: { cozy: "Cozy", compact: "Compact", bubbles: "Bubbles" },
  avatars: { circle: "Circle", squircle: "Squircle", square: "Square" },
  avatarRing: { none: "None", accent: "Accent", gradient: "Gradient" },
  names: { plain: "Plain", accent: "Accent", gradient: "Gradient" },
} as const;

type ChoiceTitles = typeof CHOICE_TITLES;
export type ChoiceField = keyof ChoiceTitles;
export type ThemeChoices = { readonly [Field in ChoiceField]: keyof ChoiceTitles[Field] };

export const FLAG_FIELDS = [
  "caps",
  "glow",
  "textGlow",
  "dividers",
  "lift",
  "glass",
  "grain",
  "vignette",
  "spotlight",
  "pulse",
] as const;

export type FlagField = (typeof FLAG_FIELDS)[number];

/** Minimum, maximum and step of each numeric option. For `gradientAngle`, 360 equals 0. */
export const NUMBER_FIELDS = {
  roundness: [0, 2, 0.25],
  gradientAngle: [0, 360, 15],
  gradientShift: [-90, 90, 15],
  panelOpacity: [0.5, 1, 0.05],
  wallpaperStrength: [0.05, 1, 0.05],
} as const;

export type NumberField = keyof typeof NUMBER_FIELDS;

export interface ThemeOptions
  extends ThemeChoices,
    Readonly<Record<FlagField, boolean>>,
    Readonly<Record<NumberField, number>> {
  /** Wallpaper picture as a data URL. Empty if there is none. */
  readonly picture: string;
  /** The user's own CSS, without anything that could load external content. Empty if there is none. */
  readonly customCSS: string;
}

/** Design of the whole app, for light and for dark. The company's other apps read and write the same format. */
export interface Theme extends ThemeOptions {
  readonly v: typeof THEME_VERSION;
  readonly id: string;
  readonly name: string;
  readonly description: string;
  readonly light: ThemePalette;
  readonly dark: ThemePalette;
}

export const DEFAULT_OPTIONS: ThemeOptions = {
  font: "system",
  caps: true,
  roundness: 1,
  density: "regular",
  buttons: "gradient",
  checks: "box",
  selection: "bar",
  header: "plain",
  borders: "regular",
  shadows: "soft",
  glow: false,
  base: "system",
  tracking: "normal",
  headingWeight: "semibold",
  lineSpacing: "normal",
  gradientAngle: 180,
  gradientShift: 0,
  titles: "plain",
  textGlow: false,
  fields: "filled",
  borderStyle: "solid",
  dividers: true,
  shadowColor: "black",
  lift: false,
  glass: false,
  panelOpacity: 1,
  grain: false,
  vignette: false,
  spotlight: false,
  living: "none",
  iconWeight: "regular",
  backdrop: "none",
  backdropSpeed: "normal",
  wallpaper: "none",
  wallpaperGradient: "linear",
  wallpaperMotion: "none",
  pattern: "dots",
  wallpaperStrength: 0.35,
  picture: "",
  pictureFit: "cover",
  messages: "cozy",
  avatars: "circle",
  avatarRing: "none",
  names: "plain",
  pulse: false,
  customCSS: "",
};

/** Creates a palette from a text that lists the main colours, separated by spaces and in the order of `COLOR_KEYS`. */
export function palette(values: string): ThemePalette {
  const colors = values.split(" ");
  return Object.fromEntries(COLOR_KEYS.map((key, place) => [key, colors[place]])) as ThemePalette;
}

export const DEFAULT_LIGHT = palette(
  "#f6f7f8 #f0f2f3 #ffffff #1d2021 #5d6467 #155b60 #1e6167 #ffffff #9e4e00 #b02014 #1a7a3a",
);
export const DEFAULT_DARK = palette(
  "#24282b #1e2225 #2a2e32 #e9ebec #a4aaad #78ded6 #1e6167 #ffffff #ffb252 #ff8578 #6ed68c",
);

export function preset(
  slug: string,
  name: string,
  description: string,
  light: ThemePalette,
  dark: ThemePalette,
  options: Partial<ThemeOptions> = {},
): Theme {
  const id = `${PRESET_PREFIX}${slug}`;
  return { v: THEME_VERSION, id, name, description, light, dark, ...DEFAULT_OPTIONS, ...options };
}

/** Returns a new object on each call. */
export function defaultTheme(): Theme {
  const description = "Tessan's own teal, on near-white by day and charcoal by night.";
  return preset("quorvel", "Quorvel", description, { ...DEFAULT_LIGHT }, { ...DEFAULT_DARK });
}

export function newThemeID(random: () => number = Math.random): string {
  const digits = Array.from({ length: 12 }, () => Math.floor(random() * 16).toString(16));
  return `${CUSTOM_PREFIX}${digits.join("")}`;
}

/** True if the theme has a wallpaper or an animated background. Only then can panes be translucent. */
export function hasWallpaper({ wallpaper, backdrop }: Theme): boolean {
  return wallpaper !== "none" || backdrop !== "none";
}

/** Format of saved themes. Shared themes are written without their ID. */
export function themeObject({ id, ...theme }: Theme, includeID = true): object {
  return includeID ? { ...theme, id } : theme;
}
