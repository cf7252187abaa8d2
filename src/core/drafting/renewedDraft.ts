import { withSKU } from "../catalog/itemVersions";
import type { QuoteLine } from "../quote/quoteLine";
import { Decimal } from "../values/decimal";
import { theOnly } from "../values/lists";
import type { DraftChange, DraftContext, DraftProposal } from "./draft";
import { changeOf, keyOfChange, settled } from "./draftedChange";
import { withTrimCounts } from "./lines/trimChanges";

/**
 * Updates a draft after the quote was edited, so that it doesn't change the edited lines. `before` has the quote's
 * earlier lines.
 */
export function renewedDraft(draft: DraftProposal, before: readonly QuoteLine[], context: DraftContext): DraftProposal {
  const { lines } = context.quote.draft;
  const isChanged = (id: string) => !quantityOf(id, before).eq(quantityOf(id, lines));
  const changed = draft.changes.filter(change => isChanged(keyOfChange(change)));
  const skus = new Set(changed.flatMap(({ sku, pair }) => [sku, pair]));
  const others = draft.changes.filter(({ sku }) => !skus.has(sku));
  // A draft that starts over would remove lines that it doesn't name, so edited lines are added to it.
  const kept = draft.startOver ? lines.filter(({ sourceItemID }) => isChanged(sourceItemID)) : [];
  const changes = [...settled(others, context), ...kept.map(line => keptLine(line, context))];
  const left = changed.length > 0 ? [`Left ${changed.map(({ sku }) => sku).join(", ")} as the quote has it now.`] : [];
  return {
    ...draft,
    changes: withTrimCounts(changes, draft.startOver, context),
    problems: [...new Set([...draft.problems, ...left])],
  };
}

/** Quantity of the line with this ID. Zero if there is none. */
export function quantityOf(id: string, lines: readonly QuoteLine[]): Decimal {
  return lines.find(({ sourceItemID }) => sourceItemID === id)?.quantity ?? Decimal.zero;
}

function keptLine(line: QuoteLine, context: DraftContext): DraftChange {
  const item = theOnly(withSKU(line.sku, context.items));
  return changeOf({ line, item }, context, { after: line.quantity });
}
