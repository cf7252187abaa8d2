import type { CabinetListReview } from "../review/listReview";
import { ReviewRow } from "../review/reviewRow";

const MOST_ROWS = 40;

/** Indexes of the rows without an item, to ask the AI about. Prefers rows that the AI hasn't answered yet. */
export function askedRows({ rows }: CabinetListReview): readonly number[] {
  const open = [...rows.entries()].filter(([, row]) => ReviewRow.isOpen(row));
  const fresh = open.filter(([, { answer }]) => answer === null);
  return (fresh.length > 0 ? fresh : open).slice(0, MOST_ROWS).map(([index]) => index);
}
