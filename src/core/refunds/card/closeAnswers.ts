import type { Decimal } from "../../values/decimal";
import { isOneOf } from "../../values/equal";
import { objectValue } from "../../values/json";
import { trim } from "../../values/text";
import { readMoney } from "../record/refundAmount";

const SHORTEST_REASON = 3;
const LONGEST_REASON = 500;
const DISPOSITIONS = ["handed_back", "not_handed_back"] as const;

/** Whether the customer got the cash, as answered by staff. */
export type Disposition = (typeof DISPOSITIONS)[number];

/** Row of the form for closing a refund. It asks staff about one of the refund's payments. */
export interface CloseRow {
  readonly paymentID: string;
  /** Name of the payment, different in each row: "Cash · $50.00". */
  readonly title: string;
  readonly price: string;
  /** Refund amount as a plain number, without a currency sign. */
  readonly amount: string;
  /** True if staff began to hand cash back, but didn't confirm that the customer got it. The form then asks about this. */
  readonly isClaimed: boolean;
  /** Condition under which staff must enter how much the customer was repaid by other means, such as a check. */
  readonly owes: "always" | "if_not_handed_back" | "never";
  /**
   * Key of the user's answers about this payment. Each new attempt to hand the cash back changes it, so that old
   * answers don't count.
   */
  readonly answerKey: string;
}

/** Answers typed in the form that closes a refund. The keys of `handbacks` and `repaid` come from `CloseRow.answerKey`. */
export interface CloseAnswers {
  readonly reason: string;
  readonly handbacks: { readonly [answerKey: string]: Disposition };
  readonly repaid: { readonly [answerKey: string]: string };
}

/** Validates the answers sent by a page, and drops invalid entries. */
export function readCloseAnswers(value: unknown): CloseAnswers {
  const { reason, handbacks, repaid } = objectValue(value) ?? {};
  const entries = (answers: unknown) => Object.entries(objectValue(answers) ?? {});
  return {
    reason: typeof reason === "string" ? reason : "",
    handbacks: Object.fromEntries(
      entries(handbacks).flatMap(([key, answer]) => (isOneOf(DISPOSITIONS, answer) ? [[key, answer]] : [])),
    ),
    repaid: Object.fromEntries(
      entries(repaid).flatMap(([key, typed]) => (typeof typed === "string" ? [[key, typed]] : [])),
    ),
  };
}

export function isRepaidAsked({ owes, answerKey }: CloseRow, { handbacks }: CloseAnswers): boolean {
  return owes === "always" || (owes === "if_not_handed_back" && handbacks[answerKey] === "not_handed_back");
}

/** Message about the first missing or invalid answer. Null if the refund can be closed. */
export function closeProblem(rows: readonly CloseRow[], answers: CloseAnswers): string | null {
  const { length } = trim(answers.reason);
  if (length < SHORTEST_REASON || length > LONGEST_REASON) {
    return "Say in 3 to 500 characters how this refund was settled.";
  }
  for (const row of rows) {
    const { title, price, amount, isClaimed, answerKey } = row;
    if (isClaimed && !isOneOf(DISPOSITIONS, answers.handbacks[answerKey]))
      return `Say whether ${title} was handed back.`;
    if (!isRepaidAsked(row, answers)) continue;
    const repaid = repaidOf(row, answers);
    if (!repaid) return `Enter how much of ${title} was repaid another way (0 if nothing).`;
    if (repaid.gt(readMoney(amount) ?? repaid)) return `At most ${price} of that payment can be said repaid.`;
  }
  return null;
}

/** Amount that staff entered as repaid. Null if the text is invalid or empty: an empty field doesn't mean 0. */
export function repaidOf({ answerKey }: CloseRow, { repaid }: CloseAnswers): Decimal | null {
  const typed = repaid[answerKey] ?? "";
  return trim(typed) ? readMoney(typed) : null;
}
