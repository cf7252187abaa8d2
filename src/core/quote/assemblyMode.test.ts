/*
 * Checks which SKUs have an assembled or unassembled counterpart, and how a draft's lines are
 * swapped and merged when it is converted. The expected lines are built from the same few
 * constants as the input, so a case differs from its source only in quantity, rate or ID. `flat`
 * counts 2 and `builtLine` counts 1, which makes the merged quantities add up to 3 or 4. The last
 * test covers refusals, where one unusable counterpart stops the whole conversion.
 */
import { expect, test } from "vitest";
import { item } from "../../testing/records/items";
import { line, tax } from "../../testing/records/quotes";
import type { InventoryItem } from "../catalog/inventoryItem";
import { dec } from "../values/decimal";
import { convertAssembly, QuoteAssemblyMode } from "./assemblyMode";
import { makeDraft } from "./quoteDraft";
import type { QuoteLine } from "./quoteLine";

const built = item({ id: "11", sku: "B30_WSx", name: "Base 30, assembled", rate: dec("240") });
/**
 * Knows one SKU only, so converting back to "B30_WS" gets null and the new line has no Books item.
 */
const booksItemID = ({ sku }: InventoryItem) => (sku === "B30_WSx" ? "211" : null);

const flat = line({ sourceItemID: "1", sku: "B30_WS", quantity: dec("2") });
const toeKick = line({ sourceItemID: "2", sku: "TK8_WS" });
const builtLine = line({ sourceItemID: "11", booksItemID: "211", sku: "B30_WSx", name: built.name, rate: built.rate });

function assembled(lines: readonly QuoteLine[], items: readonly InventoryItem[]) {
  return convertAssembly(makeDraft({ lines, tax: tax() }), "assembled", items, booksItemID);
}

// Each row holds a SKU and its counterparts in the order of `allCases`. Trim such as "TK8_WS"
// never gains an "x", but "TK8_WSx" still loses one, because the accessory check applies in one
// direction only.
test.each([
  ["B30_WS", "B30_WSx", null],
  ["B30_WSx", null, "B30_WS"],
  ["B30_GS", "B30_GSx", null],
  ["B30_GSx", null, "B30_GS"],
  ["TK8_WS", null, null],
  ["TK8_GS", null, null],
  ["HINGE_SC", null, null],
  ["TK8_WSx", null, "TK8_WS"],
  ["B30_ws", null, null],
  ["B30_WSX", null, null],
])("%s is assembled as %s and unassembled as %s", (sku, ...counterparts) => {
  expect(QuoteAssemblyMode.allCases.map(mode => QuoteAssemblyMode.replacementSKU(mode, sku))).toEqual(counterparts);
});

/**
 * Differs from the catalog's 240, so a line rebuilt from the item instead of reused would show.
 */
const atOwnRate = { ...builtLine, rate: dec("199") };
const times = (count: string, each: QuoteLine) => ({ ...each, quantity: dec(count) });

// Lines merge by `sourceItemID`. The second case needs "import-1" to begin with two separate
// lines, which then both become item 11: 2 + 2 = 4. In the last case the line already has item
// 11's ID but the old SKU, so it is replaced by a new line instead of being reused.
test.each([
  ["a cabinet keeps its place and its quantity, and trim stays", [flat, toeKick], [times("2", builtLine), toeKick]],
  ["two lines of one cabinet become one", [flat, { ...flat, sourceItemID: "import-1" }], [times("4", builtLine)]],
  ["a counterpart's line above takes the quantity and keeps its rate", [atOwnRate, flat], [times("3", atOwnRate)]],
  ["so does one below", [flat, atOwnRate], [times("3", atOwnRate)]],
  ["a line follows its item to a new SKU", [{ ...flat, sourceItemID: built.id }], [times("2", builtLine)]],
])("converting: %s", (_, before, lines) => {
  expect(assembled(before, [built])).toEqual(makeDraft({ lines, tax: tax() }));
});

test("converting back gives a custom line where Books lacks the cabinet", () => {
  const items = [item({ id: "1", sku: "B30_WS" })];
  const { lines } = convertAssembly(makeDraft({ lines: [builtLine] }), "unassembled", items, booksItemID);
  expect(lines).toEqual([line({ sourceItemID: "1", sku: "B30_WS", booksItemID: null })]);
});

const wall = item({ id: "12", sku: "W3030_WSx" });

// The message names a SKU once although two lines need "B30_WSx". With five missing SKUs it lists
// three and counts the other two.
test.each([
  ["missing", [], "B30_WSx, W3030_WSx"],
  ["inactive", [built, { ...wall, status: "inactive" }], "W3030_WSx"],
  ["there twice", [built, wall, { ...wall, id: "13" }], "W3030_WSx"],
  ["missing in a color", [built, wall], "B12_NSx, B15_NSx, B18_NSx and 2 more", ["B12", "B15", "B18", "B21", "B24"]],
])("nothing is converted when a counterpart is %s", (_, items, skus, navy = [] as string[]) => {
  const more = navy.map(core => line({ sku: `${core}_NS` }));
  const lines = [flat, line({ sku: "W3030_WS" }), { ...flat, sourceItemID: "import-1" }, ...more];
  expect(() => assembled(lines, items)).toThrow(`no single active item for ${skus}. Sync the catalog and try again.`);
});
