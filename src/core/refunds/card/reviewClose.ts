import { Format } from "../../values/format";
import { trim } from "../../values/text";
import { timeOfDay } from "../cash/cashStep";
import type { Refund } from "../record/refund";
import { type HandBackClaim, RefundTender } from "../record/refundTender";
import type { CloseRequest } from "../refundRoutes";
import { type CloseAnswers, type CloseRow, closeProblem, isRepaidAsked, repaidOf } from "./closeAnswers";

/** To tell two payments apart, at least this many characters of their IDs are shown. */
const SHORTEST_ENDING = 6;

/**
 * Payments about which staff must answer questions before they close the refund. Payments refunded without trouble are
 * left out.
 */
export function closeRows({ tenders, currency }: Refund): readonly CloseRow[] {
  const rows = tenders.map(tender => closeRow(tender, currency));
  const asked = rows.filter(({ isClaimed, owes }) => isClaimed || owes !== "never");
  return asked.map(row => ({ ...row, title: distinctTitle(row, asked) }));
}

/** Creates the request that closes the refund. Null while an answer is missing or invalid. */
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
  const { paymentID, kind, amount, confirmed, claim } = tender;
  const isClaimed = claim !== null && !confirmed;
  const price = Format.price(amount, currency);
  return {
    paymentID,
    price,
    isClaimed,
    amount: amount.toString(),
    title: [RefundTender.kindTitle(kind), price, ...(isClaimed ? beginning(claim) : [])].join(" · "),
    owes: RefundTender.isOwed(tender) ? (isClaimed ? "if_not_handed_back" : "always") : "never",
    answerKey: `${paymentID}|${claim?.operationKey ?? ""}`,
  };
}

/** Says who began to hand the cash back, such as "hand-back started by Dana at 3:04 PM". */
function beginning({ byName, byEmail, claimedAt }: HandBackClaim): readonly string[] {
  const [who, time] = [byName || byEmail, timeOfDay(claimedAt)];
  return who || time ? [`hand-back started${who && ` by ${who}`}${time && ` at ${time}`}`] : [];
}

/** Adds the end of the payment ID if another row has the same title. */
function distinctTitle({ title, paymentID }: CloseRow, rows: readonly CloseRow[]): string {
  const alike = rows.filter(row => row.title === title && row.paymentID !== paymentID);
  if (alike.length === 0) return title;
  let length = Math.min(SHORTEST_ENDING, paymentID.length);
  const isShared = () => alike.some(row => row.paymentID.endsWith(paymentID.slice(-length)));
  while (length < paymentID.length && isShared()) length += 1;
  return `${title} · payment ${length < paymentID.length ? "…" : ""}${paymentID.slice(-length)}`;
}
