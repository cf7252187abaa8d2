import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { PickupsIntents } from "../../core/pickups/pickupsView";

export function pickupsIntents({ pickups: { schedule } }: AppModel): IntentTable<PickupsIntents> {
  return {
    showPickups: () => schedule.open(),
    closePickups: () => schedule.close(),
    refreshPickups: () => schedule.refresh(),
    pickupAction: () => {},
  };
}
