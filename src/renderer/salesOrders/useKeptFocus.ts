import { type RefObject, useLayoutEffect, useRef } from "react";
import { CARD_FACE } from "./issueCard";

interface KeptFocus {
  readonly ref: RefObject<HTMLDivElement | null>;
  readonly onFocus: () => void;
  readonly onBlur: () => void;
}

/** An answer may take away what has the focus. What is next to be looked at has it then, or else the box around. */
export function useKeptFocus(): KeptFocus {
  const ref = useRef<HTMLDivElement>(null);
  const hasFocus = useRef(false);

  useLayoutEffect(() => {
    if (!hasFocus.current || document.activeElement !== document.body) return;
    (ref.current?.querySelector<HTMLElement>(CARD_FACE) ?? ref.current)?.focus();
  });

  return {
    ref,
    onFocus: () => {
      hasFocus.current = true;
    },
    // Nobody is told of a focus that goes with its element.
    onBlur: () => {
      hasFocus.current = false;
    },
  };
}
