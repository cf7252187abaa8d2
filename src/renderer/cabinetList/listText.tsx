import { useState } from "react";
import { trim } from "../../core/values/text";
import { Button, Spinner } from "../controls/controls";
import { KeyHint } from "../controls/keys";
import { ignoreSecondClick } from "../controls/lists";
import { usePasteBox } from "../controls/usePasteBox";
import { LIST_TITLE, ListProblem, ListStage } from "./listStage";

const EXAMPLE = ["2 B30", "SB36", "Lazy susan 36", "W3036 x 3"].join("\n");
const TOO_LONG = "This text is too long to be a cabinet list.";

interface ListTextProps {
  readonly opensWith: string;
  readonly listError: string | null;
  /** Gives why nothing was matched, or null. */
  readonly onMatch: (text: string) => Promise<string | null>;
  readonly onCancel: () => void;
}

export function ListText({ opensWith, listError, onMatch, onCancel }: ListTextProps) {
  const { text, error, setError, box } = usePasteBox(opensWith, TOO_LONG, listError);
  const [isMatching, setIsMatching] = useState(false);
  const canMatch = !isMatching && trim(text) !== "";

  async function match() {
    if (!canMatch) return;
    setIsMatching(true);
    setError(await onMatch(text).finally(() => setIsMatching(false)));
  }

  return (
    <ListStage class="list-text" onConfirm={match} onCancel={onCancel}>
      <header>
        <h2 className="title">{LIST_TITLE}</h2>
        <p className="caption">
          Paste a customer's list: lines from an email, rows from a spreadsheet, or another retailer's quote. Tessan
          matches each line to the catalog on this computer; nothing changes until you add it.
        </p>
      </header>
      <textarea {...box} className="field paste-box" aria-label="Cabinet list" placeholder={EXAMPLE} />
      {error && <ListProblem text={error} />}
      <footer className="button-row" onClickCapture={ignoreSecondClick}>
        <Button title="Cancel · Esc" onClick={onCancel}>
          Cancel
        </Button>
        {isMatching && <Spinner mini />}
        <KeyHint keys="Ctrl+Enter" />
        <Button kind="primary" locked={!canMatch} onClick={match}>
          Match to catalog
        </Button>
      </footer>
    </ListStage>
  );
}
