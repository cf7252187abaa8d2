/*
 * Turns the stock statuses of a quote's lines into two texts: a header on how current the figures
 * are, and a banner on what is lacking. Both quote the oldest time among the figures they cover,
 * so the text doesn't claim to be fresher than its weakest figure. The header covers the lines
 * that have a figure, the banner just those that need attention.
 */
import { Format } from "../../values/format";
import { firstOf, joinPresent } from "../../values/text";
import { lineLabel, type QuoteLine } from "../quoteLine";
import {
  type FigureStatus,
  hasFigure,
  type LineStockStatus,
  needsAttention,
  type StockMoment,
} from "./lineStockStatus";
import type { StockBanner, StockHeader } from "./stockView";

/** State of the last request for the stock of the quote's items. */
export interface StockReading {
  readonly refreshing: boolean;
  readonly failed: boolean;
}

/** Text above the quote's lines that tells how current their stock figures are. Null if no line has tracked stock. */
export function stockHeader(
  statuses: readonly LineStockStatus[],
  { refreshing, failed }: StockReading,
  { catalogLoaded, syncing, isDemo, now }: StockMoment,
): StockHeader | null {
  // Also true for an empty list, so a quote without lines has no header.
  if (statuses.every(status => status.kind === "none")) return null;
  // Must precede the check of `catalogLoaded`: during a first sync the catalog isn't loaded yet,
  // and the header would offer "Sync" while one is running.
  if (syncing) return { text: "Syncing stock…", tone: "busy", refreshTitle: null };
  if (!catalogLoaded) return { text: "Stock not loaded", tone: "missing", refreshTitle: "Sync" };
  if (refreshing) return { text: "Refreshing stock…", tone: "busy", refreshTitle: null };
  return { ...age(statuses.filter(hasFigure), failed, now), refreshTitle: isDemo ? null : "Refresh" };
}

/**
 * Warning about lines that need more than is in stock. Null if there is enough. `location` is the name of the quote's
 * location.
 */
export function stockBanner(
  lines: readonly { readonly line: QuoteLine; readonly status: LineStockStatus }[],
  location: string,
  now: number,
): StockBanner | null {
  const lacking = lines.map(({ status }) => status).filter(needsAttention);
  if (lacking.length === 0) return null;
  const out = lacking.filter(status => status.kind === "out").length;
  // Whatever needs attention but isn't out counts as short, so both counts add up to the lacking
  // lines.
  const short = lacking.length - out;
  // A single figure with another scope removes the location from the caption, as it wouldn't hold
  // for that line.
  const isAtLocation = lacking.every(status => status.scope === "location");
  return {
    severity: out > 0 ? "out" : "short",
    summary: lackSummary(out, short),
    lines: firstOf(lines.filter(({ status }) => needsAttention(status)).map(({ line }) => lineLabel(line))),
    caption: joinPresent([isAtLocation ? `at ${location}` : "", `as of ${oldest(lacking, now)}`], ", "),
  };
}

function age(figures: readonly FigureStatus[], failed: boolean, now: number): Omit<StockHeader, "refreshTitle"> {
  // Must come before `oldest`, because `Math.min` without arguments returns Infinity, which is no
  // time.
  if (figures.length === 0) {
    return failed ? { text: "Couldn't refresh stock", tone: "stale" } : { text: "Stock unknown", tone: "missing" };
  }
  const time = oldest(figures, now);
  // A failed request outranks stale figures, although the figures are still shown with their time.
  if (failed) return { text: `Couldn't refresh stock · as of ${time}`, tone: "stale" };
  if (figures.some(figure => figure.stale)) return { text: `Stock as of ${time} · may have changed`, tone: "stale" };
  return { text: `Stock as of ${time}`, tone: "current" };
}

function lackSummary(out: number, short: number): string {
  // With both counts the word "line" is dropped: 1 and 1 give "1 out of stock, 1 short", while a
  // lone 1 gives "1 line short".
  if (out > 0 && short > 0) return `${out} out of stock, ${short} short`;
  return out > 0 ? `${Format.counted(out, "line")} out of stock` : `${Format.counted(short, "line")} short`;
}

function oldest(figures: readonly FigureStatus[], now: number): string {
  return Format.clockTime(Math.min(...figures.map(figure => figure.asOf)), now);
}
