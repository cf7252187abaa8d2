import { expect, test } from "vitest";
import { addition, cabinetLines, lineTexts } from "../../testing/records/trim";
import { makeDraft } from "../quote/quoteDraft";
import { dec } from "../values/decimal";
import { replacingLines } from "./replacement";

const LINES = cabinetLines("B12", "2 × B24", "B30", "B36").map(line => ({ ...line, rate: dec("5") }));

function replaced(lineIDs: readonly string[], additions: readonly string[]) {
  const replacement = { lineIDs, additions: additions.map(addition) };
  return (
    replacingLines(
      makeDraft({ lines: LINES }),
      replacement,
      ({ sku }) => `books ${sku}`,
      () => "",
    )?.lines ?? null
  );
}

test.each<[what: string, lineIDs: string[], additions: string[], lines: string[] | null]>([
  ["in a line's place", ["B24"], ["2 × B9", "B15"], ["1 × B12", "2 × B9", "1 × B15", "1 × B30", "1 × B36"]],
  ["in the place of the first of several", ["B36", "gone", "B24"], ["SB42"], ["1 × B12", "1 × SB42", "1 × B30"]],
  ["onto a line that stays", ["B24"], ["2 × B36", "B9"], ["1 × B12", "1 × B9", "1 × B30", "3 × B36"]],
  ["nowhere when the lines have gone", ["gone"], ["B9"], null],
  ["nowhere when there are none", ["B24"], [], null],
])("puts the items %s", (_, lineIDs, additions, expected) => {
  const lines = replaced(lineIDs, additions);
  expect(lines && lineTexts(lines)).toEqual(expected);
});

test("an item that replaces its own line starts anew", () => {
  expect(replaced(["B24"], ["3 × B24"])?.[1]).toMatchObject({
    quantity: dec("3"),
    rate: dec("189"),
    booksItemID: "books B24",
  });
});
