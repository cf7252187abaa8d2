import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { isID, isLinkID } from "../../zoho/identifiers";
import { sentText } from "../inventoryAnswer";
import { type Unread, unreadTexts } from "../unread";

const TEXTS = ["number", "date", "reason"] as const;
/** What can be typed of a return, beside its quantities. */
export type SalesReturnTexts = { readonly [Text in (typeof TEXTS)[number]]: string };

/**
 * A sales return as it is read for editing. A text that it doesn't have is empty. Those that can be typed keep their
 * spaces, so that an untouched one goes back as it came.
 */
export interface SalesReturnEditView extends SalesReturnTexts {
  readonly id: string;
  readonly unread: Unread;
  /** Zoho's word: "approved". */
  readonly status: string;
  readonly customerName: string;
  readonly currency: string;
  /** Goes back with a save as it came, so that nobody's change is overwritten unseen. */
  readonly version: string | null;
  /** Why Zoho doesn't let the return change now. Null while it does. */
  readonly blocked: string | null;
  /** Why its receipts can't be corrected, whoever asks. */
  readonly receiptsBlocked: string | null;
  /** Whether this sign-in may correct receipts. */
  readonly receiptsAllowed: boolean;
  readonly lines: readonly SalesReturnLine[];
  readonly receipts: readonly ReturnReceipt[];
}

export interface SalesReturnLine {
  readonly lineID: string;
  readonly itemID: string;
  readonly sku: string;
  readonly name: string;
  readonly rate: Decimal;
  readonly quantity: Decimal;
  /** Credited on top of that, without being sent back. */
  readonly notReceived: Decimal;
}

/** What came back at one time. */
export interface ReturnReceipt {
  readonly id: string;
  readonly number: string;
  readonly date: string;
  readonly notes: string;
  readonly unread: Unread;
  readonly lines: readonly LineQuantity[];
}

export interface LineQuantity {
  /** Of a line of the return. */
  readonly lineID: string;
  readonly quantity: Decimal;
}

/** Null unless all of the answer that matters to a save can be read. The service doesn't tell the currency. */
export function salesReturnEditView(json: unknown, currency: string): SalesReturnEditView | null {
  const record = objectValue(json) ?? {};
  const id = fieldText(record.id);
  const lines = objectArray(record.lines)?.map(returnedLine);
  const receipts = objectArray(record.receipts)?.map(returnReceipt);
  if (fieldText(record.kind) !== "salesReturn" || !isLinkID(id)) return null;
  if (!lines?.every(line => line !== null) || !receipts?.every(receipt => receipt !== null)) return null;
  if (!areDistinct(lines.map(line => line.lineID)) || !areDistinct(receipts.map(receipt => receipt.id))) return null;
  const isEditable = JSONValue.bool(record.editable) === true;
  return {
    id,
    number: sentText(record.number),
    date: sentText(record.date),
    reason: sentText(record.reason),
    unread: unreadTexts(record, TEXTS),
    status: fieldText(record.status),
    customerName: fieldText(record.customerName),
    currency,
    version: typeof record.version === "string" && record.version !== "" ? record.version : null,
    blocked: fieldText(record.blocked) || (isEditable ? null : "This sales return can't be edited now."),
    receiptsBlocked: fieldText(record.receiptsBlocked) || null,
    receiptsAllowed: JSONValue.bool(record.receiptsAllowed) === true,
    lines,
    receipts,
  };
}

export function canCorrectReceipts(read: SalesReturnEditView): boolean {
  return read.blocked === null && read.receiptsBlocked === null && read.receiptsAllowed && read.receipts.length > 0;
}

export function salesReturnLineLabel({ sku, name, lineID }: SalesReturnLine): string {
  return sku || name || `Line ${lineID}`;
}

export function receiptLabel({ number, id }: ReturnReceipt): string {
  return number || `Receipt ${id}`;
}

/** "RR-1, RR-2", for after the word "receipts". */
export function receiptNumbers(receipts: readonly ReturnReceipt[]): string {
  return receipts.map(({ number, id }) => number || id).join(", ");
}

/** How many of a line came back with a receipt. */
export function receiptQuantity({ lines }: Pick<ReturnReceipt, "lines">, lineID: string): Decimal {
  return Decimal.sum(lines.filter(line => line.lineID === lineID).map(({ quantity }) => quantity));
}

/** How many of a line came back in all. */
export function receivedQuantity(receipts: readonly ReturnReceipt[], lineID: string): Decimal {
  return Decimal.sum(receipts.map(receipt => receiptQuantity(receipt, lineID)));
}

/** What a line comes to when this many are returned. */
export function salesReturnLineAmount({ rate, notReceived }: SalesReturnLine, quantity: Decimal): Decimal {
  return Format.roundedAmount(quantity.plus(notReceived).times(rate));
}

/** "2 + 1 credit only" */
export function returned({ notReceived }: SalesReturnLine, quantity: Decimal): string {
  const count = Format.quantity(quantity);
  return notReceived.gt(Decimal.zero) ? `${count} + ${Format.quantity(notReceived)} credit only` : count;
}

export function salesReturnAmountsText({ lines, receipts, currency }: SalesReturnEditView): string {
  const numbers = receiptNumbers(receipts);
  const value = Decimal.sum(lines.map(line => salesReturnLineAmount(line, line.quantity)));
  return `Returned lines come to ${Format.price(value, currency)} · ${numbers ? `receipts ${numbers}` : "no receipts"}.`;
}

/** Of two with one ID, each would be saved as the other. */
function areDistinct(ids: readonly string[]): boolean {
  return new Set(ids).size === ids.length;
}

function returnedLine(json: JSONObject): SalesReturnLine | null {
  const [quantity, rate] = [JSONValue.number(json.quantity), JSONValue.number(json.rate)];
  const lineID = fieldText(json.lineId);
  if (!quantity || !rate || !isID(lineID)) return null;
  return {
    lineID,
    itemID: fieldText(json.itemId),
    sku: fieldText(json.sku),
    name: fieldText(json.name),
    rate,
    quantity,
    notReceived: JSONValue.number(json.notReceived) ?? Decimal.zero,
  };
}

function returnReceipt(json: JSONObject): ReturnReceipt | null {
  const id = fieldText(json.id);
  const lines = objectArray(json.lines)?.map(receivedLine);
  if (id === "" || !lines?.every(line => line !== null)) return null;
  const texts = { date: sentText(json.date), notes: sentText(json.notes) };
  return { id, number: fieldText(json.number), ...texts, unread: unreadTexts(json, ["date", "notes"]), lines };
}

function receivedLine(json: JSONObject): LineQuantity | null {
  const quantity = JSONValue.number(json.quantity);
  return quantity && { lineID: fieldText(json.lineId), quantity };
}
