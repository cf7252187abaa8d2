import { expect, test } from "vitest";
import { isAccessory, splitSKU } from "./sku";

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
