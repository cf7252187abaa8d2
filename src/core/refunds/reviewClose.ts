import type { Decimal } from "../values/decimal";
import { isOneOf } from "../values/equal";
import { Format } from "../values/format";
import { trim } from "../values/text";
import { timeOfDay } from "./cashStep";
import type { Refund } from "./refund";
import { readAmount } from "./refundAmount";
import { type CloseRequest, DISPOSITIONS, type Disposition } from "./refundRoutes";
import { type HandBackClaim, RefundTender } from "./refundTender";

const SHORTEST_REASON = 3;
const LONGEST_REASON = 500;
/** So much of a payment's ID tells it from its like. */
const SHORTEST_ENDING = 6;
/** Payments with which the money never went back. */
const FAILED = ["FAILED", "REJECTED", "", "PLANNED", "MANUAL"];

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

/** Payments that went back as they should need no row. */
export function closeRows({ tenders, currency }: Refund): readonly CloseRow[] {
  const rows = tenders.map(tender => closeRow(tender, currency));
  const asked = rows.filter(({ isClaimed, owes }) => isClaimed || owes !== "never");
  return asked.map(row => ({ ...row, title: distinctTitle(row, asked) }));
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
    if (repaid.gt(readAmount(amount) ?? repaid)) return `At most ${price} of that payment can be said repaid.`;
  }
  return null;
}

/** Null while something is missing. */
export function closeRequest(refund: Refund, answers: CloseAnswers): CloseRequest | null {
  const rows = closeRows(refund);
  if (closeProblem(rows, answers) !== null) return null;
  return {
    reason: trim(answers.reason),
    handbacks: rows.flatMap(({ paymentID: paymentId, isClaimed, answerKey }) => {
      const disposition = isClaimed ? answers.handbacks[answerKey] : undefined;
      return disposition ? [{ paymentId, disposition }] : [];
    }),
    repaid: rows.flatMap(row => {
      const amount = isRepaidAsked(row, answers) && repaidOf(row, answers);
      return amount ? [{ paymentId: row.paymentID, amount }] : [];
    }),
  };
}

function closeRow(tender: RefundTender, currency: string): CloseRow {
  const { paymentID, kind, amount, status, confirmed, claim } = tender;
  const isClaimed = claim !== null && !confirmed;
  const price = Format.price(amount, currency);
  const isOwed = !confirmed && FAILED.includes(status);
  return {
    ...{ paymentID, price, isClaimed, amount: amount.toString() },
    title: [RefundTender.kindTitle(kind), price, ...(isClaimed ? beginning(claim) : [])].join(" · "),
    owes: isOwed ? (isClaimed ? "if_not_handed_back" : "always") : "never",
    answerKey: `${paymentID}|${claim?.operationKey ?? ""}`,
  };
}

/** "hand-back started by Dana at 3:04 PM" */
function beginning({ byName, byEmail, claimedAt }: HandBackClaim): readonly string[] {
  const [who, time] = [byName || byEmail, timeOfDay(claimedAt)];
  return who || time ? [`hand-back started${who && ` by ${who}`}${time && ` at ${time}`}`] : [];
}

/** Ends with as much of the payment's ID as tells the row from its like. */
function distinctTitle({ title, paymentID }: CloseRow, rows: readonly CloseRow[]): string {
  const alike = rows.filter(row => row.title === title && row.paymentID !== paymentID);
  if (alike.length === 0) return title;
  let length = Math.min(SHORTEST_ENDING, paymentID.length);
  const isShared = () => alike.some(row => row.paymentID.endsWith(paymentID.slice(-length)));
  while (length < paymentID.length && isShared()) length += 1;
  return `${title} · payment ${length < paymentID.length ? "…" : ""}${paymentID.slice(-length)}`;
}

/** Null for what is no number, and for nothing: that is never taken for zero here. */
function repaidOf({ answerKey }: CloseRow, { repaid }: CloseAnswers): Decimal | null {
  const typed = repaid[answerKey] ?? "";
  return trim(typed) ? readAmount(typed) : null;
}
