/*
 * Checks the value rules beneath a refund form, without a screen or a service. Typed text becomes
 * amounts, amounts become the four unit counts of a line, and the resulting draft is fitted to a
 * plan and compared with plans and refunds. The record builders supply defaults that belong
 * together, so a table row states just what its case changes. Several expectations depend on those
 * defaults, such as a refund of $50.00 and two payments that can take $100.00 each.
 */
import { expect, test } from "vitest";
import { draftOf, planOf, refundOf } from "../../../testing/records/refunds";
import { Decimal, dec } from "../../values/decimal";
import { isRefundOf, planProblem } from "../plan/refundMatch";
import { shared, sharesProblem } from "../plan/refundShares";
import { readAmount, readMoney } from "../record/refundAmount";
import { RefundUnits, type UnitField } from "../record/refundUnits";
import { RefundDraft } from "./refundDraft";

test.each([
  ["", "0"],
  [" 3 ", "3"],
  ["3.", "3"],
  [".5", "0.5"],
  ["2.50", "2.5"],
])("%j is typed for %s", (typed, amount) => expect(readAmount(typed)?.toString()).toBe(amount));

// Signs, exponents, grouping commas and digits outside ASCII are refused instead of being read as
// something near.
test.each(["-1", "+1", "1e3", "1,000", ".", "1.2.3", "1 2", "٣"])("%j is no amount", typed => {
  expect(readAmount(typed)).toBeNull();
});

// A third decimal is refused, not rounded. An expected undefined stands for a refusal, because
// `?.` turns the null result into undefined.
test.each([
  ["50.005", undefined],
  ["138.995", undefined],
  ["50.00", "50"],
  ["", "0"],
])("%j is %s as money", (typed, amount) => expect(readMoney(typed)?.toString()).toBe(amount));

/**
 * Reads four counts in the order quantity, uncollected, returned, received. The cast hides a wrong
 * number of words from the compiler, so each text must have exactly four.
 */
const units = (text: string): RefundUnits => {
  const [quantity, uncollected, returned, received] = text.split(" ").map(dec) as [Decimal, Decimal, Decimal, Decimal];
  return { quantity, uncollected, returned, received };
};

// Changing one count moves the others so that uncollected plus returned fits in the quantity, and
// received fits in returned. Lowering 5 to 3 takes the 2 from the uncollected units first and
// leaves the returned ones. Raising a part raises the whole: 5 returned and 2 uncollected need 7.
test.each<[before: string, field: UnitField, value: number, after: string]>([
  ["5 3 2 2", "quantity", 3, "3 1 2 2"],
  ["5 0 5 0", "uncollected", 2, "7 2 5 0"],
  ["5 0 3 1", "received", 4, "5 0 4 4"],
  ["5 0 4 4", "returned", 0, "5 0 0 0"],
])("units of %s with %s set to %i are %s", (before, field, value, after) => {
  expect(RefundUnits.with(units(before), field, Decimal.of(value))).toEqual(units(after));
});

test("everything is what the customer has and what nobody collected, and of a gift card its balance", () => {
  const lines = [
    { lineItemId: "601", quantity: 3, handedOver: 1 },
    { lineItemId: "602", quantity: 2, giftCard: true },
    { lineItemId: "603", quantity: 2 },
  ];
  const all = (mode: string) => [...RefundDraft.withEverything(draftOf(), planOf({ lines, mode })).lines.values()];
  expect(all("paid_return")).toEqual(["3 2 1 1", "2 0 0 0", "2 0 2 2"].map(units));
  expect(all("before_pickup")[2]).toEqual(units("2 2 0 0"));
});

test("a draft gives way to its plan, and keeps what fits", () => {
  const draft = RefundDraft.withUnits(draftOf({ charges: Decimal.one }), null, "602", "quantity", Decimal.one);
  const less = planOf({ mode: "before_pickup", lines: [{ lineItemId: "601", quantity: "0.5" }] });
  const fitted = RefundDraft.fitting(draft, less);
  expect([fitted.charges, fitted.lines]).toEqual([Decimal.zero, new Map([["601", units("0.5 0 0.5 0")]])]);
  // Fitting a second time must return the same object, since identity is how a caller can tell
  // that nothing gave way.
  expect(RefundDraft.fitting(fitted, less)).toBe(fitted);
});

test("a reason is cut between characters", () => {
  // The emoji takes two UTF-16 units, 300 and 301. A cut at 300 would keep half of it, so the
  // whole character goes.
  expect(RefundDraft.withReason(draftOf(), `${"a".repeat(299)}🚪`).reason).toBe("a".repeat(299));
});

// Shares are listed in the plan's order, cash before card. Of 150, the card takes its limit of 100
// and cash the other 50. Of 300, both stop at 100 and the rest stays unshared.
test.each([
  ["150", "50 100"],
  ["300", "100 100"],
  ["80", "0 80"],
])("a refund of %s goes to the card first", (amount, shares) => {
  const { tenders } = planOf();
  expect(
    shared(tenders, dec(amount))
      .map(({ share }) => share)
      .join(" "),
  ).toBe(shares);
});

// A payment's limit is reported before a wrong sum: 101 breaks both rules. An unknown payment is
// refused even with a share of 0 and a correct total.
test.each([
  [{ p1: "20", p2: "30" }, null],
  [{ p2: "49.99" }, "add up to $49.99, not the $50.00"],
  [{ p2: "101" }, "At most $100.00 can go back to the card payment."],
  [{ p2: "50", p3: "0" }, "only across this sale's payments"],
])("a split of %j is refused: %s", (split, problem) => {
  const shares = new Map(Object.entries(split).map(([id, share]) => [id, dec(share)]));
  const said = sharesProblem(planOf(), shares);
  // A null problem passes through `&&`, so the same line also checks that nothing is said.
  expect(said).toEqual(problem && expect.stringContaining(problem));
});

const QUOTE = { id: "701", number: "QT-701", total: dec("100") };
const EXCHANGE = { kind: "exchange", quote: QUOTE } as const;
const exchange = (quoteNumber: string) => ({ mode: "exchange", exchange: { quoteNumber, owed: 50 } });

// Invoice and quote numbers match regardless of case, and spaces around the invoice number don't
// count. The kind of the draft must also agree with the mode of the plan.
test.each([
  { draft: {}, plan: { number: " inv-501" }, problem: null },
  { draft: {}, plan: { number: "INV-502" }, problem: "another invoice's" },
  { draft: {}, plan: { mode: "retainer" }, problem: "doesn't match" },
  { draft: {}, plan: exchange(""), problem: "doesn't match" },
  { draft: EXCHANGE, plan: exchange("qt-701"), problem: null },
  { draft: EXCHANGE, plan: exchange("QT-702"), problem: "doesn't match" },
  { draft: { kind: "exchange" } as const, plan: { mode: "exchange" }, problem: null },
])("a plan of $plan for $draft.kind: $problem", ({ draft, plan, problem }) => {
  const said = planProblem(planOf(plan), draftOf(draft), "INV-501");
  expect(said).toEqual(problem && expect.stringContaining(problem));
});

const MADE = { tenders: [{ paymentId: "p2", kind: "card", amount: 50, status: "PENDING" }] };
const LINE = { lineItemId: "601", quantity: 1, returned: 1 };

// A payment of 0 moves no money and is ignored. Lines are compared one to one, so a repeated line
// differs even though each copy equals the chosen one.
test.each([
  { what: "as it was chosen", row: {}, is: true },
  { what: "with a payment of nothing", row: { tenders: [...MADE.tenders, { paymentId: "p1", amount: 0 }] }, is: true },
  { what: "of another amount", row: { amount: 49 }, is: false },
  { what: "to another payment", row: { tenders: [{ paymentId: "p1", amount: 50 }] }, is: false },
  { what: "with another line", row: { lines: [LINE, { ...LINE, lineItemId: "602" }] }, is: false },
  { what: "with a line twice", row: { lines: [LINE, LINE] }, is: false },
  { what: "whose goods are in the store", row: { lines: [{ ...LINE, received: 1 }] }, is: false },
  { what: "for other goods", row: { kind: "exchange" }, is: false },
])("a refund $what is the draft's: $is", ({ row, is }) => {
  const refund = refundOf({ ...MADE, lines: [LINE], ...row });
  expect(isRefundOf(refund, draftOf(), planOf())).toBe(is);
});
