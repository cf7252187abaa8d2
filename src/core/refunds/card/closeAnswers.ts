import type { Decimal } from "../../values/decimal";
import { isOneOf } from "../../values/equal";
import { objectValue } from "../../values/json";
import { trim } from "../../values/text";
import { readMoney } from "../record/refundAmount";

const SHORTEST_REASON = 3;
const LONGEST_REASON = 500;
const DISPOSITIONS = ["handed_back", "not_handed_back"] as const;

/** Whether the customer got the cash that staff had begun to hand back. */
export type Disposition = (typeof DISPOSITIONS)[number];

/** Questions about one payment that staff must answer before they close a refund in review. */
export interface CloseRow {
  readonly paymentID: string;
  /** "Cash · $50.00", followed by the end of the payment ID if two rows would read alike. */
  readonly title: string;
  readonly price: string;
  /** Refund amount as a plain number, without a currency sign. */
  readonly amount: string;
  /** True if staff had begun to hand the cash back, and must say whether the customer got it. */
  readonly isClaimed: boolean;
  /** When staff must enter how much was repaid another way. */
  readonly owes: "always" | "if_not_handed_back" | "never";
  /** Key of the answers to this row. Changes if another hand-back begins, so that old answers don't count for it. */
  readonly answerKey: string;
}

/** Answers as typed in the form, by `CloseRow.answerKey`. */
export interface CloseAnswers {
  readonly reason: string;
  readonly handbacks: { readonly [answerKey: string]: Disposition };
  readonly repaid: { readonly [answerKey: string]: string };
}

/** Checks the answers sent by a page, and drops invalid entries. */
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

/** Message about the first missing or invalid answer, by the rules of the service. Null if the refund can be closed. */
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

/** Null for invalid or empty text: an empty field doesn't count as 0. */
export function repaidOf({ answerKey }: CloseRow, { repaid }: CloseAnswers): Decimal | null {
  const typed = repaid[answerKey] ?? "";
  return trim(typed) ? readMoney(typed) : null;
}
