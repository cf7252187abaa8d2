import { type ReactNode, useRef } from "react";
import { trim } from "../../core/values/text";
import { Button } from "./controls";
import { TextField } from "./fields";
import { LeaveButton } from "./leaving";
import { Sheet } from "./sheet";

interface AlertProps {
  /** Title of the dialog. */
  readonly question: string;
  /** Label of the button that confirms the action. */
  readonly action: string;
  /** Label of the Cancel button, which has the focus at first. */
  readonly refusal: string;
  /** Optional third button. */
  readonly other?: { readonly label: string; readonly onChoose: () => void };
  /** Text field that the user has to fill in before confirming, such as a reason. */
  readonly note?: { readonly placeholder: string; readonly text: string; readonly onType: (text: string) => void };
  /** Called when the user confirms. `note` is the trimmed text of the text field. */
  readonly onConfirm: (note: string) => void;
  /** Called when the dialog closes, whether confirmed or cancelled. */
  readonly onClose: () => void;
  /** Text that explains what confirming does. */
  readonly children: ReactNode;
}

/** Dialog that asks before an action that can't be undone. */
export function Alert({ question, action, refusal, other, note, onConfirm, onClose, children }: AlertProps) {
  const no = useRef<HTMLElement>(null);
  const written = trim(note?.text ?? "");

  function confirm() {
    onConfirm(written);
    onClose();
  }

  function leave() {
    note?.onType("");
    onClose();
  }

  return (
    <Sheet
      label={question}
      class="alert-sheet"
      firstFocus={no}
      onOutside={onClose} // Keeps the typed note, because a click outside is often a mistake.
      leave={leave}
      holdsWork={written !== ""}
    >
      <h2 className="title">{question}</h2>
      <p data-news>{children}</p>
      {note && <TextField value={note.text} placeholder={note.placeholder} onChange={note.onType} />}
      <div
        className="button-row"
        ref={row => {
          no.current = row?.querySelector("button") ?? null;
        }}
      >
        <LeaveButton label={refusal} leave={leave} />
        {other && (
          <Button
            onClick={() => {
              other.onChoose();
              onClose();
            }}
          >
            {other.label}
          </Button>
        )}
        <Button kind="primary" disabled={note !== undefined && written === ""} onClick={confirm}>
          {action}
        </Button>
      </div>
    </Sheet>
  );
}
