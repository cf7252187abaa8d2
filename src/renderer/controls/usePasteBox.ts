import { type ChangeEvent, type ClipboardEvent, useRef, useState } from "react";
import { fitsBox, type PastedState } from "../../core/quote/pastedText";
import { useUntilAnswered } from "./useUntilAnswered";

/**
 * The text of a box that opens with the clipboard's, and what is wrong with it until one types. A text that would hold
 * the panel up never gets into the box: `tooLong` is said instead.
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

  /** What the clipboard gave is selected: whoever pastes it out of habit has it once. What is typed is gone on with. */
  function lead() {
    const { current: field } = ref;
    field?.setSelectionRange(holdsWork ? text.length : 0, text.length);
    field?.focus();
  }

  return { text, error, setError, box, lead };
}
