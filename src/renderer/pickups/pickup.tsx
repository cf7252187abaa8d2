/*
 * Draws a pickup as a list row with its texts, its badge and its buttons. A button sends the
 * action or asks the parent for the hold dialog, and changes nothing in the row itself. The row
 * changes when a new `pickup` arrives, which is also when `OthersChange` compares it with the
 * previous one.
 */
import { useEffect, useRef, useState } from "react";
import type { PickupState } from "../../core/pickups/pickup";
import type { PickupAction } from "../../core/pickups/pickupAction";
import type { PickupRow } from "../../core/pickups/pickupsView";
import { Button, Spinner } from "../controls/controls";
import { send } from "../panel/send";
import { NamedRow } from "../shop/namedRow";
import { RowTexts } from "../shop/rowTexts";
import { type Tone, tint } from "../shop/tone";

/**
 * The mapped type demands a tone for each state, so a new state without one fails the type check.
 */
const TONES: { readonly [State in PickupState]: Tone } = {
  scheduled: "accent",
  unknown: "accent",
  held: "warning",
  needs_attention: "danger",
  picked_up: "success",
  fulfilled: "success",
};

interface PickupProps {
  readonly pickup: PickupRow;
  readonly onHold: () => void;
}

export function Pickup({ pickup, onHold }: PickupProps) {
  const { id, number, name, customer, date, state, label, hold, pickedUp, error, notice } = pickup;
  const details = (hold || pickedUp || error || notice) && (
    <span>
      {hold && <span className="warning">{hold} </span>}
      {pickedUp && <span>{pickedUp} </span>}
      {error && (
        <span className="toned" {...tint("danger")}>
          {error}{" "}
        </span>
      )}
      {notice && (
        <span className="warning" data-news="problem">
          {notice}
        </span>
      )}
    </span>
  );
  return (
    <NamedRow id={id} name={name} class="pickup">
      <RowTexts {...{ customer, details }} title={number} tone={TONES[state]} badge={label} when={date} />
      <Actions pickup={pickup} onHold={onHold} />
      <OthersChange pickup={pickup} />
    </NamedRow>
  );
}

/** Tells screen reader users when a colleague has changed the pickup that has the focus. */
function OthersChange({ pickup }: Pick<PickupProps, "pickup">) {
  const [told, tell] = useState("");
  // A ref, because remembering the previous pickup must not draw the row again.
  const last = useRef(pickup);
  const place = useRef<HTMLParagraphElement>(null);

  // Runs after the row has taken the focus from a removed button.
  useEffect(() => {
    const { state, busy, notice } = last.current;
    // Updated before the early return, so that the next comparison starts from this pickup even if
    // nothing is told now.
    last.current = pickup;
    // A new state counts as a colleague's change only if `busy` and `notice` stayed the same.
    // Going from scheduled to held with both unchanged is told. If `busy` ends in the same update,
    // it is taken for the user's own action and isn't told.
    if (pickup.state === state || pickup.busy !== busy || pickup.notice !== notice) return;
    const isAtIt = place.current?.closest("li")?.contains(document.activeElement);
    // Without the focus in this row, the text is cleared, so the same words count as new text
    // later.
    tell(isAtIt ? (pickup.hold ?? pickup.pickedUp ?? pickup.label) : "");
  }, [pickup]);

  return (
    <p ref={place} hidden data-news>
      {told}
    </p>
  );
}

/**
 * Columns for the buttons, from left to right. The next button appears in another column, so that a double click can't
 * press it. "Hold…" is an exception, because it only opens a dialog.
 */
const PLACES: readonly (readonly PickupAction[])[] = [["undo"], ["picked_up"], ["hold", "release", "fulfill"]];

function Actions({ pickup: { id, revision, busy, actions }, onHold }: PickupProps) {
  if (busy) {
    return (
      <span className="row-actions caption" data-news>
        <Spinner mini title={busy} /> {busy}
      </span>
    );
  }
  return (
    <div className="row-actions pickup-actions">
      {PLACES.map(place => {
        // Each column shows at most one button. If "release" and "undo" are offered, the columns
        // hold undo, an empty span and release. The span keeps the middle column occupied, so the
        // other buttons don't move.
        const offer = actions.find(({ action }) => place.includes(action));
        if (!offer) return <span key={place[0]} />;
        const { action, label } = offer;
        return (
          <Button
            key={action}
            small
            onClick={() => (action === "hold" ? onHold() : send("pickupAction", id, action, null, revision))}
          >
            {label}
          </Button>
        );
      })}
    </div>
  );
}
