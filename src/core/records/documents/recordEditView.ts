import type { LineStockState } from "../../catalog/lineStock";
import type { AddressFields } from "../addressFields";
import type { QuoteDealIntents, QuoteDealView } from "../deals/quoteDealView";
import type { EditorFrame } from "../editorView";
import type { TypedCharges } from "../form/typedCharges";
import type { RecordStatusTone } from "./recordStatus";
import type { SectionCategory } from "./recordView";

/** Dialog for editing a quote, sales order, invoice, retainer invoice or credit note. */
export interface RecordEditState extends EditorFrame {
  readonly editor: "record";
  /** Null until the record is loaded. */
  readonly status: { readonly label: string; readonly tone: RecordStatusTone } | null;
  /** CRM deal of a quote. Null for all other records. */
  readonly deal: QuoteDealView | null;
  /** Null until the record is loaded. Stays visible while the record is loaded again. */
  readonly record: RecordFields | null;
}

export interface RecordFields {
  readonly reference: string;
  readonly date: string;
  readonly dateLabel: string;
  readonly dueDate: string;
  /** Label such as "Due date" or "Expiry date". Empty if this kind of record has no such date. */
  readonly dueDateLabel: string;
  readonly notes: string;
  readonly terms: string;
  readonly billing: AddressFields;
  /** Null for retainer invoices, which have no shipping address. */
  readonly shipping: AddressFields | null;
  /** True if the street fields suggest addresses while the user types. */
  readonly suggestsAddresses: boolean;
  readonly salesperson: SalespersonField | null;
  /** False for a retainer invoice, whose lines have only a description and an amount. */
  readonly itemLines: boolean;
  readonly lines: readonly RecordLineRow[];
  /** Announces the last change of the lines to screen readers. */
  readonly linesNews: string;
  /**
   * Text with the subtotal after the user's changes. Empty if it is unchanged or unknown. Null while a confirmation
   * shows it instead.
   */
  readonly newSubtotal: string | null;
  readonly picker: RecordPicker | null;
  /** Null if this kind of record has no charges, or if they can't be changed here. */
  readonly charges: ChargeFields | null;
  readonly chargesBlocked: string | null;
  readonly totals: string;
  /** Values that the editor shows but can't change, such as the customer. */
  readonly fixed: readonly { readonly label: string; readonly value: string }[];
  readonly fixedNote: string;
}

export interface SalespersonField {
  readonly editable: boolean;
  readonly value: string;
  readonly options: readonly { readonly id: string; readonly name: string }[];
  readonly disabled: boolean;
  readonly note: string | null;
  /** True if `note` is an error message. */
  readonly isProblem: boolean;
}

export interface RecordLineRow {
  readonly key: string;
  readonly number: number;
  /** Names the line in labels and messages: "line 2, B30_WS". */
  readonly title: string;
  /** Summary of the line for screen readers. */
  readonly spoken: string;
  readonly section: SectionCategory | null;
  readonly sku: string;
  readonly name: string;
  readonly description: string;
  readonly quantity: string;
  readonly rate: string;
  readonly unit: string;
  readonly isNew: boolean;
  /** ID for opening the item in Quick Look. Null if the catalog doesn't have the item. */
  readonly itemID: string | null;
  readonly stock: LineStockState | null;
  readonly amount: string;
  readonly first: boolean;
  readonly last: boolean;
}

export interface RecordPicker {
  /** Key of the line for which the user is choosing an item, or "new" for a new line. */
  readonly target: string;
  /** Label of the item search, such as "Choose an item for line 2, B30_WS". */
  readonly label: string;
  readonly query: string;
  readonly results: readonly PickerRow[];
  /** Tells screen readers which item Enter picks. */
  readonly first: string;
  readonly empty: string | null;
  /** Tells the user why the catalog's rates in `results` don't apply to this record. Null if they apply. */
  readonly note: string | null;
}

interface PickerRow {
  readonly id: string;
  readonly sku: string;
  readonly name: string;
  readonly rate: string;
}

export interface ChargeFields extends TypedCharges {
  /** Label for a discount in money instead of percent, such as "USD". */
  readonly amountLabel: string;
  readonly beforeTaxNote: string | null;
}

/** Requests from the record editor. Lines are identified by their key. */
export interface RecordEditIntents extends QuoteDealIntents {
  /** `field` is a name such as "reference" or "billing.city". */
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
  /** Null picks the first search result. */
  pickRecordItem(itemID: string | null): void;
  closeRecordPicker(): void;
}
