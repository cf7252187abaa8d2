import { TessanError } from "../values/errors";
import { HOLD_REASON_MESSAGE, holdReason } from "./holdReason";
import type { Pickup } from "./pickup";
import type { PickupAction } from "./pickupAction";

export const PICKUP_CHANGED = "This pickup changed since you opened it. Look at it again, then try again.";
export const PICKUP_DOUBT =
  "Tessan couldn't tell whether the pickup was changed. Refresh the pickups before you try again.";

/** What a person wants done with a pickup. */
export interface PickupWish {
  readonly action: PickupAction;
  /** That of the pickup as they saw it. */
  readonly revision: number;
  /** For a hold, as it was typed. */
  readonly reason?: string;
}

/** The reason that goes with the action: only a hold has one. Throws when the wish can't be carried out. */
export function checkedReason({ revision }: Pickup, wish: PickupWish): string | null {
  if (wish.revision !== revision) throw TessanError.message(PICKUP_CHANGED);
  if (wish.action !== "hold") return null;
  const reason = holdReason(wish.reason ?? "");
  if (reason === null) throw TessanError.message(HOLD_REASON_MESSAGE);
  return reason;
}
