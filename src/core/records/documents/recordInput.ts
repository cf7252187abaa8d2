import type { Decimal } from "../../values/decimal";
import { type JSONObject, stringifyJSON } from "../../values/json";
import { trim } from "../../values/text";
import { AddressFields } from "../addressFields";
import { withoutUnread } from "../unread";
import { RecordCharges } from "./recordCharges";
import type { RecordLine, RecordView, SectionCategory } from "./recordView";

/** All that a save writes. Texts are as typed: they are trimmed when they are checked, and when they are sent. */
export interface RecordInput {
  /** The record as it was read. */
  readonly read: RecordView;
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
  /** The new subtotal, once the person has confirmed the amounts of a record that is owed. Books may be the first to know it. */
  readonly confirmedSubtotal: Decimal | "unknown" | null;
  /** The adjustment had a description and is to have none. It isn't sent: what is read back is held to it. */
  readonly clearsAdjustmentDescription: boolean;
}

export type RecordInputLine = ItemInputLine | SectionInputLine;

export interface ItemInputLine {
  readonly category: null;
  /** Null for a new line. */
  readonly read: RecordLine | null;
  /** Of a line that was read, as long as its SKU stays. */
  readonly itemID: string | null;
  /** Of a new line, or of a line that gets another SKU. Otherwise empty. */
  readonly sku: string;
  readonly description: string;
  readonly quantity: Decimal;
  /** Of a retainer invoice: the line's amount. */
  readonly rate: Decimal;
}

export interface SectionInputLine {
  readonly category: SectionCategory;
  readonly read: RecordLine | null;
  readonly name: string;
  readonly description: string;
}

/** Amounts are kept to 6 places at most. */
export function recordRate(value: Decimal, places = 2): Decimal {
  return value.rounded(Math.min(Math.max(Math.trunc(places), 0), 6), "plain");
}

/** What a save sends. The service keeps what is left out. */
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

/** The texts that Books keeps as they are sent. */
export function recordTextsJSON(input: RecordInput): JSONObject {
  const { read, reference, notes, terms, dueDate, billing, shipping } = input;
  const texts = { reference: trim(reference), notes: trim(notes), terms: trim(terms), dueDate: trim(dueDate) };
  const addresses = { billing: AddressFields.trimmed(billing), shipping: AddressFields.trimmed(shipping) };
  return withoutUnread({ ...texts, ...addresses }, read.unread);
}

/** Whether both would save the same. */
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
