import { Decimal } from "../../values/decimal";
import { deepEqual } from "../../values/equal";
import { Format } from "../../values/format";
import { excerpt, joinPresent, trim } from "../../values/text";
import { RecordCharges, type RecordDiscount } from "./recordCharges";
import type { ItemInputLine, RecordInput, RecordInputLine } from "./recordInput";
import type { RecordLine, RecordView } from "./recordView";

const LONGEST_LABEL = 59;
/** Shown in place of an amount that only Zoho Books can calculate. */
export const BY_BOOKS = "Zoho Books works it out";

/** Amounts that a save would change, with the old and new total. */
export interface AmountChanges {
  /** Empty if no amount changes, such as when lines are only reordered. */
  readonly changes: readonly AmountChange[];
  readonly oldTotal: Decimal;
  /** Null if only Books can calculate the new total. */
  readonly newTotal: Decimal | null;
}

/** Old or new amount, or a text such as "10%". Null if the line was added or removed. */
type Side = Decimal | string | null;

export interface AmountChange {
  /** Names what changes, such as "Line 2: B15 · Base 15" or "Shipping". */
  readonly label: string;
  readonly old: Side;
  readonly new: Side;
}

/** Amounts that a save would change. Null if neither lines nor charges change. Totals exclude charges and tax. */
export function recordAmountChanges(input: RecordInput): AmountChanges | null {
  if (!recordLinesChange(input) && !chargesChange(input)) return null;
  const ofLines = [...lineChanges(input), ...removedLines(input)];
  const { subtotal } = input.read;
  return {
    changes: [...ofLines, ...chargeChanges(input)],
    oldTotal: subtotal,
    newTotal: ofLines.length > 0 ? newSubtotal(input) : subtotal,
  };
}

/** True if the total changes, or if only Books can calculate the new total. */
export function mayChangeTotal(input: RecordInput): boolean {
  const { newTotal, oldTotal } = recordAmountChanges(input) ?? {};
  return chargesChange(input) || (oldTotal !== undefined && !newTotal?.eq(oldTotal));
}

/** True if lines are edited, added, removed or reordered. */
export function recordLinesChange({ read, lines }: RecordInput): boolean {
  return lines.length !== read.lines.length || !lines.every((line, place) => isSameLine(line, read.lines[place]));
}

/**
 * New amount of a line. Null if only Books can calculate it, because the line may have a discount or a rate that
 * includes tax.
 */
export function recordLineAmount(line: RecordInputLine, record: RecordView): Decimal | null {
  if (line.category) return Decimal.zero;
  const before = line.read && keepsItem(line, line.read) ? line.read : null;
  if (before?.quantity.eq(line.quantity) && before.rate.eq(line.rate)) return before.total;
  // For a new or free line, the other lines show whether amounts are simply quantity times rate.
  const isPlain = before && !gross(before).isZero() ? isGross(before) : record.lines.every(isGross);
  return isPlain ? gross(line) : null;
}

/** Names a line for the user, such as "Line 2: B15 · Base 15". `number` is null for a removed line. */
export function amountLabel(
  { sku, name, description }: Pick<RecordLine, "sku" | "name" | "description">,
  number: number | null,
): string {
  const text = excerpt(joinPresent([sku, name || description].map(trim), " · "), LONGEST_LABEL);
  if (number === null) return text || "A removed line";
  return joinPresent([`Line ${number}`, text], ": ");
}

function isSameLine(line: RecordInputLine, before: RecordLine | undefined): boolean {
  if (!before || line.read !== before) return false;
  if (trim(line.description) !== before.description) return false;
  if (line.category) return trim(line.name) === before.name;
  return keepsItem(line, before) && line.quantity.eq(before.quantity) && line.rate.eq(before.rate);
}

function keepsItem({ itemID, sku }: ItemInputLine, before: RecordLine): boolean {
  return (itemID ?? before.itemID) === before.itemID && [before.sku, ""].includes(trim(sku));
}

function gross({ quantity, rate }: Pick<ItemInputLine, "quantity" | "rate">): Decimal {
  return Format.roundedAmount(quantity.times(rate));
}

/**
 * True if the line's total is quantity times rate, without a discount. Also true for headers and subtotals, which have
 * no amount of their own.
 */
function isGross(line: RecordLine): boolean {
  return line.category !== null || gross(line).eq(line.total);
}

/** New sum of all lines. Null if a line's amount is unknown, or if Books' subtotal isn't simply the sum of the lines. */
function newSubtotal({ read, lines }: RecordInput): Decimal | null {
  const amounts = lines.map(line => recordLineAmount(line, read));
  const isSum = Decimal.sum(read.lines.map(({ total }) => total)).eq(read.subtotal);
  return isSum && amounts.every(amount => amount !== null) ? Decimal.sum(amounts) : null;
}

function lineChanges({ read, lines }: RecordInput): readonly AmountChange[] {
  return lines.flatMap((line, place) => {
    if (line.category) return [];
    const { read: before } = line;
    const amount = recordLineAmount(line, read);
    if (amount && before?.total.eq(amount)) return [];
    return [{ label: amountLabel(described(line), place + 1), old: before?.total ?? null, new: amount ?? BY_BOOKS }];
  });
}

/** SKU, name and description for a line's label. The name of a newly chosen item isn't known here, so it is left empty. */
function described({ read: before, sku, description }: ItemInputLine) {
  return sku || !before ? { sku, name: "", description } : { sku: before.sku, name: before.name, description };
}

function removedLines({ read: before, lines }: RecordInput): readonly AmountChange[] {
  const kept = new Set(lines.map(({ read }) => read));
  return before.lines
    .filter(line => !line.category && !kept.has(line))
    .map(line => ({ label: amountLabel(line, null), old: line.total, new: null }));
}

function chargesChange({ read, charges }: RecordInput): boolean {
  return read.charges !== null && charges !== null && !RecordCharges.same(read.charges, charges);
}

function* chargeChanges({ read, charges }: RecordInput): Generator<AmountChange> {
  const { charges: before } = read;
  if (!before || !charges) return;
  if (!deepEqual(before.discount, charges.discount)) {
    const isPercent = before.discount?.percent || charges.discount?.percent;
    const side = (discount: RecordDiscount | null) => discountSide(discount) ?? (isPercent ? "None" : Decimal.zero);
    yield { label: "Discount", old: side(before.discount), new: side(charges.discount) };
  }
  if (!before.shipping.eq(charges.shipping)) {
    yield { label: "Shipping", old: before.shipping, new: charges.shipping };
  }
  const description = trim(charges.adjustmentDescription);
  if (!before.adjustment.eq(charges.adjustment) || before.adjustmentDescription !== description) {
    yield { label: joinPresent(["Adjustment", description], ": "), old: before.adjustment, new: charges.adjustment };
  }
}

function discountSide(discount: RecordDiscount | null): Side {
  return discount?.percent ? `${discount.value}%` : (discount?.value ?? null);
}
