import { type InventoryItem, itemAvailable, itemAvailableAt, stockReadAt } from "../../catalog/inventoryItem";
import { Decimal } from "../../values/decimal";
import type { QuoteLine } from "../quoteLine";
import { lineItem, type StockSource } from "./quoteItems";

/** Stock available for a line, compared with the quantity that the quote needs. */
export interface StockFigure {
  readonly kind: "out" | "short" | "inStock";
  readonly available: Decimal;
  /** Whether `available` is the stock at the quote's location or at all locations together. */
  readonly scope: "location" | "everywhere";
  /** Time when the stock was read from Zoho. If the figure combines several items, the earliest of their times. */
  readonly asOf: number;
}

export type QuoteLineStock =
  | StockFigure
  | { readonly kind: "untracked" }
  /** Zoho gave no stock figure, or the catalog has no item for the line. */
  | { readonly kind: "unknown"; readonly hasItem: boolean };

const NO_ITEM: QuoteLineStock = { kind: "unknown", hasItem: false };

/** Item with the total quantity that the quote needs of it. */
interface Demand {
  readonly item: InventoryItem;
  asked: Decimal;
}

/** Items that share stock: an unassembled cabinet, and the assembled cabinets built from it. */
interface Family {
  readonly base: Demand;
  readonly assembled: Demand[];
}

/**
 * Calculates the available stock for each line. Unassembled cabinets count for assembled ones, which can be built from
 * them.
 */
export function quoteStock(
  source: StockSource,
  lines: readonly QuoteLine[],
  locationID: string | null,
): readonly { readonly line: QuoteLine; readonly stock: QuoteLineStock }[] {
  const families = new Map<string, Family>();
  const places = lines.map(line => {
    const item = lineItem(source, line);
    if (!item) return null;
    const base = source.catalog.unassembled(item, source.details) ?? item;
    const family = families.get(base.id) ?? { base: { item: base, asked: Decimal.zero }, assembled: [] };
    families.set(base.id, family);
    const demand = demandFor(item, family);
    demand.asked = demand.asked.plus(atLeastZero(line.quantity));
    return { demand, family };
  });
  return lines.map((line, index) => {
    const place = places[index];
    return { line, stock: place ? counted(place.demand, place.family, source, locationID) : NO_ITEM };
  });
}

function demandFor(item: InventoryItem, { base, assembled }: Family): Demand {
  const known = [base, ...assembled].find(demand => demand.item.id === item.id);
  const demand = known ?? { item, asked: Decimal.zero };
  if (!known) assembled.push(demand);
  return demand;
}

function counted(demand: Demand, family: Family, { basis }: StockSource, locationID: string | null): QuoteLineStock {
  const { base } = family;
  const assembled = demand === base ? [] : family.assembled;
  const items = [base, ...assembled].map(({ item }) => item);
  if (base.item.tracksInventory === false) return { kind: "untracked" };

  const everywhere = (item: InventoryItem) => itemAvailable(item, basis);
  const here = (item: InventoryItem) => (locationID === null ? null : itemAvailableAt(item, basis, locationID));
  // An assembled item without any stock needs no figure for the location.
  const isPlaced = (item: InventoryItem) => here(item) || (item !== base.item && !everywhere(item)?.gt(Decimal.zero));
  const scope = items.every(isPlaced) ? "location" : "everywhere";
  const figure = scope === "location" ? here : everywhere;
  const shared = figure(base.item);
  if (!shared) return { kind: "unknown", hasItem: true };

  const own = ({ item }: Demand) => atLeastZero(figure(item) ?? Decimal.zero);
  const takenBefore = assembled
    .slice(0, assembled.indexOf(demand))
    .map(each => atLeastZero(each.asked.minus(own(each))));
  const left = atLeastZero(shared.minus(Decimal.sum([base.asked, ...takenBefore])));
  const available = demand === base ? own(base) : own(demand).plus(left);
  return {
    kind: available.isZero() ? "out" : available.lt(demand.asked) ? "short" : "inStock",
    available,
    scope,
    asOf: Math.min(...items.map(item => stockReadAt(item, basis))),
  };
}

function atLeastZero(value: Decimal): Decimal {
  return value.isNegative() ? Decimal.zero : value;
}
