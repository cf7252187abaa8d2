import { type CabinetListReview, ListReview } from "../review/listReview";

/** A bullet, a number, or both. */
const LIST_MARK = /^[^\p{L}\p{N}]*(?:\d{1,3}[.)]\s+)?$/u;

/** The pasted row after a row's own, with the places of its rows. Null if it names no item, or one that was left out. */
export function nextItems(review: CabinetListReview, index: number) {
  const next = ListReview.pastedRow(review, index)?.next;
  const rows = [...review.rows.entries()].filter(([, { line }]) => line.row === next?.row);
  const isWanted = rows.length > 0 && rows.every(([, { included }]) => included);
  return next && isWanted ? { ...next, places: rows.map(([place]) => place) } : null;
}

/**
 * The lines in which the AI would write a row's pasted row. Null also where the row has more than this line: a count in a
 * column or another item would be lost.
 */
export function proposedSplit(review: CabinetListReview, index: number): readonly string[] | null {
  const { line, answer } = review.rows[index] ?? {};
  const pasted = ListReview.pastedRow(review, index);
  if (!line || !answer?.pieces.length || !pasted?.text.endsWith(line.text)) return null;
  const mark = pasted.text.slice(0, pasted.text.length - line.text.length);
  const [first = "", ...others] = answer.pieces;
  return LIST_MARK.test(mark) ? [mark + first, ...others] : null;
}

/** The AI takes the next pasted row for the rest of this one. */
export function proposesJoin(review: CabinetListReview, index: number): boolean {
  const rest = review.rows[index]?.answer?.rest ?? null;
  return rest !== null && rest === nextItems(review, index)?.text;
}
