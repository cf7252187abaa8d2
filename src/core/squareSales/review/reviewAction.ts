import { isOneOf } from "../../values/equal";

export const REVIEW_ACTIONS = [
  "resolve",
  "not_duplicate",
  "already_in_books",
  "claim",
  "finish_claim",
  "undo_claim",
  "settle_claim",
] as const;

/** What staff can do about a Square transaction that they must check by hand. The service defines these names. */
export type ReviewAction = (typeof REVIEW_ACTIONS)[number];

interface ActionText {
  readonly label: string;
  /** Explains the effect before the user confirms the action. */
  readonly detail: string;
  readonly progress: string;
  readonly done: string;
}

const SAVING = "Saving…";
const CLOSE_CHECKOUT: ActionText = {
  label: "Close checkout",
  detail:
    "Closes the checkout once you've dealt with its money by hand in Square or Zoho Books: the Plandrel cancels its open Register invoice and frees the quote for a new checkout or payment link (a sale Square collected in full keeps the quote sold). Nothing is written to Zoho Books.",
  progress: "Closing the checkout…",
  done: "Checkout closed",
};
const TEXTS: { readonly [Action in ReviewAction]: ActionText } = {
  resolve: {
    label: "Resolve",
    detail: "Closes the item. Nothing in Square or Zoho Books changes.",
    progress: SAVING,
    done: "Review item resolved",
  },
  not_duplicate: {
    label: "Not a duplicate",
    detail:
      "The Zoho Books payment it matched is another sale's. The sale is released: posted at the end of the day, or claimed.",
    progress: SAVING,
    done: "Not a duplicate: the sale is released",
  },
  already_in_books: {
    label: "Already in Books",
    detail:
      "Says this is already recorded in Zoho Books by hand, so the Plandrel never posts it. Name the Books record.",
    progress: SAVING,
    done: "Marked as already in Zoho Books",
  },
  claim: {
    label: "Claim",
    detail: "Clears the item and claims the sale for the invoice or quote you open it from.",
    progress: "Claiming…",
    done: "Square sale claimed",
  },
  finish_claim: {
    label: "Finish claim",
    detail:
      "Takes the stopped claim over and finishes it with your Zoho Books connection. Nothing already recorded is recorded twice.",
    progress: "Finishing the claim…",
    done: "Claim finished",
  },
  undo_claim: {
    label: "Undo claim",
    detail:
      "Removes what the stopped claim recorded (its payments, its retainer invoice) and puts the sale back to waiting for a claim.",
    progress: "Undoing the claim…",
    done: "Claim undone; the sale is waiting for a claim again",
  },
  settle_claim: {
    label: "Settled by hand",
    detail:
      "Says you settled the stopped claim's records in Zoho Books by hand. Nothing in Books changes: the sale is marked as recorded by hand, so no claim takes it up again. Name the Books records.",
    progress: "Settling the claim…",
    done: "Claim settled by hand",
  },
};

export const ReviewAction = {
  is: (value: unknown): value is ReviewAction => isOneOf(REVIEW_ACTIONS, value),

  /** Texts for an action, such as the button's label. `kind` is the kind of transaction, such as "payout". */
  text: (action: ReviewAction, kind: string): ActionText =>
    action === "resolve" && kind === "checkout" ? CLOSE_CHECKOUT : TEXTS[action],

  /** True for actions on a Square sale that was only partly recorded. Only maintainers of the service may take them. */
  isRecovery: (action: ReviewAction): boolean =>
    action === "finish_claim" || action === "undo_claim" || action === "settle_claim",

  /** True if the form asks for the Zoho Books record of the sale. */
  namesRecord: (action: ReviewAction): boolean => action === "already_in_books" || action === "settle_claim",
};
