/*
 * Builds panel states that show an invoice with its refund section in the forms it can take.
 * Facts, an open screen or a refund written as JSON pass through sectionOf into the program's own
 * refundSection, and showing puts the result into the demo's invoice. screenOf lays a finished
 * plan over a newly opened screen, so no planning has to run. The entries of REFUND_STATES are
 * functions, so each call builds its state anew.
 */
import type { PanelState } from "../../core/panel/panelView";
import { type CashFacts, type HandBack, HandBacks } from "../../core/refunds/handBacks";
import { KnownRefunds } from "../../core/refunds/knownRefunds";
import type { RefundDraft } from "../../core/refunds/refundDraft";
import { RefundScreen } from "../../core/refunds/refundScreen";
import { refundSection, type SectionFacts } from "../../core/refunds/refundSection";
import type { RefundSection } from "../../core/refunds/refundView";
import { Decimal } from "../../core/values/decimal";
import type { JSONObject } from "../../core/values/json";
import { documentOf } from "../documents";
import { cash, claim, planOf, refundOf } from "../refunds";
import { demoShowing } from "./recordStates";

const RIGHTS = { live: true, shopifyLive: true, canRefund: true, isPaused: false };
const SQUARE = { paymentId: "p1", kind: "card", refundable: 2956, share: 756 };
const LONG_NAME =
  "30″ White Shaker Base Cabinet with two full-extension soft-close drawers and a finished left end panel";

/**
 * The amounts are for whole lines: 756 for 4 cabinets is 189 apiece, and 180 for 12 toe kicks is
 * 15. Only 10 of the 12 toe kicks have been handed over, and the gift card is marked as one, so
 * the three lines differ in kind.
 */
const KITCHEN = [
  { lineItemId: "1", name: "30″ White Shaker Base Cabinet", quantity: 4, amount: 756, handedOver: 4 },
  { lineItemId: "2", name: "Toe kick 8′", quantity: 12, amount: 180, handedOver: 10 },
  { lineItemId: "3", name: "Gift card", quantity: 1, amount: 100, giftCard: true },
];
const LONG_LINES = Array.from({ length: 10 }, (_, place) => ({
  lineItemId: String(place),
  name: place % 3 ? `${9 + 3 * place}″ White Shaker Wall Cabinet` : LONG_NAME,
  ...{ quantity: place ? 2 : 1250, amount: place ? 378 : 236250, handedOver: 1 },
}));

/** The demo's first invoice with this section. */
function showing(section: RefundSection): PanelState {
  const state = demoShowing("invoices");
  const { documents } = state;
  // Fails at once if the demo no longer selects an invoice, instead of giving a state without the
  // section.
  if (!documents?.detail) throw new Error("No invoice is in sight.");
  return { ...state, documents: { ...documents, detail: { ...documents.detail, refund: section } } };
}

/**
 * Without a refund the invoice is known to have none. A hand-back is filed under refund r1 and
 * payment p1, the ids that the page's intents carry back. The facts passed in are spread last and
 * so replace the defaults.
 */
function sectionOf(facts: Partial<SectionFacts>, refund: JSONObject | null = null, handBack?: HandBack): PanelState {
  const list = { ...RIGHTS, refunds: refund ? [refundOf(refund)] : [] };
  const known = KnownRefunds.withRead(KnownRefunds.none, "501", list, 1);
  const handBacks = handBack ? HandBacks.with(new Map(), "r1", "p1", handBack) : new Map();
  // The note has the key "key" only when a hand-back is given. handBackNow claims the cash with
  // that same key, while handBackElsewhere has a claim with another key and no note.
  const cashFacts: CashFacts = { known, handBacks, noteOf: () => (handBack ? "key" : null) };
  return showing(
    refundSection({
      ...{ invoice: documentOf("invoices"), message: null, screen: null, notice: null },
      ...{ cash: cashFacts, isBusy: false, isStartOut: false, isDemo: false },
      ...facts,
    }),
  );
}

/**
 * The draft is merged into the one that the screen opens with, so a caller names only what
 * differs. The changes come last, which lets failed replace the planning "done" and still keep its
 * plan.
 */
function screenOf(plan: JSONObject, draft: Partial<RefundDraft> = {}, changes: Partial<RefundScreen> = {}) {
  const screen = RefundScreen.open(documentOf("invoices"), null, 0);
  const planned = { ...screen, plan: planOf(plan), planning: "done" as const };
  return { ...planned, draft: { ...screen.draft, ...draft }, ...changes };
}

/**
 * Everything returned has also been received, and nothing is left uncollected.
 */
const units = (returned: number) => ({
  ...{ quantity: Decimal.of(returned), uncollected: Decimal.zero },
  ...{ returned: Decimal.of(returned), received: Decimal.of(returned) },
});
const chosen = { lines: new Map([["1", units(4)]]), reason: "Damaged in transit" };
const kitchen = { lines: KITCHEN, credit: 756, refund: 756, tenders: [SQUARE] };
/**
 * The shares 700 and 56 add up to the same 756. The cash gives all it can, and the third payment
 * isn't eligible, so its share is 0.
 */
const split = [
  { ...SQUARE, share: 700 },
  { paymentId: "p2", kind: "cash", refundable: 56, share: 56 },
  { paymentId: "p3", kind: "card", refundable: 100, share: 0, eligible: false },
];

const LONG_PERSON = "Bartholomew Vanderbilt-Okonkwo";
/**
 * The three payments, 1200, 235000 and 50, add up to the amount of 236250, each in a different
 * condition. Every line leaves one piece uncollected, so the first has 1249 of 1250 returned and
 * received.
 */
const LONGEST: JSONObject = {
  ...{ amount: 236250, credit: 236250, mine: false, ownerName: LONG_PERSON, state: "review" },
  problem: "Square refunded $1,200.00 of the $236,250.00, and the invoice has been changed in Zoho Books since.",
  lines: LONG_LINES.map(({ lineItemId, name, quantity }) => ({
    ...{ lineItemId, name, quantity, uncollected: 1, returned: quantity - 1, received: quantity - 1 },
  })),
  tenders: [
    cash({ amount: 1200, handback: claim("key", { byName: LONG_PERSON, mine: false }) }),
    { paymentId: "p2", kind: "card", amount: 235000, status: "AMOUNT_MISMATCH", books: "unrecorded" },
    { paymentId: "p3", kind: "card", amount: 50, status: "FAILED", candidates: ["RF-1", "RF-2"] },
  ],
};
const DONE: JSONObject = {
  ...{ state: "completed", salesReturnNumber: "RMA-00012", creditNoteNumber: "CN-00042" },
  tenders: [{ paymentId: "p1", kind: "card", amount: 50, status: "COMPLETED" }],
};
/**
 * The new quote costs 900. Less the credit of 756, that leaves the 144 owed in the exchange plan,
 * where nothing is refunded.
 */
const REPLACEMENT = { id: "701", number: "QT-701", total: Decimal.of(900) };

/** What an invoice's refunds can look like. */
export const REFUND_STATES = {
  offered: () => sectionOf({}),
  planning: () => sectionOf({ screen: RefundScreen.open(documentOf("invoices"), null, 0) }),
  planned: () => sectionOf({ screen: screenOf({ ...kitchen, credit: 0, refund: 0 }) }),
  chosen: () => sectionOf({ screen: screenOf(kitchen, chosen) }),
  split: () => sectionOf({ screen: screenOf({ ...kitchen, tenders: split }, { ...chosen, shares: new Map() }) }),
  exchange: () =>
    sectionOf({
      screen: screenOf(
        { ...kitchen, mode: "exchange", refund: 0, exchange: { quoteNumber: "QT-701", owed: 144 } },
        { ...chosen, kind: "exchange", quote: REPLACEMENT, quoteNumber: "QT-701" },
      ),
    }),
  // The draft has the number of a quote but no quote, as planning failed before one was found.
  failed: () =>
    sectionOf({
      screen: screenOf(
        kitchen,
        { ...chosen, kind: "exchange", quoteNumber: "QT-702" },
        {
          planning: "failed",
          problem: "The Plandrel didn't answer. Check the connection and try again.",
        },
      ),
    }),
  longLines: () =>
    sectionOf({
      screen: screenOf(
        { ...kitchen, lines: LONG_LINES, credit: 236250, refund: 236250, tenders: split },
        { lines: new Map([["0", units(1250)]]) },
      ),
    }),
  handBackAsked: () => sectionOf({}, { tenders: [cash()] }),
  handBackNow: () =>
    sectionOf({}, { tenders: [cash({ handback: claim("key") })] }, { step: "handing", sight: "clear" }),
  handBackElsewhere: () => sectionOf({}, { tenders: [cash({ handback: claim("other", { byName: "Dana" }) })] }),
  complete: () => sectionOf({}, DONE),
  longest: () => sectionOf({ notice: "The Plandrel didn't answer. Read the refund again, then try again." }, LONGEST),
} satisfies Record<string, () => PanelState>;
