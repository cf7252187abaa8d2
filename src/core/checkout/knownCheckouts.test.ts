import { expect, test } from "vitest";
import { checkoutOf } from "../../testing/records/checkouts";
import type { JSONObject } from "../values/json";
import { type CheckoutNotice, isNoticeCurrent } from "./checkoutNotice";
import { KnownCheckouts } from "./knownCheckouts";

type Step = (known: KnownCheckouts) => KnownCheckouts;

const asked = (number: number) => ({ number, beganAt: number * 1_000 });
const at = (time: string) => `2026-01-05T${time}:00.000Z`;
const page = (rows: readonly JSONObject[], live = true) => ({ live, checkouts: rows.map(checkoutOf), next: null });

const read =
  (number: number, ...rows: JSONObject[]): Step =>
  known =>
    KnownCheckouts.withQuote(known, "501", page(rows), asked(number));
const listed =
  (number: number, ...rows: JSONObject[]): Step =>
  known =>
    KnownCheckouts.withPage(known, page(rows), asked(number));
const answered =
  (number: number, row: JSONObject): Step =>
  known =>
    KnownCheckouts.withAnswer(known, checkoutOf(row), asked(number));
const failedRead =
  (number: number, failure: number): Step =>
  known =>
    KnownCheckouts.withFailedRead(known, "501", asked(number), failure);
const lostChange =
  (failure: number): Step =>
  known =>
    KnownCheckouts.withLostChange(known, "501", failure);

const after = (steps: readonly Step[]) => steps.reduce((known, step) => step(known), KnownCheckouts.none);

const OPEN = { updatedAt: at("15:00") };
const PAID = { state: "recording", updatedAt: at("15:02") };
const CANCELLED = { state: "cancelled", updatedAt: at("15:02") };
const NEXT = { id: "c2", createdAt: at("16:00"), updatedAt: at("16:00") };

test.each([
  {
    what: "a read that began before the payment was checked",
    steps: [answered(2, PAID), read(1, OPEN)],
    shows: "c1 recording",
  },
  {
    what: "another copy of the same moment",
    steps: [read(1, OPEN), read(2, { ...OPEN, state: "review" })],
    shows: "c1 review",
  },
  { what: "a time that is none", steps: [read(1, { updatedAt: "soon" }), read(2, PAID)], shows: "c1 recording" },
  { what: "a missing time", steps: [read(1, PAID), read(2, { updatedAt: "" })], shows: "c1 recording" },
  {
    what: "an older sale that looks open",
    steps: [read(1, OPEN), listed(2, NEXT), read(3, OPEN)],
    shows: "c2 awaiting_payment",
  },
  { what: "a cancelled sale", steps: [read(1, OPEN), answered(2, CANCELLED)], shows: "none" },
  {
    what: "an older sale before a cancelled one",
    steps: [read(1, { ...NEXT, state: "cancelled" }, OPEN)],
    shows: "none",
  },
  { what: "another quote's", steps: [listed(1, { quoteId: "502" })], shows: "none" },
])("the card isn't mistaken about $what", ({ steps, shows }) => {
  const sale = KnownCheckouts.sale(after(steps), "501");
  expect(sale ? `${sale.id} ${sale.state}` : "none").toBe(shows);
});

test.each([
  { what: "nothing", steps: [], trust: "certain" },
  { what: "a failed read", steps: [read(1, OPEN), failedRead(2, 3)], trust: "uncertain" },
  { what: "a failed read, half a minute on", steps: [read(1, OPEN), failedRead(2, 3)], now: 31_001, trust: "stale" },
  { what: "a first read that failed", steps: [failedRead(1, 2)], trust: "stale" },
  { what: "a read that failed after a newer one came", steps: [read(2, OPEN), failedRead(1, 3)], trust: "certain" },
  { what: "a lost Cancel", steps: [read(1, OPEN), lostChange(2)], trust: "stale" },
  { what: "a read from before the loss", steps: [read(1, OPEN), lostChange(3), read(2, OPEN)], trust: "stale" },
  { what: "a read from after the loss", steps: [read(1, OPEN), lostChange(2), read(3, OPEN)], trust: "certain" },
  { what: "a list without news of it", steps: [read(1, OPEN), lostChange(2), listed(3, OPEN)], trust: "stale" },
  { what: "a list with news of it", steps: [read(1, OPEN), lostChange(2), listed(3, PAID)], trust: "certain" },
  { what: "a read that has lost the sale", steps: [read(1, OPEN), read(40)], now: 41_000, trust: "stale" },
  { what: "a read that has only an older copy", steps: [read(1, PAID), read(40, OPEN)], now: 41_000, trust: "stale" },
  { what: "a read that has it again", steps: [read(1, OPEN), read(40), read(41, OPEN)], now: 42_000, trust: "certain" },
  { what: "an answer about an older sale", steps: [read(1, NEXT), lostChange(2), answered(3, OPEN)], trust: "stale" },
])("after $what the card is $trust", ({ steps, now = 5_000, trust }) => {
  const known = after(steps);
  const [isUncertain, isStale] = [KnownCheckouts.isUncertain(known, "501"), KnownCheckouts.isStale(known, "501", now)];
  expect(isStale ? "stale" : isUncertain ? "uncertain" : "certain").toBe(trust);
  expect(KnownCheckouts.hasSale(known, "501")).toBe(trust === "certain" && steps.length > 0);
});

test("the read that began last says whether payments are taken", () => {
  const off = KnownCheckouts.withPage(KnownCheckouts.none, page([], false), asked(2));
  expect(read(1)(off).live).toBe(false);
  expect(read(3)(off).live).toBe(true);
});

const lostCheck: CheckoutNotice = { kind: "change", text: "No answer.", checkout: checkoutOf(OPEN) };

test.each<{ notice: CheckoutNotice; steps: readonly Step[]; stands: boolean }>([
  { notice: { kind: "read", text: "" }, steps: [failedRead(1, 2)], stands: true },
  { notice: { kind: "read", text: "" }, steps: [failedRead(1, 2), read(3)], stands: false },
  { notice: { kind: "start", text: "" }, steps: [read(1, CANCELLED)], stands: true },
  { notice: { kind: "start", text: "" }, steps: [read(1, CANCELLED, NEXT)], stands: false },
  { notice: lostCheck, steps: [read(1, OPEN), lostChange(2), read(3, OPEN)], stands: true },
  { notice: lostCheck, steps: [read(1, OPEN), lostChange(2), read(3, PAID)], stands: false },
])("a notice of a $notice.kind stands until it is answered: $stands", ({ notice, steps, stands }) => {
  expect(isNoticeCurrent(notice, after(steps), "501")).toBe(stands);
});
