import { expect, test } from "vitest";
import { asciiFold } from "./asciiFold";
import { cleanNumber, shapeOf, skuShape } from "./skuShape";

test.each([
  ["W0930", "W", ["9", "30"], ""],
  ["W 30 24 24", "W", ["30", "24", "24"], ""],
  ["B09POUT", "B", ["9"], "POUT"],
  ["SKIN PANEL 3696", "SKINPANEL", ["36", "96"], ""],
  ["W0930.50", "W", ["9", "30.5"], ""],
  ["HDP-1.5", "HDP", ["1.5"], ""],
  ["W30.5.5", "W", ["30.5", "5"], ""],
  ["B100", "B", ["1", "0"], ""],
  ["W12345.125", "W", ["1", "23", "45.125"], ""],
  ["ls36.-r 2", "LS", ["36"], "R2"],
  ["3B15", "", ["3"], "B15"],
  ["TKS-R", "TKSR", [], ""],
  ["w30½", "W", ["30", "1", "2"], ""],
])("the shape of %s", (core, family, dims, tail) => expect(shapeOf(core)).toEqual({ family, dims, tail }));

test("a SKU's product line is no part of its shape", () =>
  expect(skuShape("SP2434.5_WSx")).toEqual({ family: "SP", sizes: [24, 34.5], tail: "" }));

test("equal numbers get one text", () =>
  expect(["36.0", "10.", "00", "00.50", "100", "100.00"].map(cleanNumber)).toEqual("36 10 0 0.5 100 100".split(" ")));

test.each([
  ["30½″ × 8′ – ＋2", `30 1/2" x 8' - +2`],
  ["⅒ 3⁄4", " 1/10 3/4"],
  ["Café Cafe\u0301 Maß\tB15\u00a0😀!", "cafe cafe mass\tb15  !"],
])("“%s” is folded to ASCII", (text, folded) => expect(asciiFold(text)).toBe(folded));
