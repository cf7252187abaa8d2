import { type ChangeEvent, type ClipboardEvent, useState } from "react";
import { BOX_HOLDS } from "../../core/quote/importView";
import { ROW_BREAK } from "../../core/quote/textPieces";

/**
 * The text of a box that opens with the clipboard's, and what is wrong with it until one types. A text that would hold
 * the panel up never gets into the box: `tooLong` is said instead.
 */
export function usePasteBox(opensWith: string, tooLong: string, firstError: string | null = null) {
  const [text, setText] = useState(() => (fits(opensWith) ? opensWith : ""));
  const [error, setError] = useState(text === opensWith ? firstError : tooLong);

  const box = {
    value: text,
    spellCheck: false,
    onChange(event: ChangeEvent<HTMLTextAreaElement>) {
      setText(event.currentTarget.value);
      setError(null);
    },
    onPaste(event: ClipboardEvent) {
      if (fits(event.clipboardData.getData("text/plain"))) return;
      event.preventDefault();
      setError(tooLong);
    },
  };

  return { text, setText, error, setError, box };
}

function fits(text: string): boolean {
  const { letters, rows } = BOX_HOLDS;
  return text.length <= letters && text.split(ROW_BREAK, rows + 1).length <= rows;
}
