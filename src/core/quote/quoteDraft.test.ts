/*
 * Tests the functions that change a draft and those that calculate its amounts. The tests for
 * changes to lines share one draft, which works only because a change returns a new draft and
 * leaves the old one alone. The amounts are checked in one table that runs four sums on each
 * draft, with null for a sum that can't be known.
 */
import { expect, test } from "vitest";
import { item } from "../../testing/records/items";
import { discount, exemption, line, pricedLines, tax } from "../../testing/records/quotes";
import { dec } from "../values/decimal";
import { Draft, makeDraft, type QuoteDraft } from "./quoteDraft";

/**
 * Each list holds a rate and, optionally, a quantity. The lines get the IDs "1", "2" and "3", on
 * which the tests below rely.
 */
const three = makeDraft({ lines: pricedLines(["10"], ["20", "2"], ["30"]) });

function lineIDs({ lines }: QuoteDraft): string {
  return lines.map(each => each.sourceItemID).join("");
}

test("a new item becomes the last line", () => {
  const { lines } = Draft.add(three, item({ invoiceDescription: "Maple" }), "201");
  expect(lines).toEqual([...three.lines, line({ description: "Maple" })]);
});

test("an item that is on the quote adds to its line, which keeps its place and its rate", () => {
  // Item 2 is found by its ID, and 2 + 1.5 gives 3.5. The line is copied with only its quantity
  // changed.
  const { lines } = Draft.add(three, item({ id: "2" }), null, dec("1.5"));
  expect(lines).toEqual(pricedLines(["10"], ["20", "3.5"], ["30"]));
});

test("a change leaves the draft before it as it was, and shares the other lines with it", () => {
  const after = Draft.updateLine(three, line({ sourceItemID: "2" }));
  expect(lineIDs(Draft.removeLine(three, "2"))).toBe("13");
  expect(three.lines).toEqual(pricedLines(["10"], ["20", "2"], ["30"]));
  // Compares identity, not content. `Draft` caches lookups and sums for each list of lines, so a
  // list that was changed in place could give outdated results.
  expect(after.lines.map((each, place) => each === three.lines[place])).toEqual([true, false, true]);
});

test.each([
  ["2", -1, "213"],
  ["2", 1, "132"],
  ["1", 2, "231"],
])("line %s moved by %i gives %s", (lineID, offset, order) => {
  expect(lineIDs(Draft.moveLine(three, lineID, offset))).toBe(order);
});

// `toBe` requires the very same draft, not an equal copy. An unknown ID such as "9" is treated
// like a move past either end.
test.each([
  ["1", -1],
  ["3", 1],
  ["2", 0],
  ["9", 1],
])("line %s moved by %i is no change", (lineID, offset) => expect(Draft.moveLine(three, lineID, offset)).toBe(three));

const [taxed, exempt] = [makeDraft({ tax: tax() }), makeDraft({ taxExemption: exemption() })];

// An exemption wins in a new draft because `makeDraft` sets it last. Passing null clears only the
// field that is set, not its counterpart.
test.each([
  ["a new draft with both is exempt", makeDraft({ tax: tax(), taxExemption: exemption() }), null, exemption()],
  ["a tax ends an exemption", Draft.setTax(exempt, tax()), tax(), null],
  ["an exemption ends a tax", Draft.setTaxExemption(taxed, exemption()), null, exemption()],
  ["no tax leaves an exemption", Draft.setTax(exempt, null), null, exemption()],
  ["no exemption leaves a tax", Draft.setTaxExemption(taxed, null), tax(), null],
])("%s", (_, draft, tax, taxExemption) => expect(draft).toMatchObject({ tax, taxExemption }));

// In the row with whole cents, 10% of 100.04 is 10.004, so 10 is subtracted. The tax on 90.04 is
// 5.6275, rounded to 5.63, and shipping of 0.005 becomes 0.01: 90.04 + 5.63 + 0.01 = 95.68. Two
// lines of 0.125 give 0.13 each, thus 0.26, where rounding their sum would give 0.25.
test.each<[string, Partial<QuoteDraft>, readonly (string | null)[]]>([
  ["an empty quote", {}, ["0", "0", "0", "0"]],
  [
    "tax after the discount, and shipping after tax",
    { lines: pricedLines(["50", "2"]), discount: discount("20"), tax: tax(), shippingCharge: dec("25") },
    ["100", "20", "5", "110"],
  ],
  ["a rate that is rounded before it is multiplied", { lines: pricedLines(["10.004", "3"]) }, ["30", "0", "0", "30"]],
  [
    "lines that are rounded one by one, halves upward",
    { lines: pricedLines(["0.25", "0.5"], ["0.25", "0.5"]) },
    ["0.26", "0", "0", "0.26"],
  ],
  [
    "a percentage, a tax and shipping in whole cents",
    { lines: pricedLines(["100.04"]), discount: discount("10%"), tax: tax(), shippingCharge: dec("0.005") },
    ["100.04", "10", "5.63", "95.68"],
  ],
  [
    "a discount of everything",
    { lines: pricedLines(["100.04"]), discount: discount("100.04"), tax: tax() },
    ["100.04", "100.04", "0", "0"],
  ],
  [
    "a discount of more than that",
    { lines: pricedLines(["100.04"]), discount: discount("100.05"), tax: tax() },
    ["100.04", null, null, null],
  ],
  ["a line without a rate", { lines: pricedLines(["10"], [null]), tax: tax() }, [null, "0", null, null]],
  ["a discount on that", { lines: pricedLines([null]), discount: discount("5") }, [null, null, "0", null]],
  ["an exemption", { lines: pricedLines(["80"]), taxExemption: exemption() }, ["80", "0", "0", "80"]],
  ["a tax without a rate", { lines: pricedLines(["80"]), tax: tax({ percentage: null }) }, ["80", "0", null, null]],
])("subtotal, discount, tax and total of %s", (_, values, amounts) => {
  const sums = [Draft.subtotal, Draft.discountAmount, Draft.estimatedTax, Draft.total];
  // The functions are called without their object, so they must refer to `Draft` and not to
  // `this`.
  expect(sums.map(sum => sum(makeDraft(values))?.toString() ?? null)).toEqual(amounts);
});

test("the item count adds quantities, also of lines without a rate", () => {
  expect(Draft.itemCount(makeDraft({ lines: pricedLines(["10", "2"], [null, "1.5"]) }))).toEqual(dec("3.5"));
});
