import { type ReactNode, useRef } from "react";
import { trim } from "../../core/values/text";
import { Button } from "./controls";
import { TextField } from "./fields";
import { LeaveButton } from "./leaving";
import { Sheet } from "./sheet";

interface AlertProps {
  /** Its title. */
  readonly question: string;
  /** The button that says yes. */
  readonly action: string;
  /** The one that says no, and has the focus first. */
  readonly refusal: string;
  /** A third answer. */
  readonly other?: { readonly label: string; readonly onChoose: () => void };
  /** What the person has to write before they may say yes. */
  readonly note?: { readonly placeholder: string; readonly text: string; readonly onType: (text: string) => void };
  /** Gets the note without the spaces around it. */
  readonly onConfirm: (note: string) => void;
  /** It has been answered, either way. */
  readonly onClose: () => void;
  /** What a yes does. */
  readonly children: ReactNode;
}

/** Asks before something is done that can't be taken back. */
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
      onOutside={onClose} // Often a slip: what was written is there the next time.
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
