import { useLayoutEffect, useRef } from "react";
import { trim } from "../../core/values/text";
import { Button } from "../controls/controls";
import { LeaveButton, useLeaving } from "../controls/leaving";
import { ignoreSecondClick } from "../controls/lists";
import { useEditable } from "../controls/useEditable";
import { send } from "../panel/send";
import type { DrawnRow } from "./rowChoices";

interface SplitBoxProps extends Omit<DrawnRow, "tabIndex"> {
  /** Called when the user clicks Split. The box stays open until the split has succeeded. */
  readonly onSplit: () => void;
  readonly onClose: () => void;
}

/** Editor that splits a pasted row into several. The main process stores its text with the list. */
export function SplitBox({ row: { index, row, pasted, split: written }, seen, onSplit, onClose }: SplitBoxProps) {
  const box = useRef<HTMLFieldSetElement>(null);
  const [text, write] = useEditable(written ?? pasted, typed => send("setListSplit", index, typed, seen));
  const pieces = text.split("\n").map(trim).filter(Boolean);
  const leaving = useLeaving({ leave: onClose, holdsWork: pieces.length > 0 && text !== pasted });

  useLayoutEffect(() => {
    box.current?.querySelector("textarea")?.focus({ preventScroll: true });
    box.current?.scrollIntoView({ block: "nearest" });
  }, []);

  function split() {
    if (pieces.length === 0) return;
    send("splitListLine", index, pieces, seen);
    onSplit();
  }

  return leaving.around(
    <fieldset
      ref={box}
      className="list-split"
      onMouseDownCapture={leaving.goOn}
      onKeyDownCapture={leaving.goOn}
      onInputCapture={leaving.goOn}
      onKeyDown={event => leaving.takeKey(event, split)}
    >
      <p className="caption">
        Put each item on its own line. Tessan matches them again; every other line keeps its picks.
      </p>
      <textarea
        className="field paste-box"
        aria-label={`Split line ${row}`}
        rows={3}
        value={text}
        spellCheck={false}
        onChange={event => write(event.currentTarget.value)}
      />
      <div className="button-row" onClickCapture={ignoreSecondClick}>
        <Button kind="primary" small title="Ctrl+Enter" locked={pieces.length === 0} onClick={split}>
          Split
        </Button>
        <LeaveButton small leave={onClose} />
      </div>
    </fieldset>,
  );
}
