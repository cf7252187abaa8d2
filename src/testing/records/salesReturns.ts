import { type SalesReturnEditView, salesReturnEditView } from "../../core/records/salesReturns/salesReturnView";
import { type JSONObject, parseJSON, stringifyJSON } from "../../core/values/json";

/** Return of two bases for $189 each and a wall cabinet for $50. One base was already received. */
export function returnOf(changes: JSONObject = {}): SalesReturnEditView {
  const base = { lineId: "601", sku: "B15", name: "Base 15", rate: 189, quantity: 2 };
  const answer = {
    ...{ kind: "salesReturn", id: "501", number: "RMA-501", date: "2026-01-05", reason: "Damaged in transit" },
    ...{ status: "approved", customerName: "Ann Smith", editable: true, receiptsAllowed: true, version: "1" },
    lines: [base, { ...base, lineId: "602", sku: "W30", name: "Wall 30", rate: 50, quantity: 1 }],
    receipts: [
      { id: "801", number: "RR-00001", date: "2026-01-09", notes: "", lines: [{ lineId: "601", quantity: 1 }] },
    ],
    ...changes,
  };
  const read = salesReturnEditView(parseJSON(stringifyJSON(answer)), "USD");
  if (!read) throw new Error("The return can't be read.");
  return read;
}
