import type { InventoryItem } from "../../catalog/inventoryItem";
import { versions, withSKU } from "../../catalog/itemVersions";
import type { QuoteAssemblyMode } from "../../quote/assemblyMode";
import type { QuoteLine } from "../../quote/quoteLine";
import { Decimal } from "../../values/decimal";
import { theOnly } from "../../values/lists";
import type { DraftChange, DraftContext, StartOver } from "../draft";
import { changeOf, keyOf, keyOfChange, subjectOfItem } from "../draftedChange";

/**
 * Finds the assembled or unassembled version of an item. Null if the catalog doesn't have exactly one. An item that
 * needs no replacement is returned unchanged.
 */
export function inAssembly(
  item: InventoryItem,
  mode: QuoteAssemblyMode,
  { items }: DraftContext,
): InventoryItem | null {
  return theOnly(versions(item, mode === "assembled", items) ?? [item]);
}

/** Switches the items that the draft adds to their assembled or unassembled version. */
export function convertedAdditions(
  changes: readonly DraftChange[],
  mode: QuoteAssemblyMode,
  context: DraftContext,
): readonly DraftChange[] {
  return changes.reduce<readonly DraftChange[]>((all, change) => {
    const twin = change.item && change.lineID === null ? inAssembly(change.item, mode, context) : null;
    return twin && twin.id !== change.item?.id ? moved(all, change, twin, context) : all;
  }, changes);
}

/**
 * Adds changes that replace the quote's cabinets with their assembled or unassembled version. Skips lines that the user
 * has unticked.
 */
export function convertedLines(
  changes: readonly DraftChange[],
  mode: QuoteAssemblyMode,
  context: DraftContext,
  startOver: StartOver | null,
): readonly DraftChange[] {
  return context.quote.draft.lines.reduce((all, line) => {
    const change = all.find(({ lineID }) => lineID === line.sourceItemID);
    if (startOver && !change) return all;
    const quantity = change?.after ?? line.quantity;
    const item = theOnly(withSKU(line.sku, context.items));
    const twin = item && inAssembly(item, mode, context);
    if (!item || !twin || twin.id === item.id || quantity.isZero() || change?.included === false) return all;
    return swapped(all, line, item, twin, quantity, context);
  }, changes);
}

function swapped(
  changes: readonly DraftChange[],
  line: QuoteLine,
  item: InventoryItem,
  twin: InventoryItem,
  quantity: Decimal,
  context: DraftContext,
): readonly DraftChange[] {
  const earlier = changes.find(({ lineID }) => lineID === line.sourceItemID);
  const area = earlier?.area ?? "";
  const taken = changeOf({ line, item }, context, { after: Decimal.zero, pair: twin.sku, area });
  return withMore(replaced(changes, taken), twin, quantity, { pair: item.sku, area }, context);
}

/**
 * Replaces an added item with its assembled or unassembled version. If that version is already there, raises its
 * quantity.
 */
function moved(changes: readonly DraftChange[], from: DraftChange, to: InventoryItem, context: DraftContext) {
  const target = subjectOfItem(to, context);
  const isThere = changes.some(change => keyOfChange(change) === keyOf(target));
  const { after, included, assumed, reason, area } = from;
  if (isThere || target.line) {
    const others = changes.filter(change => change !== from);
    if (isThere && !included) return others;
    return withMore(others, to, after, { included, assumed, reason, area }, context);
  }
  const change = changeOf(target, context, { after, included, assumed, reason, area });
  return changes.map(each => (each === from ? change : each));
}

function withMore(
  changes: readonly DraftChange[],
  item: InventoryItem,
  quantity: Decimal,
  values: Partial<DraftChange>,
  context: DraftContext,
): readonly DraftChange[] {
  const subject = subjectOfItem(item, context);
  const earlier = changes.find(change => change.included && keyOfChange(change) === keyOf(subject));
  const now = earlier?.after ?? subject.line?.quantity ?? Decimal.zero;
  const next = { ...values, ...earlier, after: now.plus(quantity), pair: values.pair ?? null };
  return replaced(changes, changeOf(subject, context, next));
}

/** Replaces the change of the same line, or adds the new change at the end. */
function replaced(changes: readonly DraftChange[], change: DraftChange): readonly DraftChange[] {
  const isThere = changes.some(each => keyOfChange(each) === keyOfChange(change));
  return isThere
    ? changes.map(each => (keyOfChange(each) === keyOfChange(change) ? change : each))
    : [...changes, change];
}
