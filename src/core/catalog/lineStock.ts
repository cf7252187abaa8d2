import type { DocumentRecord } from "../documents/document";
import type { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { joinPresent } from "../values/text";
import { type InventoryItem, StockBasis, stockReadAt } from "./inventoryItem";

/** If a stock figure is older than this many ms, the time at which it was read is shown too. */
const RECENT_FOR = 60 * 60_000;
/** Units that aren't shown after a number, because "18 available" is clear enough. */
const PIECES = /^(|pcs?|pieces?|ea|each|units?|nos)\.?$/i;

/**
 * Stock of an item on a quote or document. Don't compare it with the line's quantity, which may already be subtracted
 * from it.
 */
export interface LineStock {
  /** Quantity for sale. Null if Zoho gave no figure. */
  readonly available: Decimal | null;
  readonly basis: StockBasis;
  /** SKU of the unassembled counterpart whose stock is included. Null if there is none. */
  readonly unassembledSKU: string | null;
  /** Time at which the stock was read. If it includes the stock of the unassembled item, the earlier of both times. */
  readonly asOf: number;
}

export interface LineStockState {
  readonly label: string;
  readonly note: string | null;
  readonly help: string;
  readonly out: boolean;
}

export const LineStock = {
  /**
   * Returns the stock to show on a line, or null if Zoho doesn't track it. An assembled item is built from the
   * `unassembled` one, so only the latter has to be tracked.
   */
  of(
    item: InventoryItem,
    unassembled: InventoryItem | null,
    available: Decimal | null,
    basis: StockBasis,
  ): LineStock | null {
    const source = unassembled ?? item;
    if (source.tracksInventory === false) return null;
    const asOf = Math.min(stockReadAt(item, basis), stockReadAt(source, basis));
    return { available, basis, unassembledSKU: unassembled?.sku ?? null, asOf };
  },

  isOut: ({ available }: LineStock): boolean => available !== null && (available.isZero() || available.isNegative()),

  label(stock: LineStock, unit: string): string {
    if (!stock.available) return "Stock unknown";
    return LineStock.isOut(stock) ? "Out of stock" : availableText(stock.available, unit);
  },

  note({ available, unassembledSKU, asOf }: LineStock, now: number): string | null {
    const isOld = available !== null && now - asOf > RECENT_FOR;
    const parts = [isOld ? `as of ${Format.clockTime(asOf, now)}` : "", unassembledSKU ? `with ${unassembledSKU}` : ""];
    return joinPresent(parts, ", ") || null;
  },

  help({ available, basis, unassembledSKU, asOf }: LineStock): string {
    if (!available) return unknownStockHelp(basis);
    const included = unassembledSKU ? ` ${unassembledSKU}'s stock is included.` : "";
    return `${basisWords(basis)}, as of ${Format.dateTime(asOf)}.${included}`;
  },
};

/** Returns a text such as "18 available" or "40 ft available". */
export function availableText(available: Decimal, unit: string): string {
  return `${Format.quantity(available)}${PIECES.test(unit) ? "" : ` ${unit}`} available`;
}

export function basisWords(basis: StockBasis): string {
  return `Available for sale · ${StockBasis.title(basis).toLowerCase()}`;
}

export function unknownStockHelp(basis: StockBasis): string {
  return `Zoho did not provide saleable stock for this item on the ${StockBasis.title(basis).toLowerCase()} basis.`;
}

export function lineStockState(stock: LineStock | null, unit: string, now: number): LineStockState | null {
  if (!stock) return null;
  const { label, note, help, isOut } = LineStock;
  return { label: label(stock, unit), note: note(stock, now), help: help(stock), out: isOut(stock) };
}

/** True while the document's goods may still have to be delivered. Afterwards their stock is irrelevant. */
export function documentShowsLineStock({ kind, status }: DocumentRecord): boolean {
  const isOneOf = (...statuses: readonly string[]) => statuses.includes(status.toLowerCase());
  if (kind === "quotes") return !isOneOf("invoiced", "declined", "expired", "void");
  if (kind === "salesOrders") return !isOneOf("fulfilled", "closed", "void");
  return kind === "invoices" && isOneOf("draft");
}
