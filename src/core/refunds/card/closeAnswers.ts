import type { Decimal } from "../../values/decimal";
import { isOneOf } from "../../values/equal";
import { objectValue } from "../../values/json";
import { trim } from "../../values/text";
import { readMoney } from "../record/refundAmount";

const SHORTEST_REASON = 3;
const LONGEST_REASON = 500;
const DISPOSITIONS = ["handed_back", "not_handed_back"] as const;

/** Whether the customer has got cash that somebody had begun to hand back. */
export type Disposition = (typeof DISPOSITIONS)[number];

/** What somebody has to say of a payment before the refund can be closed in review. */
export interface CloseRow {
  readonly paymentID: string;
  /** "Cash · $50.00", with more where that is that of another row. */
  readonly title: string;
  readonly price: string;
  /** As a plain number. */
  readonly amount: string;
  /** Somebody had begun to hand it back, and has to say whether they did. */
  readonly isClaimed: boolean;
  /** When they have to say how much was paid another way. */
  readonly owes: "always" | "if_not_handed_back" | "never";
  /** Names the answers. It changes when somebody else begins to hand the cash back. */
  readonly answerKey: string;
}

/** As they are typed, by the rows' answer keys. */
export interface CloseAnswers {
  readonly reason: string;
  readonly handbacks: { readonly [answerKey: string]: Disposition };
  readonly repaid: { readonly [answerKey: string]: string };
}

/** From a page. Leaves out what is no answer. */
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

/** What is still missing, as the page says it and the service would. */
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

/** Null for what is no amount, and for nothing: that is never taken for zero here. */
export function repaidOf({ answerKey }: CloseRow, { repaid }: CloseAnswers): Decimal | null {
  const typed = repaid[answerKey] ?? "";
  return trim(typed) ? readMoney(typed) : null;
}
