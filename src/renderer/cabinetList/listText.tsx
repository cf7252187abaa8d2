import { type ClipboardEvent, useRef, useState } from "react";
import type { ListPictureState } from "../../core/cabinetList/listView";
import { trim } from "../../core/values/text";
import { Button, Spinner } from "../controls/controls";
import { KeyHint } from "../controls/keys";
import { LeaveButton } from "../controls/leaving";
import { ignoreSecondClick } from "../controls/lists";
import { useFileDrop } from "../controls/useFileDrop";
import { usePasteBox } from "../controls/usePasteBox";
import { LIST_TITLE, ListProblem, ListStage } from "./listStage";
import { PictureBar } from "./pictureBar";
import { appendListText } from "./pictures/appendListText";
import { droppedListFile, pastedListFile } from "./pictures/listFile";
import { useListPicture } from "./useListPicture";

const EXAMPLE = ["2 B30", "SB36", "Lazy susan 36", "W3036 x 3"].join("\n");
const TOO_LONG = "This text is too long to be a cabinet list.";

interface ListTextProps {
  readonly opensWith: string;
  readonly listError: string | null;
  readonly picture: ListPictureState;
  /** Gives why nothing was matched, or null. */
  readonly onMatch: (text: string) => Promise<string | null>;
  readonly onCancel: () => void;
}

export function ListText({ opensWith, listError, picture, onMatch, onCancel }: ListTextProps) {
  const { text, setText, error, setError, box } = usePasteBox(opensWith, TOO_LONG, listError);
  const [isMatching, setIsMatching] = useState(false);
  const textBox = useRef<HTMLTextAreaElement>(null);
  const file = useListPicture(picture, lines => {
    setText(before => appendListText(before, lines));
    setError(null);
    textBox.current?.focus();
  });
  const drop = useFileDrop(data => file.read(droppedListFile(data)));
  const isReading = file.progress !== null;
  const canMatch = !isMatching && !isReading && trim(text) !== "";

  async function match() {
    if (!canMatch) return;
    setIsMatching(true);
    setError(await onMatch(text).finally(() => setIsMatching(false)));
  }

  function paste(event: ClipboardEvent<HTMLTextAreaElement>) {
    const pasted = pastedListFile(event.clipboardData);
    if (!pasted) return box.onPaste(event);
    event.preventDefault();
    file.read(pasted);
  }

  return (
    <ListStage class="writing-sheet" onConfirm={match} onCancel={onCancel} holdsWork={false} drop={drop.handlers}>
      <header>
        <h2 className="title">{LIST_TITLE}</h2>
        <p className="caption">
          Paste a customer's list: lines from an email, rows from a spreadsheet, or another retailer's quote. Tessan
          matches each line to the catalog on this computer; nothing changes until you add it.
        </p>
      </header>
      <textarea
        {...box}
        ref={textBox}
        className="field paste-box"
        aria-label="Cabinet list"
        placeholder={EXAMPLE}
        readOnly={isReading}
        onPaste={paste}
      />
      {error && <ListProblem text={error} />}
      <PictureBar picture={picture} file={file} isTargeted={drop.isOver} />
      <footer className="button-row" onClickCapture={ignoreSecondClick}>
        <LeaveButton leave={onCancel} />
        {isMatching && <Spinner mini />}
        <KeyHint keys="Ctrl+Enter" />
        <Button kind="primary" locked={!canMatch} onClick={match}>
          Match to catalog
        </Button>
      </footer>
    </ListStage>
  );
}
