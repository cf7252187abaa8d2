import { useLayoutEffect, useRef, useState } from "react";
import type { ReplaceSheetState } from "../../core/replace/replaceView";
import { Button, Spinner } from "../controls/controls";
import { KeyHint } from "../controls/keys";
import { Sheet } from "../controls/sheet";
import { send } from "../panel/send";
import { replaceKey } from "./replaceKeys";
import { Replacements } from "./replacements";
import { TakeOut } from "./takeOut";

/** What goes stands beside what comes, so that the search is in sight however long the quote is. */
export function ReplaceSheet({ sheet }: { readonly sheet: ReplaceSheetState }) {
  const search = useRef<HTMLInputElement>(null);
  useReturnToLine();

  // The row that had the focus may have gone.
  useLayoutEffect(() => {
    if (document.activeElement === document.body) search.current?.focus();
  });

  return (
    <Sheet
      label="Replace lines"
      class="replace-sheet"
      firstFocus={search}
      onKeyDown={event => replaceKey(event, search.current)}
    >
      <header>
        <h2 className="title">Replace lines</h2>
        <p className="caption">
          Tick the lines to take out, then choose what goes in their place. Tick several to combine them into one
          alternative item.
        </p>
      </header>
      <fieldset className="replace-body line-above line-below" aria-disabled={sheet.locked}>
        <TakeOut lines={sheet.lines} />
        <Replacements sheet={sheet} search={search} />
      </fieldset>
      <Foot sheet={sheet} />
    </Sheet>
  );
}

function Foot({ sheet }: { readonly sheet: ReplaceSheetState }) {
  const { blocker, summary, error } = sheet;
  return (
    <footer>
      <Button title="Cancel · Esc" onClick={() => send("closeReplace")}>
        Cancel
      </Button>
      <div className="replace-outcome">
        <p className={blocker ? "caption" : undefined} role="status" title={blocker ?? summary}>
          {blocker ?? summary}
        </p>
        {error && (
          <p className="warning selectable" role="alert">
            {error}
          </p>
        )}
      </div>
      {sheet.locked && <Spinner mini title="Loading Books prices" />}
      <KeyHint keys="Ctrl+Enter" />
      <Button
        kind="primary"
        title={`${sheet.applyTitle} · Ctrl+Enter`}
        locked={sheet.applyDisabled}
        onClick={() => send("applyReplace")}
      >
        {sheet.applyTitle}
      </Button>
    </footer>
  );
}

/** When the line that opened the sheet has gone with it, the one in its place gets the focus. */
function useReturnToLine(): void {
  const [opener] = useState(document.activeElement);
  useLayoutEffect(() => {
    const place = replaceButtons().indexOf(opener as HTMLElement);
    // A parent is taken down first, so this runs before the overlay falls back on the search.
    return () =>
      queueMicrotask(() => {
        if (place < 0 || opener?.isConnected || document.activeElement !== document.body) return;
        const buttons = replaceButtons();
        (buttons[place] ?? buttons.at(-1))?.focus();
      });
  }, [opener]);
}

function replaceButtons(): readonly HTMLElement[] {
  return [...document.querySelectorAll<HTMLElement>(".quote-line .replace")];
}
