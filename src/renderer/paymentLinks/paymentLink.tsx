/*
 * Shows one payment link as a list row with its status, amount, payments, problems, actions and
 * sent messages. What is drawn follows from the `LinkRow`, and clicking a button does not change
 * that row here. Cancelling and closing by hand first open an alert, which sends the intent with
 * the link's id once confirmed; the other buttons send theirs at once. The state kept on this side
 * is the open question and the draft of the closing note.
 */
import { type ComponentProps, useState } from "react";
import { closeNotePlace, type LinkRow } from "../../core/paymentLinks/paymentLinksView";
import { Alert } from "../controls/alert";
import { Amount, Button, classes, Spinner } from "../controls/controls";
import { Icon } from "../controls/icons";
import { Whose } from "../controls/whose";
import { SentLines } from "../messages/sentLines";
import { send } from "../panel/send";
import { useUnsent } from "../panel/unsent";

interface LinkProps {
  readonly link: LinkRow;
}

export function PaymentLink({ link }: LinkProps) {
  // A text that is empty or null leaves out its whole line, so a plain link shows little more than
  // its title, status and amount.
  const { title, amount, status, isPaid, busy, combined, waiting, problem } = link;
  // `closedByHand` takes the place of the status: when it is set, the bold status disappears and
  // this text ends the list of captions. `payments` and `notInBooks` are separate lists, and only
  // the second is drawn as warnings.
  const { payments, notInBooks, refunded, closedByHand } = link;
  // The row has a tab index of -1, so that code can focus it while the Tab key passes over it. The
  // hidden paragraph stays in the page when the link is idle and only its text comes and goes with
  // `busy`.
  return (
    <li data-place data-outcome aria-label={link.distinctTitle} tabIndex={-1}>
      <p className="selectable">
        <strong className="document-number">{title}</strong>{" "}
        {!closedByHand && <b className={classes("caption status", isPaid && "success")}>{status}</b>}
        {busy && <Spinner mini title="Working on this payment link" />}
      </p>
      <p hidden data-news>
        {busy && "Working on this payment link…"}
      </p>
      <strong className="figure selectable">
        <Amount text={amount} />
      </strong>
      <div className="caption selectable">
        {combined && <p>{combined}</p>}
        {waiting && <p>{waiting}</p>}
        {problem && <p className="warning">{problem}</p>}
        {payments.map((payment, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: they only ever grow in number
          <p key={place}>{payment}</p>
        ))}
        {notInBooks.map((payment, place) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: two may be for the same amount
          <p key={place} className="warning">
            {payment}
          </p>
        ))}
        {refunded && <p className="warning">{refunded}</p>}
        {closedByHand && <p>{closedByHand}</p>}
      </div>
      <Whose name={link.distinctTitle}>
        <Actions link={link} />
      </Whose>
      <SentLines lines={link.sent} />
    </li>
  );
}

/**
 * Offers the actions that the link's flags allow, in two groups. `hasLink` brings both copying and
 * opening, `canSend` both email and text, and each flag in the second group brings one button.
 */
function Actions({ link }: LinkProps) {
  const { id, combined, hasLink, canSend, retry, check, cancel, closeByHand } = link;
  // One value for both questions means that at most one alert can be open. It belongs to this row,
  // so it is lost if the row is removed.
  const [question, ask] = useState<"cancel" | "close" | null>(null);
  const close = () => ask(null);
  return (
    <div className="button-row payment-link-actions">
      <span>
        {hasLink && (
          <Action link={link} onClick={() => send("copyPaymentLink", id)}>
            <Icon name="link" /> Copy link
          </Action>
        )}
        {hasLink && (
          <Action link={link} onClick={() => send("openPaymentLink", id)}>
            Open
          </Action>
        )}
        {canSend && (
          <Action
            link={link}
            title="Email this link with its retainer invoice through Zoho Books"
            onClick={() => send("messagePaymentLink", id, "email")}
          >
            <Icon name="envelope" /> Email…
          </Action>
        )}
        {canSend && (
          <Action
            link={link}
            title="Text this link from the company's Zoho Voice number"
            onClick={() => send("messagePaymentLink", id, "text")}
          >
            <Icon name="message" /> Text…
          </Action>
        )}
      </span>
      <span>
        {retry && (
          <Action
            link={link}
            title="Have the Plandrel finish making this link"
            onClick={() => send("retryPaymentLink", id)}
          >
            Retry
          </Action>
        )}
        {check && (
          <Action
            link={link}
            title="Have the Plandrel check Square and record any payment in Zoho Books"
            onClick={() => send("checkPaymentLink", id)}
          >
            Check now
          </Action>
        )}
        {cancel && (
          <Action link={link} onClick={() => ask("cancel")}>
            Cancel link…
          </Action>
        )}
        {closeByHand && (
          <Action link={link} onClick={() => ask("close")}>
            Close by hand…
          </Action>
        )}
      </span>
      {/* Open questions stay until the user answers them, even if the link changes meanwhile. */}
      {question === "cancel" && <CancelAlert id={id} combined={combined} onClose={close} />}
      {question === "close" && <CloseAlert id={id} combined={combined} onClose={close} />}
    </div>
  );
}

/** Button for an action on the link. Locked while another action is in progress. */
function Action({ link: { busy, actionsDisabled }, ...button }: LinkProps & ComponentProps<typeof Button>) {
  // The spread comes first, so a caller cannot override the kind, size or locking set after it.
  // `link` is taken out beforehand and does not reach `Button`. The two flags stay separate:
  // `actionsDisabled` disables the button, `busy` locks it.
  return <Button {...button} kind="plain" small disabled={actionsDisabled} locked={busy} />;
}

interface LinkAlertProps extends Pick<LinkRow, "id" | "combined"> {
  /**
   * Sets the question in `Actions` back to null, which removes the alert from the page.
   */
  readonly onClose: () => void;
}

function CancelAlert({ id, combined, onClose }: LinkAlertProps) {
  // `combined` is added after the fixed text with a leading space, and only if there is one, so an
  // ordinary link gets no stray sentence.
  return (
    <Alert
      question="Cancel this payment link?"
      action="Cancel link"
      refusal="Keep it"
      onConfirm={() => send("cancelPaymentLink", id)}
      onClose={onClose}
    >
      The Plandrel cancels the Square invoice, so the customer can no longer pay it, and voids its retainer invoice in
      Zoho Books.{combined && ` ${combined} All of it is cancelled.`}
    </Alert>
  );
}

function CloseAlert({ id, combined, onClose }: LinkAlertProps) {
  // The place is derived from the id, so the draft is tied to this link and outlives the alert.
  // Typing Paid stores the word as JSON, with its quotes; clearing the field stores an empty
  // string, which is read back as no note.
  const [text, onType] = useUnsent(closeNotePlace(id), "");
  return (
    <Alert
      question="Close this payment link by hand?"
      action="Close by hand"
      refusal="Keep it"
      note={{ placeholder: "Why it is closed by hand", text, onType }}
      onConfirm={note => send("closePaymentLink", id, note)}
      onClose={onClose}
    >
      Only for a link whose Zoho Books connection in the Plandrel can no longer reach Books. The Plandrel cancels the
      Square invoice and writes nothing to Books: reconcile the retainer invoice and any payment there by hand. What
      Square took still counts toward the quote.{combined && ` ${combined} All of it is closed.`}
    </Alert>
  );
}
