/*
 * Checks the CSS properties computed for themes and settings: line strengths, increased contrast,
 * marks for colours that a theme sets itself, pane opacity and readable derived colours. Each test
 * goes through the complete themeStyle function and looks at a few properties of its result.
 */
import { expect, test } from "vitest";
import { type AppearanceSettings, defaultAppearance } from "./appearanceSettings";
import { worstContrast } from "./colors";
import { PRESETS } from "./presets";
import { DEFAULT_DARK, DEFAULT_LIGHT, defaultTheme, type Theme } from "./theme";
import { type StyleProperties, type ThemeStyle, themeStyle } from "./themeStyle";

/**
 * Fills in defaults, so a test names only what it is about. The merge is shallow: a palette passed
 * as `light` or `dark` must be complete.
 */
function style(theme: Partial<Theme> = {}, settings: Partial<AppearanceSettings> = {}): ThemeStyle {
  return themeStyle({ ...defaultTheme(), ...theme }, { ...defaultAppearance(), ...settings }, "desktop");
}

test.each<[borders: Theme["borders"], strengths: readonly string[]]>([
  ["regular", ["0.13", "0.1"]],
  ["strong", ["0.312", "0.24"]],
  ["subtle", ["0.072", "0.055"]],
])(
  "%s lines are as strong as the theme says, but never faint where more contrast is asked for",
  (borders, expected) => {
    // Regular lines use the bases 0.13 and 0.1. Strong ones multiply them by 2.4, and subtle ones
    // by 0.55, where 0.0715 is rounded to 0.072.
    const { light, darkIncreased } = style({ borders }).looks;
    const strengths = (look: StyleProperties) => ["--stroke-strength", "--card-stroke"].map(name => look[name]);
    expect(strengths(light)).toEqual(expected);
    expect(strengths(darkIncreased)).toEqual(["0.45", "0.45"]);
  },
);

test("Increase contrast shows the stronger colours whatever the system wishes", () => {
  const { light, dark, lightIncreased, darkIncreased } = style({}, { increaseContrast: true }).looks;
  expect([light, dark]).toEqual([lightIncreased, darkIncreased]);
  // Compares with a style made without the setting, so the setting and the system's wish must lead
  // to the same colours.
  expect(light).toEqual(style().looks.lightIncreased);
  expect(light).not.toEqual(style().looks.light);
});

test("rules can tell a colour that the theme sets from an automatic one", () => {
  const { light, dark } = style({ dark: { ...DEFAULT_DARK, border: "#12345680" } }).looks;
  expect(dark).toMatchObject({ "--border-color": "#12345680", "--set-border-color": "#12345680" });
  expect(light).toMatchObject({ "--border-color": "#1d202133" });
  expect(light).not.toHaveProperty("--set-border-color");
});

// The opacity of 0.6 is set in each row, but the first theme has nothing behind its panes that
// could show through. A backdrop counts as much as a wallpaper.
test.each<[theme: Partial<Theme>, opacity: string]>([
  [{}, "1"],
  [{ wallpaper: "pattern" }, "0.6"],
  [{ backdrop: "rain" }, "0.6"],
])("with %o panes have an opacity of %s", (theme, opacity) =>
  expect(style({ panelOpacity: 0.6, ...theme }).shared["--panel-opacity"]).toBe(opacity),
);

test("the colours that no theme has of its own are readable in all of them", () => {
  // Dark colours in the light scheme: brightness has to be judged by the colours, not by the name
  // of the scheme.
  const nightByDay = { light: DEFAULT_DARK };
  const faintByDay = { light: { ...DEFAULT_LIGHT, warning: "#ffcc00", success: "#66ff66" } };
  // Takes the first two looks, light and dark, and so relies on the order in which themeStyle
  // lists them. The increased ones aren't checked here.
  const looks = [...PRESETS, nightByDay, faintByDay].flatMap(theme => Object.values(style(theme).looks).slice(0, 2));
  const unreadable = looks.filter(look => {
    const grounds = ["--background", "--sidebar", "--surface"].map(name => look[name] ?? "");
    return ["--caution", "--tab-text"].some(name => worstContrast(look[name] ?? "", grounds) < 4.5);
  });
  expect(unreadable).toEqual([]);
});
