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
 * The trim that a change of the lines has left alone, though it has changed the color of the last cabinet that it goes with,
 * or has given most of them the color back that the trim had on the quote.
 */
export function trimBehind(
  before: readonly TrimLine[],
  after: readonly TrimLine[],
  quoted: readonly TrimLine[] = [],
): readonly TrimBehind[] {
  const [had, has, quote] = [countsOf(before), countsOf(after), countsOf(quoted)];
  const cabinets = [...new Set([...had.keys(), ...has.keys()])].filter(isCabinet);
  const risen = (sku: string) => (has.get(sku) ?? 0) - (had.get(sku) ?? 0);
  if (cabinets.every(sku => risen(sku) === 0)) return [];
  return [...has].flatMap(([sku, count]) => {
    const color = skuProductLine(sku);
    if (color === "" || isCabinet(sku) || SAMPLE.test(sku) || risen(sku) < 0) return [];
    const alike = alikeOnQuote(sku, cabinets);
    const [going, coming] = [alike.filter(each => risen(each) < 0), alike.filter(each => risen(each) > 0)];
    const hasColor = (counts: Counts, line: string) =>
      alike.some(each => counts.has(each) && skuProductLine(each) === line);
    if (coming.length > 0 && hasColor(had, color) && !hasColor(has, color)) {
      return [
        { sku, count, color: isSwap(going, coming, risen) ? theOnly([...new Set(coming.map(skuProductLine))]) : null },
      ];
    }
    const home = [...quote.keys()].find(each => isOtherVersion(each, sku) && lack(each, quote, has) > 0);
    const own = home && skuProductLine(home);
    const countIn = (line: string) =>
      sumOf(alike.filter(each => skuProductLine(each) === line).map(each => has.get(each) ?? 0));
    const isBack = own && !hasColor(had, own) && countIn(own) > countIn(color);
    return isBack ? [{ sku, count: Math.min(lack(home, quote, has), lack(sku, has, quote)), color: own }] : [];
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

/** How many fewer there are. */
function lack(sku: string, before: Counts, after: Counts): number {
  return (before.get(sku) ?? 0) - (after.get(sku) ?? 0);
}

function sumOf(numbers: readonly number[]): number {
  return numbers.reduce((sum, each) => sum + each, 0);
}
