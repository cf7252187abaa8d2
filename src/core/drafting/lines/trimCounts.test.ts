import { expect, test } from "vitest";
import { cabinetLines } from "../../../testing/records/trim";
import { countsTrim, trimCounter, withoutTrimNote } from "./trimCounts";

const KITCHEN = ["4 × B30_WS", "2 × W3030_WS", "2 × BEP_WS"];

test.each([
  ["TK8_WS", KITCHEN, "2: Tessan's count for fronts of 4 cabinets · 10′ 0″"],
  ["CM4_WS", KITCHEN, "1: Tessan's count for fronts of 2 cabinets · 5′ 0″"],
  ["SHOE_WS", KITCHEN, "2: Tessan's count for fronts of 4 cabinets, 2 open ends · 14′ 1″"],
  ["TK8_GS", KITCHEN, "2: Tessan's count for fronts of 4 cabinets · 10′ 0″"],
  ["TK8_GS", [...KITCHEN, "2 × B24_GS", "TK8_WS"], "1: Tessan's count for fronts of 2 cabinets · 4′ 0″"],
  ["CM4_WS", ["B30_WS"], null],
  ["TK8_WS", ["9999 × B30_WS"], null],
  ["SM_WS", KITCHEN, null],
  ["B30_WS", KITCHEN, null],
])("%s is counted for %j", (sku, lines, expected) => {
  const count = trimCounter(cabinetLines(...lines))(sku);
  expect(count && `${count.quantity}: ${count.note}`).toBe(expected);
});

test("scribe isn't counted from the cabinets, and a count's note comes off again", () => {
  expect(["TK8_WS", "OCM_WS", "SM_WS", "B30_WS"].map(countsTrim)).toEqual([true, true, false, false]);
  const note = trimCounter(cabinetLines(...KITCHEN))("SHOE_WS")?.note;
  expect(withoutTrimNote([`Along the floor; ${note}`, "", `${note}`, "As asked; "])).toEqual([
    "Along the floor",
    "As asked",
  ]);
});
