import type { Decimal } from "../../values/decimal";
import type { JSONObject } from "../../values/json";
import { trim } from "../../values/text";
import { withoutUnread } from "../unread";
import {
  type LineQuantity,
  type ReturnReceipt,
  receiptQuantity,
  type SalesReturnEditView,
  type SalesReturnLine,
  type SalesReturnTexts,
} from "./salesReturnView";

/** Values that a save sends. */
export interface SalesReturnInput extends SalesReturnTexts {
  readonly lines: readonly LineQuantity[];
  /** All goods receipts of the return, if the user has changed at least one. Null leaves the receipts in Zoho unchanged. */
  readonly receipts: readonly ReturnReceipt[] | null;
  /** New total amount of the sales return, as confirmed by the user. Null if no quantity changed. */
  readonly confirmedValue: Decimal | null;
}

export function salesReturnInputJSON(input: SalesReturnInput, { unread }: SalesReturnEditView): JSONObject {
  const { number, date, reason, lines, receipts, confirmedValue } = input;
  return {
    ...withoutUnread({ number, date, reason }, unread),
    lines: lines.map(lineJSON),
    receipts: receipts?.map(receiptJSON) ?? null,
    amounts: confirmedValue ? { confirmed: true, value: confirmedValue } : undefined,
  };
}

/** Returned quantity of a line after the save. */
export function returnedQuantity({ lines }: SalesReturnInput, line: SalesReturnLine): Decimal {
  return lines.find(({ lineID }) => lineID === line.lineID)?.quantity ?? line.quantity;
}

/** Goods receipts that the user has changed. `read` is the old version, `corrected` the new one. */
export function correctedReceipts(
  { receipts }: SalesReturnEditView,
  input: SalesReturnInput,
): readonly { readonly read: ReturnReceipt; readonly corrected: ReturnReceipt }[] {
  return receipts.flatMap(read => {
    const corrected = input.receipts?.find(({ id }) => id === read.id);
    return corrected && !sameReceipt(read, corrected) ? [{ read, corrected }] : [];
  });
}

/** Compares the date, notes and received quantities. */
export function sameReceipt(left: ReturnReceipt, right: ReturnReceipt): boolean {
  if (left.date !== right.date || trim(left.notes) !== trim(right.notes)) return false;
  return [...left.lines, ...right.lines].every(({ lineID }) =>
    receiptQuantity(left, lineID).eq(receiptQuantity(right, lineID)),
  );
}

function receiptJSON({ id, date, notes, unread, lines }: ReturnReceipt): JSONObject {
  return { id, ...withoutUnread({ date, notes }, unread), lines: lines.map(lineJSON) };
}

function lineJSON({ lineID, quantity }: LineQuantity): JSONObject {
  return { lineId: lineID, quantity };
}
