/*
 * Checks what staff see and can do about refunds: the section of an invoice, the refund's card,
 * its payment rows and warnings, and the form that closes a review. The cases build a refund from
 * a few changed members and run the real functions on it, from reading the service's answer to the
 * finished texts. Closing is tested as a chain: the rows define the questions, the answers are
 * validated against them, and a request results only if nothing is wrong.
 */
import { expect, test } from "vitest";
import { documentOf } from "../../../testing/records/documents";
import { cash, claim, refundOf } from "../../../testing/records/refunds";
import { dec } from "../../values/decimal";
import type { JSONObject } from "../../values/json";
import { KnownRefunds } from "../knownRefunds";
import { refundSection, type SectionFacts } from "../refundSection";
import { type CloseAnswers, closeProblem } from "./closeAnswers";
import { tenderAlerts } from "./refundAlerts";
import { closeRequest, closeRows } from "./reviewClose";

/**
 * A completed payment, which needs no answers when a review is closed. Cases spread it and change
 * the status to get one that does.
 */
const CARD = { paymentId: "p2", kind: "card", amount: 50, status: "COMPLETED" };

/**
 * Makes the section for one invoice with at most one refund; a null row means none. `list`
 * overrides rights in the service's answer, while `changes` overrides the facts around it.
 */
function sectionOf(row: JSONObject | null, list: object = {}, changes: Partial<SectionFacts> = {}) {
  const rights = { live: true, shopifyLive: false, canRefund: true, isPaused: false };
  const answer = { ...rights, refunds: row ? [refundOf(row)] : [], ...list };
  // The refunds go in through withRead, as an answer for invoice 501, so these tests cover the
  // reading of the answer too.
  const known = KnownRefunds.withRead(KnownRefunds.none, "501", answer, 1);
  return refundSection({
    ...{ invoice: documentOf("invoices"), message: null, screen: null, notice: null },
    ...{
      cash: { known, handBacks: new Map(), noteOf: () => null },
      isBusy: false,
      answers: 0,
      isStartPending: false,
      isStartInDoubt: false,
      sold: null,
      isDemo: false,
    },
    ...changes,
  });
}

// When the service isn't live, the outcome depends on whether a refund exists. Without one, a
// message takes the place of the whole section. With one, the card stays visible and only the
// offer says that refunds aren't live.
test.each([
  { what: "a sale without refunds", row: null, message: null, offer: "Refund some or all" },
  { what: "a finished refund", row: { state: "completed" }, message: null, offer: "Refund some or all" },
  { what: "an open refund", row: {}, message: null, offer: null },
  {
    what: "no right to refund",
    row: null,
    list: { canRefund: false },
    message: null,
    offer: "Only the override group",
  },
  { what: "a service that isn't ready", row: null, list: { live: false }, message: "aren't live", offer: null },
  {
    what: "the same, with a refund",
    row: { state: "closed" },
    list: { live: false },
    message: null,
    offer: "aren't live",
  },
  { what: "nobody signed in", row: {}, facts: { message: "Sign in." }, message: "Sign in.", offer: null },
])("the section of $what offers: $offer", ({ row, list, facts, message, offer }) => {
  const section = sectionOf(row, list, facts);
  // A null expectation stays null here, so those cases fail if any message appears. A text has to
  // occur only somewhere in the message.
  expect(section.message).toEqual(message && expect.stringContaining(message));
  expect(section.start?.caption ?? null).toEqual(offer && expect.stringContaining(offer));
  // An offer that doesn't begin with "Refund" is a reason for refusal, so its button must be
  // disabled. The card must be there exactly when a refund exists and no message replaces it.
  expect([section.start?.disabled ?? false, section.card !== null]).toEqual([
    offer !== null && !offer.startsWith("Refund"),
    row !== null && message === null,
  ]);
});

// The cases name only the members that matter to them. In the one with INV-9, the balance is 0, so
// the card must drop "For Register." and tell staff to take no money. In the review case, the
// Books instructions must replace the refund's own problem "Oh.".
test.each([
  {
    row: {
      waiting: "For cash.",
      mine: false,
      lines: [{ name: "B30", quantity: 4, uncollected: 1, returned: 2, received: 1 }],
    },
    shows: {
      ...{ amount: "$50.00 back to the customer", tone: "accent", startedBy: "Started by Sam", waiting: null },
      ...{ lines: ["4 × B30 · 1 not collected · 2 returned, 1 received"], canCheck: true, close: null },
    },
  },
  {
    row: { kind: "exchange", amount: 0, tenders: [], state: "collecting", waiting: "For Register." },
    shows: { amount: "Exchange · $50.00 credit", waiting: "For Register.", note: "This updates on its own." },
  },
  {
    row: {
      kind: "exchange",
      tenders: [],
      state: "collecting",
      exchangeInvoiceNumber: "INV-9",
      waiting: "For Register.",
    },
    facts: { sold: documentOf("invoices", { number: "INV-9", total: dec("80"), balance: dec("0") }) },
    shows: { waiting: "Invoice INV-9 is paid by now. Take no money for it on Square Register." },
  },
  {
    row: { state: "lent", stateTitle: "Lent" },
    shows: { stateTitle: expect.stringContaining("follow it in the Plandrel"), progress: [], canCheck: false },
  },
  {
    row: { state: "review", problem: "Oh.", manualBooks: ["Refund $50.00"], booksPending: ["p1", "p2"] },
    shows: {
      ...{ tone: "warning", problem: expect.stringContaining("Record these in Books"), canCheck: false },
      ...{ alerts: [expect.stringContaining("doesn't hold 2 of this refund's")], close: [{ paymentID: "p1" }] },
    },
  },
])("the card of $row.state says how the refund stands", ({ row, facts, shows }) => {
  // toMatchObject ignores members that a case doesn't list, but arrays must agree in length:
  // `close` with one entry means exactly one row.
  expect(sectionOf(row, {}, facts).card).toMatchObject(shows);
});

// The cash cases differ in their hand-back: none begun, missing from the answer, or claimed. Only
// the first offers to begin one, and the missing one asks for an update instead.
test.each([
  {
    row: cash(),
    shows: { title: "Cash · $50.00", confirm: "Yes, confirm it", begin: expect.stringContaining("Not yet") },
  },
  {
    row: cash({ handback: undefined }),
    shows: { begin: null, needsUpdate: expect.stringContaining("Update Plandrel") },
  },
  {
    row: cash({ handback: claim("k2") }),
    shows: { confirm: "Confirm it was handed back", begin: null, needsUpdate: null },
  },
  { row: { ...CARD, repaid: 5 }, shows: { status: "Refunded", repaid: "$5.00 repaid another way", confirm: null } },
  { row: { ...CARD, manual: true, handoff: true }, shows: { status: "Reimburse by hand (more than a year old)" } },
  { row: { ...CARD, status: "LENT" }, shows: { status: "Unknown state (LENT)" } },
])("a payment is shown as $shows", ({ row, shows }) => {
  expect(sectionOf({ tenders: [row] }).card?.tenders).toMatchObject([shows]);
});

// The UNCONFIRMED case sets off three warnings on one payment. Because the refund goes through
// Shopify, it also proves that the provider's name is replaced in each of them.
test.each([
  { row: CARD, says: [] },
  { row: { ...CARD, status: "LENT" }, says: ["don't refund or hand back anything for it"] },
  {
    row: { ...CARD, status: "UNCONFIRMED", candidates: ["s1", " ", "s2"], books: "unrecorded" },
    says: ["Don't refund it again in Shopify", "Shopify has refunds on this payment", "its Shopify payout is held"],
  },
])("people are warned of $row.status", ({ row, says }) => {
  const refund = refundOf({ provider: "shopify", tenders: [row] });
  const alerts = refund.tenders.flatMap(tender => tenderAlerts(refund, tender));
  // Compares the whole list, so an extra warning or another order fails too.
  expect(alerts).toEqual(says.map(text => expect.stringContaining(text)));
});

/**
 * Month 0 is January. The time is 15:04 in the local time zone, which the titles below show as
 * "3:04 PM".
 */
const BEGUN = claim("k1", { claimedAt: new Date(2026, 0, 5, 15, 4).toISOString() });
const inReview = (...tenders: readonly JSONObject[]) => refundOf({ state: "review", tenders });

// The two IDs share their last seven characters, so the title has to show eight to tell them
// apart. The payment of $5.00 is already unique and gets neither an ID nor a start time.
test("payments that look alike are told apart by their IDs", () => {
  const two = ["aa1234567", "ab1234567"].map(paymentId => cash({ paymentId, handback: BEGUN }));
  const titles = closeRows(inReview(...two, cash({ paymentId: "p3", amount: 5 }))).map(({ title }) => title);
  const begun = "Cash · $50.00 · hand-back started by Sam at 3:04 PM";
  expect(titles).toEqual([`${begun} · payment …a1234567`, `${begun} · payment …b1234567`, "Cash · $5.00"]);
});

// Answer keys join the payment's ID and the claim's key with a bar; without a claim, nothing
// follows the bar, as in "p2|". An answer under "p1|k0" belongs to an earlier attempt, so the
// question is asked again for k1. The 5 typed for cash that was handed back must not be sent,
// because that question no longer applies.
test.each<{ tender: JSONObject; answers: Partial<CloseAnswers>; sent: object | string }>([
  { tender: CARD, answers: {}, sent: { handbacks: [], repaid: [] } },
  { tender: CARD, answers: { reason: " no " }, sent: "Say in 3 to 500 characters" },
  { tender: CARD, answers: { reason: "a".repeat(501) }, sent: "Say in 3 to 500 characters" },
  { tender: { ...CARD, status: "FAILED" }, answers: {}, sent: "Enter how much of Card · $50.00 was repaid" },
  { tender: { ...CARD, status: "FAILED" }, answers: { repaid: { "p2|": "1e1" } }, sent: "Enter how much" },
  { tender: { ...CARD, status: "FAILED" }, answers: { repaid: { "p2|": "50.01" } }, sent: "At most $50.00" },
  {
    tender: { ...CARD, status: "FAILED" },
    answers: { repaid: { "p2|": "0" } },
    sent: { repaid: [{ paymentId: "p2", amount: dec("0") }] },
  },
  {
    tender: cash({ handback: BEGUN }),
    answers: { handbacks: { "p1|k0": "handed_back" } },
    sent: "Say whether Cash · $50.00",
  },
  {
    tender: cash({ handback: BEGUN }),
    answers: { handbacks: { "p1|k1": "handed_back" }, repaid: { "p1|k1": "5" } },
    sent: { handbacks: [{ paymentId: "p1", disposition: "handed_back" }], repaid: [] },
  },
  { tender: cash({ handback: BEGUN }), answers: { handbacks: { "p1|k1": "not_handed_back" } }, sent: "Enter how much" },
])("a review with $answers ends with $sent", ({ tender, answers, sent }) => {
  const refund = inReview(tender);
  // The default reason is valid, so a case fails only for the answer that it changes.
  const all = { reason: "Paid by check", handbacks: {}, repaid: {}, ...answers };
  const problem = closeProblem(closeRows(refund), all);
  if (typeof sent === "string") expect(problem).toContain(sent);
  // A text in `sent` is the expected problem, and then no request may be made at all. An object
  // lists just the members of the request that the case is about.
  expect(closeRequest(refund, all)).toEqual(typeof sent === "string" ? null : expect.objectContaining(sent));
});
