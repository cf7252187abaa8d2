/*
 * Builds records for editing by passing plain members through the app's own recordView, so that
 * tests get what the app would read.
 */
import type { EditedKind } from "../core/records/recordKind";
import { type RecordView, recordView } from "../core/records/recordView";
import { type JSONObject, parseJSON, stringifyJSON } from "../core/values/json";

/** A record as the service gives it for editing, with two lines unless `members` has others. */
export function recordRead(kind: EditedKind, members: JSONObject = {}): RecordView {
  const lines = [lineRead(), lineRead({ lineId: "12", itemId: "102", sku: "W3030", quantity: 2 })];
  const json = { kind, id: "501", editable: true, currency: "USD", date: "2026-01-05", lines, ...members };
  // The trip through JSON text drops undefined members, as a real response would. An unreadable
  // record throws here instead of reaching the test as an empty result.
  const record = recordView(parseJSON(stringifyJSON(json)), kind);
  if (!record) throw new TypeError("The record can't be read");
  return record;
}

export function lineRead(members: JSONObject = {}): JSONObject {
  return { lineId: "11", itemId: "101", sku: "B30", name: "Base cabinet", quantity: 1, rate: 250, ...members };
}
