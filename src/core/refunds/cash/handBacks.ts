import { HANDED_BACK } from "../../owed/moneyNotes";
import { KnownRefunds } from "../knownRefunds";
import { Refund } from "../record/refund";
import { RefundTender } from "../record/refundTender";

/** Progress of handing a payment's cash back to the customer. `isLost`: the last request about it got no response. */
export type HandBack =
  /**
   * `claiming`: the user wants to hand the cash back, but must wait for the service. `handing`: the user may already
   * have handed it back.
   */
  | { readonly step: "claiming" | "handing"; readonly sight: Sight; readonly isLost?: boolean }
  /**
   * The user reported that the cash wasn't handed back. Responses to requests numbered up to `since` may lack this
   * report.
   */
  | { readonly step: "releasing"; readonly since: number; readonly isLost?: boolean }
  /**
   * The user reported that the customer has the cash. `since`: see `releasing`. `isFinal`: the report failed and can't
   * be repeated.
   */
  | { readonly step: "confirming"; readonly since: number; readonly isFinal: boolean; readonly isLost?: boolean };

/**
 * Whether the user sees the instruction to hand the cash back. `blurred`: hidden for a moment. `lost`: hidden for good.
 * `untold`: never shown.
 */
type Sight = "clear" | "blurred" | "lost" | "untold";

/** State right after the user has chosen to hand the cash back. */
export const BEGUN: HandBack = { step: "claiming", sight: "clear" };
/** State while the service is being told that the cash wasn't handed back. */
export const RELEASING: HandBack = { step: "releasing", since: Number.POSITIVE_INFINITY };
/** State while the service is being told that the customer has the cash. */
export const CONFIRMING = { step: "confirming", since: Number.POSITIVE_INFINITY, isFinal: false } as const;

/** How far the user has got with handing back each payment's cash on this computer. The keys come from `cashKey`. */
export type HandBacks = ReadonlyMap<string, HandBack>;

/** Everything this computer knows about cash to be handed back. */
export interface CashFacts {
  readonly known: KnownRefunds;
  readonly handBacks: HandBacks;
  /**
   * Finds the note that this computer has saved about a payment's cash. Null if there is none, or if the notes can't be
   * read.
   */
  readonly noteOf: (refundID: string, paymentID: string) => string | null;
}

export const HandBacks = {
  with(handBacks: HandBacks, refundID: string, paymentID: string, handBack: HandBack | null): HandBacks {
    const next = new Map(handBacks);
    if (handBack) next.set(cashKey(refundID, paymentID), handBack);
    else next.delete(cashKey(refundID, paymentID));
    return next;
  },

  /** Stops telling the user to hand cash back, for example because the panel was hidden. */
  outOfSight: (handBacks: HandBacks): HandBacks =>
    new Map(Array.from(handBacks, ([key, handBack]) => [key, outOfSight(handBack)])),

  /**
   * Updates the progress of all cash refunds. The instruction to hand cash back is permanently hidden once this is no
   * longer allowed.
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

/** True if the user reported that the cash wasn't handed back, and the service has recorded that. */
export function isReleased({ known, handBacks, noteOf }: CashFacts, refund: Refund, tender: RefundTender): boolean {
  const handBack = handBacks.get(cashKey(refund.id, tender.paymentID));
  const isTold = handBack?.step === "releasing" && KnownRefunds.isShownAfter(known, refund, handBack.since);
  return isTold && !isOwnClaim(tender, noteOf(refund.id, tender.paymentID));
}

export function cashKey(refundID: string, paymentID: string): string {
  return `${refundID}|${paymentID}`;
}

/**
 * True if the app knows nothing that prevents handing the cash back. While `step` is "claiming", the service may still
 * refuse.
 */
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

/** True if the user may report whether the refund's cash was handed back. */
export function canChangeCash({ rights }: KnownRefunds, refund: Refund): boolean {
  return refund.state === "awaiting_handoff" && Refund.isUnderstood(refund) && rights?.canRefund === true;
}

/**
 * True if, according to the service, this user is handing the cash back on this computer. Compares the attempt's ID
 * with the saved `note`.
 */
export function isOwnClaim({ claim }: RefundTender, note: string | null): boolean {
  return claim?.state === "claimed" && claim.mine && claim.operationKey === operationKeyOf(note);
}

/** Returns the ID from a saved note about handing cash back. Null if the note contains no ID. */
export function operationKeyOf(note: string | null): string | null {
  return note === HANDED_BACK ? null : note;
}

function seen(facts: CashFacts, refund: Refund, tender: RefundTender, handBack: HandBack): HandBack {
  if (!mayHandBack(facts, refund, tender, handBack)) return outOfSight(handBack);
  const isBlurred =
    handBack.step === "handing" && handBack.sight === "clear" && KnownRefunds.isUncertain(facts.known, refund);
  return isBlurred ? { ...handBack, sight: "blurred" } : handBack;
}

/**
 * Permanently hides the instruction to hand the cash back. The user may already have followed it, and must not pay the
 * customer twice.
 */
export function outOfSight(handBack: HandBack): HandBack {
  if (!("sight" in handBack)) return handBack;
  const isUntold = handBack.step === "claiming" || handBack.sight === "untold";
  return { ...handBack, sight: isUntold ? "untold" : "lost" };
}
