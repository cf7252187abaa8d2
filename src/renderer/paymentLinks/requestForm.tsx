import { useLayoutEffect, useRef, useState } from "react";
import type { LinkForm } from "../../core/paymentLinks/paymentLinksView";
import { Button, Spinner } from "../controls/controls";
import { TextField } from "../controls/fields";
import { thenSearch } from "../panel/returnToSearch";
import { send } from "../panel/send";

/** In which a new link is asked for. */
export function RequestForm({ form: { quoteID, amount, currency, busy, isReading } }: { readonly form: LinkForm }) {
  const field = useRef<HTMLInputElement>(null);
  /** How often Enter was pressed in it. Money is asked for by its button alone. */
  const [entered, setEntered] = useState(0);

  // It takes the keyboard from the button that opened it, and gives it to the new link. Whoever only steps through the
  // quotes keeps it in the search.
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
          class="field figure"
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
