/*
 * Reads and saves packages together with their shipment. packageRow gives the client's view of a
 * record, with a hash as version. A save is compared with that view and not with the raw record,
 * since missing members are already filled in there, and the shipment's names are then translated
 * back for the record.
 */
import { createHash } from "node:crypto";
import { type JSONObject, objectArray, objectValue, stringifyJSON } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import { type Answer, Refusal, type RouteRequest, type Routes } from "../routes";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents } from "../zoho/zohoDocuments";

export const READ_PACKAGE = "GET /api/tessan/packages";
export const SAVE_PACKAGE = "PUT /api/tessan/packages";

const UNKNOWN = new Refusal(404, { code: "not_found" });
const CHANGED = new Refusal(409, { code: "record_changed" });

export const packageRoutes: Routes = {
  [READ_PACKAGE]: { scope: "payments", answer: ({ zoho, query }) => read(zoho, query.id) },
  [SAVE_PACKAGE]: { scope: "payments", answer: save },
};

function read(zoho: ZohoRecords, id: unknown): Answer {
  const found = zoho.of(Documents).find("packages", fieldText(id));
  return found ? { package: packageRow(found) } : UNKNOWN;
}

function save({ zoho, body }: RouteRequest): Answer {
  const [documents, id] = [zoho.of(Documents), fieldText(body.id)];
  const found = documents.find("packages", id);
  if (!found) return UNKNOWN;
  const before = packageRow(found);
  if (body.version !== before.version) return CHANGED;
  // There is a text in blocked only for delivered packages, and it becomes the error.
  if (before.blocked) return invalid(String(before.blocked));
  // Missing fields stay unchanged.
  const { date = before.date, notes = before.notes, shipment = before.shipment } = objectValue(body.package) ?? {};
  if (typeof date !== "string" || typeof notes !== "string") return invalid("A package needs its date and notes.");
  // Once there is a shipment, the package's own date and notes are fixed. Sending them again
  // unchanged is accepted, so that the shipment can still be edited.
  const isKept = date === before.date && notes === before.notes;
  if (before.shipment && !isKept) return invalid("The package has shipped.");
  // Merged over the old shipment, so a request with only a tracking number keeps the carrier, date
  // and notes.
  const shipped: JSONObject | null = shipment ? { ...objectValue(before.shipment), ...objectValue(shipment) } : null;
  // A save can change a shipment, but neither add one to an unshipped package nor remove it from a
  // shipped one.
  if ((before.shipment === null) !== (shipped === null)) return invalid("The package has another shipment.");
  const { date: shipping_date, carrier, trackingNumber: tracking_number, notes: shipmentNotes } = shipped ?? {};
  // The row's carrier comes from delivery_method. Both members are written only if it changed, so
  // a record in which they differ isn't altered by an edit of something else.
  const isRenamed = carrier !== objectValue(before.shipment)?.carrier;
  const carriers = isRenamed ? { carrier, delivery_method: carrier } : {};
  const changes = { shipping_date, ...carriers, tracking_number, notes: shipmentNotes };
  // For an unshipped package there are no changes to spread, and the shipment order keeps what it
  // had.
  const shipment_order = { ...objectValue(found.shipment_order), ...(shipped && changes) };
  documents.change("packages", id, { date, notes, shipment_order });
  return read(zoho, id);
}

function invalid(error: string): Refusal {
  return new Refusal(400, { error, code: "invalid_request" });
}

/** `version` changes with every change of the package. */
function packageRow(found: JSONObject): JSONObject {
  const isDelivered = found.status === "delivered";
  return {
    kind: "package",
    id: found.package_id,
    number: found.package_number,
    salesOrderId: found.salesorder_id,
    salesOrderNumber: found.salesorder_number,
    customerName: found.customer_name,
    status: found.status,
    date: found.date,
    notes: found.notes ?? "",
    shipment: found.status === "not_shipped" ? null : shipmentRow(objectValue(found.shipment_order) ?? {}),
    lines: objectArray(found.line_items)?.map(line => ({
      ...{ lineId: line.line_item_id, sku: line.sku, name: line.name, quantity: line.quantity, unit: line.unit },
    })),
    version: createHash("sha256").update(stringifyJSON(found)).digest("hex").slice(0, 16),
    editable: !isDelivered,
    blocked: isDelivered ? "This package was delivered, so it can't be changed." : null,
  };
}

/**
 * Members that the record lacks become empty texts, apart from the ID and the number.
 */
function shipmentRow(shipment: JSONObject): JSONObject {
  return {
    id: shipment.shipment_id,
    number: shipment.shipment_number,
    date: shipment.shipping_date ?? "",
    carrier: shipment.delivery_method ?? "",
    trackingNumber: shipment.tracking_number ?? "",
    notes: shipment.notes ?? "",
  };
}
