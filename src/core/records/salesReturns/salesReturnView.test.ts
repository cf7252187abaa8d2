/*
 * Checks that one unusable or duplicate value makes the whole return unreadable, instead of being
 * dropped from it.
 */
import { expect, test } from "vitest";
import { returnOf } from "../../../testing/records/salesReturns";

const LINE = { lineId: "601", rate: 189, quantity: 2 };
const RECEIPT = { id: "801", lines: [{ lineId: "601", quantity: 1 }] };

test.each([
  { kind: "invoice" },
  { id: "12a" },
  { lines: null },
  { lines: [{ ...LINE, rate: "much" }] },
  { lines: [LINE, LINE] },
  { receipts: [{ ...RECEIPT, lines: [{ lineId: "601" }] }] },
  { receipts: [RECEIPT, RECEIPT] },
])("a sales return with %o is refused whole", changes => {
  expect(() => returnOf(changes)).toThrow("can't be read");
  // The same line and receipt load without the change, so the change alone causes the refusal.
  expect(returnOf({ lines: [LINE], receipts: [RECEIPT] }).receipts).toHaveLength(1);
});
