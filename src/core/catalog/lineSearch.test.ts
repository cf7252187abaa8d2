import { expect, test } from "vitest";
import { item } from "../../testing/records/items";
import { searchForLine } from "./lineSearch";
import { SearchIndex } from "./search";

const SKUS = ["B30_WS", "B30_WSx", "B33_GS", "B33_GSx", "B33_WS", "B33_WSx", "B33FH_WS", "TK8_WS"];
const INDEX = SearchIndex.of(SKUS.map(sku => item({ id: `id of ${sku}`, sku })));

test.each([
  { what: "an assembled line", line: "B30_WSx", others: ["B30_WS"], query: "b33", first: "B33_WSx" },
  {
    what: "a flat-packed one among assembled ones",
    line: "B30_WS",
    others: ["B30_WSx"],
    query: "b33",
    first: "B33_WS",
  },
  { what: "a new line of an assembled quote", others: ["TK8_WS", "", "B30_WSx"], query: "b33", first: "B33_WSx" },
  { what: "a white line of a gray quote", line: "W30_WS", others: ["B30_GS", "B24_GS"], query: "b33", first: "B33_WS" },
  { what: "a new line of a gray quote", others: ["W30_WS", "B30_GS", "B24_GS"], query: "b33", first: "B33_GS" },
  {
    what: "a base of a quote with white bases",
    others: ["W3036_GS", "W3030_GS", "B30_WS"],
    query: "b33",
    first: "B33_WS",
  },
  { what: "a line of an empty quote", query: "b33", first: "B33_GS" },
  { what: "the SKU that was typed in full", line: "B30_GSx", query: "b33_ws", first: "B33_WS" },
  { what: "a better match without a twin", line: "B30_WSx", query: "b33fh", first: "B33FH_WS" },
])("$what gets $first for $query", ({ line, others = [], query, first }) => {
  const found = searchForLine(INDEX, query, others, line, 10).map(({ sku }) => sku);
  expect(found[0]).toBe(first);
  expect(found.toSorted()).toEqual(
    INDEX.search(query, 10)
      .map(({ sku }) => sku)
      .toSorted(),
  );
});
