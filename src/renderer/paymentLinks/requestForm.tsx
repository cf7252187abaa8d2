import { useLayoutEffect, useRef } from "react";
import type { LinkForm } from "../../core/paymentLinks/paymentLinksView";
import { Button, Spinner } from "../controls/controls";
import { selectFigure, TextField } from "../controls/fields";
import { thenSearch } from "../panel/returnToSearch";
import { send } from "../panel/send";

/** In which a new link is asked for. */
export function RequestForm({ form: { quoteID, amount, currency, busy } }: { readonly form: LinkForm }) {
  const field = useRef<HTMLInputElement>(null);
  const create = () => send("requestPayment", quoteID);

  // It has the keyboard from the button that it replaces, and gives it to the new link.
  useLayoutEffect(() => {
    const section = field.current?.closest("section");
    catchFocus(field.current);
    return () => queueMicrotask(() => catchFocus(section?.querySelector<HTMLElement>("li button")));
  }, []);

  return (
    <div className="button-row">
      {/* biome-ignore lint/a11y/noLabelWithoutControl: the text field is its control */}
      <label className="payment-amount" onFocus={selectFigure}>
        <TextField
          class="field figure"
          width={120}
          value={amount}
          placeholder="Amount"
          locked={busy}
          inputRef={field}
          onChange={text => send("setPaymentAmount", quoteID, text)}
          onCommit={create}
          onLeave={() => {}}
        />
        <span className="caption">{currency}</span>
      </label>
      <Button kind="primary" locked={busy} onClick={create}>
        Create link
      </Button>
      <Button kind="plain" locked={busy} onClick={thenSearch(() => send("cancelPaymentRequest", quoteID))}>
        Cancel
      </Button>
      {busy && <Spinner mini title="Creating the link" />}
    </div>
  );
}

/** Whoever only steps through the quotes keeps it in the search. */
function catchFocus(control: HTMLElement | null | undefined): void {
  if (document.activeElement === document.body) control?.focus();
}
