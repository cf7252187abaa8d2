import { Decimal } from "../../values/decimal";
import { deepEqual } from "../../values/equal";
import { Format } from "../../values/format";
import { trim } from "../../values/text";
import { RefundDraft, type ReplacementQuote } from "../form/refundDraft";
import type { RefundScreen } from "../form/refundScreen";
import { KnownRefunds } from "../knownRefunds";
import { areSameShares } from "../plan/refundMatch";
import type { RefundPlan } from "../plan/refundPlan";
import { sharesProblem } from "../plan/refundShares";
import type { Refund } from "../record/refund";
import type { RefundProvider } from "../record/refundProvider";
import { REFUNDS_PAUSED } from "../record/refundRefusal";
import type { RefundChange } from "../refundRoutes";

const SHORTEST_REASON = 3;
export const NOT_ALLOWED = "Only the override group can refund or exchange.";
export const STARTING = "Starting the refund…";
/** Reason why Start is disabled during a calculation. Not displayed, because the amounts already show "…". */
export const PLANNING = "Working out the refund…";
const READING = "Reading what has been refunded of this invoice…";
const SETTLING =
  "Tessan is finding out whether the last Start for this invoice made a refund before anything else is sent. It reads the invoice's refunds now; Cancel keeps that request.";
const HALTED =
  "The Plandrel refused the last Start with an answer this Tessan doesn't know, so nothing more is started from here: check this invoice's refunds in the Plandrel first.";
const BY_NOW = "By now ";
const OTHER_SHARES = `${BY_NOW}the money is split across the payments differently. Check the amounts, then start it.`;

/** Shown while it is unknown whether the last attempt to start a refund worked. */
export const START_IN_DOUBT =
  "Tessan can't tell yet whether the last Start refunds this invoice. Starting again can't refund it twice, but look in the Plandrel before you pay the customer any other way.";

/**
 * Says that the last attempt to start a refund failed. `latest`: newest refund of the invoice, which may be a
 * colleague's.
 */
export function startUnmade(latest: Refund | null): string {
  const others =
    latest && `${Format.price(latest.amount, latest.currency)} back, started by ${latest.ownerName || "somebody"}`;
  return others
    ? `The last Start made no refund. The invoice's latest is ${others}. If the customer is still to have this one, start it again.`
    : "The last Start made no refund. If the customer is still to have it, start it again.";
}

/** Reasons why the app didn't start a refund. Starting it could have paid the customer twice. */
export const START_NOTICES = {
  unread:
    "Tessan couldn't read what has been refunded of this invoice by now, so nothing was sent. Try again once it can.",
  unreadable:
    "Tessan couldn't read the refund requests it keeps on this device, so it won't start one: an earlier start may still be waiting to be sent again under its own request ID. Restart Tessan; if this stays, ask for help before refunding.",
  notKept:
    "Tessan couldn't keep this refund's request on this device, so it wasn't sent (a lost answer could otherwise become a second refund). Try again.",
};

/** Explains why the user can't refund sales paid through this provider now. Null if they can. */
function rightsProblem({ rights, isPaused }: KnownRefunds, provider: RefundProvider): string | null {
  if (rights?.canRefund === false) return NOT_ALLOWED;
  if (isPaused) return REFUNDS_PAUSED;
  const isLive = provider === "shopify" ? rights?.shopifyLive : rights?.live;
  return isLive === false ? notLive(provider) : null;
}

/**
 * Explains that the app can refund neither Square nor Shopify sales. Null if it can refund either, or if the service
 * hasn't said yet.
 */
export function noRefundsProblem({ rights, isPaused }: KnownRefunds): string | null {
  const isLive = !rights || rights.live || rights.shopifyLive;
  if (isLive) return null;
  return isPaused ? REFUNDS_PAUSED : notLive("square");
}

/**
 * Explains why a refund can't be started. Null if it can. Called again with the latest data right before the request is
 * sent.
 */
export function startObjection(known: KnownRefunds, { draft, plan, seenRefundIDs }: RefundScreen): string | null {
  const { invoiceID, requestID } = draft;
  const problem = plan && rightsProblem(known, plan.provider);
  if (problem !== null) return problem;
  const other = KnownRefunds.otherOpen(known, invoiceID, requestID);
  if (other) {
    return `A refund of this invoice (${Format.price(other.amount, other.currency)} back) is already in progress and shown above. Finish it before starting another.`;
  }
  return KnownRefunds.isStartHalted(known, invoiceID) ? HALTED : addedProblem(known, invoiceID, seenRefundIDs);
}

/**
 * Explains that a newer refund has made the shown amounts outdated. Null if they are up to date, or can't be
 * recalculated yet.
 */
export function outdatedProblem(
  known: KnownRefunds,
  { draft, planning, lock, seenRefundIDs }: RefundScreen,
): string | null {
  const { invoiceID, requestID } = draft;
  const isWaiting =
    planning !== "done" || lock !== null || KnownRefunds.otherOpen(known, invoiceID, requestID) !== null;
  return isWaiting ? null : addedProblem(known, invoiceID, seenRefundIDs);
}

/** Warns of a refund that the shown amounts don't take into account, for example because a colleague has just made it. */
function addedProblem(known: KnownRefunds, invoiceID: string, seenRefundIDs: ReadonlySet<string>): string | null {
  const added = KnownRefunds.added(known, invoiceID, seenRefundIDs);
  if (!added) return null;
  // For a refund closed by staff, nobody knows how much was paid back.
  const isClosed = added.state === "closed";
  const amount = Format.price(added.amount, added.currency);
  const what = isClosed ? "has had a refund that staff closed" : "has been refunded";
  return `This invoice ${what} meanwhile${isClosed ? "" : ` (${amount} back)`}. What is chosen here wasn't sent.`;
}

/** Explains why a request about an existing refund can't be sent. Null if it can. */
export function changeObjection({ rights, isPaused }: KnownRefunds, { action }: RefundChange): string | null {
  if (rights?.canRefund !== true) return NOT_ALLOWED;
  return isPaused && action !== "confirm" && action !== "handback_cancel" ? REFUNDS_PAUSED : null;
}

/**
 * Explains why the Start button is disabled. Null if it isn't. `isStartPending`: a request to start a refund of this
 * invoice is in flight.
 */
export function startProblem(screen: RefundScreen, known: KnownRefunds, isStartPending: boolean): string | null {
  const { draft, plan, planning, problem, lock, settlesAfter, unreadable } = screen;
  if (isStartPending || lock === "starting") return STARTING;
  if (lock === "settling") return SETTLING;
  if (unreadable.size > 0) return "Type each quantity and amount as a number of 0 or more. Money needs whole cents.";
  if (planning === "failed") return problem ?? "The refund couldn't be worked out. Change something to try again.";
  if (!plan) return PLANNING;
  // The message stays while the next plan is calculated. Otherwise screen readers would repeat it for each digit typed.
  const missing = startObjection(known, screen) ?? draftProblem(draft, plan, planning === "out");
  if (missing !== null || planning === "out") return missing ?? PLANNING;
  return settlesAfter === null ? null : READING; // A refund that hasn't been read yet could be made twice.
}

function draftProblem(draft: RefundDraft, plan: RefundPlan, isPlanOld: boolean): string | null {
  const { kind, quote, reason } = draft;
  if (RefundDraft.isEmpty(draft)) return "Choose the lines (or a shipping or goodwill amount) to refund.";
  if (kind === "exchange" && !quote)
    return quoteProblem(draft, plan.currency) ?? "Type the replacement quote's number.";
  const split = isPlanOld ? null : sharesProblem(plan, RefundDraft.sharesOf(draft, plan));
  if (split !== null) return split;
  return trim(reason).length < SHORTEST_REASON ? "Say why it is refunded." : null;
}

/** Explains why no quote was found for the typed number. Null if one was found or nothing was typed. */
export function quoteProblem({ quote, quoteNumber }: RefundDraft, currency: string): string | null {
  if (quote || !quoteNumber) return null;
  return `No saved quote ${quoteNumber} in ${currency} for this customer. Open it in Quotes first, then type its number here.`;
}

/**
 * Explains why the quote can't be used in an exchange. `howToEnd`: how to cancel its payment links, or null if a sales
 * order is the reason.
 */
export function quoteTaken({ number }: ReplacementQuote, howToEnd: string | null): string {
  return howToEnd !== null
    ? `The customer can still pay quote ${number} by link, and would pay twice. ${howToEnd}`
    : `Quote ${number} has a sales order or may have one, and this exchange would make a second. Open that quote in Quotes to see it.`;
}

/** Warns that an exchange for this quote would charge an amount that the customer has already paid. Null if it wouldn't. */
export function paidTwice(plan: RefundPlan, { number, total }: ReplacementQuote, paid: Decimal): string | null {
  const { credit, refund, exchange, currency } = plan;
  const bringsIn = credit.minus(refund).plus(exchange?.owed ?? Decimal.zero);
  if (paid.isZero() || bringsIn.plus(paid).lte(total)) return null;
  return `The customer has already paid ${Format.price(paid, currency)} for quote ${number}, and this exchange wouldn't take that off. Choose Refund for what comes back, and sell that quote by itself in Quotes.`;
}

/** Explains that the quote's total has changed since the user chose it. Null if it hasn't. */
export function changedQuote(chosen: ReplacementQuote, latest: ReplacementQuote, currency: string): string | null {
  if (latest.total.eq(chosen.total)) return null;
  return `Quote ${latest.number} comes to ${Format.price(latest.total, currency)} by now. Check the amounts before you start the exchange.`;
}

/** True for a message that the amounts have changed. It is removed when they are calculated again. */
export function isOfAmounts(problem: string | null): boolean {
  return problem?.startsWith(BY_NOW) === true;
}

/** Explains why the refund can't be started with the amounts that the user saw. Null if it can. */
export function changedPlan(shown: RefundPlan, latest: RefundPlan, draft: RefundDraft): string | null {
  const amounts = ({ credit, refund, exchange }: RefundPlan) => [credit, refund, exchange?.owed];
  if (deepEqual(amounts(shown), amounts(latest))) {
    const shares = RefundDraft.sharesOf(draft, latest);
    return areSameShares(RefundDraft.sharesOf(draft, shown), shares) ? sharesProblem(latest, shares) : OTHER_SHARES;
  }
  const { currency, refund, exchange } = latest;
  const [amount, what] = exchange ? [exchange.owed, "to collect"] : [refund, "back"];
  return `${BY_NOW}this comes to ${Format.price(amount, currency)} ${what}. Check the amounts, then start it.`;
}

function notLive(provider: RefundProvider): string {
  const sales = provider === "shopify" ? " of Shopify sales" : "";
  return `Refunds${sales} from Tessan aren't live on the Plandrel yet.`;
}
