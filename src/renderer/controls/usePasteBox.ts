import { type ChangeEvent, type ClipboardEvent, useRef, useState } from "react";
import { fitsBox, type PastedState } from "../../core/quote/pastedText";
import { useUntilAnswered } from "./useUntilAnswered";

/**
 * State of a text box that opens with the text from the clipboard. Rejects text that is too long, because it would
 * block the panel.
 */
export function usePasteBox(
  { text: pasted, isTooLong, holdsWork }: PastedState,
  onType: (text: string) => void,
  tooLong: string,
  firstError: string | null = null,
) {
  const ref = useRef<HTMLTextAreaElement>(null);
  const [text, type] = useUntilAnswered(pasted, onType);
  const [error, setError] = useState(isTooLong ? tooLong : firstError);

  const box = {
    ref,
    value: text,
    spellCheck: false,
    onChange(event: ChangeEvent<HTMLTextAreaElement>) {
      type(event.currentTarget.value);
      setError(null);
    },
    onPaste(event: ClipboardEvent) {
      if (fitsBox(event.clipboardData.getData("text/plain"))) return;
      event.preventDefault();
      setError(tooLong);
    },
  };

  /** Moves the focus to the text box. Selects its text unless the user has changed it, so that pasting replaces it. */
  function lead() {
    const { current: field } = ref;
    field?.setSelectionRange(holdsWork ? text.length : 0, text.length);
    field?.focus();
  }

  return { text, error, setError, box, lead };
}
