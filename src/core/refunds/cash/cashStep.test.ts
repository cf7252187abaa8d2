import { expect, test } from "vitest";
import { cash, claim, refundAnswer, refundOf, refusedWith } from "../../../testing/records/refunds";
import { HANDED_BACK } from "../../owed/moneyNotes";
import type { JSONObject } from "../../values/json";
import { KnownRefunds } from "../knownRefunds";
import type { RefundSent } from "../start/refundWrite";
import { cashActions, cashStep, cashText } from "./cashStep";
import { confirmation, HandBackEnd, howToCancel } from "./handBackEnd";
import { BEGUN, type CashFacts, CONFIRMING, HandBacks } from "./handBacks";

/** Computer that shows an invoice with $50.00 of cash to give back. */
interface Desk {
  readonly known: KnownRefunds;
  readonly handBacks: HandBacks;
  readonly note: string | null;
  /** Number of requests that have started or ended. */
  readonly requests: number;
}
type Step = (desk: Desk) => Desk;

const RIGHTS = { live: true, shopifyLive: true, canRefund: true };
const OPENED: Desk = { known: KnownRefunds.none, handBacks: new Map(), note: null, requests: 0 };
const LOST: RefundSent = { kind: "lost", message: "No answer." };

const factsOf = ({ known, handBacks, note }: Desk): CashFacts => ({ known, handBacks, noteOf: () => note });
const then = (desk: Desk, changes: Partial<Desk>): Desk => {
  const next = { ...desk, ...changes, requests: desk.requests + 1 };
  return { ...next, handBacks: HandBacks.after(factsOf(next)) };
};
const holding =
  (handBack: Parameters<typeof HandBacks.with>[3], note: string | null): Step =>
  desk =>
    then(desk, { handBacks: HandBacks.with(desk.handBacks, "r1", "p1", handBack), note });

/** Reads the refunds of the invoice. `handback` is the payment's claim in the response. */
const read =
  (handback: JSONObject | null = null, row: JSONObject = {}, list: object = {}): Step =>
  desk => {
    const refunds = [refundOf({ tenders: [cash({ handback })], ...row })];
    const answer = { ...RIGHTS, isPaused: false, refunds, ...list };
    return then(desk, { known: KnownRefunds.withRead(desk.known, "501", answer, desk.requests + 1) });
  };
const readFails: Step = desk =>
  then(desk, { known: KnownRefunds.withFailedRead(desk.known, "501", desk.requests + 1) });
const hide: Step = desk => then(desk, { handBacks: HandBacks.outOfSight(desk.handBacks) });
const relaunch: Step = ({ note }) => ({ ...OPENED, note });
const press = holding(BEGUN, "k1");
const confirm: Step = desk => holding(CONFIRMING, desk.note ?? "k1")(desk);

/** Ends a request about the cash, with or without a response. */
const ends =
  (kind: keyof typeof HandBackEnd, sent: RefundSent): Step =>
  desk => {
    const before = { handBack: desk.handBacks.get("r1|p1") ?? null, note: desk.note ?? "k1" };
    const { handBack, note } = HandBackEnd[kind](sent, "p1", before, desk.requests + 1);
    const known = KnownRefunds.withChange(desk.known, refundOf(), sent, desk.requests, desk.requests + 1);
    return holding(handBack, note)({ ...desk, known });
  };
const answered = (handback: JSONObject | null): RefundSent => {
  const answer = { refund: refundAnswer({ tenders: [cash({ handback })] }) };
  return { kind: "answered", refund: refundOf(answer.refund), answer };
};
const OWN = claim("k1");
const granted = ends("ofClaim", answered(OWN));
const HANDING = [read(), press, granted];

test.each<{ what: string; steps: readonly Step[]; shows: string }>([
  { what: "nobody has begun", steps: [read()], shows: "open: confirm begin" },
  { what: "the person mayn't refund", steps: [read(null, {}, { canRefund: false })], shows: "others" },
  {
    what: "the service shares no claims",
    steps: [read(null, { tenders: [cash({ handback: undefined })] })],
    shows: "open: confirm",
  },
  { what: "refunds are paused", steps: [read(null, {}, { isPaused: true })], shows: "paused: confirm" },
  { what: "the refund isn't that far", steps: [read(null, { state: "refunding" })], shows: "notDue" },
  { what: "the refund is in a state that is new", steps: [read(null, { state: "lent" })], shows: "notDue" },
  { what: "the refund was closed", steps: [read(OWN, { state: "closed" })], shows: "notDue" },
  { what: "a colleague hands it back", steps: [read(claim("k2", { mine: false }))], shows: "elsewhere" },
  { what: "the same person does, elsewhere", steps: [read(claim("k2"))], shows: "elsewhere: confirm" },
  { what: "the claim's state is new", steps: [read(claim("k1", { state: "lent" }))], shows: "elsewhere" },
  { what: "the customer has it", steps: [read(claim("k2", { state: "confirmed" }))], shows: "returned" },
  {
    what: "the register may have refunded it, too",
    steps: [read(null, { tenders: [cash({ candidates: ["s1"] })] })],
    shows: "unclear: confirm",
  },

  { what: "somebody has just pressed Not yet", steps: [read(), press], shows: "claiming" },
  { what: "the others know", steps: HANDING, shows: "now: confirm abandon" },
  { what: "the others know, and a read says so", steps: [...HANDING, read(OWN)], shows: "now: confirm abandon" },
  { what: "a read fails then", steps: [...HANDING, readFails], shows: "uncertain: confirm abandon" },
  {
    what: "the next read succeeds",
    steps: [...HANDING, readFails, read(OWN)],
    shows: "nowUnlessGone: confirm abandon",
  },
  { what: "the panel was hidden", steps: [...HANDING, hide, read(OWN)], shows: "handing: confirm abandon" },
  { what: "it was hidden too early", steps: [read(), press, hide, granted], shows: "untold: confirm abandon" },
  {
    what: "refunds were paused meanwhile",
    steps: [...HANDING, read(OWN, {}, { isPaused: true }), read(OWN)],
    shows: "handing: confirm abandon",
  },
  { what: "the claim was lost meanwhile", steps: [...HANDING, read(), read(OWN)], shows: "handing: confirm abandon" },
  { what: "a colleague has it by now", steps: [...HANDING, read(claim("k2", { mine: false }))], shows: "elsewhere" },
  {
    what: "a colleague has signed in here",
    steps: [...HANDING, relaunch, read(claim("k1", { mine: false }))],
    shows: "elsewhere",
  },
  { what: "the app was started again", steps: [...HANDING, relaunch, read(OWN)], shows: "unrecorded: confirm abandon" },
  {
    what: "the register may have refunded it meanwhile",
    steps: [...HANDING, read(null, { tenders: [cash({ handback: OWN, status: "UNCONFIRMED" })] }), read(OWN)],
    shows: "handing: confirm abandon",
  },
  { what: "the refund went to review", steps: [...HANDING, read(OWN, { state: "review" })], shows: "doubtful" },

  { what: "the claim got no answer", steps: [read(), press, ends("ofClaim", LOST)], shows: "unheard: confirm abandon" },
  {
    what: "it had landed",
    steps: [read(), press, ends("ofClaim", LOST), read(OWN), hide],
    shows: "untold: confirm abandon",
  },
  {
    what: "it was refused",
    steps: [read(), press, ends("ofClaim", refusedWith("refund_preflight"))],
    shows: "open: confirm begin",
  },
  { what: "the reason is new", steps: [read(), press, ends("ofClaim", refusedWith("odd"))], shows: "open: confirm" },
  {
    what: "the refund is stopping",
    steps: [read(), press, ends("ofClaim", refusedWith("refund_stopping"))],
    shows: "stopping",
  },
  {
    what: "another attempt was granted",
    steps: [read(), press, ends("ofClaim", answered(null))],
    shows: "open: confirm begin",
  },
  {
    what: "it was confirmed before",
    steps: [read(), press, ends("ofClaim", refusedWith("handback_confirmed"))],
    shows: "checking",
  },

  { what: "staff have confirmed it", steps: [...HANDING, confirm, read(OWN)], shows: "confirming" },
  {
    what: "that was recorded",
    steps: [...HANDING, confirm, ends("ofConfirmation", answered(claim("k1", { state: "confirmed" })))],
    shows: "returned",
  },
  { what: "that got no answer", steps: [...HANDING, confirm, ends("ofConfirmation", LOST)], shows: "unanswered" },
  {
    what: "it wasn't recorded",
    steps: [...HANDING, confirm, ends("ofConfirmation", LOST), read(OWN)],
    shows: "unconfirmed: confirm abandon",
  },
  {
    what: "nothing was sent",
    steps: [read(), confirm, ends("ofConfirmation", { kind: "unsent", message: null })],
    shows: "unrecorded: confirm abandon",
  },
  {
    what: "the refund was stopping",
    steps: [...HANDING, confirm, ends("ofConfirmation", refusedWith("refund_stopping"))],
    shows: "doubtful",
  },
  {
    what: "it had been called off",
    steps: [...HANDING, read(), confirm, ends("ofConfirmation", refusedWith("handback_released"))],
    shows: "unrecorded: confirm abandon",
  },

  {
    what: "a colleague is about to hand it back, too",
    steps: [
      read(),
      confirm,
      ends("ofConfirmation", refusedWith("handback_claimed")),
      read(claim("k2", { mine: false })),
    ],
    shows: "twice",
  },
  {
    what: "the same person had begun elsewhere, and that wasn't recorded",
    steps: [read(claim("k2")), holding(CONFIRMING, HANDED_BACK), ends("ofConfirmation", LOST), read(claim("k2"))],
    shows: "unconfirmed: confirm abandon",
  },

  { what: "it never went", steps: [...HANDING, ends("ofRelease", answered(null))], shows: "open: confirm begin" },
  { what: "that got no answer", steps: [...HANDING, ends("ofRelease", LOST)], shows: "releasing: confirm abandon" },
  {
    what: "that hadn't landed",
    steps: [...HANDING, ends("ofRelease", LOST), read(OWN)],
    shows: "unreleased: confirm abandon",
  },
  { what: "it did go", steps: [...HANDING, ends("ofRelease", refusedWith("handback_confirmed"))], shows: "checking" },
])("cash when $what: $shows", ({ steps, shows }) => {
  const desk = steps.reduce((before, step) => step(before), OPENED);
  const [refund, tender] = [desk.known.byID.get("r1"), desk.known.byID.get("r1")?.tenders[0]];
  if (!refund || !tender) throw new Error("The refund isn't known.");
  const actions = Object.entries(cashActions(factsOf(desk), refund, tender)).flatMap(([name, is]) => (is ? name : []));
  expect([cashStep(factsOf(desk), refund, tender), actions.join(" ")].filter(Boolean).join(": ")).toBe(shows);
});

test.each([
  { claimed: { claimedAt: "soon", byName: "", device: "" }, says: "by someone else: don't hand it back." },
  { claimed: { byName: "", byEmail: "dana@quorvel.example" }, says: "by dana@quorvel.example on FRONT-DESK: don't" },
  {
    claimed: { claimedAt: new Date(2026, 0, 5, 15, 4).toISOString() },
    says: "by Sam on FRONT-DESK (started 3:04 PM): don't",
  },
  { claimed: { state: "lent" }, says: "in a state this Tessan doesn't know" },
])("of a colleague's hand-back with $claimed it is said who has it", ({ claimed, says }) => {
  const [tender] = refundOf({ tenders: [cash({ handback: claim("k2", claimed) })] }).tenders;
  expect(tender && cashText("elsewhere", tender, "USD")).toContain(says);
});

const ANY_KEY = expect.stringMatching(/^[\da-f-]{36}$/);

test.each([
  { what: "our own attempt", row: { handback: claim("k1") }, note: "k1", sent: "k1", noted: "k1", way: "release" },
  { what: "ours elsewhere", row: { handback: claim("k2") }, note: null, sent: "k2", noted: HANDED_BACK, way: "forget" },
  { what: "no attempt any more", row: {}, note: "k1", sent: "k1", noted: "k1", way: "release" },
  { what: "no attempt", row: {}, note: HANDED_BACK, sent: ANY_KEY, noted: ANY_KEY, way: "forget" },
  { what: "no shared ones", row: { handback: undefined }, note: "k1", sent: null, noted: "k1", way: "none" },
])("with $what cash is confirmed under $sent, and called off by $way", ({ row, note, sent, noted, way }) => {
  const [tender] = refundOf({ tenders: [cash(row)] }).tenders;
  if (!tender) throw new Error("No cash goes back.");
  expect(confirmation(tender, note)).toEqual({ operationKey: sent, note: noted });
  expect(howToCancel(tender, note)).toBe(way);
});
