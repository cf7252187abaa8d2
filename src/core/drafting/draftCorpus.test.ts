import { expect, test } from "vitest";
import { readDraftCorpus } from "../../testing/corpus/draftCorpus";
import { readColourTalks, readDraftTalks } from "../../testing/corpus/draftTalks";
import { SPOKEN_SLIPS } from "../../testing/corpus/spokenSlips";

const REQUESTS = readDraftCorpus();

test("what was said passes", () => {
  expect(REQUESTS.filter(({ passes }) => !passes)).toEqual([]);
});

test("what nobody said doesn't", () => {
  expect(REQUESTS.filter(({ stops }) => !stops)).toEqual([]);
});

test("talks come through whole, turn by turn", () => {
  const turns = readDraftTalks();
  const held = turns.filter(({ passes }) => !passes);
  expect(held.length / turns.length, JSON.stringify(held, null, 1)).toBeLessThan(0.015);
});

test("a kitchen changes its color, and has each cabinet once", () => {
  const turns = readColourTalks();
  const held = turns.filter(({ passes }) => !passes);
  expect(held.length / turns.length, JSON.stringify(held, null, 1)).toBeLessThan(0.03);
});

test("most slips are stopped that were made to get through", () => {
  const slips = readDraftCorpus(SPOKEN_SLIPS);
  expect(slips.filter(({ stops }) => stops).length / slips.length).toBeGreaterThan(0.69);
});
