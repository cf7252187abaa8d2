import { CatalogCategory } from "../catalog/catalogCategory";
import { isAccessory, isOtherVersion, skuCore, skuProductLine, skusForColor } from "../catalog/sku";
import { theOnly } from "../values/lists";
import { firstOf } from "../values/text";
import type { TrimLine } from "./trimEstimate";

/**
 * Beginnings of the SKUs of roll-out trays and sample doors. Trays have to match the cabinets' color, but sample doors
 * don't.
 */
const [TRAY, SAMPLE] = [/^ROLL-OUT/, /^SAMPLE/];

/** Trim that no longer matches, because its cabinets were changed to another color. */
export interface MismatchedTrim {
  readonly sku: string;
  /** Number of pieces to replace. */
  readonly count: number;
  /**
   * Color in which the trim would match the cabinets again. Null if that isn't certain, for example because they now
   * have several colors.
   */
  readonly color: string | null;
}

type Counts = ReadonlyMap<string, number>;

/**
 * Finds trim that no longer matches the color of its cabinets. `quoted` contains the lines from before the AI's first
 * change, in case the cabinets get their original color back.
 */
export function mismatchedTrim(
  before: readonly TrimLine[],
  after: readonly TrimLine[],
  quoted: readonly TrimLine[] = [],
): readonly MismatchedTrim[] {
  const [had, has, quote] = [countsOf(before), countsOf(after), countsOf(quoted)];
  const cabinets = [...new Set([...had.keys(), ...has.keys()])].filter(isCabinet);
  const risen = (sku: string) => lack(sku, has, had);
  if (cabinets.every(sku => risen(sku) === 0)) return [];
  return [...has].flatMap(([sku, count]) => {
    const color = skuProductLine(sku);
    if (color === "" || isCabinet(sku) || SAMPLE.test(sku) || risen(sku) < 0) return [];
    const alike = skusForColor(sku, cabinets);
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

/** Sentence such as "TK8_NS still has the old color." Empty without SKUs. */
export function inOldColor(skus: readonly string[]): string {
  if (skus.length === 0) return "";
  return `${firstOf(skus)} still ${skus.length === 1 ? "has" : "have"} the old color.`;
}

function isCabinet(sku: string): boolean {
  return !isAccessory(skuCore(sku)) && !TRAY.test(sku);
}

/**
 * True if the added cabinets replace the removed ones. They are either the same cabinets in another color, or equally
 * many of the same category.
 */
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

/** How many more pieces of a SKU `all` has than `some`. */
function lack(sku: string, all: Counts, some: Counts): number {
  return (all.get(sku) ?? 0) - (some.get(sku) ?? 0);
}

function sumOf(numbers: readonly number[]): number {
  return numbers.reduce((sum, each) => sum + each, 0);
}
