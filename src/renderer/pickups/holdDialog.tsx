/*
 * Asks why a pickup is put on hold and sends the hold. The typed text is kept under a place made
 * from the pickup's id, so it can outlast the dialog. Enter and the Hold button both end in
 * `hold`, which keeps the text, while leaving the dialog clears it.
 */
import { type KeyboardEvent, useRef, useState } from "react";
import { HOLD_REASON_MESSAGE, holdReason, holdReasonPlace, LONGEST_REASON } from "../../core/pickups/holdReason";
import type { PickupRow } from "../../core/pickups/pickupsView";
import { Button } from "../controls/controls";
import { LeaveButton } from "../controls/leaving";
import { Sheet } from "../controls/sheet";
import { ignoreHeldKey } from "../controls/sheetKeys";
import { Warning } from "../controls/warning";
import { send } from "../panel/send";
import { useUnsent } from "../panel/unsent";

interface HoldDialogProps {
  readonly pickup: PickupRow;
  readonly onClose: () => void;
}

export function HoldDialog({ pickup: { id, number, name, revision }, onClose }: HoldDialogProps) {
  const field = useRef<HTMLInputElement>(null);
  const [typed, type] = useUnsent(holdReasonPlace(id), "");
  // Only tells whether the text is acceptable. `hold` sends the text as it was typed.
  const isReason = holdReason(typed) !== null;
  // Becomes true when Enter is pressed without an acceptable reason. The warning then appears even
  // if the field is blank, where it would otherwise stay away until something is typed.
  const [isRefused, refuse] = useState(false);

  function leave() {
    type("");
    onClose();
  }

  // Checks the reason itself, because Enter gets here even while the button is disabled.
  function hold() {
    if (!isReason) {
      refuse(true);
      return;
    }
    // Keep the typed reason, in case the hold fails and the user tries again.
    send("pickupAction", id, "hold", typed, revision);
    // Closes without waiting for the outcome of the hold.
    onClose();
  }

  function takeKey(event: KeyboardEvent) {
    // On a button, Enter keeps its usual effect.
    if (event.key !== "Enter" || event.target !== field.current) return;
    event.stopPropagation();
    event.preventDefault(); // Enter would also press the button that gets the focus back.
    if (!event.repeat) hold(); // The key may still be down from opening the dialog.
  }

  return (
    <Sheet
      label={`Hold ${name}`}
      class="alert-sheet"
      firstFocus={field}
      onKeyDownCapture={ignoreHeldKey}
      onKeyDown={takeKey}
      leave={leave}
      holdsWork={typed.trim() !== ""}
    >
      <h2 className="title">Hold {number}</h2>
      <p>A held order can't be marked picked up or fulfilled until the hold is released.</p>
      <input
        ref={field}
        className="field"
        value={typed}
        maxLength={LONGEST_REASON}
        placeholder="Why it's on hold, e.g. balance due"
        aria-label="Hold reason"
        autoComplete="off"
        onChange={event => type(event.currentTarget.value)}
      />
      <Warning text={(isRefused || typed.trim() !== "") && !isReason ? HOLD_REASON_MESSAGE : null} />
      <div className="button-row">
        <LeaveButton leave={leave} />
        <Button kind="primary" disabled={!isReason} onClick={hold}>
          Hold
        </Button>
      </div>
    </Sheet>
  );
}
