import type { PickupsState } from "../../core/pickups/pickupsView";
import type { AppModel } from "../appModel";

/** Null while the sheet is closed. */
export function pickupsState(app: AppModel): PickupsState | null {
  const { schedule } = app.pickups;
  if (!schedule.isOpen) return null;
  const message = app.serviceAccess.pickupsMessage;
  return {
    isDemo: app.connection.isDemo,
    message,
    showSettings: message !== null,
    loading: schedule.isReading,
    notice: schedule.notice,
    intro: null,
    truncated: null,
    holds: 0,
    sections: [],
  };
}
