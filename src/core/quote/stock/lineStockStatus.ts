import type { StockBasis } from "../../catalog/inventoryItem";
import { availableText, basisWords, unknownStockHelp } from "../../catalog/lineStock";
import { Format } from "../../values/format";
import type { QuoteLine } from "../quoteLine";
import { isOlder, mayHaveItem } from "./quoteItems";
import type { QuoteLineStock, StockFigure } from "./quoteLineStock";
import type { StockBadgeState } from "./stockView";

const STALE_AFTER = 15 * 60_000;
const WITHOUT_FIGURE = {
  none: null,
  loading: "Loading stock…",
  notLoaded: "Stock not loaded",
  unknown: "Stock unknown",
};

export type LineStockStatus =
  { readonly kind: "none" | "loading" | "notLoaded" | "unknown" } | (StockFigure & { readonly stale: boolean });

export type FigureStatus = Extract<LineStockStatus, StockFigure>;

/** Catalog state, settings and time that apply to the stock badges of all lines. */
export interface StockMoment {
  readonly catalogLoaded: boolean;
  readonly syncing: boolean;
  /** True in the demo, whose stock figures never become stale and can't be reloaded. */
  readonly isDemo: boolean;
  readonly basis: StockBasis;
  readonly now: number;
}

/** Status for the stock badge of a line. An unknown stock is never shown as zero. */
export function lineStockStatus(line: QuoteLine, stock: QuoteLineStock, moment: StockMoment): LineStockStatus {
  if (!moment.catalogLoaded) return { kind: !mayHaveItem(line) ? "none" : moment.syncing ? "loading" : "notLoaded" };
  if (stock.kind === "untracked") return { kind: "none" };
  if (stock.kind === "unknown") return { kind: stock.hasItem ? "unknown" : "none" };
  return { ...stock, stale: !moment.isDemo && isOlder(stock.asOf, STALE_AFTER, moment.now) };
}

export function hasFigure(status: LineStockStatus): status is FigureStatus {
  return "available" in status;
}

export function needsAttention(status: LineStockStatus): status is FigureStatus {
  return status.kind === "out" || status.kind === "short";
}

export function lineStock(status: LineStockStatus, unit: string, { basis, now }: StockMoment): StockBadgeState {
  const stale = hasFigure(status) && status.stale;
  return {
    level: status.kind,
    label: label(status, unit),
    alert: needsAttention(status),
    stale,
    note: stale ? `as of ${Format.clockTime(status.asOf, now)}` : null,
    tooltip: help(status, basis, now),
  };
}

function label(status: LineStockStatus, unit: string): string | null {
  if (!hasFigure(status)) return WITHOUT_FIGURE[status.kind];
  const available = availableText(status.available, unit);
  return { out: "Out of stock", short: `Only ${available}`, inStock: available }[status.kind];
}

function help(status: LineStockStatus, basis: StockBasis, now: number): string {
  switch (status.kind) {
    case "none":
      return basisWords(basis);
    case "loading":
      return "The catalog is syncing, so this line's stock isn't known yet.";
    case "notLoaded":
      return "The catalog hasn't synced, so this line's stock isn't known. Sync to load it.";
    case "unknown":
      return unknownStockHelp(basis);
    default: {
      const read = `${basisWords(basis)}, read from Zoho at ${Format.clockTime(status.asOf, now)}`;
      return status.stale ? `${read}. It may have changed since; the quote reads it again while it is open.` : read;
    }
  }
}
