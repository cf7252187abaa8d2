/*
 * Builds a draft with a saved design link and decodes it, to check that the link is dropped if its
 * ID has unexpected characters or is empty.
 */
import { expect, test } from "vitest";
import { makeDraft } from "./quoteDraft";
import { decodeDraft } from "./storedDraft";

test.each([
  ["k7Qe2", "k7Qe2"],
  ["../account?delete=1", undefined],
  ["k7 Qe2", undefined],
  ["", undefined],
])("a saved design whose ID is %j is opened as %j", (id, opened) => {
  const draft = makeDraft({ designLink: { id, name: "Smith kitchen", cloud: true } });
  expect(decodeDraft(draft)?.designLink?.id).toBe(opened);
});
