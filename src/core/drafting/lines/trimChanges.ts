import { deepEqual } from "../../values/equal";
import type { DraftChange, DraftContext } from "../draft";
import { changeOf } from "../draftedChange";
import { draftedLines } from "../review";
import { countsTrim, trimCounter, withoutTrimNote } from "./trimCounts";

/** Molding that nobody gave a count for gets the one that the draft's cabinets take. */
export function withTrimCounts(
  changes: readonly DraftChange[],
  startOver: boolean,
  context: DraftContext,
): readonly DraftChange[] {
  const isCounted = ({ assumed, after, sku }: DraftChange) => assumed && !after.isZero() && countsTrim(sku);
  if (!changes.some(isCounted)) return changes;
  const { lines } = context.quote.draft;
  const count = trimCounter(draftedLines({ changes, startOver }, lines, null));
  const counted = changes.map(change => {
    if (!isCounted(change)) return change;
    const counts = count(change.sku);
    const reasons = withoutTrimNote([change.reason]);
    const line = lines.find(({ sourceItemID }) => sourceItemID === change.lineID) ?? null;
    const values = {
      after: counts?.quantity ?? change.after,
      reason: [...reasons, ...(counts ? [counts.note] : [])].join("; "),
    };
    const next = changeOf({ line, item: change.item }, context, { ...change, ...values });
    return deepEqual(next, change) ? change : next;
  });
  return counted.filter(change => startOver || !change.after.eq(change.before) || change.price !== null);
}
