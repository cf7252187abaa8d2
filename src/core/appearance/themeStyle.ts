/*
 * Turns a theme, the user's appearance settings and the platform into what a page needs to show
 * them: custom properties, attributes and the theme's own CSS. Colours are computed four times,
 * for light and dark with and without increased contrast, while fonts, sizes and the picture are
 * computed once and shared. All values are plain texts derived from the arguments, and no state is
 * kept between calls. The theme has to be normalized beforehand, since its options are used
 * directly as keys of the tables below and its texts go into CSS.
 */
import type { AppearanceSettings } from "./appearanceSettings";
import { mix, mixRgb, pushContrast, readableOn, rgbChannels } from "./colors";
import {
  automaticColor,
  controlLine,
  extraColor,
  gradientEnds,
  paletteFor,
  tertiaryText,
  withVisibleText,
} from "./palettes";
import {
  EXTRA_COLOR_KEYS,
  type ExtraColorKey,
  hasWallpaper,
  type Scheme,
  type Theme,
  type ThemePalette,
} from "./theme";
import { isMovingPicture } from "./themePicture";
import { tidy } from "./themeReader";

/** CSS custom properties by name. */
export type StyleProperties = Readonly<Record<string, string>>;

/** Styles that a page sets on its root element to show a theme. */
export interface ThemeStyle {
  /** The theme's own CSS, without anything that could load external content. */
  readonly css: string;
  /** Properties that don't depend on light, dark or contrast. */
  readonly shared: StyleProperties;
  /**
   * All four are filled in, so a change of scheme or contrast needs no new style. With the user's
   * own contrast setting on, `light` equals `lightIncreased`, and `dark` equals `darkIncreased`.
   */
  readonly looks: Readonly<Record<Look, StyleProperties>>;
  /**
   * Attributes of the root element. Always contains all of them, because a page doesn't remove those of the previous
   * theme.
   */
  readonly attributes: Readonly<Record<`data-${string}`, string>>;
}

/** Light or dark, and whether the system asks for increased contrast. */
export type Look = "light" | "dark" | "lightIncreased" | "darkIncreased";

/** Theme data that is sent to each window with its state. */
export interface WornTheme {
  /** Missing if the page already has this style. */
  readonly theme?: ThemeStyle;
  readonly themeID: string;
}

/** Type of device that shows a theme. The fonts depend on it. */
export type Platform = "desktop" | "phone";

/**
 * Font lists for running text (`--font`) and for display text (`--display`).
 */
interface Typefaces {
  readonly text: string;
  readonly display: string;
}

const DESKTOP_TEXT = '"Segoe UI Variable Text", "Segoe UI", system-ui, sans-serif';
const DESKTOP_DISPLAY = '"Segoe UI Variable Display", "Segoe UI", system-ui, sans-serif';
const PHONE_ROUNDED = 'ui-rounded, "SF Pro Rounded", -apple-system, Roboto, system-ui, sans-serif';
const PHONE_SERIF = 'ui-serif, "New York", Georgia, "Noto Serif", serif';

/**
 * The type demands an entry for each combination of platform and font option, so a lookup can't
 * miss. Each list ends in a generic family for devices without the named fonts. On desktops,
 * "rounded" only puts `ui-rounded` in front, so a browser that doesn't know it shows the same
 * fonts as "system".
 */
const FONTS: Readonly<Record<Platform, Readonly<Record<Theme["font"], Typefaces>>>> = {
  desktop: {
    system: { text: DESKTOP_TEXT, display: DESKTOP_DISPLAY },
    rounded: { text: `ui-rounded, ${DESKTOP_TEXT}`, display: `ui-rounded, ${DESKTOP_DISPLAY}` },
    serif: {
      text: '"Sitka Text", Georgia, Cambria, "Times New Roman", serif',
      display: '"Sitka Display", Georgia, Cambria, "Times New Roman", serif',
    },
    mono: {
      text: '"Cascadia Mono", "Cascadia Code", Consolas, "Courier New", monospace',
      display: '"Cascadia Mono", "Cascadia Code", Consolas, monospace',
    },
  },
  phone: {
    system: {
      text: '-apple-system, BlinkMacSystemFont, "SF Pro Text", Roboto, "Segoe UI", system-ui, sans-serif',
      display: '-apple-system, BlinkMacSystemFont, "SF Pro Display", Roboto, system-ui, sans-serif',
    },
    rounded: { text: PHONE_ROUNDED, display: PHONE_ROUNDED },
    serif: { text: PHONE_SERIF, display: PHONE_SERIF },
    mono: {
      text: 'ui-monospace, "SF Mono", Menlo, "Roboto Mono", "Droid Sans Mono", monospace',
      display: 'ui-monospace, "SF Mono", Menlo, "Roboto Mono", monospace',
    },
  },
};

/**
 * The keys of these tables are the values of theme options, and sharedProperties looks them up
 * without a fallback. An option that gains a value needs an entry here too.
 */
const TRACKING = { tight: "-0.01em", normal: "0em", wide: "0.03em" };
const HEADING_WEIGHT = { regular: "400", semibold: "600", bold: "700", heavy: "800" };
const LINE_HEIGHT = { compact: "1.25", normal: "1.4", relaxed: "1.6" };
const ICON_STROKE = { light: "1.5", regular: "2", bold: "2.6" };
/** Factors for the duration of animations, so "slow" is above 1. */
const SPEED = { slow: "1.6", normal: "1", fast: "0.6" };

/**
 * Names without the leading dashes, because extraProperties builds two properties from each, such
 * as `--hover` and `--set-hover`. `border` is the one whose name differs by more than its
 * spelling: it becomes `--border-color`.
 */
const EXTRA_PROPERTIES: Readonly<Record<ExtraColorKey, string>> = {
  hover: "hover",
  selection: "selection",
  input: "input",
  heading: "heading",
  link: "link",
  accentHover: "accent-hover",
  accentSoft: "accent-soft",
  border: "border-color",
  highlight: "highlight",
  highlightBar: "highlight-bar",
  code: "code",
  scrim: "scrim",
};

/**
 * Creates the styles with which a page shows the theme. `theme` must come from `normalizeTheme`, because it isn't
 * checked here.
 */
export function themeStyle(theme: Theme, settings: AppearanceSettings, platform: Platform): ThemeStyle {
  // The user's setting can only add contrast. If it is off, the looks for increased contrast are
  // still computed as such, for systems that ask for them.
  const look = (scheme: Scheme, increased: boolean) =>
    lookProperties(theme, scheme, increased || settings.increaseContrast);
  return {
    css: theme.customCSS,
    shared: sharedProperties(theme, settings, platform),
    looks: {
      light: look("light", false),
      dark: look("dark", false),
      lightIncreased: look("light", true),
      darkIncreased: look("dark", true),
    },
    attributes: styleAttributes(theme, settings),
  };
}

/**
 * Computes the properties of one look. Fixed colours of the palette are passed on, and the others
 * are derived from them, so they follow any theme without being stored in it.
 */
function lookProperties(theme: Theme, scheme: Scheme, increased: boolean): StyleProperties {
  // The rest of the method reads this palette instead of `theme.light` or `theme.dark`. Using
  // those directly would miss the adjustments for contrast and visible text.
  const palette = withVisibleText(paletteFor(theme, scheme, increased));
  const { background, list, surface, text, secondaryText, accent, button, warning, success } = palette;
  const ends = gradientEnds(palette, theme.gradientShift, scheme);
  // Judged by the surface and not by `scheme`, because a theme may have dark colours in its light
  // scheme. If black is the readable text colour, the surface is bright.
  const isBright = readableOn(surface) === "#000000";
  // Bare channels without `rgba()`, so that this code and the style sheets can combine them with
  // an opacity.
  const ink = isBright ? "0, 0, 0" : "255, 255, 255";
  // Themes have no caution colour, so it is mixed from two that they have. The mixture can be too
  // faint for text, which is why it is pushed to a contrast of 4.5 against the three grounds
  // further down.
  const caution = mix(warning, success, 0.4);
  // stroke returns text for CSS, hence the conversion. The base of 0.2 becomes 0.11 with subtle
  // borders, 0.48 with strong ones and 0.45 with increased contrast. `--button-line` uses the same
  // base, but switches to this line when contrast is increased.
  const line = controlLine(palette, Number(stroke(0.2, theme, increased)), increased);
  // `--elevated` differs from the surface only on dark surfaces, where a little white is mixed in.
  // `--own-scrim` holds the automatic scrim even if the theme sets one, since `--scrim` then has
  // the theme's colour.
  return {
    "--background": background,
    "--sidebar": list,
    "--surface": surface,
    "--elevated": isBright ? surface : mixRgb(surface, "#ffffff", 0.06),
    "--text": text,
    "--secondary": secondaryText,
    "--tertiary": tertiaryText(palette),
    "--tab-text": mix(secondaryText, text, 0.4),
    "--accent": accent,
    "--accent-rgb": rgbChannels(accent),
    "--accent-end": ends.accent,
    "--button-fill": button,
    "--button-end": ends.button,
    "--button-text": palette.buttonText,
    "--warning": warning,
    "--danger": palette.danger,
    "--danger-text": readableOn(palette.danger),
    "--success": success,
    "--caution": pushContrast(caution, [background, list, surface], 4.5, isBright),
    "--ground-rgb": rgbChannels(background),
    "--primary-rgb": ink,
    "--shadow-rgb": theme.shadowColor === "accent" ? rgbChannels(accent) : "0, 0, 0",
    "--hairline": `rgba(${ink}, ${stroke(0.09, theme, increased)})`,
    "--control-line": line,
    "--button-line": increased ? line : `rgba(${ink}, ${stroke(0.2, theme, increased)})`,
    "--stroke-strength": stroke(0.13, theme, increased),
    "--card-stroke": stroke(0.1, theme, increased),
    "--own-scrim": automaticColor(palette, "scrim", scheme),
    ...extraProperties(palette, scheme),
  };
}

/**
 * CSS properties for a theme's extra colours, such as `--hover`. `--set-hover` exists only if the theme sets that
 * colour.
 */
function extraProperties(palette: ThemePalette, scheme: Scheme): StyleProperties {
  const properties: Record<string, string> = {};
  for (const key of EXTRA_COLOR_KEYS) {
    const color = extraColor(palette, key, scheme);
    properties[`--${EXTRA_PROPERTIES[key]}`] = color;
    // An automatic colour has no key in the palette, so style sheets can use the existence of this
    // property to tell a choice from a default. Writing an empty value instead would still count
    // as set.
    if (palette[key]) properties[`--set-${EXTRA_PROPERTIES[key]}`] = color;
  }
  return properties;
}

/** Opacity of lines, according to the theme's border option. */
function stroke(base: number, { borders }: Theme, increased: boolean): string {
  // Replaces both the base and the theme's border option, so a theme with subtle borders can't
  // weaken the lines here.
  if (increased) return "0.45";
  // The limit of 0.6 takes effect from a base of 0.25. The largest base in use is 0.2, which gives
  // 0.48. Rounding afterwards keeps results such as 0.0715 short: they become 0.072.
  const strengths = { subtle: base * 0.55, regular: base, strong: Math.min(0.6, base * 2.4) };
  return String(tidy(strengths[borders]));
}

/**
 * Properties that are the same in all looks. The picture belongs here because its data URL can be
 * as long as MAX_PICTURE, and would otherwise be repeated in four looks. Without a picture, the
 * spread of an empty text adds no property. The URL needs no escaping within the quotes, because
 * normalizePicture allows only a fixed prefix and Base64 characters.
 */
function sharedProperties(theme: Theme, settings: AppearanceSettings, platform: Platform): StyleProperties {
  const { text, display } = FONTS[platform][theme.font];
  return {
    "--font": text,
    "--display": display,
    "--tracking": TRACKING[theme.tracking],
    "--heading-weight": HEADING_WEIGHT[theme.headingWeight],
    "--line-height": LINE_HEIGHT[theme.lineSpacing],
    "--icon-stroke": ICON_STROKE[theme.iconWeight],
    "--motion-scale": SPEED[theme.backdropSpeed],
    "--text-scale": String(settings.textSize),
    "--roundness": String(theme.roundness),
    "--gradient-angle": `${theme.gradientAngle}deg`,
    "--panel-opacity": hasWallpaper(theme) ? String(theme.panelOpacity) : "1",
    "--wallpaper-strength": String(theme.wallpaperStrength),
    ...(theme.picture && { "--wallpaper-picture": `url("${theme.picture}")` }),
  };
}

/**
 * Choices are passed on by name and switches as "1" or "0". Bold text, underlined links and
 * reduced motion come from the user's settings, the others from the theme.
 */
function styleAttributes(theme: Theme, settings: AppearanceSettings): ThemeStyle["attributes"] {
  // A switch that is off is written as "0" and not left out, or the page would keep the "1" of the
  // theme before.
  const flag = (on: boolean) => (on ? "1" : "0");
  return {
    "data-bold": flag(settings.boldText),
    "data-underline-links": flag(settings.underlineLinks),
    "data-motion": settings.reduceMotion ? "reduced" : "full",
    "data-caps": flag(theme.caps),
    "data-density": theme.density,
    "data-buttons": theme.buttons,
    "data-checks": theme.checks,
    "data-selection": theme.selection,
    "data-header": theme.header,
    "data-shadows": theme.shadows,
    "data-glow": flag(theme.glow),
    "data-line-spacing": theme.lineSpacing,
    "data-shift": flag(theme.gradientShift !== 0),
    "data-titles": theme.titles,
    "data-text-glow": flag(theme.textGlow),
    "data-names": theme.names,
    "data-fields": theme.fields,
    "data-border-style": theme.borderStyle,
    "data-dividers": flag(theme.dividers),
    "data-lift": flag(theme.lift),
    "data-glass": flag(theme.glass),
    "data-wallpaper": theme.wallpaper,
    "data-wallpaper-gradient": theme.wallpaperGradient,
    "data-wallpaper-motion": theme.wallpaperMotion,
    "data-pattern": theme.pattern,
    "data-picture-fit": theme.pictureFit,
    "data-picture-moves": flag(isMovingPicture(theme.picture)),
    "data-backdrop": theme.backdrop,
    "data-grain": flag(theme.grain),
    "data-vignette": flag(theme.vignette),
    "data-spotlight": flag(theme.spotlight),
    "data-living": theme.living,
  };
}
