/*
 * Checks how a SKU is taken apart, which cores count as accessories, and which quoted SKUs give an
 * item its color.
 */
import { expect, test } from "vitest";
import { isAccessory, skusForColor, splitSKU } from "./sku";

// The last underscore splits the SKU if only letters follow it; otherwise the whole SKU is the
// core. The line needs at least one letter, so the x of B15_x is the line, not a mark.
test.each([
  ["B15_WS", "B15", "WS", false],
  ["B15_WSx", "B15", "WS", true],
  ["W3036_WSX", "W3036", "WSX", false],
  ["B15_WSxx", "B15", "WSx", true],
  ["WF3 30_WS", "WF3 30", "WS", false],
  ["B15_x", "B15", "x", false],
  ["A_B_C", "A_B", "C", false],
  ["B15_WS2", "B15_WS2", "", false],
  ["B15_WS ", "B15_WS ", "", false],
  ["B15_", "B15_", "", false],
  ["B15x", "B15x", "", false],
])("%s is %s of line “%s”, assembled: %s", (sku, core, line, assembled) =>
  expect(splitSKU(sku)).toEqual({ core, line, assembled }),
);

test("accessories are known by their core", () => {
  expect(["TK8", "WF3 30"].every(isAccessory)).toBe(true);
  expect(["B15", "TK8_WS"].some(isAccessory)).toBe(false);
});

const TWO_TONE = ["W3030_WS", "W3036_WS", "B30_GS", "SB36_GS", "V2421_NS"];

// The item's own line plays no part. DB18 is itself a base cabinet and matches bases only, while
// TK8 is trim and may match the vanity too. SM8 fits no kind, so the whole quote counts.
test.each([
  { as: "W3030_WS W3036_WS", skus: ["W2430_NS", "CM4_NS", "LRM8_NS", "WF3 30_NS", "WEP1236_NS", "DP1230_NS"] },
  { as: "B30_GS SB36_GS", skus: ["DB18_NS"] },
  { as: "B30_GS SB36_GS V2421_NS", skus: ["TK8_NS", "SHOE_NS", "SBM2_NS", "BF3_NS", "BEP_NS", "SP2434.5_NS"] },
  { as: "V2421_NS", skus: ["V3021_WS"] },
  { as: TWO_TONE.join(" "), skus: ["SM8_NS", "FRIDGE PANEL 3096_NS"] },
])("the colors of $as tell that of $skus", ({ as, skus }) => {
  for (const sku of skus) expect([sku, ...skusForColor(sku, TWO_TONE)].join(" ")).toBe(`${sku} ${as}`);
});
