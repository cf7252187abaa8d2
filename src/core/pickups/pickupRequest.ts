import { TessanError } from "../values/errors";
import { HOLD_REASON_MESSAGE, holdReason } from "./holdReason";
import type { Pickup } from "./pickup";
import type { PickupAction } from "./pickupAction";

export const PICKUP_CHANGED = "This pickup changed since you opened it. Look at it again, then try again.";
export const PICKUP_DOUBT =
  "Tessan couldn't tell whether the pickup was changed. Refresh the pickups before you try again.";

export interface PickupRequest {
  readonly action: PickupAction;
  /** Revision of the pickup that the user saw. An outdated revision is refused. */
  readonly revision: number;
  /** Why the user puts the pickup on hold. Ignored for other actions. */
  readonly reason?: string;
}

/**
 * Checks a request to change a pickup. Returns the reason if the request puts the pickup on hold, and null if it
 * doesn't.
 */
export function checkedReason({ revision }: Pickup, request: PickupRequest): string | null {
  if (request.revision !== revision) throw TessanError.message(PICKUP_CHANGED);
  if (request.action !== "hold") return null;
  const reason = holdReason(request.reason ?? "");
  if (reason === null) throw TessanError.message(HOLD_REASON_MESSAGE);
  return reason;
}
