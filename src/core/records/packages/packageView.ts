import type { Decimal } from "../../values/decimal";
import { type JSONObject, JSONValue, objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { sentObjects, sentState, untrimmedText } from "../inventoryAnswer";
import { type Unread, unreadTexts } from "../unread";

/** A package loaded for editing. Dates look like "2026-10-22". */
export interface PackageEditView {
  readonly id: string;
  readonly number: string;
  readonly salesOrderNumber: string;
  readonly customerName: string;
  /** Zoho's status code, such as "not_shipped". */
  readonly status: string;
  readonly date: string;
  readonly notes: string;
  readonly unread: Unread;
  /** Null until the package is shipped. */
  readonly shipment: PackageShipment | null;
  readonly lines: readonly PackedLine[];
  readonly version: string | null;
  /** Why the package can't be edited now. Null if it can. */
  readonly blocked: string | null;
  /** True if the package's date and notes can still be edited. */
  readonly detailsEditable: boolean;
}

export interface PackageShipment {
  readonly number: string;
  readonly date: string;
  /** Called "delivery method" in Zoho. */
  readonly carrier: string;
  readonly trackingNumber: string;
  readonly notes: string;
}

interface PackedLine {
  readonly lineID: string;
  readonly sku: string;
  readonly name: string;
  readonly unit: string;
  readonly quantity: Decimal | null;
}

const SHIPMENT = ["date", "carrier", "trackingNumber", "notes"].map(name => `shipment.${name}`);

/** Reads a package for editing from a response. Null if data that a save needs is missing. */
export function packageView(json: unknown): PackageEditView | null {
  const sent = objectValue(json) ?? {};
  const { kind, date, shipment = null, detailsEditable } = sent;
  const id = fieldText(sent.id);
  const shipped = objectValue(shipment);
  if (kind !== "package" || typeof date !== "string" || id === "" || (shipment !== null && !shipped)) return null;
  return {
    id,
    date,
    number: fieldText(sent.number),
    salesOrderNumber: fieldText(sent.salesOrderNumber),
    customerName: fieldText(sent.customerName),
    status: fieldText(sent.status),
    notes: untrimmedText(sent.notes),
    unread: unreadTexts(sent, shipped ? ["notes", ...SHIPMENT] : ["notes"]),
    shipment: shipped && shipmentOf(shipped),
    lines: sentObjects(sent.lines).map(line),
    ...sentState(sent, "package"),
    detailsEditable: typeof detailsEditable === "boolean" ? detailsEditable : !shipped,
  };
}

function shipmentOf({ number, date, carrier, trackingNumber, notes }: JSONObject): PackageShipment {
  const kept = {
    date: untrimmedText(date),
    carrier: untrimmedText(carrier),
    trackingNumber: untrimmedText(trackingNumber),
  };
  return { number: fieldText(number), ...kept, notes: untrimmedText(notes) };
}

function line({ lineId, sku, name, unit, quantity }: JSONObject): PackedLine {
  const texts = { lineID: fieldText(lineId), sku: fieldText(sku), name: fieldText(name), unit: fieldText(unit) };
  return { ...texts, quantity: JSONValue.number(quantity) };
}
