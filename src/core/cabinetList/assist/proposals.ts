import { type CabinetListReview, ListReview } from "../review/listReview";

/** Text allowed before an item: a bullet, a number such as "1.", both or nothing. */
const LIST_MARK = /^[^\p{L}\p{N}]*(?:\d{1,3}[.)]\s+)?$/u;

/**
 * Pasted row after the one at `index`, with the indexes of its items. Null if it has no items, or if the user left one
 * out.
 */
export function nextItems(review: CabinetListReview, index: number) {
  const next = ListReview.pastedRow(review, index)?.next;
  const rows = [...review.rows.entries()].filter(([, { line }]) => line.row === next?.row);
  const isWanted = rows.length > 0 && rows.every(([, { included }]) => included);
  return next && isWanted ? { ...next, places: rows.map(([place]) => place) } : null;
}

/**
 * Lines into which the AI would split a pasted row. Null if it suggests no split, or if the row holds more than this
 * text, such as a second item that would be lost.
 */
export function proposedSplit(review: CabinetListReview, index: number): readonly string[] | null {
  const { line, answer } = review.rows[index] ?? {};
  const pasted = ListReview.pastedRow(review, index);
  if (!line || !answer?.pieces.length || !pasted?.text.endsWith(line.text)) return null;
  const mark = pasted.text.slice(0, pasted.text.length - line.text.length);
  const [first = "", ...others] = answer.pieces;
  return LIST_MARK.test(mark) ? [mark + first, ...others] : null;
}

/** True if the AI thinks that the next pasted row belongs to the same item. */
export function proposesJoin(review: CabinetListReview, index: number): boolean {
  const rest = review.rows[index]?.answer?.rest ?? null;
  return rest !== null && rest === nextItems(review, index)?.text;
}
