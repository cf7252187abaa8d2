/*
 * Checks the values of a save against the loaded return and yields a message for each broken rule.
 * The generators run in a fixed order: texts, returned quantities, corrected receipts, then
 * received against returned totals. That order matters, because the first message is the one that
 * is shown. Numbers have already been parsed by then.
 */
import { Decimal } from "../../values/decimal";
import { changedProblems, type ValueRules } from "../changedProblems";
import { isRecordDate } from "../recordDate";
import { lengthProblems, lineProblems } from "../typedText";
import { correctedReceipts, returnedQuantity, type SalesReturnInput } from "./salesReturnInput";
import {
  type ReturnReceipt,
  receiptLabel,
  receivedQuantity,
  type SalesReturnEditView,
  type SalesReturnLine,
  type SalesReturnTexts,
  salesReturnLineLabel,
} from "./salesReturnView";

const LONGEST = { number: 100, reason: 1000, notes: 1000 };
/**
 * The limit itself is allowed: 1,000,000 passes and 1000000.5 doesn't.
 */
const MOST_RETURNED = Decimal.of(1_000_000);
/** Maximum number of decimal places in a quantity. */
const MOST_PLACES = 6;

const TEXTS: ValueRules<SalesReturnTexts> = {
  number: number =>
    number === ""
      ? ["Enter the sales return number."]
      : lineProblems("The sales return number", number, LONGEST.number),
  date: date => (isRecordDate(date) ? [] : ["Enter the sales return date as YYYY-MM-DD."]),
  reason: reason => lengthProblems("The reason", reason, LONGEST.reason),
};

/**
 * Reasons why the return can't be saved. The user sees the first. Unchanged values are accepted, except in a corrected
 * receipt.
 */
export function salesReturnInputProblems(read: SalesReturnEditView, input: SalesReturnInput): readonly string[] {
  return [...inputProblems(read, input)];
}

function* inputProblems(read: SalesReturnEditView, input: SalesReturnInput): Generator<string> {
  yield* changedProblems(TEXTS, input, read);
  for (const line of read.lines) yield* quantityProblems(line, returnedQuantity(input, line));
  for (const { read: receipt, corrected } of correctedReceipts(read, input)) {
    yield* receiptProblems(receiptLabel(receipt), corrected);
  }
  for (const line of read.lines) yield* receivedProblems(read, line, input);
}

function* quantityProblems(line: SalesReturnLine, quantity: Decimal): Generator<string> {
  const label = salesReturnLineLabel(line);
  // Has to come before the check for 0, so that a line loaded with quantity 0 doesn't block other
  // changes.
  if (quantity.eq(line.quantity)) return;
  if (quantity.lte(Decimal.zero)) {
    yield `${label}: enter a quantity above 0. To return none of it, change the return in Zoho Inventory.`;
  } else if (quantity.gt(MOST_RETURNED)) yield `${label}: the quantity is too large.`;
  else if (hasMorePlaces(quantity)) yield `${label}: the quantity can have at most ${MOST_PLACES} decimal places.`;
}

/** Validates all values of a corrected receipt, even unchanged ones, because the receipt is deleted and recorded again. */
function* receiptProblems(label: string, { date, notes, lines }: ReturnReceipt): Generator<string> {
  const quantities = lines.map(({ quantity }) => quantity);
  if (!isRecordDate(date)) yield `${label}: enter the receipt date as YYYY-MM-DD.`;
  yield* lengthProblems(`${label}: the notes`, notes, LONGEST.notes);
  if (quantities.some(quantity => quantity.isNegative())) yield `${label}: enter each received quantity as 0 or more.`;
  else if (quantities.some(hasMorePlaces)) {
    yield `${label}: a received quantity can have at most ${MOST_PLACES} decimal places.`;
  }
  // Independent of the checks above: a receipt whose only quantity is -1 gets both messages.
  if (!quantities.some(quantity => quantity.gt(Decimal.zero))) {
    yield `${label} has to receive something. To remove a receipt, delete it in Zoho Inventory.`;
  }
}

function* receivedProblems(
  { receipts }: SalesReturnEditView,
  line: SalesReturnLine,
  input: SalesReturnInput,
): Generator<string> {
  // Null means that the save leaves the receipts alone, so there are no new received quantities to
  // compare.
  if (!input.receipts) return;
  const [received, quantity] = [receivedQuantity(input.receipts, line.lineID), returnedQuantity(input, line)];
  // A return loaded with 3 received of 2 returned stays acceptable while both totals are
  // unchanged. Once either one changes, received may not exceed returned.
  const isAsRead = received.eq(receivedQuantity(receipts, line.lineID)) && quantity.eq(line.quantity);
  if (isAsRead || received.lte(quantity)) return;
  yield `${salesReturnLineLabel(line)} would be received more than it is returned. Lower what its receipts receive, or return more of it.`;
}

function hasMorePlaces(quantity: Decimal): boolean {
  // 1.0000005 rounds down to 1 and differs, so it has too many places. 1.50 stays equal.
  return !quantity.rounded(MOST_PLACES, "down").eq(quantity);
}
