import { HANDED_BACK } from "../../owed/moneyNotes";
import { serviceTime } from "../../shop/serviceTime";
import { Format } from "../../values/format";
import { KnownRefunds } from "../knownRefunds";
import { Refund } from "../record/refund";
import { type HandBackClaim, RefundTender } from "../record/refundTender";
import { type CashFacts, CONFIRMING, canChangeCash, cashKey, isOwnClaim, mayHandBack } from "./handBacks";

/**
 * Texts that tell staff whether to hand cash back to the customer, by state. `cashText` creates the texts with an
 * amount or a name.
 */
const TEXTS = {
  returned: "Handed back",
  claiming: "Telling the other devices that you hand this cash back: don't hand it back yet.",
  uncertain:
    "Tessan couldn't read this refund just now, so it can't tell this hand-back is still yours: don't hand the cash back yet. It says to once a read shows it is.",
  handing:
    "Noted on this device as being handed back: don't hand it back again. Once it is back with the customer, confirm it.",
  untold:
    "Noted on this device as being handed back, but don't hand it back yet. If the customer has it, confirm it. If not, choose Cash wasn't handed back, then Not yet again.",
  unheard:
    "The Plandrel didn't answer, so Tessan can't tell whether this hand-back was noted for the other devices: don't hand the cash back yet. If it hasn't gone back, choose Cash wasn't handed back, then Not yet again.",
  releasing: "Taking back the note that this cash is being handed back: don't hand it back yet.",
  unreleased: "The Plandrel didn't answer, so this hand-back still stands: don't hand the cash back. Try again.",
  confirming: "Recording that the cash was handed back: don't hand it back again.",
  checking: "Don't hand the cash back again: Tessan is checking whether it was recorded.",
  unanswered: "Confirmation not answered: don't hand the cash back again. Tessan is checking whether it was recorded.",
  unrecorded:
    "Not recorded, and the cash may already be back with the customer: don't hand it back again. If it was handed back, confirm it.",
  unconfirmed:
    "Not recorded, and the cash may already be back with the customer (the last confirmation got no answer): don't hand it back again. If it was handed back, confirm it.",
  unclear: "The customer may already have this money some other way: don't hand it back. If they have it, confirm it.",
  doubtful: "This cash may already be back with the customer: don't hand it back again.",
  notDue: "Don't hand this cash back: the refund isn't waiting for it now.",
  stopping: "Don't hand back: this refund failed and is going to review.",
  paused: "Don't hand this cash back while refunds are paused. If it already went back, confirm it.",
  open: "Has this cash been handed back to the customer?",
  others: "Cash to go back to the customer; someone in the override group confirms it.",
};

/** State of cash that is refunded to the customer. `cashText` returns the instruction that staff see in each state. */
export type CashStep = keyof typeof TEXTS | "now" | "nowUnlessGone" | "elsewhere" | "twice";

/**
 * Stage of handing the cash back. `asked`: not begun. `going`: begun by this user. `said`: reported by this user.
 * `left`: handled by someone else. `over`: nothing to do.
 */
const STAGES: { readonly [Step in CashStep]: "going" | "said" | "asked" | "left" | "over" } = {
  claiming: "said",
  now: "going",
  nowUnlessGone: "going",
  uncertain: "going",
  handing: "going",
  untold: "going",
  unheard: "going",
  releasing: "going",
  unreleased: "going",
  confirming: "said",
  checking: "said",
  unanswered: "said",
  unrecorded: "going",
  unconfirmed: "going",
  twice: "said",
  returned: "over",
  notDue: "over",
  open: "asked",
  paused: "asked",
  unclear: "asked",
  elsewhere: "left",
  doubtful: "left",
  stopping: "left",
  others: "left",
};
/**
 * Stages in which the app notifies the user, most urgent first. `begun`: the user is handing the cash back. `waiting`:
 * the user started the refund.
 */
const CONCERNED = { begun: ["going", "said"], waiting: ["asked", "left"] };

/** Buttons available for cash that is refunded to the customer. */
export interface CashActions {
  /** True if the user may report that the customer has the cash. */
  readonly confirm: boolean;
  /** True if the user may report that they are about to hand the cash back. */
  readonly begin: boolean;
  /** True if the user may report that the cash wasn't handed back. */
  readonly abandon: boolean;
}

export function cashStep(facts: CashFacts, refund: Refund, tender: RefundTender): CashStep {
  const { known, handBacks, noteOf } = facts;
  const note = noteOf(refund.id, tender.paymentID);
  const handBack = handBacks.get(cashKey(refund.id, tender.paymentID));
  const canChange = canChangeCash(known, refund);
  const isOwn = isOwnClaim(tender, note);
  const isElsewhere = tender.claim !== null && !isOwn;
  const isLost = handBack?.isLost === true;
  if (tender.confirmed) return "returned";
  if (!Refund.isOpen(refund)) return "notDue";
  if (isElsewhere && handBack?.step !== "confirming") return "elsewhere";
  if (handBack?.step === "releasing" && !KnownRefunds.isShownAfter(known, refund, handBack.since)) return "releasing";
  if (handBack && handBack.step !== "confirming") {
    if (handBack.step === "claiming") return "claiming";
    if (!canChange) return "doubtful";
    if (handBack.step === "releasing") return isLost ? "unreleased" : "untold";
    if (handBack.sight === "untold") return isLost && !isOwn ? "unheard" : "untold";
    if (handBack.sight === "lost" || !mayHandBack(facts, refund, tender, handBack)) return "handing";
    if (KnownRefunds.isUncertain(known, refund)) return "uncertain";
    return handBack.sight === "clear" ? "now" : "nowUnlessGone";
  }
  if (handBack?.since === CONFIRMING.since) return "confirming";
  if (handBack || note !== null) {
    if (!KnownRefunds.isShownAfter(known, refund, handBack?.since ?? 0)) return isLost ? "unanswered" : "checking";
    if (isElsewhere && tender.claim?.state !== "claimed") return "elsewhere";
    // The note `HANDED_BACK` can also be about cash that the user began to hand back on another computer.
    if (isElsewhere && !(tender.claim?.mine && note === HANDED_BACK)) return "twice";
    if (!canChange || handBack?.isFinal) return "doubtful";
    return isLost ? "unconfirmed" : "unrecorded";
  }
  if (RefundTender.isInDoubt(tender)) return canChange ? "unclear" : "doubtful";
  if (refund.state !== "awaiting_handoff" || !Refund.isUnderstood(refund)) return "notDue";
  if (KnownRefunds.isStopping(known, refund)) return "stopping";
  if (known.isPaused) return "paused";
  return canChange ? "open" : "others";
}

export function cashActions(facts: CashFacts, refund: Refund, tender: RefundTender): CashActions {
  const step = cashStep(facts, refund, tender);
  const stage = STAGES[step];
  const isOwn = tender.claim?.state === "claimed" && tender.claim.mine && (step === "elsewhere" || step === "twice");
  return {
    confirm: (stage === "going" || stage === "asked" || isOwn) && canChangeCash(facts.known, refund),
    begin: step === "open" && tender.isShared && !KnownRefunds.isHalted(facts.known, refund),
    abandon: stage === "going",
  };
}

export function cashText(step: CashStep, { amount, claim }: RefundTender, currency: string): string {
  const price = Format.price(amount, currency);
  switch (step) {
    case "now":
      return `Hand ${price} back to the customer now, then confirm it.`;
    case "nowUnlessGone":
      return `If the customer doesn't have the ${price} yet, hand it back now. Then confirm it.`;
    case "elsewhere":
      return claimedElsewhere(claim);
    case "twice":
      return `${claimedElsewhere(claim)} Tessan didn't confirm it here. Tell them now that the customer has it.`;
    default:
      return TEXTS[step];
  }
}

/** Text about the most urgent cash payment that needs the user's attention. Null if none does. */
export function cashNews(facts: CashFacts, refund: Refund, who: keyof typeof CONCERNED): string | null {
  const cash = refund.tenders.filter(RefundTender.isCash).map(tender => {
    const step = cashStep(facts, refund, tender);
    const isTheirs = hasHad(facts, refund, tender);
    // A user who handled the cash still gets a notice, even if it can't be confirmed here any longer.
    return { step, tender, isTheirs, stage: isTheirs && step === "doubtful" ? "said" : STAGES[step] };
  });
  for (const stage of CONCERNED[who]) {
    const found = cash.find(each => each.stage === stage && (each.isTheirs || who === "waiting"));
    if (found) return cashText(found.step, found.tender, refund.currency);
  }
  return null;
}

/**
 * True if this user has begun to hand the cash back on this computer. A saved note alone isn't enough: another user of
 * the computer may have saved it.
 */
function hasHad({ handBacks, noteOf }: CashFacts, { id, mine }: Refund, { paymentID, claim }: RefundTender): boolean {
  return handBacks.has(cashKey(id, paymentID)) || (noteOf(id, paymentID) !== null && (mine || claim?.mine === true));
}

/** Warning that another person or computer is already handing the cash back. Empty if `claim` is null. */
export function claimedElsewhere(claim: HandBackClaim | null): string {
  if (!claim) return "";
  if (claim.state === "unknown") {
    return "This cash's hand-back is in a state this Tessan doesn't know: follow it in the Plandrel, and don't hand it back from here.";
  }
  return `Already being handed back by ${holder(claim)}: don't hand it back.`;
}

/** Names who is handing the cash back, on which computer and since when: "Sam on FRONT-DESK (started 3:04 PM)". */
function holder({ byName, byEmail, device, claimedAt }: HandBackClaim): string {
  const time = timeOfDay(claimedAt);
  return `${byName || byEmail || "someone else"}${device && ` on ${device}`}${time && ` (started ${time})`}`;
}

/** "3:04 PM". Empty if the text isn't a valid time. */
export function timeOfDay(text: string): string {
  const time = serviceTime(text);
  return time === null ? "" : Format.clockTime(time, time);
}
