import { type Pickup, pickup } from "../../core/pickups/pickup";
import type { JSONObject } from "../../core/values/json";

/** Order that Ann Smith will pick up, in the service's format. */
export function pickupAnswer(changes: JSONObject = {}): JSONObject {
  return {
    ...{ salesorderId: "501", salesorderNumber: "SO-501", customerName: "Ann Smith", shipmentDate: "2026-01-05" },
    ...{ total: 189, section: "today", state: "scheduled", revision: 4 },
    ...changes,
  };
}

export function pickupOf(changes: JSONObject = {}): Pickup {
  const read = pickup(pickupAnswer(changes));
  if (!read) throw new Error("A pickup needs the ID of its sales order.");
  return read;
}
