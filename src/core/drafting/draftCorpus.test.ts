import { expect, test } from "vitest";
import { readDraftCorpus } from "../../testing/corpus/draftCorpus";

const REQUESTS = readDraftCorpus();

test("what was said passes", () => {
  expect(REQUESTS.filter(({ passes }) => !passes)).toEqual([]);
});

test("what nobody said doesn't", () => {
  expect(REQUESTS.filter(({ stops }) => !stops)).toEqual([]);
});
