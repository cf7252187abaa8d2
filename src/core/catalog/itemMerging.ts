import { deepEqual } from "../values/equal";
import {
  type CatalogField,
  type InventoryItem,
  itemAvailable,
  StockBasis,
  type StockValues,
  stockReadAt,
} from "./inventoryItem";

const LISTED = ["sku", "name", "invoiceDescription", "unit", "rate", "status", "kind", "comboType"] as const;

/** Replaces either the physical or the accounting figures with those in `from`. They become null if `from` is null. */
export function withBasis(stock: StockValues, from: StockValues | null, basis: StockBasis): StockValues {
  return basis === "physical"
    ? { ...stock, physicalAvailable: from?.physicalAvailable ?? null, physicalOnHand: from?.physicalOnHand ?? null }
    : {
        ...stock,
        accountingAvailable: from?.accountingAvailable ?? null,
        accountingOnHand: from?.accountingOnHand ?? null,
      };
}

/** Copies stock figures from `previous`, an earlier read of the item. `keep` lists the kinds of stock to copy. */
export function mergingStock(
  item: InventoryItem,
  previous: InventoryItem,
  keep: readonly StockBasis[],
  basis: StockBasis,
): InventoryItem {
  if (keep.length === 0) return item;
  const physical = keep.includes("physical") ? previous : item;
  const accounting = keep.includes("accounting") ? previous : item;
  const { stock, locations } = physical === accounting ? previous : joinedStock(item, previous, physical, accounting);
  const readAt = { physical: stockReadAt(physical, "physical"), accounting: stockReadAt(accounting, "accounting") };
  const { stockReadAt: _, ...rest } = item;
  return {
    ...rest,
    stock,
    locations,
    fetchedAt: readAt[basis],
    ...(readAt.physical !== readAt.accounting && { stockReadAt: readAt }),
  };
}

/** Keeps a composite item's stock figures from an earlier read if Zoho has left them out. */
export function keepingStock(item: InventoryItem, previous: InventoryItem | null, basis: StockBasis): InventoryItem {
  if (!previous || item.kind === "regular") return item;
  const lost = StockBasis.allCases.filter(each => !itemAvailable(item, each) && itemAvailable(previous, each));
  return mergingStock(item, previous, lost, basis);
}

/** Keeps the earlier value of each field that Zoho's response lacks. Missing doesn't mean empty. */
export function keepingCatalogFields(item: InventoryItem, previous: InventoryItem): InventoryItem {
  const source = (field: CatalogField) => (item.catalogFields?.includes(field) === false ? previous : item);
  return {
    ...item,
    name: source("name").name,
    sku: source("sku").sku,
    invoiceDescription: source("description").invoiceDescription,
    rate: source("rate").rate,
    unit: source("unit").unit,
    comboType: source("comboType").comboType,
    tracksInventory: source("tracksInventory").tracksInventory,
    status: source("status").status,
  };
}

/** Whether catalog data such as the SKU, the name or the price has changed. Ignores stock. */
export function listFieldsChanged(before: InventoryItem, after: InventoryItem): boolean {
  return LISTED.some(field => !deepEqual(before[field], after[field]));
}

function joinedStock(
  item: InventoryItem,
  previous: InventoryItem,
  physical: InventoryItem,
  accounting: InventoryItem,
): Pick<InventoryItem, "stock" | "locations"> {
  const stockAt = ({ locations }: InventoryItem, id: string) => locations.find(each => each.id === id)?.stock ?? null;
  const locations = [...item.locations, ...previous.locations.filter(({ id }) => !stockAt(item, id))];
  return {
    // Stores the sum of a read's locations as the item's own figure, because the merged locations may not add up to it.
    stock: {
      physicalAvailable: itemAvailable(physical, "physical"),
      accountingAvailable: itemAvailable(accounting, "accounting"),
      physicalOnHand: physical.stock.physicalOnHand,
      accountingOnHand: accounting.stock.accountingOnHand,
    },
    locations: locations.map(({ id, name, stock }) => ({
      id,
      name,
      stock: withBasis(withBasis(stock, stockAt(physical, id), "physical"), stockAt(accounting, id), "accounting"),
    })),
  };
}
