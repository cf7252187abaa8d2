/*
 * Passes the panel's pickup intents on to `pickups` of the app model, after checking the values of
 * an action.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import { PickupAction } from "../../core/pickups/pickupAction";
import type { PickupsIntents } from "../../core/pickups/pickupsView";

export function pickupsIntents({ pickups }: AppModel): IntentTable<PickupsIntents> {
  return {
    showPickups: () => pickups.schedule.open(),
    closePickups: () => pickups.close(),
    refreshPickups: () => pickups.refresh(),
    pickupAction: (salesOrderID, name, reason, revision) => {
      // An unknown name finds nothing, and the intent is then ignored. A reason that isn't text is
      // merely left out, and the action still runs.
      const action = PickupAction.allCases.find(each => each === name);
      if (typeof salesOrderID !== "string" || !action || typeof revision !== "number") return;
      pickups.act(salesOrderID, { action, revision, ...(typeof reason === "string" && { reason }) });
    },
  };
}
