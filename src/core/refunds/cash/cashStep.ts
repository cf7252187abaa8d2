import { serviceTime } from "../../shop/serviceTime";
import { Format } from "../../values/format";
import { KnownRefunds } from "../knownRefunds";
import { Refund } from "../record/refund";
import { type HandBackClaim, RefundTender } from "../record/refundTender";
import { type CashFacts, CONFIRMING, canChangeCash, cashKey, isOwnClaim, mayHandBack } from "./handBacks";

/** What is said under a payment's cash, but for three steps that need more words. */
const TEXTS = {
  returned: "Handed back",
  claiming: "Telling the other devices that you hand this cash back: don't hand it back yet.",
  uncertain:
    "Tessan couldn't read this refund just now, so it can't tell this hand-back is still yours: don't hand the cash back yet. It says to once a read shows it is.",
  handing:
    "Noted on this device as being handed back: don't hand it back again. Once it is back with the customer, confirm it.",
  untold:
    "Noted on this device as being handed back, but don't hand it back yet. If the customer has it, confirm it. If not, choose Cash wasn't handed back, then Not yet again.",
  confirming: "Recording that the cash was handed back: don't hand it back again.",
  checking: "Don't hand the cash back again: Tessan is checking whether it was recorded.",
  unrecorded:
    "Not recorded, and the cash may already be back with the customer: don't hand it back again. If it was handed back, confirm it.",
  unclear: "The customer may already have this money some other way: don't hand it back. If they have it, confirm it.",
  doubtful: "This cash may already be back with the customer: don't hand it back again.",
  notDue: "Don't hand this cash back: the refund isn't waiting for it now.",
  stopping: "Don't hand back: this refund failed and is going to review.",
  paused: "Don't hand this cash back while refunds are paused. If it already went back, confirm it.",
  open: "Has this cash been handed back to the customer?",
  others: "Cash to go back to the customer; someone in the override group confirms it.",
};

/**
 * How a payment's cash stands, as somebody at this computer has to see it. Only two steps let cash go out.
 * - `now`: it is to be handed back.
 * - `nowUnlessGone`: the same, after the screen had to say otherwise for a moment.
 * - `elsewhere`: somebody else hands it back, or the same person at another computer.
 */
export type CashStep = keyof typeof TEXTS | "now" | "nowUnlessGone" | "elsewhere";

/** The cash may be with the customer, and staff here can say whether it is. */
const GOING: readonly CashStep[] = ["now", "nowUnlessGone", "uncertain", "handing", "untold", "unrecorded"];
/** Nobody here has begun to hand it back, and yet the customer may have it. */
const ASKING: readonly CashStep[] = ["open", "paused", "unclear"];

/** What somebody can say of it. */
export interface CashActions {
  /** The customer has it. */
  readonly confirm: boolean;
  /** They hand it back now. */
  readonly begin: boolean;
  /** They haven't, and won't. */
  readonly abandon: boolean;
}

export function cashStep(facts: CashFacts, refund: Refund, tender: RefundTender): CashStep {
  const { known, handBacks, noteOf } = facts;
  const note = noteOf(refund.id, tender.paymentID);
  const handBack = handBacks.get(cashKey(refund.id, tender.paymentID));
  const canChange = canChangeCash(known, refund);
  if (tender.confirmed) return "returned";
  if (!Refund.isOpen(refund)) return "notDue";
  if (isElsewhere(tender, note)) return "elsewhere";
  if (handBack && handBack.step !== "confirming") {
    const { step, sight } = handBack;
    if (step === "claiming") return "claiming";
    if (!canChange) return "doubtful";
    if (sight === "untold") return "untold";
    if (sight === "lost" || !mayHandBack(facts, refund, tender, handBack)) return "handing";
    if (KnownRefunds.isUncertain(known, refund)) return "uncertain";
    return sight === "clear" ? "now" : "nowUnlessGone";
  }
  if (handBack?.since === CONFIRMING.since) return "confirming";
  if (handBack || note !== null) {
    if (!KnownRefunds.isShownAfter(known, refund, handBack?.since ?? 0)) return "checking";
    return canChange && !handBack?.isFinal ? "unrecorded" : "doubtful";
  }
  if (RefundTender.isInDoubt(tender)) return canChange ? "unclear" : "doubtful";
  if (refund.state !== "awaiting_handoff" || !Refund.isUnderstood(refund)) return "notDue";
  if (KnownRefunds.isStopping(known, refund)) return "stopping";
  if (known.isPaused) return "paused";
  return canChange ? "open" : "others";
}

export function cashActions(facts: CashFacts, refund: Refund, tender: RefundTender): CashActions {
  const step = cashStep(facts, refund, tender);
  const isOwn = tender.claim?.state === "claimed" && tender.claim.mine;
  const isGoing = GOING.includes(step);
  const isConfirmable = isGoing || ASKING.includes(step) || (step === "elsewhere" && isOwn);
  return {
    confirm: isConfirmable && canChangeCash(facts.known, refund),
    begin: step === "open" && tender.isShared && !KnownRefunds.isHalted(facts.known, refund),
    abandon: isGoing,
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
      return claim ? claimedElsewhere(claim) : "";
    default:
      return TEXTS[step];
  }
}

/** Somebody else hands the cash back, or the same person at another computer. */
export function claimedElsewhere({ state, byName, byEmail, device, claimedAt }: HandBackClaim): string {
  if (state === "unknown") {
    return "This cash's hand-back is in a state this Tessan doesn't know: follow it in the Plandrel, and don't hand it back from here.";
  }
  const time = timeOfDay(claimedAt);
  const place = `${device && ` on ${device}`}${time && ` (started ${time})`}`;
  return `Already being handed back by ${byName || byEmail || "someone else"}${place}: don't hand it back.`;
}

/** "3:04 PM". Empty for what is no time. */
export function timeOfDay(text: string): string {
  const time = serviceTime(text);
  return time === null ? "" : Format.clockTime(time, time);
}

function isElsewhere(tender: RefundTender, note: string | null): boolean {
  return tender.claim !== null && !isOwnClaim(tender, note);
}
