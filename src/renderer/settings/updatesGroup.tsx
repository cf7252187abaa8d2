import { RELEASE_HOST } from "../../core/updates/updateConfiguration";
import type { UpdateSettings } from "../../core/updates/updatesView";
import { Button, Checkbox, classes, Spinner } from "../controls/controls";
import { Group, Problem } from "./group";
import { send } from "./send";

export function UpdatesGroup({ updates }: { readonly updates: UpdateSettings }) {
  return (
    <Group label="Updates" symbol="arrow.down.circle">
      <p className="setting">
        Version
        <span className="selectable">{updates.version}</span>
      </p>
      {updates.unavailableReason ? <p className="caption">{updates.unavailableReason}</p> : <Updating {...updates} />}
    </Group>
  );
}

function Updating({ automaticallyChecks, action, isBusy, notice }: UpdateSettings) {
  const isProblem = notice?.isProblem ?? false;
  return (
    <>
      <Checkbox
        label="Check for updates automatically"
        checked={automaticallyChecks}
        onChange={isOn => send("setAutomaticUpdates", isOn)}
      />
      <div className="button-row">
        <Button disabled={isBusy} onClick={() => send("checkForUpdates")}>
          {action}
        </Button>
        {isBusy && <Spinner mini title={action} />}
        <span className="caption">{!isProblem && notice?.text}</span>
      </div>
      <p hidden data-news>
        {isBusy && (notice?.text ?? action)}
      </p>
      <div className="one-place">
        <p className={classes("caption", isProblem && "unseen")}>
          Tessan looks for released versions on {RELEASE_HOST} once a day, and asks before it installs one. Restarting
          to finish an update keeps your connection, settings, and saved directories.
        </p>
        {notice?.isProblem && <Problem text={notice.text} isTold />}
      </div>
    </>
  );
}
