import { alikeOnQuote, isAccessory, isOtherVersion, skuCore, skuProductLine } from "../catalog/sku";
import { theOnly } from "../values/lists";
import { firstOf } from "../values/text";
import type { TrimLine } from "./trimEstimate";

/** Trays have the color of their cabinet, and a sample door that of a kitchen that may come. */
const [TRAY, SAMPLE] = [/^ROLL-OUT/, /^SAMPLE/];

/** Trim that has the old color of its cabinets. */
export interface TrimBehind<Line> {
  readonly line: Line;
  /** The product line that its cabinets have now. Null if they have several. */
  readonly color: string | null;
}

/** The trim that a change of the lines has left alone, though it has changed the color of the last cabinet that it goes with. */
export function trimBehind<Line extends TrimLine>(
  before: readonly TrimLine[],
  after: readonly Line[],
): readonly TrimBehind<Line>[] {
  const [had, has] = [countsOf(before), countsOf(after)];
  const cabinets = [...new Set([...had.keys(), ...has.keys()])].filter(isCabinet);
  const risen = (sku: string) => (has.get(sku) ?? 0) - (had.get(sku) ?? 0);
  if (cabinets.every(sku => risen(sku) === 0)) return [];
  return after.flatMap(line => {
    const own = skuProductLine(line.sku);
    if (own === "" || isCabinet(line.sku) || SAMPLE.test(line.sku) || risen(line.sku) !== 0) return [];
    const alike = alikeOnQuote(line.sku, cabinets);
    const [going, coming] = [alike.filter(sku => risen(sku) < 0), alike.filter(sku => risen(sku) > 0)];
    const isLast = alike.every(sku => skuProductLine(sku) !== own || !has.has(sku));
    const isSwap =
      coming.some(sku => going.some(other => isOtherVersion(sku, other))) ||
      sumOf(coming.map(risen)) === -sumOf(going.map(risen));
    const isOwnGoing = going.some(sku => skuProductLine(sku) === own);
    return isOwnGoing && isLast && isSwap ? [{ line, color: theOnly([...new Set(coming.map(skuProductLine))]) }] : [];
  });
}

/** "TK8_NS still has the old color." */
export function inOldColor(skus: readonly string[]): string {
  return `${firstOf(skus)} still ${skus.length === 1 ? "has" : "have"} the old color.`;
}

function isCabinet(sku: string): boolean {
  return !isAccessory(skuCore(sku)) && !TRAY.test(sku);
}

function countsOf(lines: readonly TrimLine[]): ReadonlyMap<string, number> {
  const counts = new Map<string, number>();
  for (const { sku, quantity } of lines) counts.set(sku, (counts.get(sku) ?? 0) + quantity.doubleValue());
  return counts;
}

function sumOf(numbers: readonly number[]): number {
  return numbers.reduce((sum, each) => sum + each, 0);
}
