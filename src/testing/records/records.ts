import { AddressFields } from "../../core/records/addressFields";
import type { RecordInput } from "../../core/records/documents/recordInput";
import { type RecordView, recordView } from "../../core/records/documents/recordView";
import type { EditedKind } from "../../core/records/recordKind";
import { type JSONObject, parseJSON, stringifyJSON } from "../../core/values/json";

/** Record in the service's format, with two lines of $100 and $50. */
export function recordAnswer(kind: EditedKind, changes: JSONObject = {}): JSONObject {
  const line = { itemId: "4001", sku: "B15", name: "Base 15", description: "Plywood", unit: "pcs", quantity: 1 };
  return {
    ...{
      reference: "",
      notes: "",
      terms: "",
      dueDate: "",
      billing: AddressFields.empty,
      shipping: AddressFields.empty,
    },
    ...{ kind, id: "501", number: "N-501", status: "sent", date: "2026-01-05", currency: "USD", editable: true },
    lines: [
      { ...line, lineId: "601", rate: 100 },
      { ...line, lineId: "602", itemId: "4002", sku: "W30", name: "Wall 30", rate: 50 },
    ],
    salesperson: null,
    charges: { discount: null, shipping: 0, adjustment: 0, adjustmentDescription: "" },
    ...changes,
  };
}

export function recordOf(kind: EditedKind, changes: JSONObject = {}): RecordView {
  const record = recordView(parseJSON(stringifyJSON(recordAnswer(kind, changes))), kind);
  if (!record) throw new Error("The record can't be read.");
  return record;
}

/** Data to save a record, without changes unless `changes` has some. */
export function inputOf(record: RecordView, changes: Partial<RecordInput> = {}): RecordInput {
  const { dueDate, reference, notes, terms, billing, shipping } = record;
  return {
    ...{ date: null, salespersonID: null, charges: null, confirmedSubtotal: null, clearsAdjustmentDescription: false },
    ...{ dueDate, reference, notes, terms, billing, shipping },
    read: record,
    lines: record.lines.map(read => {
      const { category, itemID, name, description, quantity, rate } = read;
      return category
        ? { category, read, name, description }
        : { category, read, itemID, sku: "", description, quantity, rate };
    }),
    ...changes,
  };
}
