import type { RefObject } from "react";
import { classes } from "../controls/controls";

interface WordBoxProps {
  readonly boxRef: RefObject<HTMLTextAreaElement | null>;
  readonly class: string;
  readonly label: string;
  readonly placeholder: string;
  readonly words: string;
  readonly onType: (words: string) => void;
  /** True while the text can't be edited. It stays visible, and the box keeps the focus. */
  readonly locked: boolean;
}

export function WordBox({ boxRef, class: extra, label, placeholder, words, onType, locked }: WordBoxProps) {
  return (
    <textarea
      ref={boxRef}
      className={classes("field", extra)}
      aria-label={label}
      placeholder={placeholder}
      value={words}
      readOnly={locked}
      spellCheck
      onChange={event => onType(event.currentTarget.value)}
    />
  );
}
