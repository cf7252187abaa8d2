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
/** Not shown until a read of the invoice's refunds has confirmed it. */
const NOTHING_MADE = "The last Start hasn't made a refund so far. Check the amounts, then start it.";
/** Ms after which the user is assumed to have seen that the app changed a typed amount. */
const SEEN_AFTER = 2_000;

/** State of the screen on which a refund or exchange of an invoice is prepared. */
export interface RefundScreen {
  readonly invoice: DocumentRecord;
  readonly draft: RefundDraft;
  /** The user's choice before it was reduced to fit the plan. Compared with the draft to explain what was reduced. */
  readonly chosen: RefundChoice;
  /** Latest plan, kept while the next one is calculated. Null until the first arrives. */
  readonly plan: RefundPlan | null;
  readonly planning: "out" | "done" | "failed";
  /** Error of the last plan or Start request, shown to the user. */
  readonly problem: string | null;
  /**
   * Null if the user can make changes. `starting`: the Start request is in flight. `settling`: its outcome is unknown
   * until the invoice's refunds are read.
   */
  readonly lock: "starting" | "settling" | null;
  /** Start is blocked until a read with a higher request number has shown what was refunded. Null after such a read. */
  readonly settlesAfter: number | null;
  /**
   * IDs of the invoice's refunds that were known when the plan was requested. The user must see any newer refund before
   * Start.
   */
  readonly seenRefundIDs: ReadonlySet<string>;
  /**
   * Draft that an earlier Start request may already have refunded. Null if there is none. `unknown`: sent from another
   * screen, or one of several drafts.
   */
  readonly doubt: RefundDraft | "unknown" | null;
  /** Names of the fields without a valid number, from `AMOUNT_FIELDS`. */
  readonly unreadable: ReadonlySet<string>;
  /**
   * Time (ms) and reason of the last change that the app made to a typed amount. `why` is null if `lessLeft` explains
   * it.
   */
  readonly lastAdjustment: { readonly why: string | null; readonly at: number } | null;
}

export const RefundScreen = {
  /**
   * `pendingID`: request ID of an earlier Start whose outcome is unknown, or null. Reads after `settlesAfter` show the
   * outcome.
   */
  open(invoice: DocumentRecord, pendingID: string | null, settlesAfter: number | null): RefundScreen {
    const draft = RefundDraft.make(invoice.id, pendingID ?? newRequestID());
    return {
      ...{ invoice, draft, chosen: draft, plan: null, planning: "out", problem: null },
      ...{ lock: pendingID === null ? null : "settling", settlesAfter, seenRefundIDs: new Set() },
      ...{ doubt: pendingID === null ? null : "unknown", unreadable: new Set(), lastAdjustment: null },
    };
  },

  /** Updates the screen when the user returns to it. The choices stay, but a new plan must be requested next. */
  resumed: (screen: RefundScreen, invoice: DocumentRecord, settlesAfter: number | null): RefundScreen => ({
    ...{ ...screen, invoice, planning: "out", settlesAfter, unreadable: new Set() },
    problem: screen.planning === "failed" || isOfAmounts(screen.problem) ? null : screen.problem,
  }),

  /** Restores the screen after a new sign-in. If a Start request was in flight, its outcome is unknown. */
  broughtBack: (screen: RefundScreen): RefundScreen =>
    screen.lock === "starting"
      ? { ...screen, lock: "settling", doubt: doubtAfter(screen), problem: NOTHING_MADE }
      : screen,

  /** Keeps the user's choices while a new plan is requested. */
  replanning: (screen: RefundScreen): RefundScreen => ({ ...screen, planning: "out", problem: null }),

  /** Applies a choice that needs a new plan. Drops the user's own split across the payments. */
  changed(screen: RefundScreen, draft: RefundDraft): RefundScreen {
    if (screen.lock) return screen;
    const chosen = choiceAfter(screen, draft);
    return { ...screen, draft: { ...draft, shares: null }, chosen, planning: "out", problem: null };
  },

  /** Applies changes that need no new plan, such as the reason or the split across the payments. */
  filled(screen: RefundScreen, draft: RefundDraft): RefundScreen {
    if (screen.lock) return screen;
    const isRejected = Object.values(REJECTED).some(problem => problem === screen.problem);
    const isMended = isRejected && draft.shares !== screen.draft.shares;
    return { ...screen, draft, chosen: choiceAfter(screen, draft), problem: isMended ? null : screen.problem };
  },

  /**
   * Applies a new plan. If the draft was reduced to fit it, `planning` stays "out" and the caller must request another
   * plan.
   */
  planned(screen: RefundScreen, latest: RefundPlan, beside: ReadonlySet<string>, now: number): RefundScreen {
    const plan = withLinesInPlace(latest, screen.plan);
    const draft = RefundDraft.fitting(screen.draft, plan);
    const fields = shownFields(plan);
    const unreadable = new Set([...screen.unreadable].filter(field => fields.has(field)));
    const next = { ...screen, draft, plan, seenRefundIDs: beside, unreadable };
    if (draft === screen.draft) return { ...next, draft: RefundScreen.shownDraft(next), planning: "done" };
    const lastAdjustment = RefundScreen.lessLeft(next) === null ? screen.lastAdjustment : { why: null, at: now };
    return { ...next, planning: "out", lastAdjustment };
  },

  /** Explains which of the user's choices were reduced to fit the plan. Null if none were. */
  lessLeft: (screen: RefundScreen): string | null =>
    screen.plan && lessLeft(screen.chosen, RefundScreen.shownDraft(screen), screen.plan),

  /** Keeps the user's split across the payments visible while the next plan is calculated, if it still adds up. */
  shownDraft({ draft, chosen: { shares }, plan }: RefundScreen): RefundDraft {
    const isFitting = shares && !draft.shares && plan && sharesProblem(plan, shares) === null;
    return isFitting ? { ...draft, shares } : draft;
  },

  /** `problem` is null if the request was cancelled. */
  unplanned: (screen: RefundScreen, problem: string | null): RefundScreen => ({
    ...{ ...screen, planning: "failed" },
    problem: problem ?? "Working out the refund was interrupted. Change anything to work it out again.",
  }),

  /** Remembers whether a field contains a valid number. */
  typed(screen: RefundScreen, field: string, isNumber: boolean): RefundScreen {
    const unreadable = new Set(screen.unreadable);
    if (isNumber) unreadable.delete(field);
    else unreadable.add(field);
    return { ...screen, unreadable };
  },

  /** Called when the user leaves a field with invalid text, which gets its previous amount back. */
  rejected(screen: RefundScreen, why: keyof typeof REJECTED, now: number): RefundScreen {
    const problem = REJECTED[why];
    return { ...screen, unreadable: new Set(), lastAdjustment: { why: problem, at: now }, problem };
  },

  /**
   * Stops a Start pressed right after the app changed an amount, as the user can't have read it yet. Null if Start may
   * proceed.
   */
  hastyStart(screen: RefundScreen, now: number): RefundScreen | null {
    const { lastAdjustment, problem } = screen;
    if (lastAdjustment === null || now - lastAdjustment.at >= SEEN_AFTER) return null;
    return { ...screen, lastAdjustment: null, problem: lastAdjustment.why ?? problem };
  },

  /**
   * `pendingID`: request ID of an earlier Start whose outcome is unknown, or null. The new Start reuses the ID, as a
   * new ID could refund the sale twice.
   */
  starting(screen: RefundScreen, pendingID: string | null): RefundScreen {
    const { draft, doubt } = screen;
    const next = { ...screen, chosen: draft, lock: "starting", problem: null } as const;
    if (pendingID === null) return { ...next, doubt: null };
    return pendingID === draft.requestID
      ? { ...next, doubt: doubt ?? "unknown" }
      : { ...next, draft: { ...draft, requestID: pendingID }, doubt: "unknown" };
  },

  /** Unlocks the screen after a Start that was never sent. */
  unstarted: (screen: RefundScreen, problem: string): RefundScreen => ({ ...screen, lock: null, problem }),

  /**
   * Handles the refund made by the screen's request. Returns null to close the screen, or an explanation if the refund
   * differs from the current choice.
   */
  made(screen: RefundScreen, refund: Refund): RefundScreen | null {
    const { draft, plan, planning, lock, doubt } = screen;
    // If only one draft was ever sent, the refund is for that draft, even if the service has rounded its amounts.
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
   * Handles a finished read of the invoice's refunds. `isNews`: the refunds have changed, which may explain the last
   * error, so the error is removed.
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

  /** After a failed read, Start is blocked until a later read succeeds. */
  unread: (screen: RefundScreen, request: number): RefundScreen => ({
    ...screen,
    settlesAfter: Math.max(screen.settlesAfter ?? 0, request),
  }),

  /**
   * Handles the end of a Start request. `end` is a new request number: only reads with a higher one show the outcome of
   * a lost request.
   */
  afterStart(screen: RefundScreen, { sent, keepsID }: StartEnd, end: number): RefundScreen | null {
    if (sent.kind === "answered") return RefundScreen.made(screen, sent.refund);
    const next = { ...screen, settlesAfter: end, lock: null, problem: sent.message };
    if (!keepsID) return withNewID(next);
    if (!isUnsettled(sent)) return next;
    // A pause of refunds has its own message while it lasts.
    const problem = sent.kind === "lost" ? sent.message : null;
    return { ...next, doubt: doubtAfter(screen), lock: "settling", problem };
  },
};

/** Outcome of a Start request. `keepsID`: the next Start must reuse its request ID. */
export interface StartEnd {
  readonly sent: RefundSent;
  readonly keepsID: boolean;
}

/** `isRepeat`: an earlier Start with this ID may still make a refund. The ID is then kept even if the repeat is refused. */
export function startEnd(sent: RefundSent, isRepeat: boolean): StartEnd {
  return { sent, keepsID: sent.kind !== "answered" && (isRepeat || isUnsettled(sent)) };
}

/**
 * True if the service may have made the refund. During a pause for a restored backup, the refund may exist but be
 * missing from the backup.
 */
function isUnsettled(sent: RefundSent): boolean {
  return sent.kind === "lost" || (sent.kind === "refused" && sent.code === "refunds_paused");
}

/** Draft for which a refund may have been made after this Start. `unknown` if several different drafts were sent. */
function doubtAfter({ draft, doubt }: RefundScreen): RefundScreen["doubt"] {
  return doubt === null || doubt === draft ? draft : "unknown";
}

/** Replaces only the parts that the user has just changed, and keeps their original choice for the others. */
function choiceAfter({ chosen, draft }: RefundScreen, next: RefundDraft): RefundChoice {
  const latest = <Part extends keyof RefundChoice>(part: Part): RefundChoice[Part] =>
    next[part] === draft[part] ? chosen[part] : next[part];
  return { lines: latest("lines"), charges: latest("charges"), shares: latest("shares") };
}

/** Gives the draft a new request ID, so that the next Start makes another refund. */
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

/** Quantity fields shown for a line. Only the quantity itself if no goods can come back. */
export function fieldsOf({ isGiftCard }: RefundPlanLine, mode: RefundMode): readonly UnitField[] {
  return isGiftCard || mode === "before_pickup" || mode === "retainer" ? ["quantity"] : UNIT_FIELDS;
}
