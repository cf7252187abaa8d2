/*
 * Checks that the demo items have distinct IDs, that the first five have the same available stock
 * on every basis, and that one kit has readable parts.
 */
import { expect, test } from "vitest";
import { DemoData } from "./demoData";
import { itemAvailable, StockBasis } from "./inventoryItem";

test("the demo has 17 items in stock terms that agree, and one kit with three parts", () => {
  const items = DemoData.items(5000);
  expect(new Set(items.map(({ id }) => id)).size).toBe(17);
  for (const basis of StockBasis.allCases) {
    expect(items.slice(0, 5).map(item => itemAvailable(item, basis)?.intValue())).toEqual([18, 6, 8, 6, 0]);
  }
  // `toMatchObject` ignores other fields but not array lengths.
  expect(items.filter(({ kind }) => kind === "composite")).toMatchObject([
    { sku: "B30_WSx", components: [{ stockError: null }, { stockError: null }, { stockError: null }] },
  ]);
});
