/*
 * Follows a refund form from opening through planning and Start to the answer or a later read, and
 * checks what the editor shows on the way. Screen functions return a new screen, the same one if
 * nothing may change, or null once the chosen refund exists and the form is finished. Order
 * matters throughout: reads are numbered so that one requested too early proves nothing, and
 * warnings carry a time in milliseconds. The request ID ties it together, since repeating a Start
 * under the same ID can't make a second refund.
 */
import { expect, test } from "vitest";
import { documentOf } from "../../../testing/records/documents";
import { draftOf, planOf, refundOf, refusedWith } from "../../../testing/records/refunds";
import { Decimal, dec } from "../../values/decimal";
import { KnownRefunds } from "../knownRefunds";
import { AMOUNT_FIELDS } from "../refundView";
import type { RefundSent } from "../start/refundWrite";
import { startProblem } from "../start/startProblem";
import { RefundDraft } from "./refundDraft";
import { refundEditor } from "./refundEditor";
import { RefundScreen, startEnd } from "./refundScreen";

const RIGHTS = { live: true, shopifyLive: false, canRefund: true };
const QUOTE = { id: "701", number: "QT-701", total: dec("100") };
const MADE = {
  tenders: [{ paymentId: "p2", kind: "card", amount: 50, status: "PENDING" }],
  lines: [{ lineItemId: "601", quantity: 1, returned: 1 }],
};
const NONE = new Set<string>();
/**
 * No answer arrived, so the refund may or may not have been made.
 */
const LOST = { kind: "lost", message: "No answer." } as const;

/** Refund form that is complete and can be started. */
const ready = ({ draft = draftOf(), ...changes }: Partial<RefundScreen> = {}): RefundScreen => ({
  ...RefundScreen.open(documentOf("invoices"), null, null),
  ...{ draft, chosen: draft, plan: planOf(), planning: "done", seenRefundIDs: new Set(["r1"]) },
  ...changes,
});
/** Form after a Start has ended with `sent`. If the previous outcome was unknown, this Start was a retry. */
const after = (screen: RefundScreen, sent: RefundSent, end = 5) =>
  RefundScreen.afterStart(screen, startEnd(sent, screen.doubt !== null), end) ?? screen;
/**
 * Builds what a read of invoice 501 reported, with one refund for each row. `list` is spread last,
 * so it can override the rights and the pause.
 */
const knownWith = (list: object = {}, ...rows: readonly object[]) => {
  const refunds = rows.map(row => refundOf({ ...row }));
  return KnownRefunds.withRead(KnownRefunds.none, "501", { ...RIGHTS, isPaused: false, refunds, ...list }, 1);
};

// Each row spoils one thing about a form that could otherwise start. Refund r1 was already seen
// when the form was ready, so it doesn't block, while r2 is news and does. Once r2 is among the
// seen refunds, it stops blocking as well. The limit of $200.00 is the sum of two payments that
// take $100.00 each. The split suggested by the plan is checked like a typed one: a share of 50
// exceeds a payment with 49 left.
test.each<{ screen?: Partial<RefundScreen>; known?: KnownRefunds; out?: boolean; says: string | null }>([
  { says: null },
  { known: KnownRefunds.none, says: null },
  { out: true, says: "Starting the refund…" },
  { screen: { lock: "settling" }, says: "finding out whether the last Start for this invoice made a refund" },
  { screen: { unreadable: new Set(["charges"]) }, says: "as a number of 0 or more" },
  { screen: { planning: "out" }, says: "Working out the refund…" },
  { screen: { plan: null, planning: "failed", problem: "No answer." }, says: "No answer." },
  { known: knownWith({ canRefund: false }), says: "Only the override group" },
  { known: knownWith({ isPaused: true }), says: "Refunds are paused" },
  { known: knownWith({ live: false }), says: "Refunds from Tessan aren't live" },
  { screen: { plan: planOf({ provider: "shopify" }) }, says: "Refunds of Shopify sales from Tessan aren't live" },
  { known: knownWith({}, { id: "r2" }), says: "A refund of this invoice ($50.00 back) is already in progress" },
  { known: knownWith({}, { id: "r1" }), says: null },
  { known: knownWith({}, { id: "r2", state: "completed" }), says: "has been refunded meanwhile ($50.00 back)" },
  { known: knownWith({}, { id: "r2", state: "closed" }), says: "has had a refund that staff closed meanwhile. What" },
  { known: knownWith({}, { id: "r2", state: "closed" }), screen: { seenRefundIDs: new Set(["r2"]) }, says: null },
  { screen: { draft: draftOf({ lines: new Map() }) }, says: "Choose the lines" },
  { screen: { draft: draftOf({ kind: "exchange" }) }, says: "Type the replacement quote's number." },
  { screen: { draft: draftOf({ kind: "exchange", quoteNumber: "QT-9" }) }, says: "No saved quote QT-9" },
  { screen: { draft: draftOf({ shares: new Map([["p2", dec("49")]]) }) }, says: "add up to $49.00" },
  { screen: { plan: planOf({ refund: 500 }) }, says: "comes to $500.00, and only $200.00" },
  {
    screen: {
      plan: planOf({
        tenders: [
          { paymentId: "p1", refundable: 9, kind: "cash" },
          { paymentId: "p2", kind: "card", refundable: 49, share: 50 },
        ],
      }),
    },
    says: "At most $49.00",
  },
  { screen: { draft: draftOf({ reason: " no " }) }, says: "Say why it is refunded." },
  { screen: { settlesAfter: 3 }, says: "Reading what has been refunded of this invoice" },
])("Start waits: $says", ({ screen, known = knownWith(), out = false, says }) => {
  expect(startProblem(ready(screen), known, out)).toEqual(says && expect.stringContaining(says));
});

test.each([
  {
    what: "less of a line",
    plan: { lines: [{ lineItemId: "601", name: "Sink", quantity: 1 }] },
    units: "1",
    says: "so the 2 typed became 1",
  },
  {
    what: "a line no more",
    plan: { lines: [{ lineItemId: "602", name: "Lid", quantity: 1 }] },
    units: "0",
    says: "so the 2 typed became 0",
  },
  { what: "no goodwill", plan: { mode: "before_pickup" }, units: "2", says: "so the $5.00 typed became 0" },
])("a plan that allows $what changes the draft and says so, and lines keep their places", ({ plan, units, says }) => {
  const lines = ["600", "601"].map(lineItemId => ({ lineItemId, name: "Sink", quantity: 2 }));
  const draft = RefundDraft.withUnits(draftOf({ charges: dec("5") }), null, "601", "quantity", dec("2"));
  const screen = ready({
    plan: planOf({ lines }),
    draft,
    unreadable: new Set([AMOUNT_FIELDS.line("601", "returned")]),
  });
  const planned = RefundScreen.planned(screen, planOf({ lines, ...plan }), NONE, 1_000);
  // The plan forced a change to the draft, so its amounts belong to a choice that no longer
  // stands. The form therefore goes back to planning instead of showing them.
  expect(planned.planning).toBe("out");
  // The draft now fits the same plan, so planning ends here. The notice about the changed amount
  // must outlive this second plan, or the user would never see it.
  const again = RefundScreen.planned(planned, planOf({ lines, ...plan }), NONE, 1_100);
  const { planning, lines: shown, problem } = refundEditor(again, knownWith(), false);
  expect([planning, shown[1]?.quantity]).toEqual([false, units]);
  expect(shown.map(({ id }) => id).slice(0, 2)).toEqual(["600", "601"]);
  expect(problem).toContain(says);
  // Only 1.9 seconds have passed since the amount changed, so a Start is still taken for a hasty
  // one.
  expect(RefundScreen.hastyStart(again, 2_900)).not.toBeNull();
});

test("an amount that gave way stops a Start for two seconds, and once", () => {
  // The typed charges can't be read, and rejecting them at 1,000 brings the former amount back and
  // leaves no field unreadable.
  const screen = RefundScreen.rejected(RefundScreen.typed(ready(), "charges", false), "notNumber", 1_000);
  // The wait ends at exactly 1,000 + 2,000, so 3,000 passes and 2,999 is stopped.
  expect([screen.unreadable.size, RefundScreen.hastyStart(screen, 3_000)]).toEqual([0, null]);
  expect(screen.problem).toContain("the one before it is back");
  const stopped = RefundScreen.hastyStart(screen, 2_999);
  expect(stopped?.problem).toContain("the one before it is back");
  // The stopped screen remembers that it has warned, so pressing Start again goes through even at
  // the same moment.
  expect(stopped && RefundScreen.hastyStart(stopped, 2_999)).toBeNull();
  // Typing a reason leaves the notice in place, as the amounts are still the ones it speaks of. A
  // new split replaces them and clears it.
  expect(RefundScreen.filled(screen, draftOf({ reason: "Damaged" })).problem).toContain("the one before it is back");
  expect(RefundScreen.filled(screen, draftOf({ shares: new Map([["p2", dec("50")]]) })).problem).toBeNull();
});

// A refund that matches the choice finishes the form, which is the null in the first row.
// Otherwise the form stays open and says that something else was refunded. The wording depends on
// the lock, because that tells whether the present choice had been sent.
test.each([
  { what: "what is chosen", made: MADE, lock: "starting", left: null },
  { what: "something else", made: { ...MADE, amount: 49 }, lock: "starting", left: "nothing else was sent" },
  { what: "something else", made: { ...MADE, amount: 49 }, lock: "settling", left: "what is chosen here wasn't sent" },
  { what: "something else", made: { ...MADE, amount: 49 }, lock: null, left: "Only the earlier choice was sent" },
] as const)("after a refund of $what a $lock screen says: $left", ({ made, lock, left }) => {
  const screen = RefundScreen.made(ready({ lock, doubt: "unknown" }), refundOf(made));
  expect(screen?.problem ?? null).toEqual(left && expect.stringContaining(left));
  // The refund has used up r1. The remaining choice needs a new ID, or starting it would only
  // repeat the refund that exists.
  if (screen) expect([screen.draft.requestID === "r1", screen.lock, screen.doubt]).toEqual([false, null, null]);
});

// Only one choice has gone out under r1, so a refund with that ID must come from it, even if it
// says 49 where 50 was chosen. Comparing the amounts alone would wrongly report a different
// refund.
test("what was sent once is taken for what it made, however the service writes that", () => {
  const rounded = refundOf({ ...MADE, amount: 49 });
  const first = RefundScreen.starting(ready(), null);
  const lost = after(first, LOST);
  // The Start ended at 5, so read 6 is late enough to show that there is no refund, and the form
  // can be edited again.
  const free = RefundScreen.afterRead(lost, [], 6) ?? lost;
  const again = RefundScreen.starting(free, "r1");
  for (const screen of [first, lost, free, again]) expect(RefundScreen.made(screen, rounded)).toBeNull();
  // From here on the form holds a different choice under the same ID. A refund may now stem from
  // the earlier one, so it has to be compared and reported, also after the second choice was
  // refused or lost.
  const other = RefundScreen.filled(free, draftOf({ reason: "Too wide" }));
  const refused = after(RefundScreen.starting(other, "r1"), refusedWith(""));
  const several = after(RefundScreen.starting(other, "r1"), LOST);
  for (const screen of [other, RefundScreen.starting(other, "r1"), refused, several]) {
    expect(RefundScreen.made(screen, rounded)?.problem).toContain("sent");
  }
});

// The ID is kept wherever a refund may still exist under it. A refusal or an unsent request made
// nothing, so the next Start gets a new ID. If an earlier Start is in doubt, even a refusal keeps
// the ID, because that first request may have succeeded.
test.each([
  { what: "no answer", sent: LOST, lock: "settling", keepsID: true },
  { what: "a pause", sent: refusedWith("refunds_paused"), lock: "settling", keepsID: true, problem: null },
  { what: "a refusal", sent: refusedWith(""), lock: null, keepsID: false },
  { what: "a refusal with a new reason", sent: refusedWith("odd"), lock: null, keepsID: false },
  { what: "nothing sent", sent: { kind: "unsent", message: "Paused." }, lock: null, keepsID: false },
] as const)("after a Start with $what its ID is kept: $keepsID, and one in doubt always", row => {
  const { sent, lock, keepsID, ...others } = row;
  // The problem is the message of the outcome unless the row names its own. The pause does so with
  // null, which the spread keeps.
  const { problem } = { problem: sent.message, ...others };
  for (const doubt of [null, "unknown"] as const) {
    const screen = after(ready({ lock: "starting", doubt }), sent);
    const isKept = keepsID || doubt !== null;
    expect([screen.lock, screen.draft.requestID === "r1", screen.problem]).toEqual([lock, isKept, problem]);
    expect(screen.doubt !== null).toBe(isKept);
  }
});

test("after a failed read a Start waits for another", () => {
  // The failures arrive out of order, and the later number wins: 5 isn't lowered to 4. Only a read
  // after 5 lifts the wait, so 4 and 5 leave it and 6 clears it.
  const screen = RefundScreen.unread(RefundScreen.unread(ready(), 5), 4);
  expect([4, 5, 6].map(request => RefundScreen.afterRead(screen, [], request)?.settlesAfter)).toEqual([5, 5, null]);
});

test("a screen is free again once a later read shows no refund of its ID", () => {
  const screen = after(ready({ lock: "starting" }), LOST);
  // Edits are ignored while the outcome is open, which returning the same object shows.
  expect(RefundScreen.changed(screen, draftOf({ charges: Decimal.one }))).toBe(screen);
  // Read 4 comes before the end of the Start at 5, so finding no refund in it proves nothing.
  expect(RefundScreen.afterRead(screen, [], 4)?.lock).toBe("settling");
  // Read 6 is late enough, and r2 belongs to another request. The form is free but keeps r1, so a
  // retry can't refund twice if the first request still gets through.
  expect(RefundScreen.afterRead(screen, [refundOf({ id: "r2" })], 6)).toMatchObject({
    lock: null,
    draft: { requestID: "r1" },
  });
  // Finding the refund is proof at any time, so even the early read finishes the form.
  expect(RefundScreen.afterRead(screen, [refundOf(MADE)], 4)).toBeNull();
  expect(RefundScreen.starting(ready(), "r0").draft.requestID).toBe("r0");
});

test("before its first plan a screen has nothing to fill in", () => {
  const editor = refundEditor(RefundScreen.open(documentOf("invoices"), null, 0), knownWith(), false);
  expect(editor).toMatchObject({ lines: [], tenders: [], charges: null, credit: null, startLabel: "Refund" });
  // A Start isn't possible yet, but no reason is given, since the form already shows that it is
  // planning.
  expect([editor.canStart, editor.planning, editor.blocked]).toEqual([false, true, null]);
});

test.each(["out", "failed"] as const)("no amount of the last choice is told while the next one is %s", planning => {
  const editor = refundEditor(ready({ planning }), knownWith(), false);
  // The dollar sign stands in for any formatted amount. Hidden ones are "…" or null, and neither
  // contains it.
  expect(JSON.stringify([editor.credit, editor.refund, editor.owed, editor.result, editor.startLabel])).not.toContain(
    "$",
  );
});

// A reason that rests on the plan's amounts is withdrawn while a new plan is calculated, because
// it may no longer hold. A missing reason text has nothing to do with the plan and goes on being
// reported.
test.each([
  { what: "an amount that its payments can't take", screen: { plan: planOf({ refund: 500 }) }, stays: false },
  { what: "a missing reason", screen: { draft: draftOf({ reason: "" }) }, stays: true },
])("while a refund is worked out again, it goes on saying what is true of it: $what", ({ screen, stays }) => {
  const blockedWhile = (planning: RefundScreen["planning"]) =>
    refundEditor(ready({ ...screen, planning }), knownWith(), false).blocked;
  expect(blockedWhile("done")).not.toBeNull();
  expect(blockedWhile("out")).toBe(stays ? blockedWhile("done") : null);
});

// Nested objects are matched in part, but lists must have the same length, so each row also fixes
// how many lines or notes there are. Goods are null where a line has only a quantity: before
// pickup, for a retainer and for gift cards. Charges disappear only before pickup.
test.each([
  {
    plan: {},
    shows: {
      startLabel: "Refund $50.00",
      charges: "0",
      owed: null,
      lines: [{ detail: "2 sold, 1 handed over\u00a0· $100.00", quantity: "1", goods: { returned: "1" } }],
    },
  },
  { plan: { mode: "before_pickup" }, shows: { charges: null, lines: [{ goods: null }] } },
  { plan: { mode: "retainer" }, shows: { charges: "0", lines: [{ goods: null }] } },
  {
    plan: { lines: [{ lineItemId: "602", quantity: 1, giftCard: true }] },
    shows: { lines: [{ detail: "1 sold\u00a0· $0.00\u00a0· gift card", goods: null }] },
  },
  {
    plan: { provider: "shopify", shopifyOrder: "#1042", notes: ["Soon."] },
    shows: { notes: [expect.stringContaining("on order #1042, to the card"), "Soon."] },
  },
])("a plan of $plan is shown", ({ plan, shows }) => {
  expect(refundEditor(ready({ plan: planOf(plan) }), knownWith(), false)).toMatchObject(shows);
});

// Each case refunds 3 units with 1 returned, which leaves 2 to explain. If all were handed over,
// received becomes 3. If none were, uncollected becomes 2. With 1 handed over the entries are
// empty, so the message appears without a correction. Null means no message at all, as a gift card
// has no goods to bring back.
test.each([
  { what: "what the customer has", line: { handedOver: 3 }, entries: [{ id: "601", field: "received", units: "3" }] },
  {
    what: "what the customer has, and somebody says was never collected,",
    line: { handedOver: 3 },
    uncollected: "2",
    entries: [
      { id: "601", field: "uncollected", units: "0" },
      { id: "601", field: "received", units: "3" },
    ],
  },
  {
    what: "what nobody collected",
    line: { handedOver: 0 },
    entries: [{ id: "601", field: "uncollected", units: "2" }],
  },
  { what: "what is here and there", line: { handedOver: 1 }, entries: [] },
  { what: "a gift card", line: { giftCard: true }, entries: null },
])("money for $what without its goods is told, and $entries mends it", ({ line, uncollected = "0", entries }) => {
  const plan = planOf({ lines: [{ lineItemId: "601", quantity: 3, ...line }] });
  const all = RefundDraft.withUnits(draftOf(), plan, "601", "quantity", dec("3")); // The customer returns one of the three.
  // For the gift card this call returns the draft unchanged, since such a line accepts only a
  // quantity.
  const draft = RefundDraft.withUnits(all, plan, "601", "uncollected", dec(uncollected));
  const { withoutGoods } = refundEditor(ready({ draft, plan }), knownWith(), false);
  expect(withoutGoods).toEqual(entries && { text: "2 items aren't coming back", entries });
});

test("an exchange that leaves something to pay has no split", () => {
  const plan = planOf({ mode: "exchange", refund: 0, exchange: { quoteNumber: "QT-701", owed: 50 } });
  // The new goods cost $50.00 more than the credit, so nothing goes back and there is nothing to
  // split.
  const editor = refundEditor(ready({ plan, draft: draftOf({ kind: "exchange", quote: QUOTE }) }), knownWith(), false);
  expect(editor).toMatchObject({ startLabel: "Exchange", isSplit: false, quote: "QT-701 · $100.00", canStart: true });
  expect(editor.owed).toMatch(/^\$50\.00 more to collect on Square Register/);
  // The default plan refunds $50.00, so the same exchange draft now gets the longer label.
  const back = refundEditor(ready({ draft: draftOf({ kind: "exchange", quote: QUOTE }) }), knownWith(), false);
  expect(back.startLabel).toBe("Exchange and refund $50.00");
});

test("a payment that the person's split leaves out gets nothing", () => {
  // An empty map is already a split of the user's own, unlike null. The plan's suggestion is
  // therefore not filled in, and the card stays at 0 when cash is set to 50.
  const draft = RefundDraft.withShare(draftOf({ shares: new Map() }), planOf(), "p1", Decimal.of(50));
  const { tenders, sharesChanged } = refundEditor(ready({ draft }), knownWith(), false);
  expect([sharesChanged, tenders.map(({ title, share, most }) => [title, share, most].join(" "))]).toEqual([
    true,
    ["Cash 50 up to $100.00", "Card 0 up to $100.00"],
  ]);
});
