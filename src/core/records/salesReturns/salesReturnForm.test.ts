/*
 * Tests the path from typed texts to a save: the form is parsed and validated, turned into the
 * JSON that is sent, and compared with the loaded return to find what the user must confirm. Each
 * test loads a return with `returnOf`, types into it through `typed`, and reads the result of
 * `checkedSalesReturn`.
 */
import { expect, test } from "vitest";
import { returnOf } from "../../../testing/records/salesReturns";
import { dec } from "../../values/decimal";
import { receiptWarning, salesReturnConfirmation } from "./salesReturnConfirmation";
import { checkedSalesReturn, SalesReturnForm } from "./salesReturnForm";
import { salesReturnInputJSON } from "./salesReturnInput";

type Typed = { readonly [field: string]: string };

/**
 * Applies the texts one after the other to a freshly loaded form. `SalesReturnForm.type` ignores
 * unknown fields, so a misspelled field name here leaves the form as it was instead of failing.
 */
function typed(texts: Typed, read = returnOf()): SalesReturnForm {
  return Object.entries(texts).reduce(
    (form, [field, text]) => SalesReturnForm.type(form, field, text),
    SalesReturnForm.of(read),
  );
}

// Each row has to break exactly one rule, because the list of problems must match in full. Several
// values sit just past a limit: 101 characters, 1000000.5 against 1,000,000, or seven decimal
// places against six. "2026-02-30" has the right format but is no real day.
test.each<[said: string, typed: Typed]>([
  ["Enter the sales return number.", { number: " " }],
  ["The sales return number can be at most 100 characters.", { number: "R".repeat(101) }],
  ["The sales return number can't have line breaks or control characters.", { number: "RMA\t1" }],
  ["Enter the sales return date as YYYY-MM-DD.", { date: "2026-02-30" }],
  ["The reason can be at most 1000 characters.", { reason: "é".repeat(1001) }],
  ["B15: enter the quantity returned.", { "quantity.601": "" }],
  [
    "B15: enter a quantity above 0. To return none of it, change the return in Zoho Inventory.",
    { "quantity.601": "0" },
  ],
  ["B15: the quantity is too large.", { "quantity.601": "1000000.5" }],
  ["B15: the quantity can have at most 6 decimal places.", { "quantity.601": "1.0000005" }],
  ["RR-00001: enter what it received of W30 (0 for none).", { "receipt.801.quantity.602": "1,5" }],
  ["RR-00001: enter the receipt date as YYYY-MM-DD.", { "receipt.801.date": "9 January" }],
  ["RR-00001: enter each received quantity as 0 or more.", { "receipt.801.quantity.602": "-1" }],
  [
    "RR-00001 has to receive something. To remove a receipt, delete it in Zoho Inventory.",
    { "receipt.801.quantity.601": "0" },
  ],
  [
    "B15 would be received more than it is returned. Lower what its receipts receive, or return more of it.",
    { "receipt.801.quantity.601": "3" },
  ],
])("%s", (said, texts) => {
  // `hasChanges` is true for two reasons: a number that can't be parsed sets it without a
  // comparison, and the other texts differ from the loaded ones.
  expect(checkedSalesReturn(typed(texts))).toMatchObject({ hasChanges: true, problems: [said] });
});

test("what nobody has touched is no change, and goes back as it was read", () => {
  const received = { id: "801", number: "RR-00001", date: "9 January", notes: " As it came \n" };
  // The loaded values break rules on purpose: the reason is too long, a returned quantity is 0,
  // and the receipt date isn't YYYY-MM-DD. They must pass as long as nobody changes them.
  const read = returnOf({
    reason: ` ${"é".repeat(1001)}`,
    lines: [
      { lineId: "601", sku: "B15", rate: 189, quantity: 0 },
      { lineId: "602", sku: "W30", rate: 50, quantity: "1.50" },
    ],
    // A receipt with a duplicate line, and with a line that the return doesn't have.
    receipts: [{ ...received, lines: ["602", "602", "999"].map(lineId => ({ lineId, quantity: 0.5 })) }],
  });
  expect(checkedSalesReturn(typed({ "quantity.602": "1.50 ", "receipt.801.notes": "As it came" }, read))).toMatchObject(
    { hasChanges: false, problems: [] },
  );
  const { input, problems } = checkedSalesReturn(typed({ number: " RMA-502 " }, read));
  expect(problems).toEqual([]);
  expect(input).toMatchObject({ number: "RMA-502", reason: read.reason, receipts: null });
  const corrected = checkedSalesReturn(typed({ "receipt.801.date": "2026-01-09" }, read));
  const [receipt] = corrected.input?.receipts ?? [];
  expect(receipt).toMatchObject({ date: "2026-01-09", notes: received.notes });
  expect(receipt?.lines).toContainEqual({ lineID: "999", quantity: dec("0.5") });
});

test("a save with one corrected receipt has all of them, and the others as they were", () => {
  const lines = [{ lineId: "601", quantity: 1 }];
  const [first, second] = ["801", "802"].map(id => ({ id, number: "", date: "2026-01-09", notes: " ", lines }));
  const form = typed(
    { "receipt.802.quantity.601": "0", "receipt.802.quantity.602": "1" },
    returnOf({ receipts: [first, second] }),
  );
  const { input } = checkedSalesReturn(form);
  expect(JSON.parse(JSON.stringify(input && salesReturnInputJSON(input, form.read).receipts))).toMatchObject([
    { id: "801", notes: " ", lines: [{ lineId: "601", quantity: { $decimal: "1" } }] },
    {
      id: "802",
      lines: [
        { lineId: "601", quantity: { $decimal: "0" } },
        { lineId: "602", quantity: { $decimal: "1" } },
      ],
    },
  ]);
});

// With 1 credited without a return, the credit goes from (2 + 1) × 189 = 567 to (1 + 1) × 189 =
// 378. Without it, the credit goes from 378 to 189.
test.each([
  {
    what: "what is credited without coming back",
    notReceived: 1,
    label: "2 + 1 credit only → 1 + 1 credit only",
    old: "567",
    now: "378",
  },
  { what: "another quantity", notReceived: 0, label: "2 → 1", old: "378", now: "189" },
])("a save asks to confirm $what", ({ notReceived, label, old, now }) => {
  const read = returnOf({ lines: [{ lineId: "601", sku: "B15", rate: 189, quantity: 2, notReceived }] });
  const { input } = checkedSalesReturn(typed({ "quantity.601": "1", reason: "Too wide" }, read));
  const amounts = { oldTotal: dec(old), newTotal: dec(now) };
  expect(input && salesReturnConfirmation(read, input)).toMatchObject({
    amounts: { changes: [{ label: `B15 × ${label}`, old: dec(old), new: dec(now) }], ...amounts },
    replaced: [],
  });
});

test("a save warns of the receipts that it replaces", () => {
  const receipt = { date: "2026-01-09", lines: [{ lineId: "601", quantity: 1 }] };
  // The second receipt has no number, so the warning has to fall back to its ID.
  const read = returnOf({
    receipts: [
      { ...receipt, id: "801", number: "RR-1" },
      { ...receipt, id: "802" },
    ],
  });
  const warningOf = (texts: Typed) => {
    const { input } = checkedSalesReturn(typed(texts, read));
    return receiptWarning((input && salesReturnConfirmation(read, input)?.replaced) ?? []);
  };
  expect(warningOf({ reason: "Too wide" })).toBeNull();
  expect(warningOf({ "receipt.802.notes": "Split" })).toContain("so receipt 802 will be deleted and recorded again");
  // Receipt 802 is typed first, but the warning keeps the order of the loaded receipts.
  const both = warningOf({ "receipt.802.notes": "Split", "receipt.801.date": "2026-01-10" });
  expect(both).toContain("so receipts RR-1, 802 will each be deleted");
});
