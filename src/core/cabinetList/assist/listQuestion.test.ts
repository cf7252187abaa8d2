import { expect, test } from "vitest";
import { cabinet, cabinets } from "../../../testing/records/cabinets";
import type { InventoryItem } from "../../catalog/inventoryItem";
import { atOnce } from "../../http/steps";
import { ListReview } from "../review/listReview";
import { askedRows } from "./askedRows";
import { catalogText } from "./catalogText";
import { lineText } from "./lineText";
import { listQuestion } from "./listQuestion";

const ITEMS = cabinets("B15_WS", "B30_WS", "B30_WSx", "W3030_WS", "W3036_WS");

function messageFor(...lines: readonly string[]): string {
  const review = ListReview.of(lines.join("\n"), ITEMS, {});
  const without = review.rows.findIndex(({ line }) => line.text === "YY12");
  return atOnce(listQuestion(ListReview.change(review, without, { wanted: false }))).request.message;
}

test("a question has the open lines, what the rules make of them, and what follows", () => {
  const lines = [
    "2 B30",
    "w30 for $350",
    "ZZ15, call 555-123-4567",
    "B15 12",
    "B15 + B30",
    "ZZ16",
    "Thanks!",
    "ZZ17",
    "YY12",
  ];
  expect(messageFor(...lines)).toBe(`Product line: WS
Assembly: RTA
Lines already matched: B30_WS, B15_WS

# Lines to match
L1 (line 2): w30
Tessan's rules: several fit: W3036_WS, W3030_WS. "w30" could be any of these.
Next line: L2
L2 (line 3): zz15, call
Tessan's rules: not found. not in the catalog. search for the item.
Next line: L3
L3 (line 4): b15 12
Tessan's rules: several fit: B15_WS
Next line (line 5): b15, b30
L4 (line 6): zz16
Tessan's rules: not found. not in the catalog. search for the item.
L5 (line 8): zz17
Tessan's rules: not found. not in the catalog. search for the item.`);
});

test("the next line of a table is sent without its prices", () => {
  const message = messageFor("Item\tQty\tPrice", "ZZ15\t1\t350", "B30\t2\t475");
  expect(message).toContain("Next line (line 3): b30");
  expect(message).not.toMatch(/350|475/);
});

test.each([
  ["W3036 für José jo@example.com USD 1,200 each", "w3036 fur jose"],
  ["两个 Ｂ３０ 白色 $350.00", "两个 b30 白色"],
  ["угловой шкаф 36 @ 99", "угловой шкаф 36"],
])("“%s” is sent as “%s”", (text, sent) => expect(lineText(text)).toBe(sent));

test.each<{ what: string; items: readonly InventoryItem[]; productLine?: string; rows: readonly string[] }>([
  {
    what: "one row for both versions, in the order of the SKUs",
    items: [...ITEMS, cabinet("B30-12_WS")].toReversed(),
    rows: [
      "B15_WS | 15 Base Cabinet",
      "B30-12_WS | 30 x 12 Base Cabinet",
      "B30_WS | 30 Base Cabinet | x",
      "W3030_WS | 30 x 30 Wall Cabinet",
      "W3036_WS | 30 x 36 Wall Cabinet",
    ],
  },
  {
    what: "the chosen product line, and what is in none",
    items: cabinets("B15_WS", "B15_GS", "PAINT"),
    productLine: "GS",
    rows: ["B15_GS | 15 Base Cabinet", "PAINT | Paint"],
  },
  {
    what: "a description in place of a name, on one line",
    items: [cabinet("B15_WS", { name: " ", invoiceDescription: "Base  cabinet\t15in\nMaple" })],
    rows: ["B15_WS | Base cabinet 15in"],
  },
  { what: "nothing that can't be sold", items: [cabinet("B15_WS", { status: "inactive" }), cabinet("")], rows: [] },
])("the catalog's text has $what", ({ items, productLine = null, rows }) => {
  const [title, heading, ...written] = atOnce(catalogText(items, productLine)).split("\n");
  expect([title, heading?.slice(0, 10), written]).toEqual(["# Catalog", "SKU | name", rows]);
});

test("no question is about more than 40 lines, and the next begins with those that are left", () => {
  const lines = Array.from({ length: 45 }, (_, index) => `ZZ${index + 100}`);
  const nothing = { item: null, note: null, pieces: [], rest: null };
  let review = ListReview.of(lines.join("\n"), ITEMS, {});
  const spans = [1, 2, 3].map(() => {
    const asked = askedRows(review);
    review = ListReview.answer(review, new Map(asked.map(index => [index, nothing])));
    return [asked[0], asked.at(-1)];
  });
  expect(spans).toEqual([
    [0, 39],
    [40, 44],
    [0, 39],
  ]);
});
