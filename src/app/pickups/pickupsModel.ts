import { demoPickups } from "../../core/pickups/demoPickups";
import { readPickups } from "../../core/pickups/pickupRoutes";
import type { PickupSchedule } from "../../core/pickups/pickupSchedule";
import type { AppModel } from "../appModel";
import { ListSheet } from "../shop/listSheet";

/** What customers fetch at the store: it is held, handed over and fulfilled. */
export class PickupsModel {
  readonly schedule: ListSheet<PickupSchedule>;

  constructor(app: AppModel) {
    this.schedule = new ListSheet({
      readUnder: () => app.serviceAccess.workUnder(app.serviceAccess.pickupsMessage),
      read: async (_, signal) => {
        const { access } = app.serviceAccess;
        if (!access) return demoPickups(Date.now());
        return readPickups(access.client, access.zoho.organizationID, signal);
      },
      notify: () => app.notify(),
      keepsPage: true,
    });
  }

  /** After every change of any model. */
  follow(): void {
    this.schedule.follow();
  }

  reset(): void {
    this.schedule.forget();
  }
}
