/*
 * Checks the lengths that `estimateTrim` derives from the SKUs and quantities of a quote, and the
 * sentence that explains them. The helper `lengths` writes each estimate out as a plain list of
 * inches, so that a table row can show all the trim its cabinets need. Kinds of trim without any
 * length are left out of the comparison, which is why cabinets that need nothing are expected to
 * give an empty object.
 */
import { expect, test } from "vitest";
import { cabinetLines } from "../../testing/records/trim";
import { estimateTrim, trimEstimateBasis, trimEstimateLengths } from "./trimEstimate";
import type { ByRole, TrimRole } from "./trimRole";

/** Lengths in inches for each kind of trim: first the run along the fronts, then separate pieces. */
function lengths(...lines: readonly string[]) {
  const entries = Object.values(estimateTrim(cabinetLines(...lines))).map(estimate => {
    // Groups of equal pieces are written out one by one. For two BEP, shoe becomes 1, 24, 24: the
    // run along the fronts is a single total, while the pieces at the two open ends stay separate.
    const each = trimEstimateLengths(estimate).flatMap(({ length, count }) => Array(count).fill(length));
    return [estimate.role, each] as const;
  });
  return Object.fromEntries(entries.filter(([, each]) => each.length > 0));
}

// Quantities lose their fraction, and a line counts only from 1 to 99,999 cabinets. So 2.9 × B30
// gives 2 × 30 = 60 inches, and the lines with 0.5, -1 and 100000 add nothing.
test.each<[string[], Partial<ByRole<number[]>>]>([
  [["2 × B24_WS", "B36_WSx"], { "toe-kick": [84], shoe: [84] }],
  [["DB12", "SB30", "FSB36", "MDB30", "V2421", "VSD3621L", "PB185424", "BF3"], { "toe-kick": [189], shoe: [189] }],
  [["OVD3390", "P1884"], { "toe-kick": [51], shoe: [51], crown: [51] }],
  [["LS36"], { "toe-kick": [30.188], shoe: [30] }],
  [["BBC42-18"], { "toe-kick": [18], shoe: [24] }],
  [["SBA36"], { "toe-kick": [22.971], shoe: [21.942] }],
  [["BEA12"], { "toe-kick": [16.971], shoe: [26.796], base: [7.757] }],
  [["BEC24"], { "toe-kick": [31.768], shoe: [32.735] }],
  [["BES09"], { shoe: [24.757], base: [15] }],
  [["W3030", "WMC2736", "WF3 42", "WEOS30"], { crown: [72], "light-rail": [72] }],
  [["W3024", "WRC3018", "WF3 96", "WF3 24", "WEOS24", "PW183624"], { crown: [96] }],
  [["WDC243012", "WBC2730"], { crown: [31.971], "light-rail": [31.971] }],
  [["WEC1230"], { crown: [19.288], "light-rail": [21.128] }],
  [["2 × BEP"], { shoe: [1, 24, 24], base: [24, 24], corner: [30.5, 30.5] }],
  [["SP2134.5"], { shoe: [0.2, 21], base: [21], corner: [30.5] }],
  [["SP2496"], { crown: [1, 24.75], shoe: [0.25, 24], base: [24], corner: [80] }],
  [["WEP1236"], { crown: [0.95, 12.75], "light-rail": [2.45, 14.25], corner: [36] }],
  [["LS24", "BBC24", "SBA24", "WDC1230", "WBC0930", "SP24", "WEP12", "B", "TK8", "FD30", ""], {}],
  [["2.9 × B30", "0.5 × B24", "-1 × B21", "100000 × B18"], { "toe-kick": [60], shoe: [60] }],
  [["99999 × B36"], { "toe-kick": [3_599_964], shoe: [3_599_964] }],
])("the trim of %j", (lines, expected) => expect(lengths(...lines)).toEqual(expected));

test("a tall panel's corner is as high as the tallest oven cabinet that counts", () => {
  // Alone, the SP2496 has a corner of 80 inches in the table above. The line with quantity 0 is
  // dropped before the tall height is determined, so OVD3396 has no influence.
  expect(lengths("SP2496", "OVD3384", "OVD3390", "0 × OVD3396").corner).toEqual([86]);
});

// Cabinets and open ends are counted by quantity, not by line. A BEP adds a little shoe along the
// front, but as an overhang, so it counts as an open end and not as a cabinet.
test.each<[TrimRole, string[], string]>([
  ["toe-kick", ["2 × B24", "B36", "W3030", "BEP"], "Fronts of 3 cabinets"],
  ["shoe", ["B24", "2 × BEP"], "Fronts of 1 cabinet, 2 open ends"],
  ["shoe", ["BEP"], "1 open end"],
  ["crown", ["B24", "WBC0930"], "No cabinets on the quote take it."],
  ["corner", ["B24"], "Only at open ends. Add an end panel or skin to count one, or enter a length."],
  ["scribe", ["B24"], "Not estimated: it follows the walls. Enter a length, or get the design's counts."],
])("says what %s rests on for %j", (role, lines, basis) => {
  expect(trimEstimateBasis(estimateTrim(cabinetLines(...lines))[role])).toBe(basis);
});
