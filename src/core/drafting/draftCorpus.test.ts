import { expect, test } from "vitest";
import { readDraftCorpus } from "../../testing/corpus/draftCorpus";
import { type HeldTurn, readColourTalks, readDraftTalks } from "../../testing/corpus/draftTalks";
import { SPOKEN_SLIPS } from "../../testing/corpus/spokenSlips";

const REQUESTS = readDraftCorpus();

test("what was said passes", () => {
  expect(REQUESTS.filter(({ passes }) => !passes)).toEqual([]);
});

test("what nobody said doesn't", () => {
  expect(REQUESTS.filter(({ stops }) => !stops)).toEqual([]);
});

test("talks come through whole, turn by turn, without a word about what stays", () => {
  const turns = readDraftTalks();
  expect(...shareOf(turns, ({ passes }) => !passes)).toBeLessThan(0.015);
  expect(...shareOf(turns, ({ left }) => left.length > 0)).toBeLessThan(0.01);
  const swaps = turns.filter(({ isForgottenTold }) => isForgottenTold !== null);
  expect(...shareOf(swaps, ({ isForgottenTold }) => !isForgottenTold)).toBeLessThan(0.4);
});

test("a kitchen changes its color, and has each cabinet once, or the app tells what stays", () => {
  const turns = readColourTalks();
  expect(...shareOf(turns, ({ passes }) => !passes)).toBeLessThan(0.03);
  expect(...shareOf(turns, ({ left }) => left.length > 0)).toBeLessThan(0.03);
  const restyled = turns.filter(({ isForgottenTold }) => isForgottenTold !== null);
  expect(...shareOf(restyled, ({ isForgottenTold }) => !isForgottenTold)).toBeLessThan(0.05);
});

/** Share of the turns for which `is` returns true, and a list of them to explain a failure. */
function shareOf(turns: readonly HeldTurn[], is: (turn: HeldTurn) => boolean): [share: number, list: string] {
  const those = turns.filter(is);
  return [those.length / turns.length, JSON.stringify(those, null, 1)];
}

test("most slips are stopped that were made to get through", () => {
  const slips = readDraftCorpus(SPOKEN_SLIPS);
  expect(slips.filter(({ stops }) => stops).length / slips.length).toBeGreaterThan(0.69);
});
