import { useLayoutEffect, useRef, useState } from "react";
import type { LinkForm } from "../../core/paymentLinks/paymentLinksView";
import { Button, Spinner } from "../controls/controls";
import { TextField } from "../controls/fields";
import { thenSearch } from "../panel/returnToSearch";
import { send } from "../panel/send";

/** Form for a new payment link. */
export function RequestForm({ form: { quoteID, amount, currency, busy, isReading } }: { readonly form: LinkForm }) {
  const field = useRef<HTMLInputElement>(null);
  /**
   * How often Enter was pressed in the amount field. Enter only shows a hint: to prevent accidents, only the button
   * requests money.
   */
  const [entered, setEntered] = useState(0);

  // When opened by its button, the form takes the focus, and passes it to the new link at the end. When the user only
  // moves through the quotes, the focus stays in the search field.
  useLayoutEffect(() => {
    const section = field.current?.closest("section");
    if (section?.contains(document.activeElement)) field.current?.focus();
    return () =>
      queueMicrotask(() => {
        if (document.activeElement === document.body) section?.querySelector<HTMLElement>("li button")?.focus();
      });
  }, []);

  return (
    <div className="button-row">
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the text field is its control */}
      <label className="payment-amount">
        <TextField
          isFigure
          width={120}
          value={amount}
          placeholder="Amount"
          label={`Amount (${currency})`}
          locked={busy}
          inputRef={field}
          onChange={text => send("setPaymentAmount", quoteID, text)}
          onCommit={() => setEntered(entered + 1)}
          onLeave={() => setEntered(0)}
        />
        <span className="caption">{currency}</span>
      </label>
      <Button kind="primary" locked={busy} onClick={() => send("requestPayment", quoteID)}>
        Create link
      </Button>
      <Button kind="plain" locked={busy} onClick={thenSearch(() => send("cancelPaymentRequest", quoteID))}>
        Cancel
      </Button>
      {entered > 0 && !busy && (
        <span className="caption" data-news data-turn={entered}>
          Press Create link
        </span>
      )}
      <p hidden data-news>
        {busy && "Creating the link…"}
      </p>
      {(busy || isReading) && <Spinner mini title={busy ? "Creating the link" : "Looking for deposits"} />}
    </div>
  );
}
