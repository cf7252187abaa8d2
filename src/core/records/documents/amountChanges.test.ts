/*
 * Checks which amounts a save would change and which new total goes with them. The fixtures build
 * an invoice of 150 from a header and two items and turn it into editable lines, which each case
 * reorders, edits, adds to or removes. A line keeps its link to the line it was read from unless a
 * case sets `read` to null, and that link decides between an edit and an addition. Later cases
 * cover discounted lines, a subtotal that differs from its lines, and charges, which are listed
 * but leave the new total at the subtotal.
 */
import { expect, test } from "vitest";
import { inputOf, recordOf } from "../../../testing/records/records";
import { dec } from "../../values/decimal";
import type { JSONObject } from "../../values/json";
import { type AmountChange, BY_BOOKS, recordAmountChanges } from "./amountChanges";
import type { RecordCharges, RecordDiscount } from "./recordCharges";
import type { ItemInputLine, RecordInputLine } from "./recordInput";
import type { RecordView } from "./recordView";

const LINE = { quantity: 1, unit: "pcs" };
const linesOf = (total: number) => ({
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
      total,
    },
    { ...LINE, lineId: "602", itemId: "4002", sku: "W30", name: "Wall 30", rate: 50 },
  ],
});
/**
 * The total of 100 equals 1 × 100, so no line looks discounted. New lines can therefore be
 * calculated as quantity times rate.
 */
const INVOICE = recordOf("invoice", linesOf(100));
/** Invoice with a discount of 5 on the first of its two items. */
const DISCOUNTED = recordOf("invoice", linesOf(95));
/**
 * The cast holds only for records made with `linesOf`, which puts the header first and the two
 * items after it. Pass the lines back with the same record, because a line counts as kept only if
 * its `read` is the very object in that record.
 */
const partsOf = (record: RecordView) => inputOf(record).lines as [RecordInputLine, ItemInputLine, ItemInputLine];
const [HEADER, BASE, WALL] = partsOf(INVOICE);
/**
 * A null side means that the line doesn't exist there: `old` for an added line, `new` for a
 * removed one.
 */
const change = (label: string, old: string | null, now: string | null): AmountChange => ({
  ...{ label, old: old === null ? null : dec(old), new: now === null ? null : dec(now) },
});

// The added line costs 1 × 1.005, rounded to 1.01, so with the wall unit the total is 51.01. A
// removed line comes last and has no number, as it has no place any more. A line that gets another
// item still shows its old amount of 50, because its `read` stays. In the long label, "X · " takes
// 4 characters and leaves 55 of the 59 for the text.
test.each<[what: string, lines: readonly RecordInputLine[], changes: readonly AmountChange[], newTotal: string]>([
  ["lines trade places", [BASE, HEADER, WALL], [], "150"],
  ["an item gets another text", [HEADER, BASE, { ...WALL, description: "Maple" }], [], "150"],
  ["a section gets another name", [{ ...HEADER, name: "Bath" } as RecordInputLine, BASE, WALL], [], "150"],
  [
    "a quantity changes",
    [HEADER, { ...BASE, quantity: dec("2") }, WALL],
    [change("Line 2: B15 · Base 15", "100", "200")],
    "250",
  ],
  [
    "a line is new and another is gone",
    [
      HEADER,
      WALL,
      { ...BASE, read: null, itemID: null, sku: "DB12", description: "Drawers\nMaple", rate: dec("1.005") },
    ],
    [change("Line 3: DB12 · Drawers Maple", null, "1.01"), change("B15 · Base 15", "100", null)],
    "51.01",
  ],
  [
    "a line gets another item",
    [HEADER, BASE, { ...WALL, itemID: null, sku: "DB12", description: "Drawers", rate: dec("60") }],
    [change("Line 3: DB12 · Drawers", "50", "60")],
    "160",
  ],
  [
    "a long text is cut",
    [HEADER, BASE, WALL, { ...WALL, read: null, sku: "X", description: "y".repeat(70) }],
    [change(`Line 4: X · ${"y".repeat(55)}…`, null, "50")],
    "200",
  ],
])("before the amounts are saved, %s", (_, lines, changes, newTotal) => {
  const expected = { changes, oldTotal: dec("150"), newTotal: dec(newTotal) };
  expect(recordAmountChanges(inputOf(INVOICE, { lines }))).toEqual(expected);
});

// The base line costs 95 instead of 1 × 100. Its amount stays known only while item, quantity and
// rate stay the same, so another description still gives 95 + 50 = 145. The wall line has no
// discount of its own, so doubling it gives 2 × 50 and a total of 195. A new line or a new item
// has no earlier amount to go by, and one discounted line in the record is enough to leave its
// amount to Books.
test.each<
  [
    what: string,
    change: (base: ItemInputLine, wall: ItemInputLine) => ItemInputLine[],
    rows: unknown[],
    newTotal: string | null,
  ]
>([
  ["another description", (base, wall) => [{ ...base, description: "Maple" }, wall], [], "145"],
  ["another quantity", (base, wall) => [{ ...base, quantity: dec("2") }, wall], [BY_BOOKS], null],
  ["another line's quantity", (base, wall) => [base, { ...wall, quantity: dec("2") }], [dec("100")], "195"],
  ["another line's item", (base, wall) => [base, { ...wall, itemID: null, sku: "DB12" }], [BY_BOOKS], null],
  ["a line more", (base, wall) => [base, wall, { ...wall, read: null, sku: "DB12" }], [BY_BOOKS], null],
  ["no discounted line any more", (_, wall) => [wall], [null], "50"],
])("beside a discounted line, no amount is shown that Books wouldn't make: %s", (_, change, rows, newTotal) => {
  const [header, base, wall] = partsOf(DISCOUNTED);
  const changes = recordAmountChanges(inputOf(DISCOUNTED, { lines: [header, ...change(base, wall)] }));
  expect(changes?.changes.map(row => row.new)).toEqual(rows);
  expect(changes?.newTotal?.toString() ?? null).toBe(newTotal);
});

// The lines add up to 150, not 140. Reordering them lists no amount, so the old subtotal is
// repeated, but removing one lists a change and the sum can't be trusted to give the new subtotal.
test("a subtotal that isn't the sum of the lines stays until an amount changes, and then is Books' to say", () => {
  const record = recordOf("invoice", { ...linesOf(100), subtotal: 140 });
  const [header, base, wall] = partsOf(record);
  const newTotal = (lines: RecordInputLine[]) => recordAmountChanges(inputOf(record, { lines }))?.newTotal;
  expect(newTotal([base, header, wall])).toEqual(dec("140"));
  // `toBeNull` doesn't accept undefined, so this also fails if no changes are returned at all.
  expect(newTotal([header, base])).toBeNull();
});

const percent = (value: string): RecordDiscount => ({ value: dec(value), percent: true });
const amount = (value: string): RecordDiscount => ({ value: dec(value), percent: false });

// A missing discount is shown as "None" if the other side is a percentage, and as 0 if it is an
// amount. A new adjustment description is listed even though the amount stays at 3, with its
// spaces trimmed.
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
  // Charges that a case doesn't name are equal on both sides, so exactly one row is expected.
  const record = recordOf("invoice", { charges: { shipping: 0, adjustment: 0, ...before } });
  const charges = record.charges && { ...record.charges, ...changes };
  expect(recordAmountChanges(inputOf(record, { charges }))).toMatchObject({
    changes: shown,
    newTotal: record.subtotal,
  });
});

test("there is nothing to confirm when only texts of the record change", () => {
  // Passing the record's own charges shows that equal charges don't count as a change.
  expect(recordAmountChanges(inputOf(INVOICE, { notes: "Thanks", charges: INVOICE.charges }))).toBeNull();
});
