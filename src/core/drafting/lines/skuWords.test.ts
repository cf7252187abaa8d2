import { expect, test } from "vitest";
import { COMPANY_ITEMS } from "../../../testing/records/cabinets";
import { namedIn, skuForms, spokenSKU } from "./skuWords";

test.each([
  { said: "two w 30 36 uppers", sku: "W3036_WS" },
  { said: "w thirty thirty-six", sku: "W3036_WS" },
  { said: "a W30x36", sku: "W3036_WS" },
  { said: "the bbc36-12", sku: "BBC36-12_WS" },
  { said: "a wf3 30 filler", sku: "WF3 30_WS" },
  { said: "a side panel 36 96", sku: "SIDE PANEL 3696_WS" },
  { said: "an assembled b 30", sku: "B30_WSx" },
])("$said: $sku", ({ said, sku }) => expect(skuForms(said)).toContain(spokenSKU(sku)));

test.each([
  { said: "b30s at 200", skus: ["B30_WS", "B36_WS"], named: ["B30_WS"] },
  { said: "b36 at 200", skus: ["B30_WS"], named: [] },
  { said: "the sink base at 200", skus: ["B30_WS", "SB30_WS"], named: ["SB30_WS"] },
  { said: "uppers at 200", skus: ["B30_WS", "W3036_WS"], named: ["W3036_WS"] },
  { said: "the 30 inch bases at 200 each", skus: ["B30_WS", "DB30_WS", "B36_WS"], named: ["B30_WS", "DB30_WS"] },
  { said: "the 30 inch bases at 200", skus: ["B30_WS", "DB30_WS", "B36_WS"], named: [] },
  { said: "make it 200", skus: ["B30_WS"], named: ["B30_WS"] },
  { said: "make it 200", skus: ["B30_WS", "B36_WS"], named: [] },
])("'$said' names $named of $skus", ({ said, skus, named }) => {
  expect(namedIn(said.split(" "), skus, COMPANY_ITEMS)).toEqual(named);
});
