/*
 * Checks the texts that the theme settings show: slider readings, percentages, times of day and
 * theme cards. Slider options are laid over the default theme, and toMatchObject compares just the
 * titles that a row lists.
 */
import { expect, test } from "vitest";
import { defaultTheme } from "./theme";
import { minuteOf, percent, sliderTitles, themeCard, timeValue } from "./themeTexts";

test.each([
  [
    { roundness: 0, gradientShift: 15, gradientAngle: 180 },
    { roundness: "Square", gradientShift: "+15°", gradientAngle: "180°" },
  ],
  [
    { roundness: 0.75, gradientShift: -30 },
    { roundness: "Crisp", gradientShift: "−30°" },
  ],
  [
    { roundness: 1, gradientShift: 0, panelOpacity: 0.55 },
    { roundness: "Standard", gradientShift: "0°", panelOpacity: "55%" },
  ],
  [{ roundness: 1.75 }, { roundness: "Soft" }],
  [{ roundness: 2 }, { roundness: "Round" }],
])("%j reads %j", (options, titles) => expect(sliderTitles({ ...defaultTheme(), ...options })).toMatchObject(titles));

// In floating point, 1.15 * 100 is slightly less than 115, so cutting off the decimals instead of
// rounding would show 114%.
test("a share of 1.15 is 115%", () => expect(percent(1.15)).toBe("115%"));

test.each([
  ["7:05", 425, "07:05"],
  ["00:00", 0, "00:00"],
  ["23:59", 1439, "23:59"],
])("%s is a time of day", (time, minute, written) => {
  expect(minuteOf(time)).toBe(minute);
  expect(timeValue(minute)).toBe(written);
});

// The first, fourth, fifth and last texts fail the pattern. "24:00" and "7:60" fit it but fail the
// range checks.
test.each(["07:5", "24:00", "7:60", "", "7", "07:00 PM"])("%j is none", time => expect(minuteOf(time)).toBeNull());

test("while a theme is customized, its card alone is in use", () => {
  const theme = { ...defaultTheme(), id: "custom:a", description: "" };
  expect(themeCard(theme, "custom:a", null)).toMatchObject({ isInUse: true, isEdited: false, summary: "Your theme" });
  // The theme being customized takes precedence over the active one, so custom:a isn't in use here
  // although it is active.
  expect(themeCard(theme, "custom:a", "custom:b")).toMatchObject({ isInUse: false, isEdited: false });
  expect(themeCard(theme, "custom:b", "custom:a")).toMatchObject({ isInUse: true, isEdited: true });
});
