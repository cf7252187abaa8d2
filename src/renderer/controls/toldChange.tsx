import { useLayoutEffect, useRef, useState } from "react";

/** One that changes with each digit is told once no other has come for so long. In milliseconds. */
export const TYPING_PAUSE = 1_000;

interface ToldChangeProps {
  /** Null while it is worked out. */
  readonly text: string | null;
  readonly news?: true | "total";
}

/**
 * Whoever listens hears what has become of something that others see change, such as a total: not what it was at first, and
 * not what half of a figure comes to.
 */
export function ToldChange({ text, news = true }: ToldChangeProps) {
  const [told, tell] = useState("");
  const before = useRef(text);

  useLayoutEffect(() => {
    if (text === null || text === before.current) return undefined;
    before.current = text;
    if (!isTyping(document.activeElement)) {
      tell(text); // At once, so that it is heard together with what was done.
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

/** The caret is behind a digit. A figure that is finished is selected, and so is the one that somebody goes on to. */
export function isTyping(field: Element | null): boolean {
  return field instanceof HTMLInputElement && field.matches(".figure") && field.selectionStart === field.selectionEnd;
}
