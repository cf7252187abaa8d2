/*
 * Takes pasted text and sends it to the main process, then closes itself. The text lives in this
 * component, so it is gone once the parent removes the form. Choosing a file sends a separate
 * message and leaves the form open.
 */
import { useState } from "react";
import { Button, Card } from "../controls/controls";
import { takeSheetKey } from "../controls/sheetKeys";
import { send } from "./send";

/** Form for importing a theme from a share code or a theme file. */
export function ImportBox({ onClose }: { readonly onClose: () => void }) {
  const [text, setText] = useState("");
  // Remembers what had the focus during the first render, before the text box takes it. The state
  // is never set again, so later renders keep this element.
  const [opener] = useState(document.activeElement);
  const isBlank = text.trim() === "";

  function close() {
    // Gives the focus back before the parent removes the form, because the focus would otherwise
    // be lost with the text box.
    if (opener instanceof HTMLElement) opener.focus();
    onClose();
  }

  function add() {
    // Needed besides the disabled button, because the text box's key handler gets this function
    // too.
    if (isBlank) return;
    send("importTheme", text);
    close();
  }

  return (
    <Card class="theme-import">
      <p>
        Paste a share code (it starts quorvel-theme:v1.) or a theme file's text, or choose a theme file. Tessan on a
        Mac, a Windows PC, or a phone makes them.
      </p>
      <textarea
        className="field paste-box"
        aria-label="Share code or theme file"
        rows={5}
        value={text}
        spellCheck={false}
        // biome-ignore lint/a11y/noAutofocus: the box was opened to paste into
        autoFocus
        onChange={event => setText(event.currentTarget.value)}
        onKeyDown={event => takeSheetKey(event, add, close)}
      />
      <div className="button-row">
        <Button onClick={() => send("importThemeFile")}>Choose file…</Button>
        <Button class="at-end" onClick={close}>
          Cancel
        </Button>
        <Button kind="primary" disabled={isBlank} onClick={add}>
          Import
        </Button>
      </div>
    </Card>
  );
}
