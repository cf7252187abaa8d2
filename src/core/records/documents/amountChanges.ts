import { Decimal } from "../../values/decimal";
import { deepEqual } from "../../values/equal";
import { Format } from "../../values/format";
import { excerpt, joinPresent, trim } from "../../values/text";
import { RecordCharges, type RecordDiscount } from "./recordCharges";
import type { ItemInputLine, RecordInput, RecordInputLine } from "./recordInput";
import type { RecordLine, RecordView } from "./recordView";

const LONGEST_LABEL = 59;
/** In place of an amount that nobody else can tell. */
export const BY_BOOKS = "Zoho Books works it out";

/** What a save changes in a record's amounts, for the person to confirm. */
export interface AmountChanges {
  /** Empty when lines only trade places. */
  readonly changes: readonly AmountChange[];
  readonly oldTotal: Decimal;
  /** Null when only Books can tell. */
  readonly newTotal: Decimal | null;
}

/** An amount of money, or a text in its place. Null for what wasn't there before, or won't be. */
type Side = Decimal | string | null;

export interface AmountChange {
  /** "Line 2: B15 · Base 15", "Shipping" */
  readonly label: string;
  readonly old: Side;
  readonly new: Side;
}

/** Null when neither the lines nor the charges change. The totals are before charges and tax, which Books works out. */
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

/** What only Books can tell may be another total. */
export function mayChangeTotal(input: RecordInput): boolean {
  const { newTotal, oldTotal } = recordAmountChanges(input) ?? {};
  return chargesChange(input) || (oldTotal !== undefined && !newTotal?.eq(oldTotal));
}

/** Also when lines only trade places. */
export function recordLinesChange({ read, lines }: RecordInput): boolean {
  return lines.length !== read.lines.length || !lines.every((line, place) => isSameLine(line, read.lines[place]));
}

/**
 * What Books has for a line counts as long as its quantity and rate stay. Null where only Books can tell the new amount: a
 * line may have a discount of its own, or a rate that includes the tax, and all that is read of either is the line's total.
 */
export function recordLineAmount(line: RecordInputLine, record: RecordView): Decimal | null {
  if (line.category) return Decimal.zero;
  const before = line.read && keepsItem(line, line.read) ? line.read : null;
  if (before?.quantity.eq(line.quantity) && before.rate.eq(line.rate)) return before.total;
  // A new line is priced as those beside it. One that was free doesn't tell how it is.
  const isPlain = before && !gross(before).isZero() ? isGross(before) : record.lines.every(isGross);
  return isPlain ? gross(line) : null;
}

/** Without a number: for a line that is no longer there to be counted. */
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

/** Nothing was taken off it. */
function isGross(line: RecordLine): boolean {
  return line.category !== null || gross(line).eq(line.total);
}

/** Null also where Books sums up the lines in a way of its own. */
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

/** The name as read is that of the item as read. */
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
