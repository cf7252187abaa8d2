/*
 * Checks which price differences `recordAmountChanges` lists before an invoice is saved, and the
 * totals it gives with them. The cases build an input from a stored record with `inputOf`, replace
 * its lines or charges, and compare the answer. Line cases share one invoice with a total of 145,
 * while charge cases build their own record. The last test expects null when no amount differs.
 */
import { expect, test } from "vitest";
import { inputOf, recordOf } from "../../testing/records";
import { dec } from "../values/decimal";
import type { JSONObject } from "../values/json";
import { type AmountChange, recordAmountChanges } from "./amountChanges";
import type { RecordCharges, RecordDiscount } from "./recordCharges";
import type { ItemInputLine, RecordInputLine } from "./recordInput";

/** Books takes 5 off the first of its two lines. */
const LINE = { quantity: 1, unit: "pcs" };
const INVOICE = recordOf("invoice", {
  lines: [
    { ...LINE, lineId: "600", category: "header", name: "Kitchen" },
    {
      ...LINE,
      lineId: "601",
      itemId: "4001",
      sku: "B15",
      name: "Base 15",
      description: "Plywood",
      rate: 100,
      total: 95,
    },
    { ...LINE, lineId: "602", itemId: "4002", sku: "W30", name: "Wall 30", rate: 50 },
  ],
});
/**
 * The cast relies on the order of the invoice's lines: the header, then the two items. BASE counts
 * 95 and WALL 1 × 50, which gives the old total of 145.
 */
const [HEADER, BASE, WALL] = inputOf(INVOICE).lines as [RecordInputLine, ItemInputLine, ItemInputLine];
/**
 * A null `old` marks an added line, a null `now` a removed one.
 */
const change = (label: string, old: string | null, now: string | null): AmountChange => ({
  ...{ label, old: old === null ? null : dec(old), new: now === null ? null : dec(now) },
});

test.each<[what: string, lines: readonly RecordInputLine[], changes: readonly AmountChange[], newTotal: string]>([
  ["lines trade places", [BASE, HEADER, WALL], [], "145"],
  ["an item gets another text", [HEADER, BASE, { ...WALL, description: "Maple" }], [], "145"],
  ["a section gets another name", [{ ...HEADER, name: "Bath" } as RecordInputLine, BASE, WALL], [], "145"],
  [
    "a quantity changes",
    [HEADER, { ...BASE, quantity: dec("2") }, WALL],
    [change("Line 2: B15 · Base 15", "95", "200")],
    "250",
  ],
  [
    "a line is new and another is gone",
    [
      HEADER,
      WALL,
      { ...BASE, read: null, itemID: null, sku: "DB12", description: "Drawers\nMaple", rate: dec("1.005") },
    ],
    [change("Line 3: DB12 · Drawers Maple", null, "1.01"), change("B15 · Base 15", "95", null)],
    "51.01",
  ],
  [
    "a line gets another item",
    [HEADER, BASE, { ...WALL, itemID: null, sku: "DB12", description: "Drawers", rate: dec("60") }],
    [change("Line 3: DB12 · Drawers", "50", "60")],
    "155",
  ],
  [
    "a long text is cut",
    [HEADER, BASE, WALL, { ...WALL, read: null, sku: "X", description: "y".repeat(70) }],
    [change(`Line 4: X · ${"y".repeat(55)}…`, null, "50")],
    "195",
  ],
])("before the amounts are saved, %s", (_, lines, changes, newTotal) => {
  const expected = { changes, oldTotal: dec("145"), newTotal: dec(newTotal) };
  expect(recordAmountChanges(inputOf(INVOICE, { lines }))).toEqual(expected);
});

const percent = (value: string): RecordDiscount => ({ value: dec(value), percent: true });
const amount = (value: string): RecordDiscount => ({ value: dec(value), percent: false });

// Percentages are shown as texts and amounts as decimals. A removed discount of 20 becomes 0, but
// a missing one reads "None" beside 5%. A new adjustment text is listed even though the amount
// stays 3.
test.each<[before: JSONObject, changes: Partial<RecordCharges>, shown: readonly object[]]>([
  [{ discount: { value: 10, percent: true } }, { discount: percent("12.5") }, [{ old: "10%", new: "12.5%" }]],
  [{ discount: { value: 20, percent: false } }, { discount: null }, [{ old: dec("20"), new: dec("0") }]],
  [{ discount: { value: 10, percent: true } }, { discount: amount("20") }, [{ old: "10%", new: dec("20") }]],
  [{}, { discount: percent("5") }, [{ label: "Discount", old: "None", new: "5%" }]],
  [{ shipping: 8 }, { shipping: dec("9") }, [{ label: "Shipping", old: dec("8"), new: dec("9") }]],
  [
    { adjustment: 3 },
    { adjustmentDescription: " Delivery " },
    [{ label: "Adjustment: Delivery", old: dec("3"), new: dec("3") }],
  ],
])("charges of %j change to %j", (before, changes, shown) => {
  // `before` comes last so that it replaces the zero charges.
  const record = recordOf("invoice", { charges: { shipping: 0, adjustment: 0, ...before } });
  const charges = record.charges && { ...record.charges, ...changes };
  // The new total stays at the subtotal, because charges are listed but not added to it.
  expect(recordAmountChanges(inputOf(record, { charges }))).toMatchObject({
    changes: shown,
    newTotal: record.subtotal,
  });
});

test("there is nothing to confirm when only texts of the record change", () => {
  expect(recordAmountChanges(inputOf(INVOICE, { notes: "Thanks", charges: INVOICE.charges }))).toBeNull();
});
