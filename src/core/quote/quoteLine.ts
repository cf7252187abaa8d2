import type { InventoryItem } from "../catalog/inventoryItem";
import { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { onceForEach } from "../values/once";
import { uuid } from "../values/text";

export interface QuoteLine {
  /**
   * Unique ID of the line. A line added from the catalog has its item's ID, because adding the item again only
   * increases the quantity.
   */
  readonly sourceItemID: string;
  /** Null if no matching item in Books is known. Books then gets a custom line without an item. */
  readonly booksItemID: string | null;
  readonly name: string;
  readonly sku: string;
  readonly description: string;
  readonly unit: string;
  readonly quantity: Decimal;
  /** Null if the price is unknown. The user then has to enter a rate. */
  readonly rate: Decimal | null;
}

export interface Addition {
  readonly item: InventoryItem;
  readonly quantity: Decimal;
}

export function makeLine(values: Pick<QuoteLine, "sourceItemID" | "name" | "rate"> & Partial<QuoteLine>): QuoteLine {
  return { booksItemID: null, sku: "", description: "", unit: "", quantity: Decimal.one, ...values };
}

const [IMPORTED, LOADED] = ["import-", "estimate-"];

/**
 * Returns an ID for an imported line. Lines from the catalog have their item's ID, but an imported line's item isn't
 * known yet.
 */
export function importedLineID(): string {
  return IMPORTED + uuid();
}

/**
 * ID for a line that was loaded from a quote in Books. Unlike the ID of a line from the catalog, it doesn't identify
 * the item.
 */
export function loadedLineID(estimateID: string, place: number): string {
  return `${LOADED}${estimateID}-${place}`;
}

export function isLoaded({ sourceItemID }: Pick<QuoteLine, "sourceItemID">): boolean {
  return sourceItemID.startsWith(LOADED);
}

export function isImported({ sourceItemID }: Pick<QuoteLine, "sourceItemID">): boolean {
  return sourceItemID.startsWith(IMPORTED);
}

export function lineFromItem(
  item: InventoryItem,
  booksItemID: string | null = null,
  quantity = Decimal.one,
): QuoteLine {
  const { id, name, sku, invoiceDescription: description, unit, rate } = item;
  return makeLine({ sourceItemID: id, booksItemID, name, sku, description, unit, quantity, rate });
}

/**
 * The rate is rounded first, so that the total matches the printed figures. Null if the rate is missing, or if rate or
 * quantity is negative.
 */
export function lineTotal({ rate, quantity }: Pick<QuoteLine, "rate" | "quantity">): Decimal | null {
  if (!rate || rate.isNegative() || quantity.isNegative()) return null;
  return Format.roundedAmount(Format.roundedAmount(rate).times(quantity));
}

/** Short name of a line or an item in messages. */
export function lineLabel({ sku, name }: { readonly sku: string; readonly name: string }): string {
  return sku || name;
}

/** Short names of all lines. Equal names get their position: "B30 in line 2". */
export const distinctLabels = onceForEach((lines: readonly QuoteLine[]): readonly string[] => {
  const labels = lines.map(lineLabel);
  const isAlone = (label: string) => labels.indexOf(label) === labels.lastIndexOf(label);
  return labels.map((label, place) => (isAlone(label) ? label : `${label} in line ${place + 1}`));
});
