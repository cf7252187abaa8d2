import { type InventoryItem, type ItemComponent, itemAvailable, StockBasis, stockReadAt } from "./inventoryItem";
import { mergingStock } from "./itemMerging";

/** Error message if a kit's parts or their stock couldn't be read. Null if everything was read. */
export function componentStockError({ kind, components }: InventoryItem): string | null {
  if (kind === "composite" && !components) return "Zoho didn't list this kit's components.";
  return components?.find(({ stockError }) => stockError !== null)?.stockError ?? null;
}

/** True if the new read returned no usable stock figure, so that the earlier one must be kept. */
export function keepsEarlierFigure(item: InventoryItem, previous: InventoryItem, basis: StockBasis): boolean {
  return lostFigure(item, previous, basis) || (!itemAvailable(item, basis) && componentStockError(item) !== null);
}

/** Returns the kinds of stock that are known after a read. For a composite item, Zoho may have left out a figure. */
export function answeredBases(item: InventoryItem): readonly StockBasis[] {
  return StockBasis.allCases.filter(basis => item.kind === "regular" || itemAvailable(item, basis));
}

/** Time at which the oldest stock figure of the item and its parts was read. */
export function itemsReadAt(item: InventoryItem, basis: StockBasis): number {
  return Math.min(stockReadAt(item, basis), ...(item.components ?? []).map(part => part.item.fetchedAt));
}

/** Fills gaps in a new read of an item with stock figures and components from the `previous` read. */
export function keepingComponents(item: InventoryItem, previous: InventoryItem, basis: StockBasis): InventoryItem {
  const kept = StockBasis.allCases.filter(each =>
    each === basis ? keepsEarlierFigure(item, previous, each) : lostFigure(item, previous, each),
  );
  return mergingStock({ ...item, components: keptComponents(item, previous) }, previous, kept, basis);
}

/** True if Zoho left out a kit's stock figure that an earlier read contained. */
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
