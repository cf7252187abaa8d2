/*
 * Turns one checkout's state into a card: charge and badge, notices, steps for Register, progress,
 * closing texts and buttons. The texts arrive ready to display, and an empty one leaves out its
 * paragraph. Presses go out through `send` with the checkout's `id`, and nothing here changes the
 * card in response, so a result shows when a new `card` is passed in. The only state kept here is
 * whether the cancel question is open.
 */
import { useState } from "react";
import type { CheckoutCard as CardState, RegisterGroup } from "../../core/checkout/checkoutView";
import { Alert } from "../controls/alert";
import { Amount, Button, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { send } from "../panel/send";
import { SaleProgress } from "../shop/saleProgress";
import { StateBadge } from "../shop/stateBadge";
import { Words } from "../shop/words";

interface CardProps {
  readonly card: CardState;
}

/** Shows a quote's sale, from the payment on Square Register to its recording in Zoho. */
export function CheckoutCard({ card }: CardProps) {
  const { charge, stateTitle, tone, startedBy, applied, uncertain, register, progress } = card;
  const { paid, waiting, problem, review } = card;
  return (
    <>
      <p className="checkout-charge" data-outcome>
        <strong className="title selectable">
          <Amount text={charge} />
        </strong>
        <StateBadge tone={tone} title={stateTitle} />
        {startedBy && <span className="caption">{startedBy}</span>}
      </p>
      {applied && <p className="caption">{applied}</p>}
      {uncertain && (
        <p className="caption warning" data-news>
          {uncertain}
        </p>
      )}
      {register && <Register register={register} />}
      <SaleProgress rows={progress} />
      {paid && <p className="caption selectable">{paid}</p>}
      {waiting && <p className="caption selectable">{waiting}</p>}
      {problem && <p className="caption warning selectable">{problem}</p>}
      {review && <p className="caption">{review}</p>}
      <Actions card={card} />
    </>
  );
}

/**
 * The text of a step is also its key, so the steps of one group must differ from each other.
 */
function Register({ register: { title, invoice, steps, note } }: { readonly register: RegisterGroup }) {
  return (
    <section className="register-steps" aria-label={title}>
      <p>
        {title} <strong className="selectable">{invoice}</strong>
      </p>
      <ol>
        {steps.map(step => (
          <li key={step}>{step}</li>
        ))}
      </ol>
      {note && <p className="caption">{note}</p>}
    </section>
  );
}

/**
 * `busy` alone keeps the row: with `canCheck` and `canCancel` both false, the spinner still
 * appears without a button. While busy, offered buttons are locked instead of removed, so they
 * keep their place and stay reachable with Tab.
 */
function Actions({ card: { id, canCheck, checkLabel, busy, canCancel } }: CardProps) {
  if (!canCheck && !canCancel && !busy) return null;
  return (
    <div className="button-row">
      {canCheck && (
        <Button kind="primary" locked={busy} onClick={() => send("checkCheckout", id)}>
          <Icon name="arrow.clockwise" /> <Words text={checkLabel} busyText="Checking…" isBusy={busy} />
        </Button>
      )}
      {canCancel && <CancelButton id={id} isBusy={busy} />}
      {busy && <Spinner mini title="Working on this checkout" />}
    </div>
  );
}

/**
 * Button that cancels the checkout, with its confirmation question. Both disappear when the checkout can no longer be
 * cancelled.
 */
function CancelButton({ id, isBusy }: { readonly id: string; readonly isBusy: boolean }) {
  // `busy` hides the question but doesn't reset this, so a question that was still open comes back
  // when the work ends. `Alert` calls `onClose` after confirming too, which resets it. It is also
  // lost when `canCancel` turns false, because that unmounts the button.
  const [isAsking, ask] = useState(false);
  return (
    <>
      <Button locked={isBusy} onClick={() => ask(true)}>
        Cancel checkout…
      </Button>
      {isAsking && !isBusy && (
        <Alert
          question="Cancel this checkout?"
          action="Cancel checkout"
          refusal="Keep it"
          onConfirm={() => send("cancelCheckout", id)}
          onClose={() => ask(false)}
        >
          The Plandrel cancels the Square invoice so Register can't take payment on it. If a payment already arrived, it
          is recorded instead.
        </Alert>
      )}
    </>
  );
}
