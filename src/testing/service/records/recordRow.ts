/*
 * Turns a stored Zoho document into the flat row used for editing, and decides whether it may
 * still be changed. `recordRow` looks up the id and number keys of the kind, asks `whyBlocked` for
 * a reason, and leaves addresses, lines and charges to small mappers. The SHA-256 of the whole
 * document, cut to 16 hex digits, becomes `version`, so a save can tell whether the document is
 * still the one that was read.
 */
import { createHash } from "node:crypto";
import { DocumentKind } from "../../../core/documents/documentKind";
import { ADDRESS_KEYS } from "../../../core/records/addressFields";
import { type EditedKind, RecordKind } from "../../../core/records/recordKind";
import { Decimal } from "../../../core/values/decimal";
import { type JSONObject, JSONValue, objectArray, objectValue, stringifyJSON } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";

/** Zoho's name for the second date of a document. */
export const SECOND_DATES: { readonly [Kind in EditedKind]?: string } = {
  quote: "expiry_date",
  salesOrder: "shipment_date",
  invoice: "due_date",
};
/**
 * Compared with the status as text: a missing status becomes "undefined", matches none of these
 * and doesn't block.
 */
const FINISHED = ["accepted", "invoiced", "closed", "void"];

/** Document in the service's format for editing. `version` changes with every change, also of its deal. */
export function recordRow(kind: EditedKind, document: JSONObject): JSONObject {
  const documentKind = RecordKind.documentKind(kind);
  // Worked out once, so that `editable` is true exactly when `blocked` gives no reason.
  const blocked = whyBlocked(kind, document);
  const { salesperson_id, salesperson_name } = document;
  return {
    kind,
    id: document[DocumentKind.idKey(documentKind)],
    number: document[DocumentKind.numberKey(documentKind)],
    version: createHash("sha256").update(stringifyJSON(document)).digest("hex").slice(0, 16),
    editable: blocked === null,
    blocked,
    status: document.status,
    date: document.date,
    dueDate: document[SECOND_DATES[kind] ?? ""],
    customerId: document.customer_id,
    customerName: document.customer_name,
    currency: document.currency_code,
    reference: document.reference_number,
    notes: document.notes,
    terms: document.terms,
    billing: addressRow(document.billing_address),
    shipping: addressRow(document.shipping_address),
    lines: objectArray(document.line_items)?.map(lineRow),
    subtotal: document.sub_total,
    total: document.total,
    balance: document.balance,
    locationName: document.location_name,
    priceListName: document.pricebook_name,
    salesperson: salesperson_id ? { id: salesperson_id, name: salesperson_name } : null,
    charges: RecordKind.hasCharges(kind) ? chargesRow(document) : undefined,
  };
}

function whyBlocked(kind: EditedKind, { status, total, balance }: JSONObject): string | null {
  const what = RecordKind.singular(kind);
  if (FINISHED.includes(String(status))) return `This ${what} is ${status}, so it can't be changed any more.`;
  // An amount that can't be read as a number counts as zero. For money kinds, total 378 with
  // balance 378 gives null, while balance 278 means that 100 is settled, which blocks. Other kinds
  // pass whatever their balance is.
  const [whole, open] = [total, balance].map(amount => JSONValue.number(amount) ?? Decimal.zero);
  if (!RecordKind.isMoney(kind) || (whole && open?.eq(whole))) return null;
  return `Part of this ${what} has been settled, so it can't be changed any more.`;
}

/** Address lines that Zoho leaves out are missing here, too. */
function addressRow(address: unknown): JSONObject {
  return Object.fromEntries(ADDRESS_KEYS.map(key => [key, objectValue(address)?.[key]]));
}

function lineRow(line: JSONObject): JSONObject {
  // A line without a quantity counts as one unit. Other missing fields stay undefined.
  return {
    category: line.line_item_category,
    lineId: line.line_item_id,
    itemId: line.item_id,
    sku: line.sku,
    name: line.name,
    description: line.description,
    unit: line.unit,
    quantity: line.quantity ?? 1,
    rate: line.rate,
    total: line.item_total,
  };
}

/** Zoho stores a discount as "12.5%", or as an amount. */
function chargesRow(document: JSONObject): JSONObject {
  // "12.5%" becomes value "12.5" with `percent` true, and "10" becomes value "10" with `percent`
  // false. Without a discount the row has null, not a zero.
  const discount = fieldText(document.discount);
  return {
    discount: discount ? { value: discount.replace("%", ""), percent: discount.endsWith("%") } : null,
    discountBeforeTax: document.is_discount_before_tax,
    shipping: document.shipping_charge ?? 0,
    adjustment: document.adjustment ?? 0,
    adjustmentDescription: document.adjustment_description ?? "",
  };
}
