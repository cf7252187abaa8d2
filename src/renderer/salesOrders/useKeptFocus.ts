import { type FocusEvent, type RefObject, useLayoutEffect, useRef } from "react";
import { CARD_FACE } from "./issueCard";

interface KeptFocus {
  readonly ref: RefObject<HTMLDivElement | null>;
  readonly onFocus: (event: FocusEvent) => void;
  readonly onBlur: () => void;
}

/** An answer may take away what has the focus. What is next to be looked at has it then, or else the box around. */
export function useKeptFocus(): KeptFocus {
  const ref = useRef<HTMLDivElement>(null);
  const hasFocus = useRef(false);
  const isByKeyboard = useRef(false);

  useLayoutEffect(() => {
    if (!hasFocus.current || document.activeElement !== document.body) return;
    const next = ref.current?.querySelector<HTMLElement>(CARD_FACE) ?? ref.current;
    next?.focus({ preventScroll: !isByKeyboard.current }); // What is under the pointer stays there.
  });

  return {
    ref,
    onFocus: ({ target }) => {
      hasFocus.current = true;
      isByKeyboard.current = target.matches(":focus-visible");
    },
    // Nobody is told of a focus that goes with its element.
    onBlur: () => {
      hasFocus.current = false;
    },
  };
}
