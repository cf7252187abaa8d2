import { type KeyboardEvent, useRef, useState } from "react";
import { HOLD_REASON_MESSAGE, holdReason, LONGEST_REASON } from "../../core/pickups/holdReason";
import type { PickupRow } from "../../core/pickups/pickupsView";
import { Button } from "../controls/controls";
import { Sheet } from "../controls/sheet";
import { send } from "../panel/send";

interface HoldDialogProps {
  readonly pickup: PickupRow;
  readonly onClose: () => void;
}

/** Asks why a pickup is to be on hold. */
export function HoldDialog({ pickup: { id, number, revision }, onClose }: HoldDialogProps) {
  const field = useRef<HTMLInputElement>(null);
  const [typed, type] = useState("");
  const isReason = holdReason(typed) !== null;

  function hold() {
    if (!isReason) return;
    send("pickupAction", id, "hold", typed, revision);
    onClose();
  }

  function takeKey(event: KeyboardEvent) {
    const { key, repeat, target } = event;
    const confirms = key === "Enter" && target === field.current;
    if (!confirms && key !== "Escape") return;
    event.stopPropagation();
    event.preventDefault(); // Enter would go on to the button that gets the focus back.
    if (repeat) return; // It may be held since that button was pressed.
    if (confirms) hold();
    else onClose();
  }

  return (
    <Sheet label={`Hold ${number}`} class="alert-sheet" firstFocus={field} onKeyDown={takeKey}>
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
      {typed.trim() !== "" && !isReason && <p className="caption warning">{HOLD_REASON_MESSAGE}</p>}
      <div className="button-row">
        <Button title="Cancel · Esc" onClick={onClose}>
          Cancel
        </Button>
        <Button kind="primary" disabled={!isReason} onClick={hold}>
          Hold
        </Button>
      </div>
    </Sheet>
  );
}
