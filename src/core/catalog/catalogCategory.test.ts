/*
 * Checks which category `CatalogCategory.of` finds for padded, assembled, recolored and unknown
 * SKUs, and that its table has no duplicates.
 */
import { expect, test } from "vitest";
import { CatalogCategory } from "./catalogCategory";

test.each([
  ["  B15_WS ", "base"],
  ["B15_WSx", "base"],
  ["W3030_WS", "wall"],
  ["VSD3621L_WS", "vanity"],
  ["WF3 30_WS", "accessories"],
  ["TOUCHUP KIT_WS", "accessories"],
  ["BDFF30-B", "accessories"],
  ["BDFF30-Bx", "uncategorized"],
  ["W3036_GSx", "wall"],
  ["WF330_WS", "uncategorized"],
  ["b15_ws", "uncategorized"],
  ["B15", "uncategorized"],
])("%s is filed under %s", (sku, category) => expect(CatalogCategory.of(sku)).toBe(category));

test("the table has each SKU once", () => {
  const count = (wanted: CatalogCategory) => CatalogCategory.rows.filter(([, category]) => category === wanted).length;
  // Counts follow the order of `all`, with wall second at 73. They add up to 201, so a SKU listed
  // twice would make the set below smaller.
  expect(CatalogCategory.all.map(count)).toEqual([55, 73, 13, 60, 0]);
  expect(new Set(CatalogCategory.rows.map(([sku]) => sku)).size).toBe(201);
});
