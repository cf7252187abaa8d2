import type { LeftQuote } from "../../core/quote/quoteView";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { Whose } from "../controls/whose";
import { send } from "../panel/send";

/** Each waits until somebody has looked at it or dropped it. Neither takes the keyboard from what they are at. */
export function LeftQuotes({ quotes }: { readonly quotes: readonly LeftQuote[] }) {
  return quotes.map(({ id, title, note }) => (
    <section key={id} className="hand-off unasked" aria-label={title}>
      <Icon name="exclamationmark.triangle" size={16} />
      <div data-news="problem">
        <strong>{title}</strong>
        <p className="caption">{note}</p>
      </div>
      <Whose name={title}>
        <div className="button-row">
          <Button kind="primary" onClick={() => send("openLeftQuote", id)}>
            Open it
          </Button>
          <Button kind="plain" onClick={() => send("dropLeftQuote", id)}>
            Drop it
          </Button>
        </div>
      </Whose>
    </section>
  ));
}
