import { expect, test } from "vitest";
import { COMPANY_ITEMS, cabinet, cabinets } from "../../testing/records/cabinets";
import { cabinetLines } from "../../testing/records/trim";
import type { InventoryItem } from "../catalog/inventoryItem";
import { trimChoices, trimItems } from "./trimChoices";
import { trimRows } from "./trimRow";

const INACTIVE = { id: "old", status: "Inactive" };
const TWO_LINES = cabinets("CM4_WS", "CM4_AB", "CM2_AB");

test.each<[what: string, catalog: readonly InventoryItem[], quote: string[], offered: string[]]>([
  ["crown alone, by size", cabinets("CM10_WS", "OCM8_WS", "CMX_WS", "c-m 2", "B24_WS"), [], ["c-m 2", "CM10_WS"]],
  ["nothing inactive", [cabinet("CM2"), cabinet("CM2", INACTIVE), cabinet("CM4", INACTIVE)], [], ["CM2"]],
  ["no SKU that two have", [cabinet("CM2_WS"), cabinet("CM4_WS"), cabinet(" CM4_WS ")], [], ["CM2_WS"]],
  ["no assembled twin", [cabinet("CM4_WS", INACTIVE), ...cabinets("CM4_WSx", "CM2_WSx")], [], ["CM2_WSx"]],
  ["the quote's main line", TWO_LINES, ["B24_WS", "B30_AB", "B36_ABx", "A", "B", "C"], ["CM2_AB", "CM4_AB"]],
  ["the earlier of two main lines", TWO_LINES, ["B24_WS", "B30_AB"], ["CM4_WS"]],
  ["all where that line has none", TWO_LINES, ["B24_GR"], ["CM2_AB", "CM4_AB", "CM4_WS"]],
  ["all to a quote without a line", cabinets("CM2", "CM4_WS"), ["B24"], ["CM2", "CM4_WS"]],
])("offers %s", (_, catalog, quote, offered) => {
  expect(trimChoices("crown", trimItems(catalog), quote).map(({ sku }) => sku)).toEqual(offered);
});

function started(lines: readonly string[], catalog = COMPANY_ITEMS) {
  const rows = trimRows(cabinetLines(...lines), trimItems(catalog));
  return rows.map(({ included, item, onQuote }) => `${included ? "☑" : "☐"} ${item.sku} ${onQuote}`);
}

test("starts with toe kick ticked, and the usual profile of each kind", () => {
  expect(started(["B24_WS", "W3030_WS"])).toEqual([
    ...["☑ TK8_WS 0", "☐ CM4_WS 0", "☐ LRM8_WS 0", "☐ SHOE_WS 0"],
    ...["☐ SBM2_WS 0", "☐ OCM8_WS 0", "☐ SM8_WS 0"],
  ]);
});

test("starts with the profile that the quote has first, and has no row for a kind that the catalog lacks", () => {
  const catalog = cabinets("LRM8_WS", "TLR8_WS", "TK8_WS");
  expect(started(["W3030_WS", "2 × TLR8_WS", "LRM8_WS", "1.5 × TLR8_WS"], catalog)).toEqual([
    "☐ TK8_WS 0",
    "☑ TLR8_WS 3.5",
  ]);
});
