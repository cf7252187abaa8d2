import { type InventoryItem, type ItemComponent, itemAvailable, StockBasis, stockReadAt } from "./inventoryItem";
import { mergingStock } from "./itemMerging";

/** Why a kit's read is only partial, or null. */
export function componentStockError({ kind, components }: InventoryItem): string | null {
  if (kind === "composite" && !components) return "Zoho didn't list this kit's components.";
  return components?.find(({ stockError }) => stockError !== null)?.stockError ?? null;
}

/** The read has no figure of its own, so that the one before stays. */
export function keepsEarlierFigure(item: InventoryItem, previous: InventoryItem, basis: StockBasis): boolean {
  return lostFigure(item, previous, basis) || (!itemAvailable(item, basis) && componentStockError(item) !== null);
}

/** Zoho leaves out a kit's figure now and then. Any other item that has none has none. */
export function answeredBases(item: InventoryItem): readonly StockBasis[] {
  return StockBasis.allCases.filter(basis => item.kind === "regular" || itemAvailable(item, basis));
}

/** How old the oldest figure is that the item shows. */
export function itemsReadAt(item: InventoryItem, basis: StockBasis): number {
  return Math.min(stockReadAt(item, basis), ...(item.components ?? []).map(part => part.item.fetchedAt));
}

/** A read laid over the item as it was known: what it failed to bring stays, with its time. */
export function keepingComponents(item: InventoryItem, previous: InventoryItem, basis: StockBasis): InventoryItem {
  const kept = StockBasis.allCases.filter(each =>
    each === basis ? keepsEarlierFigure(item, previous, each) : lostFigure(item, previous, each),
  );
  return mergingStock({ ...item, components: keptComponents(item, previous) }, previous, kept, basis);
}

/** A kit came without the figure that it had. */
export function lostFigure(item: InventoryItem, previous: InventoryItem, basis: StockBasis): boolean {
  return item.kind === "composite" && !itemAvailable(item, basis) && itemAvailable(previous, basis) !== null;
}

function keptComponents(item: InventoryItem, previous: InventoryItem): readonly ItemComponent[] | null {
  const stockError = componentStockError(item);
  if (stockError === null) return item.components;
  if (!item.components) return previous.components?.map(part => ({ ...part, stockError })) ?? null;
  return item.components.map(part => {
    const earlier = part.stockError === null ? undefined : previous.components?.find(({ id }) => id === part.id);
    return earlier ? { ...earlier, stockError: part.stockError } : part;
  });
}
