import type { InventoryItem } from "../catalog/inventoryItem";
import { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { onceForEach } from "../values/once";
import { uuid } from "../values/text";

export interface QuoteLine {
  /** The line's ID. No two lines of a quote share one; a line from the catalog has its item's. */
  readonly sourceItemID: string;
  /** Null makes a custom line in Books. */
  readonly booksItemID: string | null;
  readonly name: string;
  readonly sku: string;
  readonly description: string;
  readonly unit: string;
  readonly quantity: Decimal;
  /** Null until somebody enters one. */
  readonly rate: Decimal | null;
}

/** An item on its way onto a quote. */
export interface Addition {
  readonly item: InventoryItem;
  readonly quantity: Decimal;
}

export function makeLine(values: Pick<QuoteLine, "sourceItemID" | "name" | "rate"> & Partial<QuoteLine>): QuoteLine {
  return { booksItemID: null, sku: "", description: "", unit: "", quantity: Decimal.one, ...values };
}

const [IMPORTED, LOADED] = ["import-", "estimate-"];

/** For a line that no item of the catalog stands behind. */
export function importedLineID(): string {
  return IMPORTED + uuid();
}

/** For a line of a quote in Books. It came with its item, whatever its SKU would match. */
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
 * The rate is rounded first, so that the amount is what a customer gets from the figures on the page. Nobody is owed for
 * an item, so with less than none of it, or for less than nothing, there is no amount.
 */
export function lineTotal({ rate, quantity }: Pick<QuoteLine, "rate" | "quantity">): Decimal | null {
  if (!rate || rate.isNegative() || quantity.isNegative()) return null;
  return Format.roundedAmount(Format.roundedAmount(rate).times(quantity));
}

/** What a sentence calls a line or an item. */
export function lineLabel({ sku, name }: { readonly sku: string; readonly name: string }): string {
  return sku || name;
}

/** The same for each line, with its place where another has the same. */
export const distinctLabels = onceForEach((lines: readonly QuoteLine[]): readonly string[] => {
  const labels = lines.map(lineLabel);
  const isAlone = (label: string) => labels.indexOf(label) === labels.lastIndexOf(label);
  return labels.map((label, place) => (isAlone(label) ? label : `${label} in line ${place + 1}`));
});
