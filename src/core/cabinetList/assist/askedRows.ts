import type { CabinetListReview } from "../review/listReview";
import { ReviewRow } from "../review/reviewRow";

const MOST_ROWS = 40;

/** The places of the rows that the next question is about: the open ones, and first those that no question was about yet. */
export function askedRows({ rows }: CabinetListReview): readonly number[] {
  const open = [...rows.entries()].filter(([, row]) => ReviewRow.isOpen(row));
  const fresh = open.filter(([, { answer }]) => answer === null);
  return (fresh.length > 0 ? fresh : open).slice(0, MOST_ROWS).map(([index]) => index);
}
