import { useLayoutEffect, useRef, useState } from "react";
import { trim } from "../../core/values/text";
import { Button } from "../controls/controls";
import { ignoreSecondClick } from "../controls/lists";
import { takeSheetKey } from "../controls/sheetKeys";
import { send } from "../panel/send";
import type { DrawnRow } from "./rowChoices";

export function SplitBox({ row, seen, onClose }: Omit<DrawnRow, "tabIndex"> & { readonly onClose: () => void }) {
  const box = useRef<HTMLFieldSetElement>(null);
  const [text, setText] = useState(row.pasted);
  const pieces = text.split("\n").map(trim).filter(Boolean);

  useLayoutEffect(() => {
    box.current?.querySelector("textarea")?.focus({ preventScroll: true });
    box.current?.scrollIntoView({ block: "nearest" });
  }, []);

  function split() {
    if (pieces.length === 0) return;
    send("splitListLine", row.index, pieces, seen);
    onClose();
  }

  return (
    <fieldset ref={box} className="list-split" onKeyDown={event => takeSheetKey(event, split, onClose)}>
      <p className="caption">
        Put each item on its own line. Tessan matches them again; every other line keeps its picks.
      </p>
      <textarea
        className="field paste-box"
        aria-label={`Split line ${row.row}`}
        rows={3}
        value={text}
        spellCheck={false}
        onChange={event => setText(event.currentTarget.value)}
      />
      <div className="button-row" onClickCapture={ignoreSecondClick}>
        <Button kind="primary" small title="Ctrl+Enter" locked={pieces.length === 0} onClick={split}>
          Split
        </Button>
        <Button kind="plain" small title="Cancel · Esc" onClick={onClose}>
          Cancel
        </Button>
      </div>
    </fieldset>
  );
}
