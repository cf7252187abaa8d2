/*
 * Runs Appearance against a desktop object whose dark mode follows either the `system` flags or a
 * forced `themeSource`. The tests change those flags, the preferences or the clock, call apply(),
 * and then read the theme source, the current background or the reported colors. The constructor
 * calls apply() too, so `given` already holds one color when stage() returns.
 */
import { afterEach, expect, test, vi } from "vitest";
import { DEFAULT_DARK, DEFAULT_LIGHT } from "../../core/appearance/theme";
import { testModel } from "../../testing/people/models";
import type { Desktop, ThemeSource } from "../desktop/desktop";
import { Appearance } from "./appearance";

afterEach(() => void vi.useRealTimers());

/** Desktop with its own light or dark mode. `given` lists the background colors that the windows got. */
function stage() {
  const system = { isDark: false, wantsMoreContrast: false };
  const desktop = {
    themeSource: "system" as ThemeSource,
    // A getter, because apply() sets `themeSource` and reads `isDark` later in the same call. A
    // fixed value would still describe the old source.
    get isDark() {
      return this.themeSource === "system" ? system.isDark : this.themeSource === "dark";
    },
    get wantsMoreContrast() {
      return system.wantsMoreContrast;
    },
  } satisfies Partial<Desktop> as unknown as Desktop;
  const app = testModel();
  const given: string[] = [];
  const appearance = new Appearance(desktop, app, colour => given.push(colour));
  return { system, desktop, app, given, appearance };
}

test("windows follow the system until the person chooses", () => {
  const { system, desktop, app, given, appearance } = stage();
  system.isDark = true;
  appearance.apply();
  app.preferences.change({ appearance: "light" });
  appearance.apply();
  appearance.apply();
  expect(desktop.themeSource).toBe("light");
  // The first color comes from the constructor, while the system was light. The next two come from
  // the dark system and the chosen light appearance. The last apply() finds the same background
  // and reports nothing.
  expect(given).toEqual([DEFAULT_LIGHT.background, DEFAULT_DARK.background, DEFAULT_LIGHT.background]);
});

test("a schedule changes the windows at its minute", () => {
  vi.useFakeTimers({ now: new Date(2026, 0, 2, 18, 59, 59) });
  const { desktop, app, appearance } = stage();
  app.preferences.change({ appearance: "scheduled" });
  appearance.apply();
  expect(desktop.themeSource).toBe("light");
  // One second after the start at 18:59:59, so the scheme changes exactly at 19:00 and not a
  // minute later.
  vi.setSystemTime(new Date(2026, 0, 2, 19, 0));
  appearance.apply();
  expect(desktop.themeSource).toBe("dark");
  expect(appearance.background).toBe(DEFAULT_DARK.background);
});

test("a system with high contrast has the stronger background", () => {
  const { system, appearance, app } = stage();
  system.wantsMoreContrast = true;
  appearance.apply();
  expect(appearance.background).toBe(app.themes.style("desktop").looks.lightIncreased["--background"]);
  expect(appearance.background).not.toBe(DEFAULT_LIGHT.background);
});
