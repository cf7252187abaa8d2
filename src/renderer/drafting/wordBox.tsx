import type { RefObject } from "react";
import { classes } from "../controls/controls";
import type { Words } from "./words";

interface WordBoxProps {
  readonly boxRef: RefObject<HTMLTextAreaElement | null>;
  readonly class: string;
  readonly label: string;
  readonly placeholder: string;
  readonly words: Words;
  /** It keeps its words and the focus. */
  readonly locked: boolean;
}

export function WordBox({ boxRef, class: extra, label, placeholder, words, locked }: WordBoxProps) {
  return (
    <textarea
      ref={boxRef}
      className={classes("field", extra)}
      aria-label={label}
      placeholder={placeholder}
      value={words.text}
      readOnly={locked}
      spellCheck
      onChange={event => words.type(event.currentTarget.value)}
    />
  );
}
