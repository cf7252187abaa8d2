import { expect, test } from "vitest";
import { cabinetLines } from "../../testing/records/trim";
import { dec } from "../values/decimal";
import { noteOf, withNotesOf } from "./lineNotes";
import type { QuoteLine } from "./quoteLine";

const OWN = "Plywood box.";

function line(quantity: string, ...notes: readonly string[]): QuoteLine {
  const [each] = cabinetLines(`${quantity} × B33`);
  if (!each) throw new Error("There is no line.");
  return { ...each, description: [OWN, ...notes].join("\n") };
}

test.each<[what: string, line: QuoteLine, before: string, moved: [QuoteLine, string][], notes: string[]]>([
  ["all of a line", line("3"), "0", [[line("3", "Hinges LEFT"), "3"]], ["Hinges LEFT"]],
  ["some, to a line without notes", line("3"), "2", [[line("3", "Hinges LEFT"), "1"]], ["1 × Hinges LEFT"]],
  ["some, and back", line("3", "Hinges LEFT"), "2", [[line("1", "Hinges LEFT"), "1"]], ["Hinges LEFT"]],
  ["to a line with others", line("3", "Glass"), "1", [[line("2", "LEFT"), "2"]], ["1 × Glass", "2 × LEFT"]],
  [
    "two lines in one",
    line("3"),
    "0",
    [
      [line("2", "LEFT"), "2"],
      [line("1", "RIGHT"), "1"],
    ],
    ["2 × LEFT", "1 × RIGHT"],
  ],
  ["what has none", line("5", "LEFT"), "2", [[line("3"), "3"]], ["2 × LEFT"]],
])("notes go along with %s", (_, to, before, moved, notes) => {
  const pieces = moved.map(([from, count]) => ({ from, count: dec(count) }));
  expect(withNotesOf(to, dec(before), pieces, () => OWN).description).toBe([OWN, ...notes].join("\n"));
});

test("nobody can tell a note from the description of an item that has another one by now", () => {
  expect([OWN, "Solid doors.", null].map(own => noteOf(line("1", "LEFT"), () => own))).toEqual(["LEFT", null, null]);
});
