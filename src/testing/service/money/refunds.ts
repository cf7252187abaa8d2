/*
 * Answers the app's refund requests from the simulated `RefundBook`: listing, planning, starting
 * and acting on refunds. Planning and starting both read the request into a draft and compute a
 * plan from it and the sale, but only starting stores a refund. Actions either move a whole refund
 * on or change the cash hand-back of one payment, where `whyNot` decides what is allowed. Refunds
 * leave through `rowFor`, which works out ownership for the person asking.
 */
import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import { RefundDraft } from "../../../core/refunds/form/refundDraft";
import type { RefundPlan } from "../../../core/refunds/plan/refundPlan";
import { type PaidSale, salePlan } from "../../../core/refunds/plan/salePlan";
import { refundRow, saleProblem } from "../../../core/refunds/plan/saleRefund";
import type { Refund } from "../../../core/refunds/record/refund";
import type { HandBackClaim, RefundTender } from "../../../core/refunds/record/refundTender";
import { REFUND_ROUTES } from "../../../core/refunds/refundRoutes";
import { type JSONObject, objectArray } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import type { Person } from "../account";
import { type Answer, Refusal, type RouteRequest, type Routes } from "../routes";
import { Documents } from "../zoho/zohoDocuments";
import { RefundBook } from "./refundBook";

export const READ_REFUNDS = `GET ${REFUND_ROUTES.refunds}`;
export const PLAN_REFUND = `POST ${REFUND_ROUTES.plan}`;
/**
 * Shares its path with `READ_REFUNDS`, so only the method tells the two apart.
 */
export const START_REFUND = `POST ${REFUND_ROUTES.refunds}`;
/** Tests add a query such as "?action=check" to match only one action. */
export const REFUND_ACTION = `POST ${REFUND_ROUTES.actions}`;

export const refundRoutes: Routes = {
  [READ_REFUNDS]: { scope: "payments", answer: read },
  [PLAN_REFUND]: { scope: "payments", answer: plan },
  [START_REFUND]: { scope: "payments", answer: start },
  [REFUND_ACTION]: { scope: "payments", answer: act },
};

function read({ zoho, query, person }: RouteRequest): Answer {
  const book = zoho.of(RefundBook);
  // Without an `invoiceId` in the query, each refund's invoice is compared with itself, so all
  // refunds are listed.
  const refunds = book.all.filter(({ invoiceID }) => invoiceID === (query.invoiceId ?? invoiceID));
  return { ...rightsOf(book), refunds: refunds.map(refund => rowFor(person, refund)), paused: book.isPaused };
}

function plan(request: RouteRequest): Answer {
  const book = request.zoho.of(RefundBook);
  const sale = book.sale(fieldText(request.body.invoiceId));
  if (!sale) return refused("Zoho Books has no such invoice.", 404);
  if (sale.payments.length === 0) return refused("Nothing was paid on this invoice.");
  // Planning changes nothing in the book. It also works while refunds are paused or not allowed,
  // and the rights in the answer tell the app about the latter.
  return { ...rightsOf(book), plan: planRow(salePlan(sale, draftIn(request, sale))) };
}

function start(request: RouteRequest): Answer {
  const { zoho, body, person } = request;
  const book = zoho.of(RefundBook);
  // This comes before the other checks so that a repeated request gets the refund it already
  // started, even if refunds have been paused since. Further down, the repeat could be refused or
  // start a second refund.
  const known = book.find(body.requestId);
  if (known) return { refund: rowFor(person, known) };
  const sale = book.sale(fieldText(body.invoiceId));
  if (!sale) return refused("Zoho Books has no such invoice.", 404);
  if (!book.canRefund) return refused("Only the override group can refund.", 403);
  if (book.isPaused) return refused("Refunds are paused.", 409, "refunds_paused");
  const draft = draftIn(request, sale);
  const planned = salePlan(sale, draft);
  // The plan is computed again from the current sale instead of being taken from the request, so
  // payments refunded since the app's last plan are counted.
  const problem = book.isLive ? saleProblem(sale, draft, planned) : "Refunds aren't live.";
  if (problem !== null) return refused(problem);
  return { refund: rowFor(person, book.start(sale, draft, planned, nameOf(person))) };
}

function act(request: RouteRequest): Answer {
  const { zoho, body, person } = request;
  const book = zoho.of(RefundBook);
  const refund = book.find(body.id);
  if (!refund) return refused("There is no such refund.", 404);
  if (!book.canRefund) return refused("Only the override group can refund.", 403);
  const tender = refund.tenders.find(({ paymentID }) => paymentID === body.paymentId);
  // Cash requests branch off before the pause check, because a hand-back that has begun must still
  // be confirmed or cancelled during a pause. `whyNot` refuses only new or repeated "handback"
  // actions then.
  if (tender) return changeCash(request, refund, tender);
  if (book.isPaused) return refused("Refunds are paused.", 409, "refunds_paused");
  if (body.action === "check") return { refund: rowFor(person, book.check(refund)) };
  // From here on, an action other than "check" counts as closing the refund, which is possible
  // only from review.
  if (refund.state !== "review") return refused("This refund isn't in review.");
  return { refund: rowFor(person, book.end(refund, "closed")) };
}

/** Handles requests about a payment's cash. Only one attempt at a time, identified by its key, can hand the cash back. */
function changeCash({ zoho, body, person }: RouteRequest, refund: Refund, tender: RefundTender): Answer {
  const book = zoho.of(RefundBook);
  const operationKey = fieldText(body.operationKey);
  const code = whyNot(book, refund, tender, String(body.action), operationKey);
  if (code !== null) {
    const now = rowFor(person, refund);
    const error = `The stand-in doesn't do this: ${code}.`;
    // The refusal carries the current refund and claim, so the app can show who holds the cash
    // without asking again.
    return new Refusal(409, { error, code, refund: now, handback: claimFor(person, tender.claim) });
  }
  if (tender.confirmed) return { refund: rowFor(person, refund) }; // Already confirmed by an earlier request.
  // Once released, the key is refused by `whyNot`, so a delayed request of the cancelled attempt
  // can't claim the cash again.
  if (body.action === "handback_cancel") book.released.add(operationKey);
  const confirmed = body.action === "confirm";
  // Repeating "handback" with the same key builds the claim anew, with a new `claimedAt`. The
  // stored `mine` is only a placeholder for the type, since `claimFor` sets it for each reader.
  const claim: HandBackClaim = {
    ...{ state: confirmed ? "confirmed" : "claimed", operationKey, device: fieldText(body.device), mine: true },
    ...{ byName: nameOf(person), byEmail: person.email ?? "", claimedAt: new Date().toISOString() },
  };
  const held = confirmed ? { claim, confirmed, status: "COMPLETED" } : { claim };
  const changes = body.action === "handback_cancel" ? { claim: null } : held;
  return { refund: rowFor(person, book.changeTender(refund, tender.paymentID, changes)) };
}

/**
 * Returns null if the action may go ahead, or else the code of the first obstacle. The order
 * matters: a confirmed payment accepts only a repeated "confirm" with its own key, and another
 * attempt's claim blocks everything else. Past those two checks, the claim is either the caller's
 * own or missing.
 */
function whyNot(book: RefundBook, refund: Refund, tender: RefundTender, action: string, key: string): string | null {
  const { claim, confirmed } = tender;
  const isOwn = claim?.operationKey === key;
  if (confirmed) return action === "confirm" && isOwn ? null : "handback_confirmed";
  if (claim && !isOwn) return "handback_claimed";
  // Cancelling is settled before the checks below, so an attempt can give up its claim whatever
  // the refund's state, even during a pause.
  if (action === "handback_cancel") return claim ? null : "handback_not_claimed";
  if (book.released.has(key)) return "handback_released";
  if (refund.state !== "awaiting_handoff") return "refund_not_waiting";
  // A refund that is about to stop takes no new claims, but an attempt that already holds the
  // claim may finish, as its cash may have been handed over.
  if (book.stopping.has(refund.id) && !claim) return "refund_stopping";
  return book.isPaused && action === "handback" ? "refunds_paused" : null;
}

function draftIn({ zoho, body }: RouteRequest, { invoice }: PaidSale): RefundDraft {
  const quote = zoho.of(Documents).find("quotes", fieldText(body.exchangeQuoteId));
  // Without a list of lines this stays undefined, and `new Map(undefined)` below gives an empty
  // map.
  const lines = objectArray(body.lines)?.map(({ lineItemId, quantity, uncollected, returned, received }) => {
    const sold = { quantity: fieldAmount(quantity), uncollected: fieldAmount(uncollected) };
    const units = { ...sold, returned: fieldAmount(returned), received: fieldAmount(received) };
    return [fieldText(lineItemId), units] as const;
  });
  // A missing allocation becomes null in the draft, while an empty list becomes an empty map, so
  // the two remain distinguishable.
  const shares = objectArray(body.allocation)?.map(
    ({ paymentId, amount }) => [fieldText(paymentId), fieldAmount(amount)] as const,
  );
  return {
    ...RefundDraft.make(invoice.id, fieldText(body.requestId)),
    kind: body.kind === "exchange" ? "exchange" : "refund",
    lines: new Map(lines),
    charges: fieldAmount(body.charges),
    shares: shares ? new Map(shares) : null,
    quote: quote
      ? { id: String(quote.estimate_id), number: String(quote.estimate_number), total: fieldAmount(quote.total) }
      : null,
  };
}

function rightsOf({ isLive: live, canRefund }: RefundBook) {
  return { live, shopifyLive: live, canRefund };
}

/** Marks refunds and hand-backs of the signed-in user as `mine`. */
function rowFor(person: Person, refund: Refund): JSONObject {
  const tenders = refund.tenders.map(tender => ({ ...tender, claim: claimFor(person, tender.claim) }));
  return refundRow({ ...refund, tenders, mine: refund.ownerName === nameOf(person) });
}

/**
 * `mine` depends on who is asking, so it is computed for each answer by comparing emails. A
 * missing claim stays null.
 */
function claimFor({ email }: Person, claim: HandBackClaim | null): HandBackClaim | null {
  return claim && { ...claim, mine: claim.byEmail === email };
}

function nameOf({ rep }: Person): string {
  return rep?.name ?? "Somebody";
}

/**
 * Renames the fields whose names differ in the service's JSON, such as `lineItemID` to
 * `lineItemId`, and passes the rest through unchanged.
 */
function planRow({ lines, tenders, ...plan }: RefundPlan): JSONObject {
  return {
    ...plan,
    lines: lines.map(({ lineItemID: lineItemId, isGiftCard: giftCard, ...line }) => ({
      ...{ lineItemId, giftCard, ...line },
    })),
    tenders: tenders.map(({ paymentID: paymentId, isEligible: eligible, ...tender }) => ({
      ...{ paymentId, eligible, ...tender },
    })),
  };
}

function refused(error: string, status = 409, code?: string): Refusal {
  // Without a code, the spread adds nothing, so the body has no `code` key at all.
  return new Refusal(status, { error, ...(code && { code }) });
}
