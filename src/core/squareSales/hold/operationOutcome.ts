import { targetText } from "../claim/claimTarget";
import { ReviewAction } from "../review/reviewAction";
import { ReviewItem } from "../review/reviewItem";
import { money } from "../sale/squareMoney";
import { SquareSale } from "../sale/squareSale";
import type { OperationAnswer } from "./operationAnswer";
import type { SquareHold } from "./squareHold";

/** Beginnings of the service's texts about who has checked a Square transaction, such as "Resolved by Bo Lee". */
const RESOLUTIONS = {
  resolve: "Resolved by ",
  not_duplicate: "Not a duplicate, released for posting or a claim by ",
  already_in_books: "Already in Zoho Books by ",
};

export interface OperationOutcome {
  readonly text: string;
  /**
   * `done`: succeeded. `other`: ended with a different result than requested. `open`: the answer doesn't show the
   * result.
   */
  readonly end: "done" | "other" | "open";
}

export function operationOutcome(hold: SquareHold, answer: OperationAnswer): OperationOutcome {
  const { action, subject } = hold;
  const { sale, item } = answer;
  switch (action) {
    case "resolve":
    case "not_duplicate":
    case "already_in_books":
      return closed(action, item);
    default:
      return sale && subject !== null && !SquareSale.hasPayment(sale, subject)
        ? open("The Plandrel answered about another Square sale. Refresh to see where this one stands.")
        : claimOutcome(hold, answer);
  }
}

function claimOutcome(hold: SquareHold, { sale, state }: OperationAnswer): OperationOutcome {
  switch (hold.action) {
    case "finish_claim":
      return sale?.state === "claimed" ? done(doneText("finish_claim")) : stillBeing("finished");
    case "undo_claim":
      return (sale?.state ?? state) === "unclaimed" ? done(doneText("undo_claim")) : stillBeing("undone");
    case "settle_claim":
      return (sale?.state ?? state) === "manual"
        ? done(`${doneText("settle_claim")}; the sale is recorded in Books by hand`)
        : stillBeing("settled");
    default:
      return claimed(hold, sale);
  }
}

function claimed({ request }: SquareHold, sale: SquareSale | null): OperationOutcome {
  if (sale?.state !== "claimed" || !sale.claim) return stillBeing("recorded");
  const { customerID, target } = sale.claim;
  const asked = request?.target;
  if (asked?.kind !== target.kind || asked.id !== target.id || request?.customerID !== customerID) {
    const text =
      "The Plandrel recorded this sale's claim for another customer, invoice or quote. Look at the sale before going on.";
    return { text, end: "other" };
  }
  return done(`Square sale of ${money(sale.amount, sale.currency)} claimed for ${targetText(asked)}`);
}

function closed(action: keyof typeof RESOLUTIONS, item: ReviewItem | null): OperationOutcome {
  if (!item || ReviewItem.isOpen(item)) {
    return open("The Plandrel hasn't closed this review item yet. Refresh to see where it stands.");
  }
  const { kind, subject, resolution } = item;
  if (kind === "checkout") {
    const name = subject?.kind === "checkout" && subject.number ? `Checkout ${subject.number}` : "Checkout";
    return done(`${name} closed${subject?.state === "completed" ? ": sale complete" : ""}`);
  }
  if (resolution?.startsWith(RESOLUTIONS[action])) return done(doneText(action));
  return resolution ? { text: `Review item closed: ${resolution}`, end: "other" } : done("Review item closed");
}

function doneText(action: ReviewAction): string {
  return ReviewAction.text(action, "").done;
}

function stillBeing(what: string): OperationOutcome {
  return open(`The claim is still being ${what}. Refresh to see where the sale stands.`);
}

function done(text: string): OperationOutcome {
  return { text, end: "done" };
}

function open(text: string): OperationOutcome {
  return { text, end: "open" };
}
