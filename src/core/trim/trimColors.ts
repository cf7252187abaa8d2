import { CatalogCategory } from "../catalog/catalogCategory";
import { alikeOnQuote, isAccessory, isOtherVersion, skuCore, skuProductLine } from "../catalog/sku";
import { theOnly } from "../values/lists";
import { firstOf } from "../values/text";
import type { TrimLine } from "./trimEstimate";

/** Trays have the color of their cabinet, and a sample door that of a kitchen that may come. */
const [TRAY, SAMPLE] = [/^ROLL-OUT/, /^SAMPLE/];

/** Trim whose cabinets have another color by now. */
export interface TrimBehind {
  readonly sku: string;
  /** So many pieces have to change. */
  readonly count: number;
  /** The product line that its cabinets have now. Null if they have several, or other cabinets have come in their place. */
  readonly color: string | null;
}

type Counts = ReadonlyMap<string, number>;

/**
 * The trim that a change of the lines has left alone, though it has changed the color of the last cabinet that it goes with.
 * Also trim that has followed such a change before, when most of its cabinets get the quote's color back.
 */
export function trimBehind(
  before: readonly TrimLine[],
  after: readonly TrimLine[],
  quoted: readonly TrimLine[] = [],
): readonly TrimBehind[] {
  const [had, has, quote] = [countsOf(before), countsOf(after), countsOf(quoted)];
  const cabinets = [...new Set([...had.keys(), ...has.keys()])].filter(isCabinet);
  const risen = (sku: string) => lack(sku, has, had);
  if (cabinets.every(sku => risen(sku) === 0)) return [];
  return [...has].flatMap(([sku, count]) => {
    const color = skuProductLine(sku);
    if (color === "" || isCabinet(sku) || SAMPLE.test(sku) || risen(sku) < 0) return [];
    const alike = alikeOnQuote(sku, cabinets);
    const cabinetsIn = (line: string, counts: Counts) =>
      sumOf(alike.filter(each => skuProductLine(each) === line).map(each => counts.get(each) ?? 0));
    const [going, coming] = [alike.filter(each => risen(each) < 0), alike.filter(each => risen(each) > 0)];
    if (cabinetsIn(color, had) > 0 && cabinetsIn(color, has) === 0 && alike.some(each => has.has(each))) {
      const colors = isSwap(going, coming, risen) ? [...new Set(coming.map(skuProductLine))] : [];
      return [{ sku, count, color: theOnly(colors) }];
    }
    const first = [...quote.keys()].find(each => isOtherVersion(each, sku) && lack(each, quote, has) > 0);
    const old = skuProductLine(first ?? "");
    const isBack = going.length > 0 && cabinetsIn(old, had) === 0 && cabinetsIn(old, has) > cabinetsIn(color, has);
    return first && isBack
      ? [{ sku, count: Math.min(lack(first, quote, has), lack(sku, has, quote)), color: old }]
      : [];
  });
}

/** "TK8_NS still has the old color." Empty without SKUs. */
export function inOldColor(skus: readonly string[]): string {
  if (skus.length === 0) return "";
  return `${firstOf(skus)} still ${skus.length === 1 ? "has" : "have"} the old color.`;
}

function isCabinet(sku: string): boolean {
  return !isAccessory(skuCore(sku)) && !TRAY.test(sku);
}

/** The same cabinets come in another color, or as many others of their kind. */
function isSwap(going: readonly string[], coming: readonly string[], risen: (sku: string) => number): boolean {
  const kinds = new Set(going.map(CatalogCategory.of));
  return (
    coming.some(sku => going.some(other => isOtherVersion(sku, other))) ||
    (sumOf([...going, ...coming].map(risen)) === 0 && coming.every(sku => kinds.has(CatalogCategory.of(sku))))
  );
}

function countsOf(lines: readonly TrimLine[]): Counts {
  const counts = new Map<string, number>();
  for (const { sku, quantity } of lines) counts.set(sku, (counts.get(sku) ?? 0) + quantity.doubleValue());
  return counts;
}

/** How many more `all` has than `some`. */
function lack(sku: string, all: Counts, some: Counts): number {
  return (all.get(sku) ?? 0) - (some.get(sku) ?? 0);
}

function sumOf(numbers: readonly number[]): number {
  return numbers.reduce((sum, each) => sum + each, 0);
}
