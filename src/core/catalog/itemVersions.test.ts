/*
 * Checks how cabinets are matched with their assembled and unassembled twins and with other
 * product lines, mostly against one shared catalog.
 */
import { expect, test } from "vitest";
import { cabinet, cabinets } from "../../testing/records/cabinets";
import { withID } from "../values/lists";
import type { InventoryItem } from "./inventoryItem";
import { chosen, inProductLine, quotedChoice, quotedItem, versionSKU } from "./itemVersions";

/**
 * B18_WS has only an inactive assembled twin, and B21_WS has two with the same SKU, so neither has
 * a usable one.
 */
const ITEMS = [
  ...cabinets("B15_WS", "B15_WSx", "B15_AB", "B15_ABx", "B18_WS", "B21_WS", "B21_WSx", "B21_AB", "CM4_WS", "BDFF30-B"),
  cabinet("B18_WSx", { status: "inactive" }),
  cabinet("B21_WSx", { id: "again" }),
];
const named = (id: string) => withID(ITEMS, id) as InventoryItem;

// Null means that the SKU already is that version or has no such version.
test.each([
  ["B15_WS", "B15_WSx", null],
  ["B15_WSx", null, "B15_WS"],
  ["B15_AB", "B15_ABx", null],
  ["B15_ABx", null, "B15_AB"],
  ["CM4_WS", null, null],
  ["CM4_AB", null, null],
  ["BDFF30-B", null, null],
])("%s has the assembled version %s and the RTA version %s", (sku, assembled, unassembled) =>
  expect([versionSKU(sku, true), versionSKU(sku, false)]).toEqual([assembled, unassembled]),
);

test.each([
  { what: "its twin", id: "B15_WS", quoted: "B15_WSx", shown: "B15_WSx" },
  { what: "itself as an accessory", id: "CM4_WS", quoted: "CM4_WS", shown: "CM4_WS" },
  { what: "no inactive twin", id: "B18_WS", quoted: undefined, shown: "B18_WS" },
  { what: "neither of two twins", id: "B21_WS", quoted: undefined, shown: "B21_WS" },
])("assembled, an item is quoted as $what", ({ id, quoted, shown }) => {
  // `quotedChoice` finds nothing if there isn't exactly one active twin, while `quotedItem` then
  // falls back to the item itself.
  expect(quotedChoice(named(id), true, ITEMS)?.id).toBe(quoted);
  expect(quotedItem(named(id), true, ITEMS).id).toBe(shown);
});

// "again" stays as it is, because B21_WS has two assembled twins and doesn't lead back to either.
test("a pick is held as its RTA twin only where that leads back to it", () =>
  expect(["B15_WSx", "B15_WS", "again"].map(id => chosen(named(id), ITEMS).id)).toEqual(["B15_WS", "B15_WS", "again"]));

// An assembled cabinet stays assembled in the other line. B18_WS has no AB counterpart in `ITEMS`
// and gives undefined, while CM4_WS and BDFF30-B are kept unchanged.
test.each([
  ["B15_WSx", "B15_ABx"],
  ["B15_AB", "B15_AB"],
  ["B18_WS", undefined],
  ["CM4_WS", "CM4_WS"],
  ["BDFF30-B", "BDFF30-B"],
])("in another product line %s is %s", (id, moved) => expect(inProductLine(named(id), "AB", ITEMS)?.id).toBe(moved));
