/*
 * Offers to sync the appearance with the user's account, asks which side to keep when there is a
 * question, and lets the user remove the stored copy. The settings and texts come from `sync`, and
 * answers are sent as commands. The only local state is whether the removal is being confirmed, so
 * nothing is sent until the user agrees to it.
 */
import { useState } from "react";
import type { AppearanceSyncSettings } from "../../core/appearance/syncView";
import { Button, Checkbox, Spinner } from "../controls/controls";
import { Problem } from "./group";
import { send } from "./send";

export function AppearanceSync({ sync }: { readonly sync: AppearanceSyncSettings }) {
  const { on, working, signInNotice, question, status, canRemove } = sync;
  // Null until the user first asks to remove, true while the confirmation is open, false once it
  // has been answered. Null and false both show the button, but only after an answer does it take
  // the focus.
  const [isRemoving, setRemoving] = useState<boolean | null>(null);
  // The remove button is unmounted while the confirmation is open. When it returns, `autoFocus`
  // puts the keyboard back on it; on first showing the state is null, so it doesn't pull the focus
  // away from elsewhere.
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
        {canRemove && !isRemoving && (
          <Button class="at-end" autoFocus={isRemoving !== null} locked={working} onClick={() => setRemoving(true)}>
            Remove from my account
          </Button>
        )}
      </div>
      <p className="caption">{sync.caption}</p>
      {signInNotice && (
        <>
          <p data-news>{signInNotice}</p>
          <div className="button-row">
            <Button label="OK, keep this appearance" onClick={() => send("answerAppearanceSignIn", "keep")}>
              OK
            </Button>
            <Button label="Turn off sync" onClick={() => send("answerAppearanceSignIn", "turnOff")}>
              Turn off
            </Button>
          </div>
        </>
      )}
      {question && (
        <>
          <Problem text={question} />
          <div className="button-row">
            <Button
              label="Use this device's appearance"
              locked={working}
              onClick={() => send("answerAppearanceSync", "device")}
            >
              Use this device's
            </Button>
            <Button
              label="Use my account's appearance"
              locked={working}
              onClick={() => send("answerAppearanceSync", "account")}
            >
              Use my account's
            </Button>
          </div>
        </>
      )}
      {status && <p data-news>{status}</p>}
      {canRemove && isRemoving && <Removal onAnswer={() => setRemoving(false)} />}
    </div>
  );
}

function Removal({ onAnswer }: { readonly onAnswer: () => void }) {
  // Closes the confirmation at once, without waiting for the removal to finish. Progress and
  // outcome can then only show through `sync`.
  const remove = () => {
    onAnswer();
    send("removeAppearanceFromAccount");
  };
  // Cancel gets the focus, so that pressing Enter right after opening the question doesn't remove
  // anything.
  return (
    <>
      <p data-news>
        Remove your appearance from your Quorvel account? Sync turns off here; every device keeps its own settings.
      </p>
      <div className="button-row">
        <Button destructive onClick={remove}>
          Remove
        </Button>
        <Button autoFocus onClick={onAnswer}>
          Cancel
        </Button>
      </div>
    </>
  );
}
