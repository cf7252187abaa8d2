import { useLayoutEffect, useRef } from "react";
import type { ReplaceSheetState } from "../../core/replace/replaceView";
import { Button, classes, Spinner } from "../controls/controls";
import { KeyHint } from "../controls/keys";
import { LeaveButton } from "../controls/leaving";
import { Sheet } from "../controls/sheet";
import { ToldChange } from "../controls/toldChange";
import { send } from "../panel/send";
import { replaceKey } from "./replaceKeys";
import { Replacements } from "./replacements";
import { TakeOut } from "./takeOut";

const leave = () => send("closeReplace");

/**
 * Dialog that replaces lines of a quote with other items. The search is next to the lines, so that it stays visible in
 * a long quote.
 */
export function ReplaceSheet({ sheet }: { readonly sheet: ReplaceSheetState }) {
  const search = useRef<HTMLInputElement>(null);

  // Focuses the search if the row with the focus has disappeared.
  useLayoutEffect(() => {
    if (document.activeElement === document.body) search.current?.focus();
  });

  return (
    <Sheet
      label="Replace lines"
      class="replace-sheet"
      firstFocus={search}
      onKeyDown={event => replaceKey(event, search.current)}
      leave={leave}
      holdsWork={sheet.holdsWork}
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
      <LeaveButton leave={leave} />
      <div className="replace-outcome">
        <p className={classes("replace-summary", blocker !== null && "caption")} title={blocker ?? summary}>
          {blocker ?? summary}
        </p>
        <ToldChange text={blocker ?? summary} />
        {error && (
          <p className="warning selectable" data-news="problem">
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
