/*
 * Shows the import status in two separate parts, a button with a dot and title, and a panel with
 * the details. Neither holds the open state: the parent passes `isOpen` to the button, gets the
 * wanted value back through `onToggle` and decides whether to draw the panel. Both take their
 * colour from `TONES`, so they match for the same level.
 */
import { useState } from "react";
import type { HealthCard } from "../../core/squareSales/squareSalesView";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { type Tone, tint } from "../shop/tone";

/**
 * The mapped type demands an entry for each level, so a level added to `HealthCard` doesn't
 * compile until it has a tone here. For example, amber gives "warning", which `tint` turns into
 * `var(--warning)`.
 */
const TONES: { readonly [Level in HealthCard["level"]]: Tone } = { green: "success", amber: "warning", red: "danger" };

interface HealthButtonProps {
  readonly health: HealthCard;
  readonly isOpen: boolean;
  readonly onToggle: (isOpen: boolean) => void;
}

/** Shows the status of the Square import in a few words. A click opens the details. */
export function HealthButton({ health: { level, title }, isOpen, onToggle }: HealthButtonProps) {
  return (
    <Button kind="plain" class="flush at-end square-health-button" expanded={isOpen} onClick={() => onToggle(!isOpen)}>
      <span className="dot" {...tint(TONES[level])} />
      <b>{title}</b>
      <Icon name={isOpen ? "chevron.up" : "chevron.down"} size={12} />
    </Button>
  );
}

/** Details of the Square import, such as errors, the last check and payouts. */
export function HealthDetails({ health: { level, note, lines, payouts } }: Pick<HealthButtonProps, "health">) {
  // Belongs to the panel itself, so the payouts are folded again each time the panel is closed and
  // reopened.
  const [showsPayouts, showPayouts] = useState(false);
  return (
    <section className="square-health caption selectable" {...tint(TONES[level])} aria-label="Square import health">
      {note && <p className="warning">{note}</p>}
      <ul>
        {lines.map(line => (
          <li key={line}>{line}</li>
        ))}
      </ul>
      {payouts.length > 0 && (
        <Button kind="plain" class="flush" small expanded={showsPayouts} onClick={() => showPayouts(!showsPayouts)}>
          Payouts, last 30 days <Icon name={showsPayouts ? "chevron.up" : "chevron.down"} size={12} />
        </Button>
      )}
      {showsPayouts && (
        <ul>
          {payouts.map(({ id, label, status, isSettled }) => (
            <li key={id}>
              {label} · <span className={isSettled ? "" : "warning"}>{status}</span>
            </li>
          ))}
        </ul>
      )}
    </section>
  );
}
