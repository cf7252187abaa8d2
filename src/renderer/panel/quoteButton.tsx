import type { QuoteButton as QuoteButtonState } from "../../core/quote/quoteView";
import { Button, classes } from "../controls/controls";
import { SwapIcon } from "../controls/icons";
import { thenSearch } from "./returnToSearch";
import { send } from "./send";

const toggle = thenSearch(() => send("toggleQuoteComposer"));

export function QuoteButton({ button }: { readonly button: QuoteButtonState }) {
  return (
    <Button
      small
      class={classes("quote-button", button.highlighted && "highlighted")}
      title="Show quote total · Ctrl+0"
      label={button.accessibility}
      expanded={button.expanded}
      onClick={toggle}
    >
      <SwapIcon name={button.filled ? "cart.fill" : "cart"} size={14} />
      <span>
        <span className="quote-word">Quote{button.count && " · "}</span>
        {button.count}
      </span>
    </Button>
  );
}
