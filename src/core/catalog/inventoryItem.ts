import { Decimal } from "../values/decimal";

/** The two ways in which Zoho counts stock. */
export type StockBasis = "physical" | "accounting";

export const StockBasis = {
  allCases: ["physical", "accounting"] as readonly StockBasis[],
  title: (basis: StockBasis): string => (basis === "physical" ? "Physical" : "Accounting"),
};

/** Null is a figure that Zoho didn't give. It is never taken as zero. */
export interface StockValues {
  readonly physicalAvailable: Decimal | null;
  readonly accountingAvailable: Decimal | null;
  readonly physicalOnHand: Decimal | null;
  readonly accountingOnHand: Decimal | null;
}

export interface ItemLocation {
  readonly id: string;
  readonly name: string;
  readonly stock: StockValues;
}

/** A part of a composite item. */
export interface ItemComponent {
  /** Unique within the item. */
  readonly id: string;
  readonly item: InventoryItem;
  /** How many of it the composite item uses. */
  readonly quantity: Decimal | null;
  /** Stands in for the figure that could not be read. */
  readonly stockError: string | null;
}

export type CatalogField =
  "name" | "sku" | "description" | "rate" | "unit" | "comboType" | "tracksInventory" | "status";

/** An item of the catalog, from a list row or a read of its own. */
export interface InventoryItem {
  readonly id: string;
  readonly name: string;
  readonly sku: string;
  readonly invoiceDescription: string;
  /** What one is sold for. Null until somebody has given it a price: `sellingRate`. */
  readonly rate: Decimal | null;
  readonly unit: string;
  readonly status: string;
  readonly kind: "regular" | "composite";
  readonly comboType: string;
  /** Null when Zoho didn't say. */
  readonly tracksInventory: boolean | null;
  readonly stock: StockValues;
  readonly locations: readonly ItemLocation[];
  /** Null unless the answer listed them. */
  readonly components: readonly ItemComponent[] | null;
  readonly fetchedAt: number;
  readonly isDetail: boolean;
  /** Those that the answer had. Without the list it had them all. */
  readonly catalogFields?: readonly CatalogField[];
  /** Only when the bases' figures were read at different times. */
  readonly stockReadAt?: { readonly [Basis in StockBasis]: number };
}

/** Zoho has 0 for an item without a price. Nobody gets that for nothing, unless a person says so on their quote. */
export function sellingRate(rate: Decimal | null): Decimal | null {
  return rate?.isZero() ? null : rate;
}

export function stockAvailable(stock: StockValues, basis: StockBasis): Decimal | null {
  return basis === "physical" ? stock.physicalAvailable : stock.accountingAvailable;
}

/** The item's own figure, or the sum of its locations' if all of them have one. */
export function itemAvailable(item: InventoryItem, basis: StockBasis): Decimal | null {
  const own = stockAvailable(item.stock, basis);
  if (own || item.locations.length === 0) return own;
  const figures = item.locations.map(location => stockAvailable(location.stock, basis));
  return figures.every(figure => figure !== null) ? Decimal.sum(figures) : null;
}

export function itemAvailableAt(item: InventoryItem, basis: StockBasis, locationID: string): Decimal | null {
  const location = item.locations.find(({ id }) => id === locationID);
  return location ? stockAvailable(location.stock, basis) : null;
}

/** The parts that keep stock, and those of which nobody knows whether they do. */
export function partsByTracking(components: readonly ItemComponent[]) {
  const parts = (tracksInventory: boolean | null) =>
    components.filter(component => component.item.tracksInventory === tracksInventory);
  return { tracked: parts(true), unconfirmed: parts(null) };
}

export function stockReadAt(item: InventoryItem, basis: StockBasis): number {
  return item.stockReadAt?.[basis] ?? item.fetchedAt;
}

export function itemIsActive(item: InventoryItem): boolean {
  return item.status.toLowerCase() !== "inactive";
}

export function itemTypeLabel(item: InventoryItem): string {
  if (item.kind === "regular") return "Item";
  const type = item.comboType.toLowerCase();
  return type === "kit" ? "Kit" : type === "assembly" ? "Assembly" : "Composite";
}
