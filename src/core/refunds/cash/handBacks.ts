import { HANDED_BACK } from "../../owed/moneyNotes";
import { KnownRefunds } from "../knownRefunds";
import { Refund } from "../record/refund";
import { RefundTender } from "../record/refundTender";

/**
 * What the user has done about the cash of one payment, on this computer and since signing in. `isLost`: the last
 * request got no answer.
 */
export type HandBack =
  /**
   * `claiming`: the service is being asked to reserve the hand-back, and no cash may go out yet. `handing`: the cash is
   * being handed back, or already was.
   */
  | { readonly step: "claiming" | "handing"; readonly sight: Sight; readonly isLost?: boolean }
  /**
   * The user has reported that the cash wasn't handed back. Only reads that began after `since` show whether the
   * service knows.
   */
  | { readonly step: "releasing"; readonly since: number; readonly isLost?: boolean }
  /**
   * The user has confirmed that the customer has the cash. Only reads that began after `since` show whether this was
   * recorded. `isFinal`: the service accepts no further confirmation.
   */
  | { readonly step: "confirming"; readonly since: number; readonly isFinal: boolean; readonly isLost?: boolean };

/**
 * Whether the screen may still tell the user to hand the cash back. `clear`: the instruction has been visible all the
 * time. `blurred`: briefly replaced by another text. `lost`: hidden for good, as the user may have forgotten whether
 * the cash went out. `untold`: never shown.
 */
type Sight = "clear" | "blurred" | "lost" | "untold";

/** State right after the user has chosen to hand the cash back. */
export const BEGUN: HandBack = { step: "claiming", sight: "clear" };
/** State while the request to cancel a hand-back is in flight. */
export const RELEASING: HandBack = { step: "releasing", since: Number.POSITIVE_INFINITY };
/** State while the confirmation of a hand-back is in flight. */
export const CONFIRMING = { step: "confirming", since: Number.POSITIVE_INFINITY, isFinal: false } as const;

/** Hand-backs begun or reported on this computer, by `cashKey`. */
export type HandBacks = ReadonlyMap<string, HandBack>;

/** Everything this computer knows about cash to be handed back. */
export interface CashFacts {
  readonly known: KnownRefunds;
  readonly handBacks: HandBacks;
  /** Note about a payment's cash saved on this computer, or null. */
  readonly noteOf: (refundID: string, paymentID: string) => string | null;
}

export const HandBacks = {
  with(handBacks: HandBacks, refundID: string, paymentID: string, handBack: HandBack | null): HandBacks {
    const next = new Map(handBacks);
    if (handBack) next.set(cashKey(refundID, paymentID), handBack);
    else next.delete(cashKey(refundID, paymentID));
    return next;
  },

  /** Call when the panel is hidden or shows another invoice. Hides the instructions to hand cash back. */
  outOfSight: (handBacks: HandBacks): HandBacks =>
    new Map(Array.from(handBacks, ([key, handBack]) => [key, outOfSight(handBack)])),

  /**
   * Call after every change of `facts`. Hides the instruction to hand cash back for good if the hand-back is blocked,
   * even briefly.
   */
  after(facts: CashFacts): HandBacks {
    const next = new Map(facts.handBacks);
    for (const refund of facts.known.byID.values()) {
      for (const tender of refund.tenders) {
        const key = cashKey(refund.id, tender.paymentID);
        const handBack = next.get(key);
        if (tender.confirmed || isReleased(facts, refund, tender)) next.delete(key);
        else if (handBack) next.set(key, seen(facts, refund, tender, handBack));
      }
    }
    return next;
  },
};

/** True if the user has cancelled the hand-back and the service no longer reserves it for this computer. */
export function isReleased({ known, handBacks, noteOf }: CashFacts, refund: Refund, tender: RefundTender): boolean {
  const handBack = handBacks.get(cashKey(refund.id, tender.paymentID));
  const isTold = handBack?.step === "releasing" && KnownRefunds.isShownAfter(known, refund, handBack.since);
  return isTold && !isOwnClaim(tender, noteOf(refund.id, tender.paymentID));
}

export function cashKey(refundID: string, paymentID: string): string {
  return `${refundID}|${paymentID}`;
}

/** True if the refund is waiting for this cash, and no other computer may hand it back. */
export function mayHandBack(
  { known, noteOf }: CashFacts,
  refund: Refund,
  tender: RefundTender,
  { step }: HandBack,
): boolean {
  const isHeldBack = known.isPaused || KnownRefunds.isStopping(known, refund) || RefundTender.isInDoubt(tender);
  const isTold = step === "claiming" || isOwnClaim(tender, noteOf(refund.id, tender.paymentID));
  return canChangeCash(known, refund) && !isHeldBack && isTold;
}

/** True if the user may report here whether the refund's cash was handed back. */
export function canChangeCash({ rights }: KnownRefunds, refund: Refund): boolean {
  return refund.state === "awaiting_handoff" && Refund.isUnderstood(refund) && rights?.canRefund === true;
}

/** True if the signed-in user began this hand-back on this computer, judging by the saved note. */
export function isOwnClaim({ claim }: RefundTender, note: string | null): boolean {
  return claim?.state === "claimed" && claim.mine && claim.operationKey === operationKeyOf(note);
}

/** Null if the note has no key, and only says that the cash was handed back. */
export function operationKeyOf(note: string | null): string | null {
  return note === HANDED_BACK ? null : note;
}

function seen(facts: CashFacts, refund: Refund, tender: RefundTender, handBack: HandBack): HandBack {
  if (!mayHandBack(facts, refund, tender, handBack)) return outOfSight(handBack);
  const isBlurred =
    handBack.step === "handing" && handBack.sight === "clear" && KnownRefunds.isUncertain(facts.known, refund);
  return isBlurred ? { ...handBack, sight: "blurred" } : handBack;
}

/** Hides the instruction to hand the cash back for good. */
export function outOfSight(handBack: HandBack): HandBack {
  if (!("sight" in handBack)) return handBack;
  const isUntold = handBack.step === "claiming" || handBack.sight === "untold";
  return { ...handBack, sight: isUntold ? "untold" : "lost" };
}
