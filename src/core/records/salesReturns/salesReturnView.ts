import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { isID, isLinkID } from "../../zoho/identifiers";
import { untrimmedText } from "../inventoryAnswer";
import { type Unread, unreadTexts } from "../unread";

const TEXTS = ["number", "date", "reason"] as const;
export type SalesReturnTexts = { readonly [Text in (typeof TEXTS)[number]]: string };

/** A sales return loaded for editing. Texts keep spaces at the start and end, so that they can be sent back unchanged. */
export interface SalesReturnEditView extends SalesReturnTexts {
  readonly id: string;
  readonly unread: Unread;
  /** Zoho's status code, such as "approved". */
  readonly status: string;
  readonly customerName: string;
  readonly currency: string;
  /** Identifies the loaded state of the return. Sent back when saving, to detect changes by colleagues. */
  readonly version: string | null;
  /** Why Zoho doesn't allow changes now. Null if changes are allowed. */
  readonly blocked: string | null;
  /** Reason why no user can correct the return's goods receipts now. Null if there is none. */
  readonly receiptsBlocked: string | null;
  /** False if this user's sign-in isn't allowed to correct goods receipts. */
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
  /** Additional quantity that is credited without being sent back. */
  readonly notReceived: Decimal;
}

/** Goods of a return that arrived together. */
export interface ReturnReceipt {
  readonly id: string;
  readonly number: string;
  readonly date: string;
  readonly notes: string;
  readonly unread: Unread;
  readonly lines: readonly LineQuantity[];
}

/**
 * Quantity of one line of a sales return, in total or in one receipt of goods. In both cases, `lineID` is the line's ID
 * in the sales return.
 */
export interface LineQuantity {
  readonly lineID: string;
  readonly quantity: Decimal;
}

/** Reads a sales return from a response, which lacks the currency. Null if data that a save needs is missing. */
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
    number: untrimmedText(record.number),
    date: untrimmedText(record.date),
    reason: untrimmedText(record.reason),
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

/** Receipt numbers for use after the word "receipts": "RR-1, RR-2". */
export function receiptNumbers(receipts: readonly ReturnReceipt[]): string {
  return receipts.map(({ number, id }) => number || id).join(", ");
}

/** Quantity of a line that arrived with one receipt. */
export function receiptQuantity({ lines }: Pick<ReturnReceipt, "lines">, lineID: string): Decimal {
  return Decimal.sum(lines.filter(line => line.lineID === lineID).map(({ quantity }) => quantity));
}

/** Quantity of a line that arrived with all receipts together. */
export function receivedQuantity(receipts: readonly ReturnReceipt[], lineID: string): Decimal {
  return Decimal.sum(receipts.map(receipt => receiptQuantity(receipt, lineID)));
}

/** Amount credited for a returned quantity of a line. Includes goods that are credited without being returned. */
export function salesReturnLineAmount({ rate, notReceived }: SalesReturnLine, quantity: Decimal): Decimal {
  return Format.roundedAmount(quantity.plus(notReceived).times(rate));
}

/** Returned quantity, and quantity credited without a return: "2 + 1 credit only". */
export function returned({ notReceived }: SalesReturnLine, quantity: Decimal): string {
  const count = Format.quantity(quantity);
  return notReceived.gt(Decimal.zero) ? `${count} + ${Format.quantity(notReceived)} credit only` : count;
}

export function salesReturnAmountsText({ lines, receipts, currency }: SalesReturnEditView): string {
  const numbers = receiptNumbers(receipts);
  const value = Decimal.sum(lines.map(line => salesReturnLineAmount(line, line.quantity)));
  return `Returned lines come to ${Format.price(value, currency)} · ${numbers ? `receipts ${numbers}` : "no receipts"}.`;
}

/** Rejects duplicate IDs, because a save could change the wrong line or receipt. */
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
  const texts = { date: untrimmedText(json.date), notes: untrimmedText(json.notes) };
  return { id, number: fieldText(json.number), ...texts, unread: unreadTexts(json, ["date", "notes"]), lines };
}

function receivedLine(json: JSONObject): LineQuantity | null {
  const quantity = JSONValue.number(json.quantity);
  return quantity && { lineID: fieldText(json.lineId), quantity };
}
