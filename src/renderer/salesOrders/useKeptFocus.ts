import { type FocusEvent, type RefObject, useLayoutEffect, useRef } from "react";
import { CARD_FACE } from "./issueCard";

/** Beside the button that submits. Whoever is done with the checks goes on from there, and a second Enter presses nothing. */
export const WHAT_IS_LEFT = ".review-left";

interface KeptFocus {
  readonly ref: RefObject<HTMLDivElement | null>;
  readonly onFocus: (event: FocusEvent) => void;
  readonly onBlur: () => void;
}

/**
 * An answer may take away what has the focus, or bring what whoever opened this by a key waits for. What is next to be looked
 * at has it then, or else the box around.
 */
export function useKeptFocus(): KeptFocus {
  const ref = useRef<HTMLDivElement>(null);
  const hasFocus = useRef(false);
  const isByKeyboard = useRef(false);

  useLayoutEffect(() => {
    const { activeElement } = document;
    const isWaiting = activeElement === ref.current && isByKeyboard.current;
    if (!hasFocus.current || !(isWaiting || activeElement === document.body)) return;
    const box = ref.current;
    const next = box?.querySelector<HTMLElement>(CARD_FACE) ?? box?.querySelector<HTMLElement>(WHAT_IS_LEFT) ?? box;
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
