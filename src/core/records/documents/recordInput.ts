import type { Decimal } from "../../values/decimal";
import { type JSONObject, stringifyJSON } from "../../values/json";
import { trim } from "../../values/text";
import { AddressFields } from "../addressFields";
import { withoutUnread } from "../unread";
import { RecordCharges } from "./recordCharges";
import type { RecordLine, RecordView, SectionCategory } from "./recordView";

/** Data for saving a record. Texts aren't trimmed yet. */
export interface RecordInput {
  /** The record as it was loaded, before the user's changes. */
  readonly read: RecordView;
  /** Null keeps the date that the record has. */
  readonly date: string | null;
  /** Empty removes the date. */
  readonly dueDate: string;
  /** ID of a newly chosen salesperson. Null keeps the current salesperson. */
  readonly salespersonID: string | null;
  readonly reference: string;
  readonly notes: string;
  readonly terms: string;
  readonly billing: AddressFields;
  readonly shipping: AddressFields;
  /** All lines in their new order. Books deletes lines that are missing here. */
  readonly lines: readonly RecordInputLine[];
  /** Null leaves discount, shipping and adjustment unchanged. */
  readonly charges: RecordCharges | null;
  /** Subtotal that the user confirmed, or "unknown" if only Books can calculate it. Null if no confirmation was needed. */
  readonly confirmedSubtotal: Decimal | "unknown" | null;
  /** True if the user removed the adjustment's description. Never sent, but used to check the saved record. */
  readonly clearsAdjustmentDescription: boolean;
}

export type RecordInputLine = ItemInputLine | SectionInputLine;

export interface ItemInputLine {
  readonly category: null;
  /** The line as it was loaded. Null for a new line. */
  readonly read: RecordLine | null;
  /** ID of the line's item. Null if the line has no item, or if `sku` names a newly chosen one. */
  readonly itemID: string | null;
  /** SKU of a newly chosen item. Empty if the line's SKU is unchanged. */
  readonly sku: string;
  readonly description: string;
  readonly quantity: Decimal;
  /** Price per unit. For a retainer invoice, the line's amount. */
  readonly rate: Decimal;
}

export interface SectionInputLine {
  readonly category: SectionCategory;
  readonly read: RecordLine | null;
  readonly name: string;
  readonly description: string;
}

/** Rounds a rate to the given decimal places, at most 6. */
export function recordRate(value: Decimal, places = 2): Decimal {
  return value.rounded(Math.min(Math.max(Math.trunc(places), 0), 6), "plain");
}

/** Data that a save sends. The service leaves missing fields unchanged. */
export function recordInputJSON(input: RecordInput): JSONObject {
  const { date, salespersonID, charges, confirmedSubtotal } = input;
  return {
    date: date === null ? undefined : trim(date),
    salespersonId: salespersonID === null ? undefined : trim(salespersonID),
    charges: charges ? RecordCharges.json(charges) : undefined,
    amounts: confirmedSubtotal ? confirmedAmounts(confirmedSubtotal) : undefined,
    ...recordTextsJSON(input),
    lines: input.lines.map(lineJSON),
  };
}

function confirmedAmounts(subtotal: Decimal | "unknown"): JSONObject {
  return subtotal === "unknown" ? { confirmed: true } : { confirmed: true, subtotal };
}

/** Texts and addresses that a save sends. Also used to fill in fields that are missing in the response to the save. */
export function recordTextsJSON(input: RecordInput): JSONObject {
  const { read, reference, notes, terms, dueDate, billing, shipping } = input;
  const texts = { reference: trim(reference), notes: trim(notes), terms: trim(terms), dueDate: trim(dueDate) };
  const addresses = { billing: AddressFields.trimmed(billing), shipping: AddressFields.trimmed(shipping) };
  return withoutUnread({ ...texts, ...addresses }, read.unread);
}

/** True if both inputs would send the same data. */
export function sameRecordInput(left: RecordInput, right: RecordInput): boolean {
  return stringifyJSON(recordInputJSON(left)) === stringifyJSON(recordInputJSON(right));
}

function lineJSON(line: RecordInputLine): JSONObject {
  return withoutUnread(wholeLineJSON(line), line.read?.unread ?? []);
}

function wholeLineJSON(line: RecordInputLine): JSONObject {
  const lineId = line.read?.lineID;
  const description = trim(line.description);
  if (line.category) return { category: line.category, name: trim(line.name), description, lineId };
  const { itemID, sku, quantity, rate } = line;
  return { lineId, itemId: itemID ?? undefined, sku: trim(sku) || undefined, description, quantity, rate };
}
