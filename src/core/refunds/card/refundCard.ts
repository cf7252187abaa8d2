/*
 * Turns a refund and what is known about it into the texts, tones and buttons of its card. The
 * card first settles which actions are allowed, then builds a row for each payment; cash rows take
 * their wording from the current step of the hand-back, others from the payment's status. Nothing
 * here changes a refund or sends a request. Refunds in a state that the app doesn't understand are
 * still shown, but without a way to check or close them.
 */
import { toldApart } from "../../shop/toldApart";
import type { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { type CashStep, cashActions, cashStep, cashText } from "../cash/cashStep";
import { type CashFacts, canChangeCash } from "../cash/handBacks";
import { Exchange } from "../exchange";
import { KnownRefunds } from "../knownRefunds";
import { Refund, type RefundLine, type RefundState } from "../record/refund";
import { providerName } from "../record/refundProvider";
import { REFUNDS_PAUSED } from "../record/refundRefusal";
import { RefundTender } from "../record/refundTender";
import type { SectionFacts } from "../refundSection";
import type { RefundCard, RefundTenderRow } from "../refundView";
import { booksAlert, tenderAlerts } from "./refundAlerts";
import { refundProgress } from "./refundProgress";
import { closeRows } from "./reviewClose";

/**
 * Takes the place of the service's own title when the refund isn't understood. The same test in
 * refundActions withholds both actions.
 */
const NOT_UNDERSTOOD = "In progress: follow it in the Plandrel, or update Tessan to follow it here";
/**
 * Ends with a colon because it introduces the entries of `manualBooks`. It is shown instead of the
 * refund's own problem whenever there are such entries.
 */
const MANUAL_BOOKS =
  "Square refunded the customer, but Zoho Books refused the connection the refund is recorded with. Record these in Books by hand, then close it in review:";
/**
 * Shown to everyone who sees a refund in review, also to those who can't close it.
 */
const REVIEW = "Nothing more is recorded until someone in the override group resolves it in the review queue.";
/**
 * States without an entry get the "accent" tone, so a new state looks like one in progress until
 * it is added here.
 */
const TONES: Partial<Record<RefundState, RefundCard["tone"]>> = {
  completed: "success",
  review: "warning",
  closed: "secondary",
};
/**
 * Tone of the message about a cash refund, by state. States missing here get a warning, because staff mustn't hand the
 * cash back.
 */
const CASH_TONES: Partial<Record<CashStep, RefundTenderRow["tone"]>> = {
  open: "accent",
  now: "accent",
  nowUnlessGone: "accent",
  claiming: "secondary",
  confirming: "secondary",
  returned: "secondary",
  others: "secondary",
};
/**
 * Only words the button; cashActions decides whether there is one. Steps without an entry get
 * "Confirm it was handed back".
 */
const CONFIRM_LABELS: Partial<Record<CashStep, string>> = {
  open: "Yes, confirm it",
  paused: "Yes, confirm it",
  unclear: "Yes, confirm it",
  now: "Handed back: confirm it",
  nowUnlessGone: "Handed back: confirm it",
};

/**
 * Spread into the rows of payments that aren't cash, so that they have the same members as cash
 * rows but none of the buttons.
 */
const NO_CASH = { tone: "secondary", confirm: null, begin: null, abandon: null, needsUpdate: null } as const;

/**
 * What the user may do with the refund now. `check`: ask the service for its progress. `close`: close a refund that
 * needs review.
 */
export function refundActions(
  known: KnownRefunds,
  refund: Refund,
): { readonly check: boolean; readonly close: boolean } {
  // The comparison with true also refuses while the rights aren't known yet.
  const isAllowed = known.rights?.canRefund === true && !known.isPaused && !KnownRefunds.isHalted(known, refund);
  const canAct = isAllowed && Refund.isUnderstood(refund) && Refund.isOpen(refund);
  const isInReview = refund.state === "review";
  // The two actions exclude each other: a refund in review can only be closed, and any other open
  // refund can only be checked.
  return { check: canAct && !isInReview, close: canAct && isInReview };
}

export function refundCard(
  facts: CashFacts,
  refund: Refund,
  { isBusy, isDemo, sold }: Pick<SectionFacts, "isBusy" | "isDemo" | "sold">,
): RefundCard {
  const { id, state, stateTitle, mine, ownerName, lines, tenders, waiting, problem, manualBooks } = refund;
  const { known } = facts;
  const actions = refundActions(known, refund);
  const isOpen = Refund.isOpen(refund);
  // True while a cash payment still has to be confirmed. The general waiting text is then left
  // out, since the row of that payment already says what to do.
  const asksForCash =
    state === "awaiting_handoff" && tenders.some(tender => RefundTender.isCash(tender) && !tender.confirmed);
  // The service's waiting text may still ask for money on Register after the new invoice was paid
  // differently. Staff would then collect twice, so the instructions come from the invoice's own
  // figures in that case.
  const next = Exchange.isPaidAnotherWay(refund, sold) ? Exchange.howToCollect(refund, sold) : waiting;
  return {
    id,
    amount: amountText(refund, Exchange.stillOwed(refund, sold)),
    stateTitle: Refund.isUnderstood(refund) ? stateTitle : NOT_UNDERSTOOD,
    tone: TONES[state] ?? "accent",
    startedBy: mine || !ownerName ? null : `Started by ${ownerName}`,
    lines: lines.map(lineText),
    tenders: tenderRows(facts, refund),
    progress: refundProgress(refund),
    waiting: asksForCash ? null : next,
    alerts: [booksAlert(refund), known.isPaused && isOpen ? REFUNDS_PAUSED : null].filter(alert => alert !== null),
    problem: manualBooks.length > 0 ? MANUAL_BOOKS : problem,
    manualBooks,
    review: state === "review" ? REVIEW : null,
    close: actions.close ? closeRows(refund) : null,
    note: isOpen ? (isDemo ? demoNote(state) : "This updates on its own.") : null,
    canCheck: actions.check,
    checkLabel: isBusy ? "Checking…" : "Check now",
    busy: isBusy,
  };
}

/** Sentences for screen readers about the state of the refund and of each payment. */
export function refundFacts({ amount, stateTitle, tenders, alerts, problem }: RefundCard): readonly string[] {
  // Each payment's warnings directly follow its status, so that a listener can tell which payment
  // they belong to. Warnings about the whole refund and its problem come last.
  const payments = tenders.flatMap(tender => [`${tender.title}: ${tender.status}`, ...tender.alerts]);
  return [`${amount}: ${stateTitle}`, ...payments, ...alerts, ...(problem ? [problem] : [])];
}

function tenderRows(facts: CashFacts, refund: Refund): readonly RefundTenderRow[] {
  const { tenders, currency } = refund;
  // Titles are made for all payments together, because two of the same kind and amount can only be
  // told apart by comparing them. They are matched to the rows by position, so both lists must
  // keep the order of `tenders`.
  const titles = toldApart(
    tenders.map(({ kind, amount }) => `${RefundTender.kindTitle(kind)} · ${Format.price(amount, currency)}`),
  );
  return tenders.map((tender, at) => ({ ...tenderRow(facts, refund, tender), title: titles[at] ?? "" }));
}

function tenderRow(facts: CashFacts, refund: Refund, tender: RefundTender): Omit<RefundTenderRow, "title"> {
  const { paymentID, repaid } = tender;
  return {
    paymentID,
    repaid: repaid && `${Format.price(repaid, refund.currency)} repaid another way`,
    alerts: tenderAlerts(refund, tender),
    ...(RefundTender.isCash(tender)
      ? cashRow(facts, refund, tender)
      : { ...NO_CASH, status: sentText(refund, tender) }),
  };
}

function cashRow(facts: CashFacts, refund: Refund, tender: RefundTender) {
  // The step supplies the status, tone and label, while the actions say which buttons exist. Both
  // must come from the same facts, or a button could contradict the text beside it.
  const step = cashStep(facts, refund, tender);
  const actions = cashActions(facts, refund, tender);
  // Limits the request to update to users who could act on this cash now; others would be told to
  // update for nothing.
  const isAsked = step === "open" && canChangeCash(facts.known, refund);
  return {
    status: cashText(step, tender, refund.currency),
    tone: CASH_TONES[step] ?? "warning",
    confirm: actions.confirm ? (CONFIRM_LABELS[step] ?? "Confirm it was handed back") : null,
    begin: actions.begin ? "Not yet: I'm handing it back now" : null,
    abandon: actions.abandon ? "Cash wasn't handed back…" : null,
    needsUpdate: isAsked && !tender.isShared ? "Update Plandrel to hand cash back from Tessan." : null,
  };
}

/**
 * For a payment reimbursed by hand, the provider's status says nothing about whether the customer
 * has the money, so only the confirmation counts.
 */
function sentText({ provider }: Refund, tender: RefundTender): string {
  if (!tender.manual) return RefundTender.statusTitle(tender, providerName(provider));
  return tender.confirmed ? "Reimbursed by hand" : "Reimburse by hand (more than a year old)";
}

/**
 * An exchange that pays nothing back shows its credit: with a credit of $50.00 and $30.00 owed,
 * "Exchange · $50.00 credit · $30.00 still owed". If an exchange does pay money back, it reads
 * like a normal refund and the owed amount is left out.
 */
function amountText({ kind, amount, credit, currency }: Refund, owed: Decimal | null): string {
  const stillOwed = owed ? ` · ${Format.price(owed, currency)} still owed` : "";
  return kind === "exchange" && amount.isZero()
    ? `Exchange · ${Format.price(credit, currency)} credit${stillOwed}`
    : `${Format.price(amount, currency)} back to the customer`;
}

/**
 * Describes a refunded line: "3 × Base cabinet · 1 not collected · 2 returned, 1 received". Received units are back in
 * the store.
 */
function lineText({ name, quantity, uncollected, returned, received }: RefundLine): string {
  // Received units are a part of the returned ones, not an addition. They are therefore mentioned
  // only inside that part, which is missing if nothing was returned.
  const back = received.isZero() ? `${returned} returned` : `${returned} returned, ${received} received`;
  const parts = [
    `${quantity} × ${name}`,
    ...(uncollected.isZero() ? [] : [`${uncollected} not collected`]),
    ...(returned.isZero() ? [] : [back]),
  ];
  return parts.join(" · ");
}

/**
 * Tells demo users what the check button will simulate, which depends on whether the refund is
 * waiting for the customer's payment.
 */
function demoNote(state: RefundState): string {
  return state === "collecting"
    ? "In the demo, Check pretends the customer paid the difference on Register."
    : "In the demo, Check pretends Square completed the refund, then records it.";
}
