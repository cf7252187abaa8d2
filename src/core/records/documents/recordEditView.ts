import type { LineStockState } from "../../catalog/lineStock";
import type { AddressFields } from "../addressFields";
import type { QuoteDealIntents, QuoteDealView } from "../deals/quoteDealView";
import type { EditorFrame } from "../editorView";
import type { TypedCharges } from "../form/typedCharges";
import type { RecordStatusTone } from "./recordStatus";
import type { SectionCategory } from "./recordView";

/** The sheet of a quote, sales order, invoice, retainer invoice or credit note. */
export interface RecordEditState extends EditorFrame {
  readonly editor: "record";
  /** Null until the record has been read. */
  readonly status: { readonly label: string; readonly tone: RecordStatusTone } | null;
  /** Of a quote. */
  readonly deal: QuoteDealView | null;
  /** Null until the record has been read for the first time. Then it stays in sight, whatever is read again. */
  readonly record: RecordFields | null;
}

export interface RecordFields {
  readonly reference: string;
  readonly date: string;
  readonly dateLabel: string;
  readonly dueDate: string;
  /** Empty for a kind without a second date. */
  readonly dueDateLabel: string;
  readonly notes: string;
  readonly terms: string;
  readonly billing: AddressFields;
  /** Null for a kind without one. */
  readonly shipping: AddressFields | null;
  /** For the streets of a quote or sales order. */
  readonly suggestsAddresses: boolean;
  readonly salesperson: SalespersonField | null;
  /** Otherwise a line is a description and an amount. */
  readonly itemLines: boolean;
  readonly lines: readonly RecordLineRow[];
  /** What was last done to them, for whoever only listens. */
  readonly linesNews: string;
  /** Empty while it hasn't changed, and where only Books can tell. Null while the new amounts are confirmed, and so told. */
  readonly newSubtotal: string | null;
  readonly picker: RecordPicker | null;
  /** Null for a kind without them, and while they can't be changed here. */
  readonly charges: ChargeFields | null;
  readonly chargesBlocked: string | null;
  readonly totals: string;
  /** What the editor never changes. */
  readonly fixed: readonly { readonly label: string; readonly value: string }[];
  readonly fixedNote: string;
}

export interface SalespersonField {
  readonly editable: boolean;
  readonly value: string;
  readonly options: readonly { readonly id: string; readonly name: string }[];
  readonly disabled: boolean;
  readonly note: string | null;
  /** The note says what went wrong. */
  readonly isProblem: boolean;
}

export interface RecordLineRow {
  readonly key: string;
  readonly number: number;
  /** What tells it from the others: "line 2, B30_WS". */
  readonly title: string;
  /** All that it says at a glance. */
  readonly spoken: string;
  readonly section: SectionCategory | null;
  readonly sku: string;
  readonly name: string;
  readonly description: string;
  readonly quantity: string;
  readonly rate: string;
  readonly unit: string;
  readonly isNew: boolean;
  /** For Quick Look. */
  readonly itemID: string | null;
  readonly stock: LineStockState | null;
  readonly amount: string;
  readonly first: boolean;
  readonly last: boolean;
}

export interface RecordPicker {
  /** A line's key, or "new". */
  readonly target: string;
  /** "Choose an item for line 2, B30_WS" */
  readonly label: string;
  readonly query: string;
  readonly results: readonly PickerRow[];
  /** What Enter takes, for whoever only listens. */
  readonly first: string;
  readonly empty: string | null;
  /** Why the line won't have the rate that is shown. */
  readonly note: string | null;
}

interface PickerRow {
  readonly id: string;
  readonly sku: string;
  readonly name: string;
  readonly rate: string;
}

export interface ChargeFields extends TypedCharges {
  /** The currency, as the other way to take a discount. */
  readonly amountLabel: string;
  readonly beforeTaxNote: string | null;
}

/** All name a field, or a line by its key. */
export interface RecordEditIntents extends QuoteDealIntents {
  /** "reference", "billing.city" */
  updateRecordEdit(field: string, text: string): void;
  updateRecordLine(key: string, field: string, text: string): void;
  updateRecordCharge(field: string, text: string): void;
  setRecordDiscountPercent(percent: boolean): void;
  moveRecordLine(key: string, offset: -1 | 1): void;
  removeRecordLine(key: string): void;
  addRecordAmountLine(): void;
  addRecordSection(category: SectionCategory): void;
  openRecordPicker(target: string): void;
  setRecordPickerQuery(query: string): void;
  /** Null for the first of those that are found by then. */
  pickRecordItem(itemID: string | null): void;
  closeRecordPicker(): void;
}
