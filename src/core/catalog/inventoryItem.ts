import { Decimal } from "../values/decimal";

/** Zoho counts stock in two ways: "physical" by goods received and shipped, and "accounting" by bills and invoices. */
export type StockBasis = "physical" | "accounting";

export const StockBasis = {
  allCases: ["physical", "accounting"] as readonly StockBasis[],
  title: (basis: StockBasis): string => (basis === "physical" ? "Physical" : "Accounting"),
};

/** Stock figures of an item. Null means that Zoho didn't return the figure, not that the stock is zero. */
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

/** Part of a composite item, such as a hinge of an assembled cabinet. */
export interface ItemComponent {
  /** Unique within the composite item, even if a part is listed twice. */
  readonly id: string;
  readonly item: InventoryItem;
  /** Quantity of this part in one composite item. */
  readonly quantity: Decimal | null;
  /** Error message shown instead of this component's stock. Null if there is no error. */
  readonly stockError: string | null;
}

export type CatalogField =
  "name" | "sku" | "description" | "rate" | "unit" | "comboType" | "tracksInventory" | "status";

/** Catalog item, read from a row of Zoho's list or individually. */
export interface InventoryItem {
  readonly id: string;
  readonly name: string;
  readonly sku: string;
  readonly invoiceDescription: string;
  /** Selling price of one unit. Null if the item has no price yet. */
  readonly rate: Decimal | null;
  readonly unit: string;
  readonly status: string;
  readonly kind: "regular" | "composite";
  readonly comboType: string;
  /** Whether Zoho tracks the item's stock. Null if Zoho didn't say. */
  readonly tracksInventory: boolean | null;
  readonly stock: StockValues;
  readonly locations: readonly ItemLocation[];
  /** Parts of a composite item. Null for a regular item, or if Zoho's response didn't list them. */
  readonly components: readonly ItemComponent[] | null;
  readonly fetchedAt: number;
  readonly isDetail: boolean;
  /** Names of the fields that Zoho's response contained. Undefined if it contained all fields. */
  readonly catalogFields?: readonly CatalogField[];
  /** When the physical and the accounting stock were read. Undefined if both were read at `fetchedAt`. */
  readonly stockReadAt?: { readonly [Basis in StockBasis]: number };
}

/** Returns null for an item without a price. Zoho returns 0 in this case, which would sell the item for free. */
export function sellingRate(rate: Decimal | null): Decimal | null {
  return rate?.isZero() ? null : rate;
}

export function stockAvailable(stock: StockValues, basis: StockBasis): Decimal | null {
  return basis === "physical" ? stock.physicalAvailable : stock.accountingAvailable;
}

/** Available stock of the item, or the sum of its locations if Zoho returned no total. Null if neither is known. */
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

/** Returns the parts whose stock Zoho tracks, and separately the parts for which this is unknown. */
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
