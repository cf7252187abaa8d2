/*
 * Checks StreetSearch with fake timers and a source whose answers the test gives by hand, in
 * whatever order it needs.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import type { AddressSuggestion } from "../../core/addresses/place";
import { StreetSearch } from "./streetSearch";

const row = (main: string): AddressSuggestion => ({ placeID: `place-${main}`, main, secondary: "" });

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

test("the street is looked for when the typing pauses, and an old answer never replaces a new one", async () => {
  const answers = new Map<string, (rows: readonly AddressSuggestion[]) => void>();
  const shown: string[] = [];
  const source = {
    suggest: (street: string) =>
      new Promise<readonly AddressSuggestion[]>(resolve => void answers.set(street, resolve)),
    isOff: false,
  };
  const search = new StreetSearch(source, rows => shown.push(rows.map(({ main }) => main).join()));
  const type = async (street: string, pause: number) => {
    search.type(street);
    await vi.advanceTimersByTimeAsync(pause);
  };
  // 200 ms is shorter than the pause of 250, so this text is never asked for.
  await type("9 m", 200);
  await type("9 mi", 250);
  await type("9 mil", 250);
  expect([...answers.keys()]).toEqual(["9 mi", "9 mil"]);
  // The answers arrive in reverse, so the one for "9 mi" is out of date and must not be shown.
  answers.get("9 mil")?.([row("9 Mill Road")]);
  answers.get("9 mi")?.([row("9 Miami Street")]);
  await vi.advanceTimersByTimeAsync(0);
  await type("9", 250);
  // "9" is too short to search, which clears the rows and adds the empty string.
  expect(shown).toEqual(["9 Mill Road", ""]);
});
