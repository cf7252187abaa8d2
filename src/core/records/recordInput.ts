import type { Decimal } from "../values/decimal";
import type { AddressFields } from "./addressFields";
import type { RecordCharges } from "./recordCharges";
import type { SectionCategory } from "./recordView";

/** All that a save writes. Texts are as typed: they are trimmed when they are checked, and when they are sent. */
export interface RecordInput {
  /** Null leaves the record's own date alone. */
  readonly date: string | null;
  /** Empty for none. */
  readonly dueDate: string;
  /** Somebody else than now. Null leaves the salesperson alone. */
  readonly salespersonID: string | null;
  readonly reference: string;
  readonly notes: string;
  readonly terms: string;
  readonly billing: AddressFields;
  readonly shipping: AddressFields;
  /** All that the record keeps, in their new order. */
  readonly lines: readonly RecordInputLine[];
  /** Null leaves them alone. */
  readonly charges: RecordCharges | null;
  /** The new subtotal, once the person has confirmed the amounts of a record that is owed. */
  readonly confirmedSubtotal: Decimal | null;
  /** The adjustment had a description and is to have none. It isn't sent: what is read back is held to it. */
  readonly clearsAdjustmentDescription: boolean;
}

export type RecordInputLine = ItemInputLine | SectionInputLine;

export interface ItemInputLine {
  readonly category: null;
  /** Null for a new line. */
  readonly lineID: string | null;
  /** The item that a line keeps. */
  readonly itemID: string | null;
  /** Of a new line, or of a line that gets another item. Otherwise empty. */
  readonly sku: string;
  readonly description: string;
  readonly quantity: Decimal;
  /** Of a retainer invoice: the line's amount. */
  readonly rate: Decimal;
}

export interface SectionInputLine {
  readonly category: SectionCategory;
  readonly lineID: string | null;
  readonly name: string;
  readonly description: string;
}

/** Amounts are kept to 6 places at most. */
export function recordRate(value: Decimal, places = 2): Decimal {
  return value.rounded(Math.min(Math.max(Math.trunc(places), 0), 6), "plain");
}
