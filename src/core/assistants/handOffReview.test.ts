/*
 * Checks when a sheet may still act: if the user opened it by hand, or if its serial equals that
 * of the review now held.
 */
import { expect, test } from "vitest";
import { handOffReviewCurrent } from "./handOffReview";

test.each([
  { serial: null, held: null, may: true },
  { serial: null, held: 5, may: true },
  { serial: 5, held: 5, may: true },
  { serial: 4, held: 5, may: false },
  { serial: 5, held: null, may: false },
])("a sheet of review $serial may change something while $held is held: $may", ({ serial, held, may }) => {
  // The kind and text are fillers, since just the serial is compared.
  expect(handOffReviewCurrent(serial, held === null ? null : { serial: held, kind: "list", text: "" })).toBe(may);
});
