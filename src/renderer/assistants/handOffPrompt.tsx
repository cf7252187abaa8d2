/*
 * Shows a quote that an assistant has handed over and sends the user's answer. Both ways of
 * reviewing send the quote's `id` with a target, "import" for a new quote or "list" for the
 * current one, while dismissing sends no `id`. Nothing is hidden here after an answer: the prompt
 * stays until the parent stops rendering it.
 */
import type { HandOffState } from "../../core/assistants/assistantsView";
import { Answers } from "../controls/answers";
import { Button } from "../controls/controls";
import { Icon } from "../controls/icons";
import { send } from "../panel/send";

/**
 * Prompt that asks the user to review a quote from an AI assistant. The quote in the composer doesn't change before
 * that.
 */
export function HandOffPrompt({ handOff: { id, title, detail, note, canAdd } }: { readonly handOff: HandOffState }) {
  return (
    <section className="hand-off unasked" aria-label="Quote from an AI assistant">
      <Icon name="sparkles" size={16} />
      <div>
        <strong data-news>{title}</strong>
        <p className="caption">{detail}</p>
        {note && (
          <p className="caption accent" data-news>
            {note}
          </p>
        )}
      </div>
      <Answers question={title}>
        <Button class="tinted" onClick={() => send("reviewHandOff", id, "import")}>
          Review as new quote
        </Button>
        <Button locked={!canAdd} onClick={() => send("reviewHandOff", id, "list")}>
          Add to this quote
        </Button>
        <Button kind="plain" onClick={() => send("dismissHandOff")}>
          Dismiss
        </Button>
      </Answers>
    </section>
  );
}
