import { useRef, useState } from "react";
import type { MessageSheetState } from "../../core/messages/messageView";
import { Button, Spinner } from "../controls/controls";
import { KeyHint } from "../controls/keys";
import { LeaveButton } from "../controls/leaving";
import { rememberPlace } from "../controls/leftPlaces";
import { ignoreSecondClick } from "../controls/lists";
import { Sheet } from "../controls/sheet";
import { ignoreHeldKey } from "../controls/sheetKeys";
import { sayTooQuick } from "../controls/tooQuick";
import { useIsRead } from "../controls/useIsRead";
import { useUntilAnswered } from "../controls/useUntilAnswered";
import { send } from "../panel/send";
import { MessageFields } from "./messageFields";

type WayOut = "closeMessage" | "leaveMessage";

/**
 * Dialog for an email or text to a customer. Ignores Send until the user has had time to read the latest error or
 * warning.
 */
export function MessageSheet({ message }: { readonly message: MessageSheetState }) {
  const sheet = useRef<HTMLElement>(null);
  const recipient = useRef<HTMLInputElement>(null);
  // A failed message reopens while the user may be typing elsewhere, so no text field gets the focus.
  const [firstFocus] = useState(message.error === null ? recipient : sheet);
  const [isSending, startSending] = useUntilAnswered(message.sending, () => send("sendMessage"));
  const [ending, startEnding] = useUntilAnswered<WayOut | "">("", way => way && send(way));
  const isLocked = message.sendDisabled || isSending || ending !== "";
  const isRead = useIsRead(message.confirm ?? message.error);

  function deliver() {
    if (message.loading) send("sendMessage"); // Recorded, so that a user who closes the form early is told that nothing was sent.
    if (message.loading || !(isLocked || isRead)) sayTooQuick();
    else if (!isLocked) startSending(true);
  }

  function end(way: WayOut) {
    if (ending === "") startEnding(way);
  }

  return (
    <Sheet
      ref={sheet}
      label={message.title}
      class="writing-sheet message-sheet"
      firstFocus={firstFocus}
      onKeyDownCapture={ignoreHeldKey}
      confirm={deliver}
      leave={() => {
        rememberPlace(message.keptOnEscape);
        end("leaveMessage");
      }}
      holdsWork={false}
    >
      <h2 className="title">{message.title}</h2>
      <MessageFields message={message} locked={isLocked} recipientRef={recipient} />
      <Notes message={message} />
      <footer className="button-row" onClickCapture={ignoreSecondClick}>
        <LeaveButton leave={() => end("closeMessage")} />
        {message.sending && <Spinner mini title="Sending" />}
        <KeyHint keys="Ctrl+Enter" />
        <Button
          kind="primary"
          title={`${message.sendLabel} · Ctrl+Enter`}
          class="message-send"
          locked={isLocked}
          unread={!isRead}
          onClick={deliver}
        >
          {message.sendLabel}
        </Button>
      </footer>
    </Sheet>
  );
}

/** Explains how the message is sent. An error or a warning is shown instead of the explanation. */
function Notes({ message }: { readonly message: MessageSheetState }) {
  const { loading, sending, error, confirm, explanation, filledInFor } = message;
  return (
    <div className="message-notes">
      <p hidden data-news>
        {filledInFor && `To ${filledInFor}.`}
      </p>
      <p hidden data-news>
        {sending && "Sending…"}
      </p>
      <p className="caption message-explained">
        {loading ? (
          <span data-news>
            <Spinner mini /> Filling in the customer's details…
          </span>
        ) : (
          explanation
        )}
      </p>
      {error && (
        <p className="sheet-error selectable" data-news="problem">
          {error}
        </p>
      )}
      {confirm && (
        <p className="warning" data-news="problem">
          {confirm}
        </p>
      )}
    </div>
  );
}
