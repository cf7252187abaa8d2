import { type ClipboardEvent, useEffectEvent, useLayoutEffect, useState } from "react";
import type { ListPictureState } from "../../core/cabinetList/review/listView";
import type { PastedState } from "../../core/quote/pastedText";
import { trim } from "../../core/values/text";
import { Button, Spinner } from "../controls/controls";
import { KeyHint } from "../controls/keys";
import { LeaveButton } from "../controls/leaving";
import { ignoreSecondClick } from "../controls/lists";
import { useFileDrop } from "../controls/useFileDrop";
import { usePasteBox } from "../controls/usePasteBox";
import { send } from "../panel/send";
import { LIST_TITLE, ListProblem, ListStage } from "./listStage";
import { PictureBar } from "./pictureBar";
import { useListPicture } from "./useListPicture";

const EXAMPLE = ["2 B30", "SB36", "Lazy susan 36", "W3036 x 3"].join("\n");
const TOO_LONG = "This text is too long to be a cabinet list.";

interface ListTextProps {
  readonly pasted: PastedState;
  readonly listError: string | null;
  readonly picture: ListPictureState;
  /** Finds catalog items for the pasted text. Resolves to null on success, or to an error message. */
  readonly onMatch: (text: string) => Promise<string | null>;
  readonly onCancel: () => void;
}

export function ListText({ pasted, listError, picture, onMatch, onCancel }: ListTextProps) {
  const type = (typed: string) => send("typePasted", typed);
  const { text, error, setError, box, lead } = usePasteBox(pasted, type, TOO_LONG, listError);
  const [isMatching, setIsMatching] = useState(false);
  const file = useListPicture(picture, () => {
    setError(null);
    lead();
  });
  const drop = useFileDrop(({ files }) => file.read(files));
  const handlers = { ...drop.handlers, onPaste };
  const isReading = file.progress !== null;
  const canMatch = !isMatching && !isReading && trim(text) !== "";

  const leadFirst = useEffectEvent(lead);
  useLayoutEffect(() => leadFirst(), []);

  async function match() {
    if (!canMatch) return;
    setIsMatching(true);
    setError(await onMatch(text).finally(() => setIsMatching(false)));
  }

  /** Handles pasting anywhere in the sheet. Prefers text to a picture, because spreadsheets copy cells as both. */
  function onPaste(event: ClipboardEvent) {
    const { clipboardData, target } = event;
    const isFile = clipboardData.files.length > 0 && trim(clipboardData.getData("text/plain")) === "";
    if (!isFile && target === box.ref.current) return;
    event.preventDefault();
    if (isFile) file.read(clipboardData.files);
    else lead();
  }

  function cancel() {
    file.drop();
    onCancel();
  }

  const holdsWork = pasted.holdsWork || isReading;
  return (
    <ListStage class="writing-sheet" onConfirm={match} onCancel={cancel} holdsWork={holdsWork} drop={handlers}>
      <header>
        <h2 className="title one-line">{LIST_TITLE}</h2>
        <p className="caption">
          Paste a customer's list: lines from an email, rows from a spreadsheet, or another retailer's quote. Tessan
          matches each line to the catalog on this computer; nothing changes until you add it.
        </p>
      </header>
      <textarea
        {...box}
        className="field paste-box"
        aria-label="Cabinet list"
        placeholder={EXAMPLE}
        readOnly={isReading}
      />
      {error && <ListProblem text={error} />}
      <PictureBar picture={picture} file={file} isTargeted={drop.isOver} />
      <footer className="button-row" onClickCapture={ignoreSecondClick}>
        <LeaveButton leave={cancel} />
        {isMatching && <Spinner mini />}
        <KeyHint keys="Ctrl+Enter" />
        <Button kind="primary" locked={!canMatch} onClick={match}>
          Match to catalog
        </Button>
      </footer>
    </ListStage>
  );
}
