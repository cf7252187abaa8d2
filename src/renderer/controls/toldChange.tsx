import { useLayoutEffect, useRef, useState } from "react";

/** Ms without typing before a changed amount or an error is read out. */
export const TYPING_PAUSE = 1_000;

interface ToldChangeProps {
  /** Text for screen readers, such as a total. Null while it is being calculated. */
  readonly text: string | null;
  readonly news?: true | "total";
}

/**
 * Makes screen readers read a text, such as a total, whenever it changes. While the user types a number, waits for a
 * pause.
 */
export function ToldChange({ text, news = true }: ToldChangeProps) {
  const [told, tell] = useState("");
  const before = useRef(text);

  useLayoutEffect(() => {
    if (text === null || text === before.current) return undefined;
    before.current = text;
    if (!isTyping(document.activeElement)) {
      tell(text); // Without delay, so that it is read together with the result of the user's action.
      return undefined;
    }
    const pause = setTimeout(tell, TYPING_PAUSE, text);
    return () => clearTimeout(pause);
  }, [text]);

  return (
    <p hidden data-news={news}>
      {told}
    </p>
  );
}

/** True if the caret is in a number field. A finished number is selected, so it has no caret. */
export function isTyping(field: Element | null): boolean {
  return field instanceof HTMLInputElement && field.matches(".figure") && field.selectionStart === field.selectionEnd;
}
