import { type CabinetListReview, ListReview } from "../review/listReview";
import { ReviewRow } from "../review/reviewRow";

/** Bullet or number at the start of a row, such as "-" or "1.". Also matches an empty text. */
const LIST_MARK = /^[^\p{L}\p{N}]*(?:\d{1,3}[.)]\s+)?$/u;

/**
 * Next row of the pasted text, with the indexes of its items. Null if it has no items, or if the user has unchecked one
 * of them.
 */
export function nextItems(review: CabinetListReview, index: number) {
  const next = ListReview.pastedRow(review, index)?.next;
  const rows = [...review.rows.entries()].filter(([, { line }]) => line.row === next?.row);
  const isWanted = rows.length > 0 && rows.every(([, row]) => ReviewRow.isIncluded(row));
  return next && isWanted ? { ...next, places: rows.map(([place]) => place) } : null;
}

/**
 * Lines into which the AI suggests splitting a pasted row, or null. Also null if the AI saw only a part of the row,
 * because the split would delete the rest.
 */
export function proposedSplit(review: CabinetListReview, index: number): readonly string[] | null {
  const { line, answer } = review.rows[index] ?? {};
  const pasted = ListReview.pastedRow(review, index);
  if (!line || !answer?.pieces.length || !pasted?.text.endsWith(line.text)) return null;
  const mark = pasted.text.slice(0, pasted.text.length - line.text.length);
  const [first = "", ...others] = answer.pieces;
  return LIST_MARK.test(mark) ? [mark + first, ...others] : null;
}

/** True if the AI suggests joining a row with the next pasted row, because both describe a single item. */
export function proposesJoin(review: CabinetListReview, index: number): boolean {
  const rest = review.rows[index]?.answer?.rest ?? null;
  return rest !== null && rest === nextItems(review, index)?.text;
}
