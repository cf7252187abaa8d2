/*
 * Checks that file names of pictures and PDFs keep the customer readable, drop special characters
 * and avoid names already in use.
 */
import { expect, test } from "vitest";
import { calendarDate } from "../values/calendarDate";
import { pictureFileName, picturePdfName, uniqueFileNames } from "./pictureNames";

test("a page is named after its customer and its day, and counted if there are several", () => {
  const date = calendarDate(new Date(2026, 2, 7, 23, 59).getTime());
  expect(pictureFileName("Ana", date, 1, 1)).toBe("Quorvel Quote - Ana - 2026-03-07.png");
  expect(pictureFileName("Ana", date, 2, 3)).toBe("Quorvel Quote - Ana - 2026-03-07 - 2 of 3.png");
});

// A word must start with a letter, digit, dot, underscore or hyphen, so the heart's variation
// selector can't remain alone. In the last two cases the limit of 40 units leaves a trailing
// space, which is trimmed, or half a character, which is dropped.
test.each([
  ["O'Brien & Sons", "O Brien Sons"],
  ["***", "Quote"],
  ['..\\../C:x\n"<y>|?\u202e', ".. .. C x y"],
  ["Jose\u0301 शर्मा ❤️", "Jose\u0301 शर्मा"],
  [`${"a".repeat(39)} b`, "a".repeat(39)],
  [`${"a".repeat(39)}𠮷`, "a".repeat(39)],
])("in a file's name %j is %j", (customer, who) => {
  expect(picturePdfName(customer, "2026-03-07")).toBe(`Quorvel Quote - ${who} - 2026-03-07.pdf`);
});

// A number must be free for all pages: "b (2).png" is taken, so both pages move on to 3.
test.each([
  { taken: ["c.png"], names: ["a.png", "b.PNG"] },
  { taken: ["a.png"], names: ["a (2).png", "b (2).png"] },
  { taken: ["a.png", "b (2).png"], names: ["a (3).png", "b (3).png"] },
])("beside $taken two pages are $names", ({ taken, names }) => {
  expect(uniqueFileNames(["a.png", "b.PNG"], name => taken.includes(name))).toEqual(names);
});
