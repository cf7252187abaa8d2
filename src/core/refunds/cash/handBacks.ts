import { HANDED_BACK } from "../../owed/moneyNotes";
import { KnownRefunds } from "../knownRefunds";
import { Refund } from "../record/refund";
import { RefundTender } from "../record/refundTender";

/** What somebody at this computer has done about one payment's cash, under this sign-in. `isLost`: that got no answer. */
export type HandBack =
  /**
   * - `claiming`: the other devices are being told. Nobody hands anything back yet.
   * - `handing`: the cash is on its way to the customer, or there.
   */
  | { readonly step: "claiming" | "handing"; readonly sight: Sight; readonly isLost?: boolean }
  /** It never left, by the word of staff. Requests that began after `since` tell whether the other devices know. */
  | { readonly step: "releasing"; readonly since: number; readonly isLost?: boolean }
  /**
   * The customer has the cash, by the word of staff. Requests that began after `since` tell whether that was recorded. `isFinal`:
   * the service won't hear it again.
   */
  | { readonly step: "confirming"; readonly since: number; readonly isFinal: boolean; readonly isLost?: boolean };

/**
 * Only the screen on which somebody chose to hand the cash back says to do so, and only while nobody can have forgotten whether
 * it has gone.
 * - `clear`: it has been in sight ever since.
 * - `blurred`: for a moment it had to say otherwise.
 * - `lost`: it hasn't. It never says so again.
 * - `untold`: it hasn't, and never said so.
 */
type Sight = "clear" | "blurred" | "lost" | "untold";

/** Somebody has just chosen to hand cash back. */
export const BEGUN: HandBack = { step: "claiming", sight: "clear" };
/** The other devices are being told that it never left. */
export const RELEASING: HandBack = { step: "releasing", since: Number.POSITIVE_INFINITY };
/** A confirmation is on its way. */
export const CONFIRMING = { step: "confirming", since: Number.POSITIVE_INFINITY, isFinal: false } as const;

/** By `cashKey`. */
export type HandBacks = ReadonlyMap<string, HandBack>;

/** All that this computer knows of the cash that goes back to customers. */
export interface CashFacts {
  readonly known: KnownRefunds;
  readonly handBacks: HandBacks;
  /** What is noted on this computer of a payment. */
  readonly noteOf: (refundID: string, paymentID: string) => string | null;
}

export const HandBacks = {
  with(handBacks: HandBacks, refundID: string, paymentID: string, handBack: HandBack | null): HandBacks {
    const next = new Map(handBacks);
    if (handBack) next.set(cashKey(refundID, paymentID), handBack);
    else next.delete(cashKey(refundID, paymentID));
    return next;
  },

  /** The panel has been hidden, or shows another invoice. */
  outOfSight: (handBacks: HandBacks): HandBacks =>
    new Map(Array.from(handBacks, ([key, handBack]) => [key, outOfSight(handBack)])),

  /** To be called after every change of the other facts: what stops a hand-back for a moment stops its screen for good. */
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

/** Somebody here has said that it never left, and the service has nobody here any more who hands it back. */
export function isReleased({ known, handBacks, noteOf }: CashFacts, refund: Refund, tender: RefundTender): boolean {
  const handBack = handBacks.get(cashKey(refund.id, tender.paymentID));
  const isTold = handBack?.step === "releasing" && KnownRefunds.isShownAfter(known, refund, handBack.since);
  return isTold && !isOwnClaim(tender, noteOf(refund.id, tender.paymentID));
}

export function cashKey(refundID: string, paymentID: string): string {
  return `${refundID}|${paymentID}`;
}

/** The cash is due, and all other devices have been told not to hand it back. */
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

/** Staff can say here what has become of the refund's cash. */
export function canChangeCash({ rights }: KnownRefunds, refund: Refund): boolean {
  return refund.state === "awaiting_handoff" && Refund.isUnderstood(refund) && rights?.canRefund === true;
}

/** The attempt is this computer's, by the note that it has of it, and that of the person who is signed in. */
export function isOwnClaim({ claim }: RefundTender, note: string | null): boolean {
  return claim?.state === "claimed" && claim.mine && claim.operationKey === operationKeyOf(note);
}

/** The note's, unless it only says that the cash was handed back. */
export function operationKeyOf(note: string | null): string | null {
  return note === HANDED_BACK ? null : note;
}

function seen(facts: CashFacts, refund: Refund, tender: RefundTender, handBack: HandBack): HandBack {
  if (!mayHandBack(facts, refund, tender, handBack)) return outOfSight(handBack);
  const isBlurred =
    handBack.step === "handing" && handBack.sight === "clear" && KnownRefunds.isUncertain(facts.known, refund);
  return isBlurred ? { ...handBack, sight: "blurred" } : handBack;
}

/** From now on it doesn't say to hand the cash back. */
export function outOfSight(handBack: HandBack): HandBack {
  if (!("sight" in handBack)) return handBack;
  const isUntold = handBack.step === "claiming" || handBack.sight === "untold";
  return { ...handBack, sight: isUntold ? "untold" : "lost" };
}
