/*
 * Puts the difference between two states of a form's lines into one short sentence. A lower or
 * higher number of lines means a removal or an addition. If the number is the same, the places
 * whose key or item differs tell a move from a replaced item. It expects one edit between the two
 * states, since it names two lines at most.
 */
import { Format } from "../../values/format";
import { joinPresent } from "../../values/text";
import { parseNumber } from "../../values/typedNumber";
import type { RecordForm } from "./recordForm";
import type { RecordFormLine } from "./recordFormLine";

/**
 * Tells screen readers which line was added, removed or moved, or has another item. Empty if only texts or numbers
 * changed.
 */
export function linesNews({ lines: before }: RecordForm, { lines, read: { currency } }: RecordForm): string {
  if (lines.length < before.length) {
    // Lines after the removed one move up, so the first place with another key is where it was.
    // Without the second of the keys a, b, c, place 1 has c instead of b.
    const place = before.findIndex(({ key }, at) => key !== lines[at]?.key);
    const left = Format.counted(lines.length, "line");
    return before[place] ? `Removed ${lineTitle(before[place], place)}. ${left} left.` : "";
  }
  // A move changes two places, so both are found. Another item changes just one, which leaves
  // `second` undefined.
  const [first, second] = lines.flatMap((line, place) => (isSame(line, before[place]) ? [] : [{ line, place }]));
  if (!first) return "";
  const { line, place } = first;
  const rate = parseNumber(line.rate);
  const price = rate ? `, ${Format.price(rate, currency)}` : "";
  if (lines.length > before.length) return `Added ${lineTitle(line, place)}${price}.`;
  const now = `Line ${place + 1} is now ${itemTitle(line)}`;
  return second ? `${now}, line ${second.place + 1} is ${itemTitle(second.line)}.` : `${now}${price}.`;
}

/** Names a line in labels and messages: "line 2, B30_WS". */
export function lineTitle(line: RecordFormLine, place: number): string {
  return joinPresent([`line ${place + 1}`, itemTitle(line)], ", ");
}

function itemTitle({ category, sku, name }: RecordFormLine): string {
  if (category === "header") return joinPresent(["section", name], " ");
  return category ? name || "subtotal" : sku || name;
}

function isSame(line: RecordFormLine, before: RecordFormLine | undefined): boolean {
  return line.key === before?.key && line.itemID === before.itemID && line.sku === before.sku;
}
