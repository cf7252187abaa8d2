/*
 * Translates the state of UpdatesModel into the texts and flags that Settings and the tray menu
 * show. Nothing is stored here, so both have to be computed again after the model has changed.
 */
import { RELEASE_HOST } from "../../core/updates/updateConfiguration";
import type { UpdateSettings } from "../../core/updates/updatesView";
import type { UpdatesModel } from "./updatesModel";

const PREVIEW = "PR previews do not update themselves. Install a newer preview from its download page.";
const NOT_UPDATED = `This build does not check for updates. Install new versions from ${RELEASE_HOST}.`;

export function updateSettings(updates: UpdatesModel, isPreview: boolean): UpdateSettings {
  const { version, build, configuration } = updates.system;
  // Used only without a configuration. A preview that has one gets no reason.
  const reason = isPreview ? PREVIEW : NOT_UPDATED;
  return {
    version: build ? `${version} (${build})` : version,
    unavailableReason: configuration ? null : reason,
    automaticallyChecks: updates.automaticallyChecks,
    action: action(updates),
    isBusy: updates.isBusy,
    notice: updates.notice,
  };
}

function action({ phase, available }: UpdatesModel): string {
  if (phase === "checking") return "Checking for updates…";
  if (phase === "downloading") return "Downloading update…";
  if (phase === "installing") return "Restarting to update…";
  // Depends on available, not on the phase, so an update found earlier is still named after a
  // failed check.
  return available ? `Install update ${available.version}…` : "Check for updates…";
}

/** Title of the tray's menu item for updates. */
export function updateTitle({ available }: UpdatesModel): string {
  return available ? `Install Update ${available.version}…` : "Check for Updates…";
}
