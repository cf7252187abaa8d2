import { type KeyboardEvent, useRef } from "react";
import { Button } from "../controls/controls";
import { trapTab } from "../controls/focus";
import { Overlay } from "../controls/overlay";
import { send } from "../panel/send";

const QUESTION = "Retry the unconfirmed Zoho step?";

/** It asks before a step is repeated that may have been done: Zoho would then have the customer twice. */
export function RetryAlert({ onClose }: { readonly onClose: () => void }) {
  const sheet = useRef<HTMLElement>(null);
  const cancel = useRef<HTMLElement>(null);

  function takeKey(event: KeyboardEvent) {
    trapTab(event, sheet.current);
    if (event.key !== "Escape") return;
    event.stopPropagation();
    onClose();
  }

  function retry() {
    send("retryCheckedStep");
    onClose();
  }

  return (
    <Overlay label={QUESTION} class="retry-alert" firstFocus={cancel} onOutside={onClose}>
      <article ref={sheet} className="sheet" onKeyDown={takeKey}>
        <h2 className="title">{QUESTION}</h2>
        <p>
          First check CRM or Books for the customer, deal, or quote. Retry only if this step did not complete; repeating
          a successful step could create a duplicate. The saved completed steps will be reused.
        </p>
        <div
          className="button-row"
          ref={row => {
            cancel.current = row?.querySelector("button") ?? null;
          }}
        >
          <Button title="Cancel · Esc" onClick={onClose}>
            Cancel
          </Button>
          <Button kind="primary" onClick={retry}>
            I checked; it did not complete
          </Button>
        </div>
      </article>
    </Overlay>
  );
}
