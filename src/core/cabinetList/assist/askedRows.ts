import type { CabinetListReview } from "../review/listReview";
import { ReviewRow } from "../review/reviewRow";

const MOST_ROWS = 40;

/**
 * Indexes of the rows to ask the AI about next. Rows that it was asked about before are repeated only if no new ones
 * are left.
 */
export function askedRows({ rows }: CabinetListReview): readonly number[] {
  const open = [...rows.entries()].filter(([, row]) => ReviewRow.isOpen(row));
  const fresh = open.filter(([, { answer }]) => answer === null);
  return (fresh.length > 0 ? fresh : open).slice(0, MOST_ROWS).map(([index]) => index);
}
