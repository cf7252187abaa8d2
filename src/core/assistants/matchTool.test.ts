/*
 * Runs matchTool on short lists and checks the status, price and candidates of each line, the
 * estimate, and the advice on what to do next. The catalog is built so that the assembled version
 * of a cabinet can be present once, missing, or present twice, which leads to different outcomes
 * for the same kind of line.
 */
import { expect, test } from "vitest";
import { cabinet, cabinets } from "../../testing/records/cabinets";
import { quotingCatalog } from "../../testing/records/quotingCatalog";
import type { JSONObject } from "../values/json";
import { matchTool } from "./matchTool";

/** B36 has no assembled version, and W3030 has two. */
const catalog = quotingCatalog([
  ...cabinets("B30_WS", "B30_WSx", "B36_WS", "W3030_WS", "W3036_WS", "W3036_WSx"),
  ...["first", "second"].map(id => cabinet("W3030_WSx", { id })),
]);
const match = (given: JSONObject) => matchTool(given, catalog);

/** Each line as "row status SKU × quantity = total | candidates". */
const shown = ({ lines }: ReturnType<typeof match>) =>
  lines.map(({ row, status, sku, quantity, lineTotal, candidates }) =>
    [
      `${row} ${status} ${sku} × ${quantity} = ${lineTotal}`,
      ...(candidates ? [candidates.map(({ sku }) => sku)] : []),
    ].join(" | "),
  );

test("a list is matched, priced and summed up", () => {
  const result = match({ text: "Hello Sam,\n2 B30_WS\nbase cabinet 36\nwall cabinet 30\nZZ99" });
  // Lines without a quantity count as 1. The subtotal is 378.00 + 189.00 = 567.00, and the
  // unmatched ZZ99 counts among linesToChoose.
  expect(shown(result)).toEqual([
    "2 exact B30_WS × 2 = 378.00",
    "3 likely B36_WS × 1 = 189.00 | B36_WS",
    "4 choose null × 1 = null | W3036_WS,W3030_WS",
    "5 unmatched null × 1 = null | ",
  ]);
  expect(result).toMatchObject({
    catalog: { organization: "Quorvel", currency: "USD", syncedAt: "2026-01-05T15:04:00Z", items: 8 },
    assembled: false,
    productLine: "WS",
    ignored: [{ row: 1, text: "Hello Sam," }],
    estimate: { subtotal: "567.00", pricedLines: 2, linesWithoutPrice: 0, linesToChoose: 2 },
  });
});

test("assembled, a line needs a pick where its version is missing or there are several", () => {
  // "1 B36" names an item exactly but has no assembled version, so it ends up unmatched. "0 B36"
  // isn't exact, and its candidate is dropped for the same reason. "base cabinet" loses B36_WS too
  // but can still offer B30_WSx.
  const result = match({ text: "1 B30\n1 B36\n1 W3030\n0 B36\nbase cabinet", assembled: true });
  expect(shown(result)).toEqual([
    "1 exact B30_WSx × 1 = 189.00",
    "2 unmatched null × 1 = null | ",
    "3 choose null × 1 = null | W3030_WSx,W3030_WSx",
    "4 unmatched null × 1 = null | ",
    "5 choose null × 1 = null | B30_WSx",
  ]);
  expect(result.lines[1]?.note).toContain("no assembled version of B36_WS. Pick another item");
  const missing = / The catalog has no assembled version of B36_WS, so it isn't offered\.$/;
  // Places count from 0, so these are rows 4 and 5.
  for (const place of [3, 4]) expect(result.lines[place]?.note).toMatch(missing);
});

// In the last text, row 3 holds two unmatched items but is named once.
test.each([
  { text: "Hello Sam,", next: /^No cabinets found in the text/ },
  { text: "2 B30\nB36", next: /^Every line is a catalog SKU\. Call estimate_quote/ },
  { text: "base cabinet 36", next: /^Confirm the likely lines/ },
  { text: "base cabinet 36\nZZ99", next: /^Row 2 needs a pick/ },
  { text: "ZZ98\nB30\n1 ZZ99, 2 ZZ97", next: /^Rows 1, 3 need a pick/ },
])("after “$text” the assistant is told what to do", ({ text, next }) => expect(match({ text }).next).toMatch(next));

test("the longest text is read, and a longer one refused", () => {
  // padEnd fills the text with spaces to exactly 100,000 characters, so the one added below
  // exceeds the limit. Blank characters count as well.
  const text = "B30\n".padEnd(100_000);
  expect(match({ text }).lines).toHaveLength(1);
  expect(() => match({ text: `${text} ` })).toThrow("text is too long; send at most 100,000 characters at a time.");
});
