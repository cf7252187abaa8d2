import { expect, test } from "vitest";
import { cash, claim, refundOf } from "../../../testing/records/refunds";
import { entryOfRefund } from "../../salesHistory/entryOfSale";
import { dec } from "../../values/decimal";
import { refundProgress } from "../card/refundProgress";
import { KnownRefunds } from "../knownRefunds";
import { Refund } from "./refund";

const tenderOf = (changes: object) => refundOf({ tenders: [cash({ ...changes })] }).tenders[0];

test.each([
  { what: "a state that is new", row: { state: "paused" }, read: { state: "unknown" }, isUnderstood: false },
  { what: "a provider that is new", row: { provider: "till" }, read: { provider: "unknown" }, isUnderstood: false },
  { what: "a way that is new", row: { mode: "swap" }, read: { mode: "unknown" }, isUnderstood: false },
  { what: "no title", row: { provider: "shopify", state: "refunding" }, read: { stateTitle: "Refunding in Shopify" } },
  { what: "a currency in small letters", row: { currency: "cad" }, read: { currency: "CAD" } },
  { what: "lines that are none", row: { lines: [7] }, read: { lines: [] } },
  {
    what: "figures and flags as texts",
    row: { amount: "12.50", mine: "TRUE" },
    read: { amount: dec("12.5"), mine: true },
  },
  { what: "no payments", row: { tenders: undefined }, read: { tenders: [] } },
])("a refund is read with $what", ({ row, read, isUnderstood = true }) => {
  const refund = refundOf(row);
  expect(refund).toMatchObject(read);
  expect([Refund.isUnderstood(refund), Refund.isOpen(refund)]).toEqual([isUnderstood, true]);
});

test.each([
  { id: " " },
  { id: "r".repeat(65) },
  { tenders: null },
  { tenders: [7] },
  { tenders: [cash({ paymentId: " " })] },
  { tenders: [cash(), cash({ paymentId: " p1" })] },
  { tenders: [cash({ handback: "yes" })] },
])("%j can't be read", row => {
  expect(() => refundOf(row)).toThrow("a refund Tessan could not read");
});

test.each([
  { what: "confirmed by its claim", row: { handback: claim("k1", { state: "confirmed" }) }, read: { confirmed: true } },
  { what: "a service that shares no claims", row: { handback: undefined }, read: { isShared: false, claim: null } },
  {
    what: "a claim's state that is new",
    row: { handback: claim("k1", { state: "lent" }) },
    read: { claim: { state: "unknown" } },
  },
  {
    what: "a device's name that ends in an emoji",
    row: { handback: claim("k1", { device: `${"d".repeat(79)}🚪` }) },
    read: { claim: { device: "d".repeat(79) } },
  },
  { what: "less than nothing repaid", row: { repaid: -1 }, read: { repaid: null } },
])("a payment is read with $what", ({ row, read }) => expect(tenderOf(row)).toMatchObject(read));

test.each([
  ["2026-01-05T15:00:01.000Z", "2026-01-05T15:00:00.000Z", "shown"],
  ["2026-01-05T15:00:00.000Z", "2026-01-05T15:00:00.000Z", "answer"],
  ["soon", "2026-01-05T15:00:00.000Z", "answer"],
])("of a copy shown from %s and an answer from %s the %s is newer", (shownAt, answeredAt, newer) => {
  const [shown, answer] = [refundOf({ updatedAt: shownAt }), refundOf({ updatedAt: answeredAt })];
  expect(Refund.newer(answer, shown)).toBe(newer === "shown" ? shown : answer);
});

test("an answer that was long on its way doesn't take back that the customer has the cash", () => {
  const [before, after] = [refundOf(), refundOf({ tenders: [cash({ confirmed: true })] })];
  expect([Refund.newer(before, after), Refund.newer(after, before)]).toEqual([after, after]);
});

test("an invoice shows its open refund, or else the newest", () => {
  const old = refundOf({ id: "r1", state: "completed" });
  const open = refundOf({ id: "r2", state: "soon", createdAt: "2026-01-04T15:00:00.000Z" });
  const newest = refundOf({ id: "r3", state: "closed", createdAt: "2026-01-06T15:00:00.000Z" });
  expect([Refund.latest([old, open, newest])?.id, Refund.latest([old, newest])?.id]).toEqual(["r2", "r3"]);
  expect(KnownRefunds.otherOpen(KnownRefunds.ofDemo([old, open]), "501", "r2")).toBeNull();
});

test("the sales history lists it", () => {
  const entry = entryOfRefund(refundOf({ creditNoteNumber: "CN-1" }));
  expect(entry).toMatchObject({ kind: "refund", invoiceID: "501", number: "INV-501", creditNoteNumber: "CN-1" });
});

const CARD = { paymentId: "p2", kind: "card", amount: 50, status: "PENDING" };
const SENT = { state: "awaiting_provider", tenders: [CARD], lines: [{ lineItemId: "601", quantity: 1 }] };

test.each([
  { what: "by card", row: SENT, rows: "○ Refunded in Square, ○ Credit note, ○ Refund recorded in Zoho Books" },
  {
    what: "by card, and over",
    row: { ...SENT, state: "completed", creditNoteNumber: "CN-1" },
    rows: "✓ Refunded in Square, ✓ Credit note (CN-1), ✓ Refund recorded in Zoho Books",
  },
  {
    what: "which Books doesn't have",
    row: { ...SENT, state: "completed", booksPending: ["p2"] },
    rows: "○ Refunded in Square, ✓ Credit note, ✓ Refund recorded in Zoho Books",
  },
  {
    what: "in cash that Square won't record",
    row: { state: "recording", tenders: [cash({ status: "UNRECORDED", confirmed: true })], salesReturnNumber: "RMA-1" },
    rows: "✓ Money back with the customer, ○ Sales return (RMA-1) and receive, ○ Credit note, ○ Refund recorded in Zoho Books",
  },
  {
    what: "of goods that nobody collected",
    row: { ...SENT, mode: "before_pickup", lines: [{ quantity: 1, uncollected: 1 }] },
    rows: "○ Refunded in Square, ○ Uncollected units taken off the sales order and invoice, ○ Refund recorded in Zoho Books",
  },
  {
    what: "for other goods",
    row: { kind: "exchange", mode: "exchange", state: "collecting", tenders: [], lines: [], freed: 50 },
    rows: "✓ Replacement invoiced, ✓ Credit applied to the replacement invoice, ○ Difference collected on Square Register",
  },
  { what: "in a state that is new", row: { state: "soon" }, rows: "" },
])("progress of a refund $what", ({ row, rows }) => {
  const progress = refundProgress(refundOf(row)).map(({ title, done }) => `${done ? "✓" : "○"} ${title}`);
  expect(progress.join(", ")).toBe(rows);
});
