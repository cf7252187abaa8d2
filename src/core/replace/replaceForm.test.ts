import { expect, test } from "vitest";
import { COMPANY_ITEMS, cabinet } from "../../testing/records/cabinets";
import { addition, cabinetLines } from "../../testing/records/trim";
import type { InventoryItem } from "../catalog/inventoryItem";
import { SearchIndex } from "../catalog/search";
import { Format } from "../values/format";
import { ReplaceForm, replacementSearch } from "./replaceForm";
import { replaceSheetState } from "./replaceSheetState";

const LINES = cabinetLines("4 × B36", "2 × W3030", "0 × B12");
const INDEX = SearchIndex.of(COMPANY_ITEMS);

function picked(lineID: string, ...skus: readonly string[]): ReplaceForm {
  return skus.reduce((form, sku) => ReplaceForm.pick(form, cabinet(sku)), ReplaceForm.open(lineID));
}

function shown(form: ReplaceForm, priceList: string | null = null) {
  const results = replacementSearch(form, LINES, INDEX, item => item);
  return replaceSheetState(form, {
    lines: LINES,
    results,
    listFor: () => priceList,
    price: amount => Format.price(amount, "USD"),
  });
}

const quantities = (form: ReplaceForm) => shown(form).picks.map(pick => pick.quantity);

test("shows the lines, the picks and what Apply will do", () => {
  const form = ReplaceForm.pick(picked("B36", "B18"), cabinet("", { id: "7", name: "Custom panel", rate: null }));
  expect(shown(form)).toMatchObject({
    lines: [{ label: "B36", ticked: true, quantity: "4", total: "$756.00" }, { ticked: false }, { ticked: false }],
    picks: [
      { label: "B18", name: "18 Base Cabinet", price: "$189.00", unpriced: false },
      { label: "Custom panel", name: null, price: "No rate", unpriced: true },
    ],
    summary: "Replaces 4 × B36 with 4 × B18, 4 × Custom panel.",
    ...{ blocker: null, applyTitle: "Replace line", applyDisabled: false },
  });
  expect(shown(form, "Trade").summary).toMatch(/Custom panel\. The price list Trade then sets the rate\.$/);
});

test("combines several lines into one item", () => {
  const form = ReplaceForm.setTicked(picked("W3030", "P3684"), "B36", true);
  expect(shown(form)).toMatchObject({ summary: "Replaces 2 lines with 1 × P3684.", applyTitle: "Combine 2 lines" });
  expect(ReplaceForm.replacement(form, LINES)).toEqual({ lineIDs: ["B36", "W3030"], additions: [addition("P3684")] });
});

test("says when a pick goes onto a line that stays", () => {
  expect(shown(picked("B36", "W3030", "B36")).summary).toBe(
    "Replaces 4 × B36 with 4 × W3030, 4 × B36. W3030 has a line already, which goes up to 6.",
  );
  expect(shown(picked("B36", "W3030", "B12")).summary).toMatch(
    / Lines that are there already go up: W3030 to 6, B12 to 4\.$/,
  );
});

test("a quantity follows the one ticked line until it is typed", () => {
  const form = ReplaceForm.setQuantity(picked("B36", "B18", "BF3"), "BF3", "1,200");
  const two = ReplaceForm.setTicked(form, "W3030", true);
  const other = ReplaceForm.setTicked(two, "B36", false);
  expect([form, two, other, picked("B12", "B18")].map(quantities)).toEqual([
    ["4", "1,200"],
    ["1", "1,200"],
    ["2", "1,200"],
    ["1"],
  ]);
  expect(ReplaceForm.replacement(other, LINES)?.additions).toEqual(["2 × B18", "1200 × BF3"].map(addition));
});

test("each cabinet keeps its count in another color, flat or assembled", () => {
  const lines = cabinetLines("3 × B30_GS", "1 × B30_GSx", "2 × SB36_GS");
  const all = lines.reduce(
    (form, { sourceItemID }) => ReplaceForm.setTicked(form, sourceItemID, true),
    picked("B30_GS"),
  );
  const counts = (...skus: readonly string[]) => {
    const form = skus.reduce((each, sku) => ReplaceForm.pick(each, cabinet(sku)), all);
    return form.picks.map(pick => `${ReplaceForm.quantityText(form, lines, pick)} ${pick.item.sku}`);
  };
  expect(counts("B30_WS", "B30_WSx", "SB36_WS")).toEqual(["3 B30_WS", "1 B30_WSx", "2 SB36_WS"]);
  expect(counts("B30_WS", "DB18_WS")).toEqual(["4 B30_WS", "1 DB18_WS"]);
});

test("an item is picked once, and forgets its quantity when it is taken off", () => {
  const typed = ReplaceForm.setQuantity(picked("B36", "B18"), "B18", "9");
  expect(quantities(ReplaceForm.pick(typed, cabinet("B18")))).toEqual(["9"]);
  expect(quantities(ReplaceForm.pick(ReplaceForm.unpick(typed, "B18"), cabinet("B18")))).toEqual(["4"]);
});

test.each<[ReplaceForm, string]>([
  [ReplaceForm.setTicked(picked("B36", "B18"), "B36", false), "Tick a line to take out."],
  [picked("gone", "B18"), "Tick a line to take out."],
  [picked("B36"), "Search the catalog and pick an item to put in."],
  ...["", "0", "-1", "two", "1,5"].map((text): [ReplaceForm, string] => [
    ReplaceForm.setQuantity(picked("B36", "B18", "BF3"), "BF3", text),
    "Enter a quantity greater than zero for BF3.",
  ]),
])("replaces nothing while it is blocked, case %$", (form, blocker) => {
  expect(shown(form)).toMatchObject({ blocker, applyDisabled: true });
  expect(ReplaceForm.replacement(form, LINES)).toBeNull();
});

test("is locked while it is applied, and shows a failure until the next change", () => {
  const locked = ReplaceForm.applying(picked("B36", "B18"));
  expect(shown(locked)).toMatchObject({ locked: true, applyDisabled: true });
  expect(ReplaceForm.setQuantity(ReplaceForm.setTicked(locked, "W3030", true), "B18", "9")).toBe(locked);
  const failed = ReplaceForm.failed(locked, "No answer.");
  expect(shown(failed)).toMatchObject({ locked: false, applyDisabled: false, error: "No answer." });
  expect([ReplaceForm.unpick(failed, "B18").error, ReplaceForm.applying(failed).error]).toEqual([null, null]);
});

test.each([
  [" ", 0, false],
  ["tk8", 1, false],
  ["cabinet", 30, false],
  ["piano", 0, true],
])("searching for %j", (query, count, noMatches) => {
  const state = shown(ReplaceForm.setQuery(picked("B36"), query));
  expect([state.results.length, state.noMatches]).toEqual([count, noMatches]);
});

test("offers items as they were last read, and none that is inactive by now", () => {
  const freshest = (item: InventoryItem) => ({ ...item, name: "New", status: item.sku === "CM2_WS" ? "inactive" : "" });
  const form = ReplaceForm.setQuery(picked("B36"), "crown");
  expect(replacementSearch(form, LINES, INDEX, freshest)).toMatchObject([{ sku: "CM4_WS", name: "New" }]);
});
