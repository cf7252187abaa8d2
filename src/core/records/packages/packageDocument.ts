import type { DocumentRecord } from "../../documents/document";
import type { Unread } from "../unread";
import type { PackageInput } from "./packageInput";
import type { PackageEditView, PackageShipment } from "./packageView";

/** Converts a demo package for editing, because the demo has no service to load from. */
export function packageViewFromDocument(document: DocumentRecord): PackageEditView {
  const { id, number, salesOrderNumber, customer: customerName, date, notes, lines } = document;
  const { shipmentDate, deliveryMethod, carrier, trackingNumber } = document;
  const status = document.status.toLowerCase();
  const isDelivered = status === "delivered";
  const hasShipped = isDelivered || status === "shipped" || shipmentDate !== "" || trackingNumber !== "";
  const shipment = { number: "", date: shipmentDate || date, carrier: deliveryMethod || carrier, trackingNumber };
  return {
    id,
    number,
    salesOrderNumber,
    customerName,
    date,
    notes,
    unread: [],
    status: document.status || (hasShipped ? "shipped" : "not_shipped"),
    shipment: hasShipped ? { ...shipment, notes: "" } : null,
    lines: lines.map(({ id: lineID, sku, name, quantity, unit }) => ({ lineID, sku, name, quantity, unit })),
    version: null,
    blocked: isDelivered ? "This package was delivered, so it can't be changed." : null,
    detailsEditable: !hasShipped,
  };
}

/** Returns the package with the user's changes. Used only in the demo, where no service saves them. */
export function packageViewWithInput(view: PackageEditView, input: PackageInput): PackageEditView {
  const { date, notes, shipmentDate, carrier, trackingNumber, shipmentNotes } = input;
  const shipped = { date: shipmentDate, carrier, trackingNumber, notes: shipmentNotes };
  return { ...view, date, notes, shipment: view.shipment && { ...view.shipment, ...shipped } };
}

/**
 * Updates the displayed package after a save, without a sync. Fields that the service didn't return keep their old
 * values.
 */
export function documentWithPackageView(document: DocumentRecord, view: PackageEditView): DocumentRecord {
  const { date, shipment } = view;
  const notes = view.unread.includes("notes") ? document.notes : view.notes;
  const status = view.status.toLowerCase() || document.status;
  return { ...document, date, notes, status, ...(shipment && shipmentFields(document, shipment, view.unread)) };
}

/**
 * Returns the package's new shipment fields after a save. Zoho stores the carrier's name twice. If the two names
 * differ, only `deliveryMethod` is updated.
 */
function shipmentFields(document: DocumentRecord, shipment: PackageShipment, unread: Unread) {
  const { deliveryMethod, carrier } = document;
  const known = (name: "date" | "carrier" | "trackingNumber", before: string) =>
    unread.includes(`shipment.${name}`) ? before : shipment[name];
  const method = known("carrier", deliveryMethod);
  const isSame = deliveryMethod === "" || deliveryMethod === carrier;
  return {
    shipmentDate: known("date", document.shipmentDate),
    deliveryMethod: method,
    trackingNumber: known("trackingNumber", document.trackingNumber),
    carrier: (isSame && method) || carrier,
  };
}
