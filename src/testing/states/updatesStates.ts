/*
 * Lays the update settings in three layers: the signed-in ones, then a calm notice with no reason
 * against updating, then the caller's, which win. A given notice replaces the whole notice, not
 * single fields.
 */
import type { UpdateSettings } from "../../core/updates/updatesView";
import { signedIn } from "./settingsStates";

/** Settings in a build that updates itself. */
export function updatesShowing(updates: Partial<UpdateSettings> = {}) {
  return {
    ...signedIn,
    updates: {
      ...signedIn.updates,
      unavailableReason: null,
      notice: { text: "Up to date · checked Jan 5, 2026, 3:04 PM", isProblem: false },
      ...updates,
    },
  };
}

export const updateFailed = updatesShowing({
  action: "Install update 0.17.0…",
  notice: {
    text: "The update was not installed: Windows did not start the installer. A virus scanner may have stopped it.",
    isProblem: true,
  },
});
