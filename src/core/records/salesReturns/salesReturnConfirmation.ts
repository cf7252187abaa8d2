import { Decimal } from "../../values/decimal";
import type { AmountChanges } from "../documents/amountChanges";
import { correctedReceipts, returnedQuantity, type SalesReturnInput } from "./salesReturnInput";
import {
  type ReturnReceipt,
  receiptNumbers,
  returned,
  type SalesReturnEditView,
  salesReturnLineAmount,
  salesReturnLineLabel,
} from "./salesReturnView";

/** Changes that the user must confirm before a sales return is saved. */
export interface SalesReturnConfirmation {
  /** Old and new credit for each line whose returned quantity changes. Null if no returned quantity changes. */
  readonly amounts: AmountChanges | null;
  /** Receipts to delete and record again, because Zoho can't change a receipt. */
  readonly replaced: readonly ReturnReceipt[];
}

/** Returns the changes that the user must confirm before saving. Null if there are none. */
export function salesReturnConfirmation(
  read: SalesReturnEditView,
  input: SalesReturnInput,
): SalesReturnConfirmation | null {
  const amounts = salesReturnAmountChanges(read, input);
  const replaced = correctedReceipts(read, input).map(receipt => receipt.read);
  return amounts || replaced.length > 0 ? { amounts, replaced } : null;
}

export function receiptWarning(replaced: readonly ReturnReceipt[]): string | null {
  const numbers = receiptNumbers(replaced);
  if (replaced.length === 0) return null;
  return replaced.length === 1
    ? `Zoho Inventory can't change a receipt, so receipt ${numbers} will be deleted and recorded again with your corrections. It may get a new number.`
    : `Zoho Inventory can't change a receipt, so receipts ${numbers} will each be deleted and recorded again with your corrections. They may get new numbers.`;
}

function salesReturnAmountChanges({ lines }: SalesReturnEditView, input: SalesReturnInput): AmountChanges | null {
  const rows = lines.map(line => {
    const quantity = returnedQuantity(input, line);
    return {
      label: `${salesReturnLineLabel(line)} × ${returned(line, line.quantity)} → ${returned(line, quantity)}`,
      old: salesReturnLineAmount(line, line.quantity),
      new: salesReturnLineAmount(line, quantity),
      isChanged: !quantity.eq(line.quantity),
    };
  });
  const changes = rows.filter(({ isChanged }) => isChanged);
  if (changes.length === 0) return null;
  return { changes, oldTotal: Decimal.sum(rows.map(row => row.old)), newTotal: Decimal.sum(rows.map(row => row.new)) };
}
