import { expect, test } from "vitest";
import { refundOf, refusedWith } from "../../testing/records/refunds";
import { answeredNotes, cashNote, MoneyNotes, startNote } from "../owed/moneyNotes";
import { refundActions } from "./card/refundCard";
import { KnownRefunds } from "./knownRefunds";
import { RefundNotice } from "./start/refundNotice";

type Step = (known: KnownRefunds) => KnownRefunds;

const RIGHTS = { live: true, shopifyLive: true, canRefund: true };
const BEGUN = { state: "awaiting_provider", updatedAt: "2026-01-05T15:00:00.000Z" };
const LATER = { state: "recording", updatedAt: "2026-01-05T15:00:01.000Z" };

/** Reads the refunds. `request` is the number of the request, and a higher number is a later one. */
const read = (request: number, row: object | null = BEGUN, list: object = {}): Step => {
  const refunds = row ? [refundOf({ ...row })] : [];
  return known => KnownRefunds.withRead(known, "501", { ...RIGHTS, isPaused: false, refunds, ...list }, request);
};
const failedRead =
  (request: number): Step =>
  known =>
    KnownRefunds.withFailedRead(known, "501", request);
const refused =
  (code: string, request: number, end: number): Step =>
  known =>
    KnownRefunds.withChange(known, refundOf(), refusedWith(code), request, end);
const after = (steps: readonly Step[]) => steps.reduce((known, step) => step(known), KnownRefunds.none);

test.each<{ what: string; steps: readonly Step[]; says: string }>([
  { what: "a read", steps: [read(1)], says: "awaiting_provider, check" },
  { what: "an older answer that comes late", steps: [read(2, LATER), read(1)], says: "recording, check" },
  { what: "a failed read", steps: [read(1), failedRead(2)], says: "awaiting_provider, check, uncertain" },
  { what: "a failed read from before", steps: [read(2), failedRead(1)], says: "awaiting_provider, check" },
  { what: "a read that doesn't show it", steps: [read(1), read(2, null)], says: "awaiting_provider, check, uncertain" },
  { what: "a pause", steps: [read(1, BEGUN, { isPaused: true })], says: "awaiting_provider" },
  {
    what: "a pause, told by a refusal",
    steps: [read(1), refused("refunds_paused", 2, 4), read(3)],
    says: "awaiting_provider",
  },
  { what: "the end of a pause", steps: [refused("refunds_paused", 1, 2), read(3)], says: "awaiting_provider, check" },
  { what: "the loss of the right", steps: [read(2, BEGUN, { canRefund: false }), read(1)], says: "awaiting_provider" },
  { what: "a refusal with a new reason", steps: [read(1), refused("odd", 2, 3), read(4)], says: "awaiting_provider" },
  { what: "news after that", steps: [read(1), refused("odd", 2, 3), read(4, LATER)], says: "recording, check" },
  { what: "a state that is new", steps: [read(1, { state: "lent" })], says: "unknown" },
  { what: "the need of a review", steps: [read(1, { state: "review" })], says: "review, close" },
])("after $what a refund is $says", ({ steps, says }) => {
  const known = after(steps);
  const refund = known.byID.get("r1");
  if (!refund) throw new Error("It isn't known.");
  const { check, close } = refundActions(known, refund);
  const words = { check, close, uncertain: KnownRefunds.isUncertain(known, refund) };
  expect([refund.state, ...Object.entries(words).flatMap(([word, is]) => (is ? word : []))].join(", ")).toBe(says);
});

test("a Start that is refused for a new reason is the last until the invoice's refunds change", () => {
  const halted = KnownRefunds.withStart(after([read(1, null)]), "501", refusedWith("odd"), 2, 3);
  expect(KnownRefunds.isStartHalted(halted, "501")).toBe(true);
  expect(KnownRefunds.isStartHalted(read(4, null)(halted), "501")).toBe(true);
  expect(KnownRefunds.isStartHalted(read(5, { state: "completed" })(halted), "501")).toBe(false);
});

const action = (steps: readonly Step[]) => RefundNotice.ofAction(after(steps), "501", "It mustn't go back.");
const failure = (request: number): RefundNotice => ({ kind: "read", request, text: "No answer." });

test.each<{ notice: RefundNotice; steps: readonly Step[]; stands: boolean }>([
  { notice: failure(2), steps: [read(1), failedRead(2)], stands: true },
  { notice: failure(2), steps: [read(3)], stands: false },
  { notice: action([read(1)]), steps: [read(1), read(2)], stands: true },
  { notice: action([read(1)]), steps: [read(1), read(2, LATER)], stands: false },
])("a notice of a failed $notice.kind stands until it is answered: $stands", ({ notice, steps, stands }) => {
  expect(RefundNotice.isCurrent(notice, after(steps), "501")).toBe(stands);
});

test("a failed read covers only that of an older one, and never what an action has led to", () => {
  const done = action([]);
  const latest = (shown: RefundNotice | null, next: RefundNotice) => RefundNotice.latest(shown, next) === next;
  expect([latest(null, failure(1)), latest(failure(1), failure(2)), latest(failure(2), done)]).toEqual([
    true,
    true,
    true,
  ]);
  expect([latest(failure(2), failure(1)), latest(done, failure(3))]).toEqual([false, false]);
});

test("a note has done its work when the refund is there, or the customer has the cash", () => {
  const start = startNote("7", " Sam@Quorvel.example", "501") ?? "";
  const cash = cashNote("7", "r1", "p1");
  const other = startNote("7", "dana@quorvel.example", "502") ?? "";
  const notes = new Map([
    [start, "r1"],
    [cash, "k1"],
    [other, "r2"],
    [cashNote("8", "r1", "p1"), "k2"],
  ]);
  expect(answeredNotes(notes, after([read(1)]), "7")).toEqual([start]);
  const confirmed = { tenders: [{ paymentId: "p1", confirmed: true }] };
  expect(answeredNotes(notes, after([read(1, confirmed)]), "7")).toEqual([cash, start]);
  expect(startNote("7", " ", "501")).toBeNull();
  expect(MoneyNotes.read(MoneyNotes.written(notes))).toEqual(notes);
});
