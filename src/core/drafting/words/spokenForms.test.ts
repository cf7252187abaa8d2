import { expect, test } from "vitest";
import { spokenPhone, titleCase } from "./spokenForms";

test.each([
  ["six one seven five five five oh one three four", "(617) 555-0134"],
  ["+1 617 555 0134", "(617) 555-0134"],
  ["617.555.0134", "(617) 555-0134"],
  ["555 1234", "5551234"],
  ["+44 20 7946 0958", "+442079460958"],
  [" none + ", "none +"],
])("the phone number '%s' is written '%s'", (said, written) => expect(spokenPhone(said)).toBe(written));

test.each([
  [" pat  lee", "Pat Lee"],
  ["mary-jane o'brien", "Mary-Jane O'Brien"],
  ["pat's élan", "Pat's Élan"],
  ["Ana DeLuca  jr", "Ana DeLuca jr"],
])("the name '%s' is written '%s'", (typed, written) => expect(titleCase(typed)).toBe(written));
