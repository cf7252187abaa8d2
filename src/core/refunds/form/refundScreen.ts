import type { DocumentRecord } from "../../documents/document";
import { Format } from "../../values/format";
import { withID } from "../../values/lists";
import { isRefundOf } from "../plan/refundMatch";
import { type RefundPlan, type RefundPlanLine, withLinesInPlace } from "../plan/refundPlan";
import { sharesProblem } from "../plan/refundShares";
import type { Refund, RefundMode } from "../record/refund";
import { UNIT_FIELDS, type UnitField } from "../record/refundUnits";
import { AMOUNT_FIELDS } from "../refundView";
import type { RefundSent } from "../start/refundWrite";
import { isOfAmounts } from "../start/startProblem";
import { lessLeft } from "./lessLeft";
import { newRequestID, type RefundChoice, RefundDraft } from "./refundDraft";

const REJECTED = {
  notNumber:
    "An amount typed wasn't a number of 0 or more, so the one before it is back. Check the amounts, then Start again.",
  notCents: "An amount typed wasn't in whole cents, so the one before it is back. Check the amounts, then Start again.",
};
/** Hidden while that is still being found out. */
const NOTHING_MADE = "The last Start hasn't made a refund so far. Check the amounts, then start it.";
/** After so long an amount that gave way is taken for seen. */
const SEEN_AFTER = 2_000;

/** Where a refund or an exchange of an invoice is put together. */
export interface RefundScreen {
  readonly invoice: DocumentRecord;
  readonly draft: RefundDraft;
  /** As the person chose it. What of that had to give way in the draft is said until they choose it anew, or start. */
  readonly chosen: RefundChoice;
  /** The latest, which stays while the next is worked out. */
  readonly plan: RefundPlan | null;
  readonly planning: "out" | "done" | "failed";
  /** What went wrong with the last plan or Start. */
  readonly problem: string | null;
  /**
   * Nothing can be changed meanwhile.
   * - `starting`: the Start is on its way.
   * - `settling`: nobody knows whether the last Start made a refund. A read of the invoice's refunds will tell.
   */
  readonly lock: "starting" | "settling" | null;
  /** The number of a request. Only reads that began later tell what has been refunded. Null once one has. */
  readonly settlesAfter: number | null;
  /** The IDs of the invoice's refunds that were known when the plan was asked for. The person has to see any other first. */
  readonly beside: ReadonlySet<string>;
  /**
   * What the draft's request ID may have started already, although nobody has seen that refund. Null while it can't have
   * started any. `unknown`: it was chosen on another screen, or may be one of several choices.
   */
  readonly doubt: RefundDraft | "unknown" | null;
  /** The fields in which no number stands, by `AMOUNT_FIELDS`. */
  readonly unreadable: ReadonlySet<string>;
  /** When an amount last gave way to another, and why. Null for what `chosen` tells. */
  readonly gaveWay: { readonly why: string | null; readonly at: number } | null;
}

export const RefundScreen = {
  /** `pendingID` is the request ID of a Start of which nobody knows what became. Reads after `settlesAfter` will tell. */
  open(invoice: DocumentRecord, pendingID: string | null, settlesAfter: number | null): RefundScreen {
    const draft = RefundDraft.make(invoice.id, pendingID ?? newRequestID());
    return {
      ...{ invoice, draft, chosen: draft, plan: null, planning: "out", problem: null },
      ...{ lock: pendingID === null ? null : "settling", settlesAfter, beside: new Set() },
      ...{ doubt: pendingID === null ? null : "unknown", unreadable: new Set(), gaveWay: null },
    };
  },

  /**
   * Somebody comes back to it. It is as they left it, but what the service has said of it is old: a plan is asked for next,
   * and `settlesAfter` is as for `open`.
   */
  resumed: (screen: RefundScreen, invoice: DocumentRecord, settlesAfter: number | null): RefundScreen => ({
    ...{ ...screen, invoice, planning: "out", settlesAfter, unreadable: new Set() },
    problem: screen.planning === "failed" || isOfAmounts(screen.problem) ? null : screen.problem,
  }),

  /** The person has been away from the company's records, and nobody here has heard what became of a Start under way then. */
  broughtBack: (screen: RefundScreen): RefundScreen =>
    screen.lock === "starting"
      ? { ...screen, lock: "settling", doubt: doubtAfter(screen), problem: NOTHING_MADE }
      : screen,

  /** The same choice, for which a plan is asked for once more. */
  replanning: (screen: RefundScreen): RefundScreen => ({ ...screen, planning: "out", problem: null }),

  /** Another choice, for which a plan is asked for next. That splits it anew. */
  changed(screen: RefundScreen, draft: RefundDraft): RefundScreen {
    if (screen.lock) return screen;
    const chosen = choiceAfter(screen, draft);
    return { ...screen, draft: { ...draft, shares: null }, chosen, planning: "out", problem: null };
  },

  /** The same choice with another reason, or split otherwise, for which the plan stays. */
  filled(screen: RefundScreen, draft: RefundDraft): RefundScreen {
    if (screen.lock) return screen;
    const isRejected = Object.values(REJECTED).some(problem => problem === screen.problem);
    const isMended = isRejected && draft.shares !== screen.draft.shares;
    return { ...screen, draft, chosen: choiceAfter(screen, draft), problem: isMended ? null : screen.problem };
  },

  /**
   * `beside` is as for the screen. When the draft had to give way to the plan, `planning` still is "out", and the next one is
   * asked for.
   */
  planned(screen: RefundScreen, latest: RefundPlan, beside: ReadonlySet<string>, now: number): RefundScreen {
    const plan = withLinesInPlace(latest, screen.plan);
    const draft = RefundDraft.fitting(screen.draft, plan);
    const fields = shownFields(plan);
    const unreadable = new Set([...screen.unreadable].filter(field => fields.has(field)));
    const next = { ...screen, draft, plan, beside, unreadable };
    if (draft === screen.draft) return { ...next, draft: RefundScreen.shownDraft(next), planning: "done" };
    const gaveWay = RefundScreen.lessLeft(next) === null ? screen.gaveWay : { why: null, at: now };
    return { ...next, planning: "out", gaveWay };
  },

  /** What of the person's choice had to give way. Null when nothing has. */
  lessLeft: (screen: RefundScreen): string | null =>
    screen.plan && lessLeft(screen.chosen, RefundScreen.shownDraft(screen), screen.plan),

  /** While the next plan is worked out, the refund stays split as it was: it may come to the same. */
  shownDraft({ draft, chosen: { shares }, plan }: RefundScreen): RefundDraft {
    const isFitting = shares && !draft.shares && plan && sharesProblem(plan, shares) === null;
    return isFitting ? { ...draft, shares } : draft;
  },

  /** `problem` is null for cancelled work. */
  unplanned: (screen: RefundScreen, problem: string | null): RefundScreen => ({
    ...{ ...screen, planning: "failed" },
    problem: problem ?? "Working out the refund was interrupted. Change anything to work it out again.",
  }),

  /** The page says whether a number stands in one of its fields. */
  typed(screen: RefundScreen, field: string, isNumber: boolean): RefundScreen {
    const unreadable = new Set(screen.unreadable);
    if (isNumber) unreadable.delete(field);
    else unreadable.add(field);
    return { ...screen, unreadable };
  },

  /** A text that can't be taken has been left, and the amount before it is back. That is said until another one is typed. */
  rejected(screen: RefundScreen, why: keyof typeof REJECTED, now: number): RefundScreen {
    const problem = REJECTED[why];
    return { ...screen, unreadable: new Set(), gaveWay: { why: problem, at: now }, problem };
  },

  /** Stops a Start that was pressed while an amount gave way, since the person hasn't seen it. Null otherwise. */
  hastyStart(screen: RefundScreen, now: number): RefundScreen | null {
    const { gaveWay, problem } = screen;
    if (gaveWay === null || now - gaveWay.at >= SEEN_AFTER) return null;
    return { ...screen, gaveWay: null, problem: gaveWay.why ?? problem };
  },

  /**
   * `pendingID` is as for `open`. Such a Start is only ever repeated, since another could refund the sale twice. Without one
   * nothing has left that could still make a refund.
   */
  starting(screen: RefundScreen, pendingID: string | null): RefundScreen {
    const { draft, doubt } = screen;
    const next = { ...screen, chosen: draft, lock: "starting", problem: null } as const;
    if (pendingID === null) return { ...next, doubt: null };
    return pendingID === draft.requestID
      ? { ...next, doubt: doubt ?? "unknown" }
      : { ...next, draft: { ...draft, requestID: pendingID }, doubt: "unknown" };
  },

  /** It couldn't even be tried. */
  unstarted: (screen: RefundScreen, problem: string): RefundScreen => ({ ...screen, lock: null, problem }),

  /** The refund that the screen's request has made. Null when that is what is chosen, and the screen has done its work. */
  made(screen: RefundScreen, refund: Refund): RefundScreen | null {
    const { draft, plan, planning, lock, doubt } = screen;
    // The service may round what it was sent, or write it otherwise. It still is the same refund.
    const isOnlyChoice = doubt === draft || (doubt === null && lock === "starting");
    const isChosen = isOnlyChoice || (plan !== null && planning === "done" && isRefundOf(refund, draft, plan));
    if (isChosen || RefundDraft.isEmpty(draft)) return null;
    const amount = Format.price(refund.amount, refund.currency);
    const problem =
      lock === null
        ? `Only the earlier choice was sent: a refund of ${amount} is under way and shown above. What is chosen here wasn't sent.`
        : `A refund started earlier from this screen (${amount} back) is already under way and differs from what is chosen now. It is shown above; ${lock === "starting" ? "nothing else was sent" : "what is chosen here wasn't sent"}.`;
    return { ...withNewID(screen), lock: null, problem };
  },

  /**
   * The invoice's refunds have been read by a request of this number. `isNews`: something has happened to them, which may be
   * why the last Start went wrong, and is said in its place.
   */
  afterRead(screen: RefundScreen, refunds: readonly Refund[], request: number, isNews = false): RefundScreen | null {
    const { lock, settlesAfter, draft } = screen;
    if (lock === "starting") return screen;
    const refund = withID(refunds, draft.requestID);
    if (refund) return RefundScreen.made(screen, refund);
    const isSettled = settlesAfter !== null && request > settlesAfter;
    const next = isNews && screen.planning === "done" ? { ...screen, problem: null } : screen;
    return isSettled ? { ...next, lock: null, settlesAfter: null } : next;
  },

  /** They couldn't be read. */
  unread: (screen: RefundScreen, request: number): RefundScreen => ({
    ...screen,
    settlesAfter: Math.max(screen.settlesAfter ?? 0, request),
  }),

  /**
   * A Start under the screen's request ID has ended, from this screen or one before it. `end` is a new number: only later reads
   * tell what became of one that was lost, or stood in its way.
   */
  afterStart(screen: RefundScreen, { sent, keepsID }: StartEnd, end: number): RefundScreen | null {
    if (sent.kind === "answered") return RefundScreen.made(screen, sent.refund);
    const next = { ...screen, settlesAfter: end, lock: null, problem: sent.message };
    if (!keepsID) return withNewID(next);
    if (!isUnsettled(sent)) return next;
    // That refunds are paused is said for as long as they are.
    const problem = sent.kind === "lost" ? sent.message : null;
    return { ...next, doubt: doubtAfter(screen), lock: "settling", problem };
  },
};

/** How a Start has ended, and whether its request ID goes with the next one, too. */
export interface StartEnd {
  readonly sent: RefundSent;
  readonly keepsID: boolean;
}

/**
 * `isRepeat`: an earlier Start under the same ID may have made a refund, or may still. The ID then stays until that refund is
 * seen, since whatever stops the repeat says nothing of the first.
 */
export function startEnd(sent: RefundSent, isRepeat: boolean): StartEnd {
  return { sent, keepsID: sent.kind !== "answered" && (isRepeat || isUnsettled(sent)) };
}

/** A refund of that ID may be there, or has been before a backup was restored. */
function isUnsettled(sent: RefundSent): boolean {
  return sent.kind === "lost" || (sent.kind === "refused" && sent.code === "refunds_paused");
}

/** A Start has left that may make a refund. */
function doubtAfter({ draft, doubt }: RefundScreen): RefundScreen["doubt"] {
  return doubt === null || doubt === draft ? draft : "unknown";
}

/** What the person has changed now counts as they chose it, and all else still does. */
function choiceAfter({ chosen, draft }: RefundScreen, next: RefundDraft): RefundChoice {
  const latest = <Part extends keyof RefundChoice>(part: Part): RefundChoice[Part] =>
    next[part] === draft[part] ? chosen[part] : next[part];
  return { lines: latest("lines"), charges: latest("charges"), shares: latest("shares") };
}

/** The next Start is for another refund than the last. */
function withNewID(screen: RefundScreen): RefundScreen {
  return { ...screen, draft: { ...screen.draft, requestID: newRequestID() }, doubt: null };
}

function shownFields({ lines, tenders, refund, mode }: RefundPlan): ReadonlySet<string> {
  const shares = refund.isZero() ? [] : tenders;
  return new Set([
    ...lines.flatMap(line => fieldsOf(line, mode).map(field => AMOUNT_FIELDS.line(line.lineItemID, field))),
    ...(mode === "before_pickup" ? [] : [AMOUNT_FIELDS.charges]),
    ...shares.map(({ paymentID }) => AMOUNT_FIELDS.share(paymentID)),
  ]);
}

/** What can be said of a line's units: with no goods to take back, only how many. */
export function fieldsOf({ isGiftCard }: RefundPlanLine, mode: RefundMode): readonly UnitField[] {
  return isGiftCard || mode === "before_pickup" || mode === "retainer" ? ["quantity"] : UNIT_FIELDS;
}
