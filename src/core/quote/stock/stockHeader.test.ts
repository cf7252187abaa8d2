/*
 * Runs fixed stock figures through `lineStockStatus` and compares the resulting badge, header and
 * banner texts word for word. The first test varies the moment and the outcome of the last request
 * for a single line. The second gives the banner several figures, to show which of them it counts
 * and which time it quotes.
 */
import { expect, test } from "vitest";
import { line } from "../../../testing/records/quotes";
import { dec } from "../../values/decimal";
import { lineStock, lineStockStatus, type StockMoment } from "./lineStockStatus";
import type { QuoteLineStock, StockFigure } from "./quoteLineStock";
import { stockBanner, stockHeader } from "./stockHeader";

/**
 * Months count from 0, so 10 is November. The time is local, so texts such as "12:30 PM" don't
 * depend on the computer's time zone.
 */
const at = (hours: number, minutes: number) => new Date(2026, 10, 30, hours, minutes).getTime();
const MOMENT: StockMoment = { catalogLoaded: true, syncing: false, isDemo: false, basis: "physical", now: at(12, 45) };
const NO_ITEM: QuoteLineStock = { kind: "unknown", hasItem: false };
const NO_FIGURE: QuoteLineStock = { kind: "unknown", hasItem: true };

/**
 * The available quantity is fixed at 2, which is where "Only 2 ft available" comes from.
 */
function figure(kind: StockFigure["kind"], asOf: number, scope: StockFigure["scope"] = "location"): StockFigure {
  return { kind, available: dec("2"), asOf, scope };
}

test.each([
  { stock: NO_ITEM, badge: null, header: null },
  { stock: { kind: "untracked" } as const, badge: null, header: null },
  { stock: NO_ITEM, moment: { catalogLoaded: false }, badge: "Stock not loaded", header: "Stock not loaded [Sync]" },
  {
    stock: NO_ITEM,
    moment: { catalogLoaded: false, syncing: true },
    badge: "Loading stock…",
    header: "Syncing stock…",
  },
  { stock: NO_FIGURE, badge: "Stock unknown", header: "Stock unknown [Refresh]" },
  { stock: NO_FIGURE, failed: true, badge: "Stock unknown", header: "Couldn't refresh stock [Refresh]" },
  { stock: figure("short", at(12, 30)), badge: "Only 2 ft available", header: "Stock as of 12:30 PM [Refresh]" },
  { stock: figure("out", at(0, 5)), moment: { isDemo: true }, badge: "Out of stock", header: "Stock as of 12:05 AM" },
])("a line that says $badge has the header $header", ({ stock, moment, failed = false, badge, header }) => {
  // A row without `moment` spreads undefined, which adds nothing, so `MOMENT` applies unchanged.
  const now = { ...MOMENT, ...moment };
  const status = lineStockStatus(line(), stock, now);
  const made = stockHeader([status], { refreshing: false, failed }, now);
  expect(lineStock(status, "ft", now).label).toBe(badge);
  expect(made && (made.refreshTitle ? `${made.text} [${made.refreshTitle}]` : made.text)).toBe(header);
});

test("the warning counts the lines that lack, and is as old as their figures", () => {
  const banner = (...figures: readonly StockFigure[]) =>
    stockBanner(
      figures.map(each => ({ line: line(), status: lineStockStatus(line(), each, MOMENT) })),
      "Showroom",
      MOMENT.now,
    );
  // The sufficient figure is the older one. If the banner took it into account, its caption would
  // say 9:00 AM instead of 12:40 PM.
  const [enough, short] = [figure("inStock", at(9, 0)), figure("short", at(12, 40))];
  expect(banner(enough)).toBeNull();
  expect(banner(enough, short)).toEqual({
    severity: "short",
    summary: "1 line short",
    lines: "B30",
    caption: "at Showroom, as of 12:40 PM",
  });
  // One figure isn't limited to the location, so the caption drops "at Showroom". Of 12:40 and
  // 12:35, the older time is shown.
  expect(banner(short, figure("out", at(12, 35), "everywhere"))).toEqual({
    severity: "out",
    summary: "1 out of stock, 1 short",
    lines: "B30, B30",
    caption: "as of 12:35 PM",
  });
});
