import type { RecordStatusTone } from "../documents/recordStatus";
import type { EditorFrame } from "../editorView";

export interface SalesReturnEditState extends EditorFrame {
  readonly editor: "salesReturn";
  /** Null until the return has been read. */
  readonly status: { readonly label: string; readonly tone: RecordStatusTone } | null;
  /** Null until the return has been read for the first time. Then it stays in sight, whatever is read again. */
  readonly salesReturn: SalesReturnFields | null;
}

export interface SalesReturnFields {
  readonly number: string;
  readonly date: string;
  readonly reason: string;
  readonly lines: readonly ReturnedLineRow[];
  /** What the lines come to. */
  readonly value: string;
  readonly receipts: readonly ReceiptFields[];
  readonly receiptsLocked: boolean;
  /** Why receipts can't be corrected, what becomes of those that are, or that there is none. */
  readonly receiptsNote: string | null;
  /** The note is about the sign-in, so Settings helps. */
  readonly receiptsSignIn: boolean;
}

/** A text with the name under which a change of it is sent. */
export interface NamedText {
  readonly field: string;
  readonly text: string;
}

export interface ReturnedLineRow {
  /** Its SKU, if it has one. */
  readonly label: string;
  /** What tells it from the others, which may be of the same item: "B15, line 2". */
  readonly whose: string;
  readonly name: string;
  /** For Quick Look. */
  readonly itemID: string | null;
  /** How many were returned when it was read, and how many of them came back. */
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
  readonly whose: string;
  readonly received: NamedText;
  /** "of 2": as many as are returned. */
  readonly of: string;
}

export interface SalesReturnEditIntents {
  /** "number", "date", "reason", or the name of a `NamedText`. */
  updateSalesReturnEdit(field: string, text: string): void;
}
