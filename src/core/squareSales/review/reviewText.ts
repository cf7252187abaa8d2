import { type CheckoutState, RegisterCheckout } from "../../checkout/registerCheckout";
import { joinPresent } from "../../values/text";
import { targetText } from "../claim/claimTarget";
import { money } from "../sale/squareMoney";
import { ReviewAction } from "./reviewAction";
import { ReviewItem } from "./reviewItem";

const CHECKOUT_STATES: readonly CheckoutState[] = [
  "preparing",
  "awaiting_payment",
  "recording",
  "completed",
  "review",
  "cancelled",
];
const UNKNOWN_KIND =
  "This version of Tessan can't act on this kind of item. Update Tessan, or resolve it on the Plandrel.";

export const ReviewText = {
  /** Title of a Square transaction in the list, such as "Sale D3M9 · $250.00". */
  title(item: ReviewItem): string {
    const { subject, subjectID, kind } = item;
    if (!subject) return ReviewItem.isKnownKind(item) ? subjectID : `${kindText(kind)} ${subjectID}`;
    const amount = money(subject.amount, subject.currency);
    switch (subject.kind) {
      case "payment":
        return `${subject.tenders > 1 ? "Split sale" : "Sale"} ${subject.receipt ?? subjectID} · ${amount}`;
      case "refund":
        return `Refund · ${amount}`;
      case "payout":
        return `${joinPresent(["Payout", subject.arrivalDate ?? ""], " ")} · ${amount}`;
      case "checkout": {
        const { number, customerName, state } = subject;
        return joinPresent([`Checkout ${number || subjectID}`, customerName, amount, checkoutStateText(state)], " · ");
      }
    }
  },

  /**
   * Says who has asked to record the Square sale as the payment of which document: "Claim by Bo Lee for invoice
   * INV-00012". Null if nobody has.
   */
  claim({ subject }: ReviewItem): string | null {
    const claim = subject?.kind === "payment" ? subject.claim : null;
    return claim && `Claim by ${claim.byName} for ${targetText(claim.target)}`;
  },

  /**
   * Explains why the user can't act on a Square transaction. Null if there is nothing to explain. `shown` lists the
   * possible actions.
   */
  restriction(item: ReviewItem, shown: readonly ReviewAction[]): string | null {
    if (!ReviewItem.isOpen(item) || shown.length > 0) return null;
    if (item.actions.some(ReviewAction.isRecovery)) {
      return "A Plandrel maintainer finishes, undoes or settles a stopped claim.";
    }
    if (item.actions.length > 0) return "Only the override group can act on this.";
    return ReviewItem.isKnownKind(item) ? null : UNKNOWN_KIND;
  },
};

/** "shopify_order" becomes "Shopify order". */
function kindText(kind: string): string {
  return kind.charAt(0).toUpperCase() + kind.slice(1).replace(/[_-]/g, " ");
}

function checkoutStateText(state: string): string {
  const known = CHECKOUT_STATES.find(each => each === state);
  return known ? RegisterCheckout.stateTitle(known) : state.replaceAll("_", " ");
}
