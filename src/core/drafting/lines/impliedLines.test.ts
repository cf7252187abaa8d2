import { expect, test } from "vitest";
import { COMPANY_ITEMS } from "../../../testing/records/cabinets";
import { staysByWords } from "./impliedLines";

test.each([
  ["they don't need any", true],
  ["white is fine", true],
  ["they have legs", true],
  ["thats fine", true],
  ["they do need some", false],
  ["she isn't sure about the color", false],
  ["leave the discount", false],
  ["two more b30", false],
])("'%s' settles that navy cabinets have no navy toe kick: %s", (reply, isSettled) => {
  expect(staysByWords("TK8_WS", ["the b24s in navy", reply], COMPANY_ITEMS)).toBe(isSettled);
  expect(staysByWords("TK8_WS", [reply, "the b24s in navy"], COMPANY_ITEMS)).toBe(false);
});
