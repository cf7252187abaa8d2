import { useEffect, useRef, useState } from "react";
import type { PickupRow } from "../../core/pickups/pickupsView";
import { Button, Spinner } from "../controls/controls";
import { send } from "../panel/send";
import { NamedRow } from "../shop/namedRow";

interface PickupProps {
  readonly pickup: PickupRow;
  readonly onHold: () => void;
}

export function Pickup({ pickup, onHold }: PickupProps) {
  const { id, number, name, customer, date, state, label, hold, pickedUp, error, notice } = pickup;
  return (
    <NamedRow id={id} name={name} class={`pickup ${state}`}>
      <strong className="document-number">{number}</strong>
      <b className="caption">{label}</b>
      <span className="pickup-customer" title={customer}>
        {customer}
      </span>
      <span className="caption pickup-date">{date}</span>
      <div className="caption selectable pickup-details">
        {hold && <p className="warning">{hold}</p>}
        {pickedUp && <p>{pickedUp}</p>}
        {error && <p className="pickup-error">{error}</p>}
        {notice && (
          <p className="warning" data-news="problem">
            {notice}
          </p>
        )}
      </div>
      <Actions pickup={pickup} onHold={onHold} />
      <OthersChange pickup={pickup} />
    </NamedRow>
  );
}

/**
 * Only heard: what somebody else has made of the pickup that the person is at. What comes of their own action ends that, or
 * its notice, and is told for the whole sheet.
 */
function OthersChange({ pickup }: Pick<PickupProps, "pickup">) {
  const [told, tell] = useState("");
  const last = useRef(pickup);
  const place = useRef<HTMLParagraphElement>(null);

  // By then the row has the focus of a button that has gone.
  useEffect(() => {
    const { state, busy, notice } = last.current;
    last.current = pickup;
    if (pickup.state === state || pickup.busy !== busy || pickup.notice !== notice) return;
    const isAtIt = place.current?.closest("li")?.contains(document.activeElement);
    tell(isAtIt ? (pickup.hold ?? pickup.pickedUp ?? pickup.label) : "");
  }, [pickup]);

  return (
    <p ref={place} hidden data-news>
      {told}
    </p>
  );
}

function Actions({ pickup: { id, revision, busy, actions }, onHold }: PickupProps) {
  return (
    <div className="pickup-actions">
      {busy && (
        <span className="caption pickup-busy" data-news>
          <Spinner mini title={busy} /> {busy}
        </span>
      )}
      {actions.map(({ action, label }) => (
        <Button
          key={action}
          class={`pickup-${action}`}
          small
          onClick={() => (action === "hold" ? onHold() : send("pickupAction", id, action, null, revision))}
        >
          {label}
        </Button>
      ))}
    </div>
  );
}
