import type { RecordStatusTone } from "../documents/recordStatus";
import type { EditorFrame } from "../editorView";

export interface SalesReturnEditState extends EditorFrame {
  readonly editor: "salesReturn";
  /** Null until the return is loaded. */
  readonly status: { readonly label: string; readonly tone: RecordStatusTone } | null;
  /** Null until the return is loaded. Stays visible while the return is loaded again. */
  readonly salesReturn: SalesReturnFields | null;
}

export interface SalesReturnFields {
  readonly number: string;
  readonly date: string;
  readonly reason: string;
  readonly lines: readonly ReturnedLineRow[];
  /** Total amount of the returned lines. */
  readonly value: string;
  readonly receipts: readonly ReceiptFields[];
  readonly receiptsLocked: boolean;
  /** Why receipts can't be corrected, or what happens if they are. */
  readonly receiptsNote: string | null;
  /** True if `receiptsNote` is about the sign-in, which the user can renew in Settings. */
  readonly receiptsSignIn: boolean;
}

/** Text of an input, with the field name that is sent when the text changes. */
export interface NamedText {
  readonly field: string;
  readonly text: string;
}

export interface ReturnedLineRow {
  /** SKU of the item, or the name if there is no SKU. */
  readonly label: string;
  /** Names the line in labels, such as "B15, line 2", because several lines can have the same item. */
  readonly distinctTitle: string;
  readonly name: string;
  /** ID for opening the item in Quick Look. Null if the catalog doesn't have the item. */
  readonly itemID: string | null;
  /** Quantity before the user's changes, and quantity received: "was 2 · 1 received". */
  readonly was: string;
  readonly quantity: NamedText;
  readonly amount: string;
}

export interface ReceiptFields {
  readonly id: string;
  readonly label: string;
  readonly date: NamedText;
  readonly notes: NamedText;
  readonly lines: readonly ReceivedLineRow[];
}

interface ReceivedLineRow {
  readonly label: string;
  readonly distinctTitle: string;
  readonly received: NamedText;
  /** Returned quantity, shown after the received quantity: "of 2". */
  readonly of: string;
}

export interface SalesReturnEditIntents {
  /**
   * Reports the text that the user typed in a field. `field` is a name such as "date" or "quantity.601", where 601 is
   * the ID of a line.
   */
  updateSalesReturnEdit(field: string, text: string): void;
}
