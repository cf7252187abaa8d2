import { Decimal } from "../../values/decimal";
import { deepEqual } from "../../values/equal";
import { trim, uuid } from "../../values/text";
import { parseNumber, parseQuantity } from "../../values/typedNumber";
import { recordRate } from "../documents/recordInput";
import { type MergeInput, typedOver } from "../typedOver";
import type { RecordFormLine } from "./recordFormLine";

export type Lines = readonly RecordFormLine[];

/** Merges the lines in the form with the lines that Books has now. The user's changes win over those of colleagues. */
export function linesOver(lines: MergeInput<Lines>, ratePrecision?: number): Lines {
  const { typed, before, now } = withCurrentKeys(lines, ratePrecision);
  const [mine, found, there] = [typed, before, now].map(byKey) as [KeyedLines, KeyedLines, KeyedLines];
  const kept = now.flatMap(line => {
    const [changed, was] = [mine.get(line.key), found.get(line.key)];
    if (!was) return [line];
    return changed ? [lineOver({ typed: changed, before: was, now: line })] : [];
  });
  const own = typed.filter(line => !there.has(line.key) && !deepEqual(line, found.get(line.key)));
  const all = byKey([...kept, ...own]);
  const order = isMoved(typed, before) ? [typed, now] : [now, typed];
  return inOrder(order.map(each => each.map(({ key }) => key).filter(key => all.has(key)))).flatMap(key => {
    const line = all.get(key);
    if (!line) return [];
    return there.has(key) || !line.read ? [line] : [{ ...line, key: uuid(), read: null }];
  });
}

/** Replaces outdated keys of lines, because a save can change the IDs of lines in Books. */
export function withCurrentKeys(lines: MergeInput<Lines>, ratePrecision?: number): MergeInput<Lines> {
  const saved = savedLines(lines, ratePrecision);
  const known = (line: RecordFormLine) => ({ ...line, key: saved.get(line.key) ?? line.key });
  return { typed: lines.typed.map(known), before: lines.before.map(known), now: lines.now };
}

type KeyedLines = ReadonlyMap<string, RecordFormLine>;

export function byKey(lines: Lines): KeyedLines {
  return new Map(lines.map(line => [line.key, line]));
}

/**
 * Merges the user's changes to one line with changes by colleagues. If the item has changed, takes item and rate from
 * the same person.
 */
function lineOver({ typed, before, now }: MergeInput<RecordFormLine>): RecordFormLine {
  const { itemID, sku, name, unit, rate } = typed;
  const over = typedOver({ typed, before, now });
  const hasOtherItem = (line: RecordFormLine) => line.itemID !== before.itemID || line.sku !== before.sku;
  const isOwn = hasOtherItem(typed) || (hasOtherItem(now) && rate !== before.rate);
  return isOwn && !typed.category ? { ...over, itemID, sku, name, unit, rate } : over;
}

/** Maps the old keys of lines to their current keys. A save creates new IDs, and may replace old ones. */
function savedLines({ typed, before, now }: MergeInput<Lines>, ratePrecision?: number): ReadonlyMap<string, string> {
  const [found, there] = [byKey(before), byKey(now)];
  const free = now.filter(({ key }) => !found.has(key));
  const saved = new Map<string, string>();
  for (const line of [...before, ...typed].filter(({ key }) => !there.has(key))) {
    const place = saved.has(line.key) ? -1 : free.findIndex(each => isSameSale(line, each, ratePrecision));
    const [same] = place < 0 ? [] : free.splice(place, 1);
    if (same) saved.set(line.key, same.key);
  }
  return saved;
}

function isSameSale(left: RecordFormLine, right: RecordFormLine, ratePrecision?: number): boolean {
  const texts = ({ category, sku, name, description }: RecordFormLine) =>
    category || sku === "" ? [category, trim(name), trim(description)] : [sku];
  const figures = ({ category, quantity, rate }: RecordFormLine) =>
    category ? [] : [parseQuantity(quantity), recordRate(parseNumber(rate) ?? Decimal.zero, ratePrecision)];
  return deepEqual([texts(left), figures(left)], [texts(right), figures(right)]);
}

function isMoved(typed: Lines, before: Lines): boolean {
  const common = (lines: Lines, others: Lines) =>
    lines.map(({ key }) => key).filter(key => others.some(line => line.key === key));
  return !deepEqual(common(typed, before), common(before, typed));
}

/** Merges two lists of line keys. Where their orders differ, the first list's order is used. */
function inOrder([first = [], second = []]: readonly (readonly string[])[]): readonly string[] {
  const order = [...first];
  second.forEach((key, place) => {
    if (order.includes(key)) return;
    const previous = second[place - 1];
    order.splice(previous === undefined ? 0 : order.indexOf(previous) + 1, 0, key);
  });
  return order;
}
