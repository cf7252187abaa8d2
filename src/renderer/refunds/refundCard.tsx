import { useState } from "react";
import type { CloseAnswers } from "../../core/refunds/card/closeAnswers";
import { type RefundCard as CardState, closeFormPlace } from "../../core/refunds/refundView";
import { Amount, Button, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { send } from "../panel/send";
import { useUnsent } from "../panel/unsent";
import { Room } from "../shop/room";
import { SaleProgress } from "../shop/saleProgress";
import { StateBadge } from "../shop/stateBadge";
import { CloseForm, NO_ANSWERS } from "./closeForm";
import { Tender } from "./tender";

interface CardProps {
  readonly card: CardState;
}

/** Shows an invoice's refund, its progress, and what staff have to do. */
export function RefundCard({ card }: CardProps) {
  const { id, amount, stateTitle, tone, startedBy, lines, tenders, progress, busy, close, note } = card;
  return (
    <>
      <p className="refund-head" data-outcome>
        <strong className="title selectable">
          <Amount text={amount} />
        </strong>
        <StateBadge tone={tone} title={stateTitle} />
        {startedBy && <span className="caption">{startedBy}</span>}
      </p>
      <Room isWaiting={busy}>
        <ul className="refund-tenders">
          {tenders.map(tender => (
            <Tender key={tender.paymentID} refundID={id} tender={tender} isBusy={busy} />
          ))}
        </ul>
      </Room>
      {lines.length > 0 && (
        <ul className="caption selectable">
          {lines.map((line, place) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: two lines may read the same, and they never change
            <li key={place}>{line}</li>
          ))}
        </ul>
      )}
      {progress.length > 0 && <SaleProgress rows={progress} />}
      <Warnings card={card} />
      {close && <Closing card={card} rows={close} />}
      {note && <p className="caption">{note}</p>}
      <Check card={card} />
    </>
  );
}

function Warnings({ card: { waiting, alerts, problem, manualBooks, review } }: CardProps) {
  return (
    <>
      {waiting && <p className="caption selectable">{waiting}</p>}
      {alerts.map(alert => (
        <p key={alert} className="caption warning selectable">
          {alert}
        </p>
      ))}
      {problem && <p className="caption warning selectable">{problem}</p>}
      {manualBooks.length > 0 && (
        <ol className="refund-steps selectable" aria-label="To record in Books by hand">
          {manualBooks.map(step => (
            <li key={step}>{step}</li>
          ))}
        </ol>
      )}
      {review && <p className="caption">{review}</p>}
    </>
  );
}

interface ClosingProps extends CardProps {
  readonly rows: NonNullable<CardState["close"]>;
}

function Closing({ card: { id, busy }, rows }: ClosingProps) {
  const [answers, answer] = useUnsent<CloseAnswers | null>(closeFormPlace(id), null);
  /** Last button pressed, which decides where the focus goes after the form opens or closes. */
  const [press, setPress] = useState<"open" | "leave" | null>(null);

  function take(next: "open" | "leave") {
    setPress(next);
    answer(next === "open" ? NO_ANSWERS : null);
  }

  if (answers) {
    const form = { refundID: id, rows, isBusy: busy, answers, onAnswer: answer };
    return <CloseForm {...form} isNew={press === "open"} onClose={() => take("leave")} />;
  }
  return (
    <div className="button-row">
      <Button locked={busy} autoFocus={press === "leave"} onClick={() => take("open")}>
        Close in review…
      </Button>
    </div>
  );
}

/**
 * Button that checks the refund's progress. It is less prominent while the user can confirm that cash was handed back,
 * which is more urgent.
 */
function Check({ card: { id, tenders, canCheck, checkLabel, busy } }: CardProps) {
  if (!canCheck) return null;
  const kind = tenders.some(({ confirm }) => confirm) ? "secondary" : "primary";
  return (
    <div className="button-row">
      <Button kind={kind} locked={busy} onClick={() => send("checkRefund", id)}>
        <Icon name="arrow.clockwise" /> {checkLabel}
      </Button>
      {busy && <Spinner mini title="Working on this refund" />}
    </div>
  );
}
