import type { DocumentRecord } from "../documents/document";
import { Format } from "../values/format";
import { withID } from "../values/lists";
import type { Refund, RefundMode } from "./refund";
import { newRequestID, RefundDraft } from "./refundDraft";
import { isRefundOf } from "./refundMatch";
import type { RefundPlan, RefundPlanLine } from "./refundPlan";
import { UNIT_FIELDS, type UnitField } from "./refundUnits";
import { AMOUNT_FIELDS } from "./refundView";
import type { RefundSent } from "./refundWrite";

/** After so long an amount that gave way is taken for seen. */
const REJECTION_SEEN_AFTER = 2_000;

/** Where a refund or an exchange of an invoice is put together. */
export interface RefundScreen {
  readonly invoice: DocumentRecord;
  readonly draft: RefundDraft;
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
  /** The IDs of the refunds that it has been read to stand beside. Null until the next read. */
  readonly beside: ReadonlySet<string> | null;
  /** What has been started under the draft's request ID. Null while nothing has, or once it may be more than one choice. */
  readonly sent: RefundDraft | null;
  /** The fields in which no number stands, by `AMOUNT_FIELDS`. */
  readonly unreadable: ReadonlySet<string>;
  /** When a typed text last gave way to the amount before it. */
  readonly rejectedAt: number | null;
}

export const RefundScreen = {
  /** `pendingID` is the request ID of a Start of which nobody knows what became. Reads after `settlesAfter` will tell. */
  open(invoice: DocumentRecord, pendingID: string | null, settlesAfter: number | null): RefundScreen {
    const draft = RefundDraft.make(invoice.id, pendingID ?? newRequestID());
    return {
      ...{ invoice, draft, plan: null, planning: "out", problem: null },
      ...{ lock: pendingID === null ? null : "settling", settlesAfter, beside: null, sent: null },
      ...{ unreadable: new Set(), rejectedAt: null },
    };
  },

  /** Another choice, for which a plan is asked for next. That splits it anew. */
  changed: (screen: RefundScreen, draft: RefundDraft): RefundScreen =>
    screen.lock ? screen : { ...screen, draft: { ...draft, shares: null }, planning: "out", problem: null },

  /** The same choice with another reason, or split otherwise, for which the plan stays. */
  filled: (screen: RefundScreen, draft: RefundDraft): RefundScreen => (screen.lock ? screen : { ...screen, draft }),

  /** When the draft had to give way to the plan, `planning` still is "out", and the next one is asked for. */
  planned(screen: RefundScreen, plan: RefundPlan): RefundScreen {
    const draft = RefundDraft.fitting(screen.draft, plan);
    const fields = shownFields(plan);
    const unreadable = new Set([...screen.unreadable].filter(field => fields.has(field)));
    return { ...screen, draft, plan, planning: draft === screen.draft ? "done" : "out", unreadable };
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

  /** A text that is no number has been left, and the amount before it is back. */
  rejected: (screen: RefundScreen, now: number): RefundScreen => ({
    ...{ ...screen, unreadable: new Set(), rejectedAt: now },
  }),

  /** Stops a Start that was pressed while such an amount came back, since the person hasn't seen it. Null otherwise. */
  hastyStart(screen: RefundScreen, now: number): RefundScreen | null {
    const { rejectedAt } = screen;
    if (rejectedAt === null || now - rejectedAt >= REJECTION_SEEN_AFTER) return null;
    const problem =
      "An amount typed wasn't a number of 0 or more, so the one before it is back. Check the amounts, then Start again.";
    return { ...screen, rejectedAt: null, problem };
  },

  /** `pendingID` is as for `open`. Such a Start is only ever repeated, since another could refund the sale twice. */
  starting(screen: RefundScreen, pendingID: string | null): RefundScreen {
    const draft = { ...screen.draft, requestID: pendingID ?? screen.draft.requestID };
    const isOnlyChoice = pendingID === null || screen.sent === screen.draft;
    return { ...screen, draft, sent: isOnlyChoice ? draft : null, lock: "starting", problem: null };
  },

  /** It couldn't be sent, and the device still has its request ID. */
  unstarted: (screen: RefundScreen, problem: string): RefundScreen => ({ ...screen, lock: null, problem }),

  /** The refund that the screen's request has made. Null when that is what is chosen, and the screen has done its work. */
  made(screen: RefundScreen, refund: Refund): RefundScreen | null {
    const { draft, plan, planning, lock, sent } = screen;
    // The service may round what it was sent, or write it otherwise. It still is the same refund.
    const isChosen = sent === draft || (plan !== null && planning === "done" && isRefundOf(refund, draft, plan));
    if (isChosen || RefundDraft.isEmpty(draft)) return null;
    const amount = Format.price(refund.amount, refund.currency);
    const problem =
      lock === null
        ? `Only the earlier choice was sent: a refund of ${amount} is under way and shown above. What is chosen here wasn't sent.`
        : `A refund started earlier from this screen (${amount} back) is already under way and differs from what is chosen now. It is shown above; ${lock === "starting" ? "nothing else was sent" : "what is chosen here wasn't sent"}.`;
    // The plan is from before that refund. So another press of Start, meant for the same one, doesn't make a second.
    const next = { ...draft, requestID: newRequestID() };
    return { ...screen, draft: next, beside: null, planning: "failed", lock: null, problem };
  },

  /** The invoice's refunds have been read by a request of this number. */
  afterRead(screen: RefundScreen, refunds: readonly Refund[], request: number): RefundScreen | null {
    const { lock, settlesAfter, draft } = screen;
    if (lock === "starting") return screen;
    const refund = withID(refunds, draft.requestID);
    if (refund) return RefundScreen.made(screen, refund);
    const isSettled = settlesAfter !== null && request > settlesAfter;
    const next = isSettled ? { ...screen, lock: null, settlesAfter: null } : screen;
    return withOthers(next, refunds);
  },

  /** They couldn't be read. */
  unread: (screen: RefundScreen, request: number): RefundScreen => ({
    ...screen,
    settlesAfter: Math.max(screen.settlesAfter ?? 0, request),
  }),

  /** A Start has ended. `end` is a new number: only later reads tell what became of one that was lost, or stood in its way. */
  afterStart(screen: RefundScreen, requestID: string, sent: RefundSent, end: number): RefundScreen | null {
    const { draft } = screen;
    if (draft.requestID !== requestID) return screen;
    if (sent.kind === "answered") return RefundScreen.made(screen, sent.refund);
    const problem = sent.message;
    if (isUnsettled(sent)) {
      // That refunds are paused is said for as long as they are.
      return { ...screen, settlesAfter: end, lock: "settling", problem: sent.kind === "lost" ? problem : null };
    }
    const next = keepsStart(sent) ? draft : { ...draft, requestID: newRequestID() };
    return { ...screen, draft: next, settlesAfter: end, lock: null, problem };
  },
};

/** Two people may be at the same sale. Whoever comes second has to see what the first has refunded. */
function withOthers(screen: RefundScreen, refunds: readonly Refund[]): RefundScreen {
  const beside = new Set(refunds.map(({ id }) => id));
  const added = screen.beside && refunds.find(({ id }) => !screen.beside?.has(id));
  if (!added) return { ...screen, beside };
  const amount = Format.price(added.amount, added.currency);
  const problem = `This invoice has been refunded meanwhile (${amount} back), as shown above. What is chosen here wasn't sent.`;
  return { ...screen, beside, planning: "failed", problem };
}

/**
 * Whether the device still has to know the request ID of a Start that has ended so. It forgets it only when the service has said
 * in a way that is known here that there is no refund of that ID, or has given it.
 */
export function keepsStart(sent: RefundSent): boolean {
  return sent.kind === "refused" ? sent.isInconclusive || isUnsettled(sent) : sent.kind !== "answered";
}

/** A refund of that ID may be there, or has been before a backup was restored. */
function isUnsettled(sent: RefundSent): boolean {
  return sent.kind === "lost" || (sent.kind === "refused" && sent.code === "refunds_paused");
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
