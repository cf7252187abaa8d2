import { sectionCategory } from "../../documents/documentReader";
import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { isLinkID } from "../../zoho/identifiers";
import { ADDRESS_KEYS, AddressFields } from "../addressFields";
import { type EditedKind, RecordKind } from "../recordKind";
import { type Unread, unreadTexts } from "../unread";
import { RecordCharges } from "./recordCharges";
import { RecordSalesperson } from "./recordSalesperson";

/** A record loaded for editing. Dates look like "2026-10-22". Missing texts are empty. */
export interface RecordView {
  readonly kind: EditedKind;
  readonly id: string;
  readonly number: string;
  /** Zoho's status code, such as "partially_paid". */
  readonly status: string;
  readonly date: string;
  /** Due date, expiry date or shipment date, depending on `kind`. Empty if there is none. */
  readonly dueDate: string;
  readonly customerID: string | null;
  readonly customerName: string;
  readonly currency: string;
  /** Identifies the loaded state of the record. Sent back when saving, to detect changes by colleagues. */
  readonly version: string | null;
  /** Why Books doesn't allow changes now. Null if it does. */
  readonly blocked: string | null;
  readonly reference: string;
  readonly notes: string;
  readonly terms: string;
  readonly billing: AddressFields;
  readonly shipping: AddressFields;
  readonly lines: readonly RecordLine[];
  /** Sum of the lines before charges and tax. */
  readonly subtotal: Decimal;
  readonly total: Decimal;
  /** Unpaid amount. For a credit note, the credit that hasn't been used yet. Null if there is none. */
  readonly balance: Decimal | null;
  /** Tax, location and price list are shown but can't be edited. */
  readonly taxName: string;
  readonly locationName: string;
  readonly priceListName: string;
  readonly salesperson: RecordSalesperson | null;
  /** False if the response doesn't name the salesperson. `salesperson` is then null although Books may have one. */
  readonly salespersonGiven: boolean;
  /** Discount, shipping charge and adjustment of the record. Null if it has none, or if they can't be read. */
  readonly charges: RecordCharges | null;
  /** Names of editable texts that were missing in the response, such as "billing.city". */
  readonly unread: Unread;
}

/** "header" is a title above a group of lines, "subtotal" the sum of the lines above. */
export type SectionCategory = "header" | "subtotal";

export interface RecordLine {
  /** Type of a line without an amount, such as a title. Null for an ordinary line. */
  readonly category: SectionCategory | null;
  readonly lineID: string;
  readonly itemID: string | null;
  readonly sku: string;
  readonly name: string;
  readonly description: string;
  readonly unit: string;
  readonly quantity: Decimal;
  /** Price per unit. For a retainer invoice, the line's amount. */
  readonly rate: Decimal;
  /** Amount calculated by Books. A discount can make it less than quantity times rate. */
  readonly total: Decimal;
  readonly unread: Unread;
}

const ADDRESSES = ["billing", "shipping"].flatMap(part => ADDRESS_KEYS.map(key => `${part}.${key}`));
const TEXTS = ["reference", "notes", "terms", ...ADDRESSES];

/** Reads a record for editing from a response. Null if data that a save needs is missing. */
export function recordView(json: unknown, kind: EditedKind): RecordView | null {
  const record = objectValue(json);
  const id = fieldText(record?.id);
  const lines = objectArray(record?.lines)?.map(line);
  if (record?.kind !== kind || !isLinkID(id) || !lines?.every(each => each !== null)) return null;
  if (typeof record.editable !== "boolean") return null;
  const subtotal = JSONValue.number(record.subtotal) ?? Decimal.sum(lines.map(({ total }) => total));
  const salesperson = RecordSalesperson.parse(record.salesperson);
  return {
    kind,
    id,
    number: fieldText(record.number),
    status: fieldText(record.status),
    date: fieldText(record.date),
    dueDate: fieldText(record.dueDate),
    customerID: fieldText(record.customerId) || null,
    customerName: fieldText(record.customerName),
    currency: fieldText(record.currency).toUpperCase(),
    version: typeof record.version === "string" && record.version !== "" ? record.version : null,
    blocked: record.editable ? null : fieldText(record.blocked) || notEditable(kind),
    reference: fieldText(record.reference),
    notes: fieldText(record.notes),
    terms: fieldText(record.terms),
    billing: AddressFields.parse(record.billing),
    shipping: AddressFields.parse(record.shipping),
    lines,
    subtotal,
    total: JSONValue.number(record.total) ?? subtotal,
    balance: JSONValue.number(record.balance),
    taxName: fieldText(record.taxName),
    locationName: fieldText(record.locationName),
    priceListName: fieldText(record.priceListName),
    salesperson,
    salespersonGiven: record.salesperson === null || salesperson !== null,
    charges: RecordKind.hasCharges(kind) ? RecordCharges.parse(record.charges) : null,
    unread: unreadTexts(record, RecordKind.hasDueDate(kind) ? ["dueDate", ...TEXTS] : TEXTS),
  };
}

function line(json: JSONObject): RecordLine | null {
  const category = sectionCategory(json.category);
  const missing = category && Decimal.zero;
  const [quantity, rate] = [JSONValue.number(json.quantity) ?? missing, JSONValue.number(json.rate) ?? missing];
  const lineID = fieldText(json.lineId);
  if (!quantity || !rate || lineID === "") return null;
  return {
    category,
    lineID,
    itemID: fieldText(json.itemId) || null,
    sku: fieldText(json.sku),
    name: fieldText(json.name),
    description: fieldText(json.description),
    unit: fieldText(json.unit),
    quantity,
    rate,
    total: missing ?? JSONValue.number(json.total) ?? Format.roundedAmount(quantity.times(rate)),
    unread: unreadTexts(json, ["name", "description"]),
  };
}

function notEditable(kind: EditedKind): string {
  return `This ${RecordKind.singular(kind)} can't be edited now.`;
}
