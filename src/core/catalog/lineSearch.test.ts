import { expect, test } from "vitest";
import { item } from "../../testing/records/items";
import { searchForLine } from "./lineSearch";
import { SearchIndex } from "./search";

const SKUS = ["B30_WS", "B30_WSx", "B33_WS", "B33_WSx", "B33FH_WS", "TK8_WS"];
const INDEX = SearchIndex.of(SKUS.map(sku => item({ id: `id of ${sku}`, sku })));

test.each([
  { what: "an assembled line", skus: ["B30_WSx", "B30_WS"], query: "b33", first: "B33_WSx" },
  { what: "a flat-packed line among assembled ones", skus: ["B30_WS", "B30_WSx"], query: "b33", first: "B33_WS" },
  { what: "a new line of an assembled quote", skus: ["TK8_WS", "", "B30_WSx"], query: "b33", first: "B33_WSx" },
  { what: "a line of an empty quote", skus: [], query: "b33", first: "B33_WS" },
  { what: "the SKU that was typed in full", skus: ["B30_WSx"], query: "b33_ws", first: "B33_WS" },
  { what: "a better match without a twin", skus: ["B30_WSx"], query: "b33fh", first: "B33FH_WS" },
])("$what gets $first for $query", ({ skus, query, first }) => {
  const found = searchForLine(INDEX, query, skus, 10).map(({ sku }) => sku);
  expect(found[0]).toBe(first);
  expect(found.toSorted()).toEqual(
    INDEX.search(query, 10)
      .map(({ sku }) => sku)
      .toSorted(),
  );
});
