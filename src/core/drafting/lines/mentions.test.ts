import { expect, test } from "vitest";
import { COMPANY_ITEMS } from "../../../testing/records/cabinets";
import { namedIn } from "./mentions";

test.each([
  { said: "b30s at 200", skus: ["B30_WS", "B36_WS"], named: ["B30_WS"] },
  { said: "b36 at 200", skus: ["B30_WS"], named: [] },
  { said: "the sink base at 200", skus: ["B30_WS", "SB30_WS"], named: ["SB30_WS"] },
  { said: "uppers at 200", skus: ["B30_WS", "W3036_WS"], named: ["W3036_WS"] },
  { said: "the 30 inch uppers at 200 each", skus: ["W3030_WS", "W3036_WS", "B30_WS"], named: ["W3030_WS", "W3036_WS"] },
  { said: "the 30 inch uppers at 200", skus: ["W3030_WS", "W3036_WS", "B30_WS"], named: [] },
  { said: "make it 200", skus: ["B30_WS"], named: ["B30_WS"] },
  { said: "make it 200", skus: ["B30_WS", "B36_WS"], named: [] },
])("'$said' names $named of $skus", ({ said, skus, named }) => {
  expect(namedIn(said.split(" "), skus, COMPANY_ITEMS)).toEqual(named);
});
