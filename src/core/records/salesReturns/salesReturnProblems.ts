import { Decimal } from "../../values/decimal";
import { isRecordDate } from "../recordDate";
import { lengthProblems, lineProblems } from "../typedText";
import { correctedReceipts, returnedQuantity, type SalesReturnInput } from "./salesReturnInput";
import {
  type ReturnReceipt,
  receiptLabel,
  receivedQuantity,
  type SalesReturnEditView,
  type SalesReturnLine,
  salesReturnLineLabel,
} from "./salesReturnView";

const LONGEST = { number: 100, reason: 1000, notes: 1000 };
const MOST_RETURNED = Decimal.of(1_000_000);
/** Of a quantity. */
const MOST_PLACES = 6;

/** All that keeps a return from being saved, what to mend first at the front. What stays as it was read may stay so. */
export function salesReturnInputProblems(read: SalesReturnEditView, input: SalesReturnInput): readonly string[] {
  return [...inputProblems(read, input)];
}

function* inputProblems(read: SalesReturnEditView, input: SalesReturnInput): Generator<string> {
  yield* headProblems(read, input);
  for (const line of read.lines) yield* quantityProblems(line, returnedQuantity(input, line));
  for (const { read: receipt, corrected } of correctedReceipts(read, input)) {
    yield* receiptProblems(receiptLabel(receipt), corrected);
  }
  for (const line of read.lines) yield* receivedProblems(line, input);
}

function* headProblems(read: SalesReturnEditView, { number, date, reason }: SalesReturnInput): Generator<string> {
  if (number === "") yield "Enter the sales return number.";
  else if (number !== read.number) yield* lineProblems("The sales return number", number, LONGEST.number);
  if (!isRecordDate(date)) yield "Enter the sales return date as YYYY-MM-DD.";
  if (reason !== read.reason) yield* lengthProblems("The reason", reason, LONGEST.reason);
}

function* quantityProblems(line: SalesReturnLine, quantity: Decimal): Generator<string> {
  const label = salesReturnLineLabel(line);
  if (quantity.eq(line.quantity)) return;
  if (quantity.lte(Decimal.zero)) {
    yield `${label}: enter a quantity above 0. To return none of it, change the return in Zoho Inventory.`;
  } else if (quantity.gt(MOST_RETURNED)) yield `${label}: the quantity is too large.`;
  else if (hasMorePlaces(quantity)) yield `${label}: the quantity can have at most ${MOST_PLACES} decimal places.`;
}

function* receiptProblems(label: string, { date, notes, lines }: ReturnReceipt): Generator<string> {
  const quantities = lines.map(({ quantity }) => quantity);
  if (!isRecordDate(date)) yield `${label}: enter the receipt date as YYYY-MM-DD.`;
  yield* lengthProblems(`${label}: the notes`, notes, LONGEST.notes);
  if (quantities.some(quantity => quantity.isNegative())) yield `${label}: enter each received quantity as 0 or more.`;
  else if (quantities.some(hasMorePlaces)) {
    yield `${label}: a received quantity can have at most ${MOST_PLACES} decimal places.`;
  }
  if (!quantities.some(quantity => quantity.gt(Decimal.zero))) {
    yield `${label} has to receive something. To remove a receipt, delete it in Zoho Inventory.`;
  }
}

function* receivedProblems(line: SalesReturnLine, input: SalesReturnInput): Generator<string> {
  if (!input.receipts || receivedQuantity(input.receipts, line.lineID).lte(returnedQuantity(input, line))) return;
  yield `${salesReturnLineLabel(line)} would be received more than it is returned. Lower what its receipts receive, or return more of it.`;
}

function hasMorePlaces(quantity: Decimal): boolean {
  return !quantity.rounded(MOST_PLACES, "down").eq(quantity);
}
