import { differInColour } from "../../catalog/sku";
import { deepEqual } from "../../values/equal";
import type { DraftChange, DraftContext, StartOver } from "../draft";
import { changeOf } from "../draftedChange";
import { draftedLines } from "../review";
import { countsTrim, trimCounter, withoutTrimNote } from "./trimCounts";

/**
 * Calculates quantities of trim from the quote's cabinets, with the draft applied. Quantities that the user gave are
 * kept.
 */
export function withTrimCounts(
  changes: readonly DraftChange[],
  startOver: StartOver | null,
  context: DraftContext,
): readonly DraftChange[] {
  const { lines } = context.quote.draft;
  const drafted = draftedLines({ changes, startOver }, lines, null);
  // Trim that only changes its color keeps its quantity.
  const isRestyled = ({ after, sku }: DraftChange) =>
    lines.some(
      line =>
        differInColour(line.sku, sku) &&
        line.quantity.eq(after) &&
        !drafted.some(({ sourceItemID }) => sourceItemID === line.sourceItemID),
    );
  const isCounted = (change: DraftChange) =>
    change.assumed && !change.after.isZero() && countsTrim(change.sku) && !isRestyled(change);
  if (!changes.some(isCounted)) return changes;
  const count = trimCounter(drafted);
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
