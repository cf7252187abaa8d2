/*
 * Checks which Books item a line's SKU links to, and when an index is replaced by a new one. The
 * link cases share one index, so an item added to it can turn another case's single match into
 * several.
 */
import { expect, test } from "vitest";
import { quoteItem } from "../../../testing/records/quotes";
import { atOnce } from "../../http/steps";
import { dec } from "../../values/decimal";
import { BooksItemIndex } from "./booksItemIndex";

/**
 * Items 1 to 3 differ only in punctuation-free spelling or case, so they meet under one normalized
 * key. A null `canBeSold` and an empty status still count as for sale, which is why item 2 can be
 * linked.
 */
const index = BooksItemIndex.of([
  quoteItem({ id: "1", sku: "B30_WS" }),
  quoteItem({ id: "2", sku: "B30_WSx", canBeSold: null, status: "" }),
  quoteItem({ id: "3", sku: "B30_WSX" }),
  quoteItem({ id: "4", sku: "B24_WS" }),
  quoteItem({ id: "5", sku: "B24_WS", status: "inactive" }),
  quoteItem({ id: "6", sku: "B21_WS", status: "Inactive" }),
  quoteItem({ id: "7", sku: "B18_WS", canBeSold: false }),
  quoteItem({ id: "8", sku: "KNOB-12", status: "inactive" }),
  quoteItem({ id: "9", sku: "PULL 3" }),
  quoteItem({ id: "10", sku: "PULL-3" }),
  quoteItem({ id: "11", sku: "" }),
]);

// The exact match counts items before it looks at their status, so "B24_WS" finds items 4 and 5
// and gives null although only item 4 is active.
test.each([
  ["a cabinet", "B30_WS", "1"],
  ["an assembled cabinet, beside one that differs by case", "B30_WSx", "2"],
  ["a cabinet that is written another way", "B30-WS", null],
  ["a cabinet that Books has twice", "B24_WS", null],
  ["an inactive cabinet", "B21_WS", null],
  ["a cabinet that isn't for sale", "B18_WS", null],
  ["another item, however it is written and whatever its status", "knob 12", "8"],
  ["another item, where two could be meant", "PULL 3", null],
  ["a line without a SKU", "", null],
])("the link of %s", (_, sku, id) => expect(index.matchingBooksItemID(sku)).toBe(id));

test("an index is kept only while a sync brings the same items", () => {
  const before = BooksItemIndex.of([quoteItem()]);
  // `toBe` compares identity: equal items must give back the same index object, not a rebuilt
  // copy.
  expect(atOnce(before.replacedBy([quoteItem()]))).toBe(before);
  expect(atOnce(before.replacedBy([quoteItem({ rate: dec("190") })])).uniqueMatch("B30")?.rate).toEqual(dec("190"));
  expect(atOnce(before.replacedBy([])).uniqueMatch("B30")).toBeNull();
});
