import { useState } from "react";
import type { AppearanceSyncSettings } from "../../core/appearance/syncView";
import { Button, Checkbox, Spinner } from "../controls/controls";
import { Problem } from "./group";
import { send } from "./send";

export function AppearanceSync({ sync }: { readonly sync: AppearanceSyncSettings }) {
  const { on, working, signInNotice, question, status, canRemove } = sync;
  return (
    <div className="appearance-sync line-above">
      <div className="button-row">
        <Checkbox
          label="Sync with my Quorvel account"
          checked={on}
          disabled={sync.disabled}
          onChange={isOn => send("setAppearanceSync", isOn)}
        />
        {working && <Spinner mini title="Syncing" />}
      </div>
      <p className="caption">{sync.caption}</p>
      {signInNotice && (
        <>
          <p>{signInNotice}</p>
          <div className="button-row">
            <Button onClick={() => send("answerAppearanceSignIn", "keep")}>OK</Button>
            <Button onClick={() => send("answerAppearanceSignIn", "turnOff")}>Turn off</Button>
          </div>
        </>
      )}
      {question && (
        <>
          <Problem text={question} />
          <div className="button-row">
            <Button locked={working} onClick={() => send("answerAppearanceSync", "device")}>
              Use this device's
            </Button>
            <Button locked={working} onClick={() => send("answerAppearanceSync", "account")}>
              Use my account's
            </Button>
          </div>
        </>
      )}
      {status && <p role="status">{status}</p>}
      {canRemove && <Removal working={working} />}
    </div>
  );
}

function Removal({ working }: { readonly working: boolean }) {
  const [isAsking, setAsking] = useState<boolean | null>(null);
  if (!isAsking) {
    return (
      <Button autoFocus={isAsking !== null} locked={working} onClick={() => setAsking(true)}>
        Remove from my account
      </Button>
    );
  }
  const remove = () => {
    setAsking(false);
    send("removeAppearanceFromAccount");
  };
  return (
    <>
      <p>Remove your appearance from your Quorvel account? Sync turns off here; every device keeps its own settings.</p>
      <div className="button-row">
        <Button destructive onClick={remove}>
          Remove
        </Button>
        <Button autoFocus onClick={() => setAsking(false)}>
          Cancel
        </Button>
      </div>
    </>
  );
}
