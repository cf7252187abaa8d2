/*
 * Covers how saved settings are repaired, how themes are looked up and named, and how the schedule
 * and mode decide between light and dark. The helpers `own` and `settings` build on the defaults,
 * so a test spells out only what it changes. The functions take the minute as an argument, so no
 * test depends on the clock.
 */
import { expect, test } from "vitest";
import {
  type AppearanceSettings,
  activeTheme,
  appearanceObject,
  defaultAppearance,
  forcedScheme,
  formatMinute,
  normalizeAppearance,
  scheduledScheme,
  uniqueName,
} from "./appearanceSettings";
import { defaultTheme, type Theme } from "./theme";

function own(id: string, name = id): Theme {
  return { ...defaultTheme(), id: `custom:${id}`, name };
}

function settings(changes: Partial<AppearanceSettings>): AppearanceSettings {
  return { ...defaultAppearance(), ...changes };
}

test("saved settings are read as they were", () => {
  // Apart from `v`, each value differs from its default, so a field that was lost on the way would
  // show up as the default.
  const chosen: AppearanceSettings = {
    v: 1,
    active: "custom:b",
    themes: [own("a"), own("b")],
    lightFrom: 1320,
    darkFrom: 360,
    textSize: 1.15,
    boldText: true,
    increaseContrast: true,
    reduceMotion: true,
    underlineLinks: true,
  };
  expect(normalizeAppearance(JSON.parse(JSON.stringify(appearanceObject(chosen))))).toEqual(chosen);
});

// The right column lists only what differs from the defaults. `lightFrom: 1140` alone equals the
// default `darkFrom`, and since the two may never be equal, both fall back. Sizes snap to steps
// counted from 0.85: 0.93 is 1.6 steps up, which rounds to 2 and gives 0.95.
test.each<[saved: unknown, read: Partial<AppearanceSettings>]>([
  [null, {}],
  [[], {}],
  [{ v: 2, boldText: 1, reduceMotion: "true", other: 1 }, {}],
  [{ active: "custom:gone" }, {}],
  [{ active: ["preset:quorvel"] }, {}],
  [{ lightFrom: 600, darkFrom: 600 }, {}],
  [{ lightFrom: 1140 }, {}],
  [{ lightFrom: "07:00", darkFrom: 1439.6 }, { darkFrom: 1439 }],
  [
    { lightFrom: -5, darkFrom: 420.5 },
    { lightFrom: 0, darkFrom: 421 },
  ],
  [{ textSize: 2 }, { textSize: 1.4 }],
  [{ textSize: 0.5 }, { textSize: 0.85 }],
  [{ textSize: 0.93 }, { textSize: 0.95 }],
  [{ textSize: 1.125 }, { textSize: 1.15 }],
  [{ textSize: "1.2" }, {}],
])("settings of %j", (saved, read) => expect(normalizeAppearance(saved)).toEqual(settings(read)));

test("forty own themes are kept, each ID once", () => {
  const many = Array.from({ length: 45 }, (_, place) => own(`${place}`));
  const damaged = [null, own("Capital"), { ...own("a"), id: "preset:a" }, { name: "No ID" }];
  // The first theme with an ID wins, so "Second" and the later copy of "0" are skipped. Skipped
  // entries don't count towards the forty.
  const { themes } = normalizeAppearance({ themes: [...damaged, own("0"), own("0", "Second"), ...many] });
  expect(themes).toEqual(many.slice(0, 40));
});

test("a theme in use that is gone gives way to the default", () => {
  expect(activeTheme(settings({ active: "custom:gone" }))).toEqual(defaultTheme());
});

// "WALNUT" collides with "Walnut" and "walnut 2" and so gets 3. With `except`, a theme doesn't
// collide with its own name. The long name is cut to 38 characters to leave room for " 2" within
// 40.
test.each([
  { wanted: " Oak ", name: "Oak" },
  { wanted: "WALNUT", name: "WALNUT 3" },
  { wanted: "Walnut", except: "custom:a", name: "Walnut" },
  { wanted: "quorvel", name: "quorvel 2" },
  { wanted: "x".repeat(50), name: `${"x".repeat(38)} 2` },
  { wanted: " \u200b", name: "Untitled theme" },
])("uniqueName of $wanted is $name", ({ wanted, except, name }) => {
  const themes = [own("a", "Walnut"), own("b", "walnut 2"), own("c", "x".repeat(40))];
  expect(uniqueName(settings({ themes }), wanted, except)).toBe(name);
});

// In the second row light runs past midnight and lasts (360 - 1320 + 1440) % 1440 = 480 minutes.
// Minute 359 is 479 minutes in and still light, while 360 is dark.
test.each([
  [420, 1140, { 0: "dark", 419: "dark", 420: "light", 1139: "light", 1140: "dark" }],
  [1320, 360, { 300: "light", 359: "light", 360: "dark", 1319: "dark", 1320: "light" }],
])("with light from %i and dark from %i", (lightFrom, darkFrom, schemes) => {
  for (const [minute, scheme] of Object.entries(schemes)) {
    expect(scheduledScheme(settings({ lightFrom, darkFrom }), Number(minute)), minute).toBe(scheme);
  }
});

// Minute 0 is dark in the default schedule, so the last row shows that the schedule overrules a
// light theme.
test.each([
  ["system", "system", null],
  ["system", "dark", "dark"],
  ["light", "dark", "light"],
  ["scheduled", "light", "dark"],
] as const)("in mode %s with a theme for %s, %s is forced", (mode, base, scheme) => {
  expect(forcedScheme(mode, { ...defaultTheme(), base }, defaultAppearance(), 0)).toBe(scheme);
});

test("a minute of the day is written as a time", () => {
  expect([0, 420, 725, 1439].map(formatMinute)).toEqual(["12:00 AM", "7:00 AM", "12:05 PM", "11:59 PM"]);
});
