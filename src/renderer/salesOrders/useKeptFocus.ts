import { type FocusEvent, type RefObject, useLayoutEffect, useRef } from "react";
import { CARD_FACE } from "./issueCard";

/**
 * CSS selector for the text next to the submit button. It gets the focus when no error or warning is left, so that
 * Enter doesn't submit the quote.
 */
export const WHAT_IS_LEFT = ".review-left";

interface KeptFocus {
  readonly ref: RefObject<HTMLDivElement | null>;
  readonly onFocus: (event: FocusEvent) => void;
  readonly onBlur: () => void;
}

/**
 * Moves the keyboard focus after a response has removed the focused element, usually to the quote's visible error or
 * warning.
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
    next?.focus({ preventScroll: !isByKeyboard.current }); // Doesn't scroll for mouse users, so that nothing moves under the pointer.
  });

  return {
    ref,
    onFocus: ({ target }) => {
      hasFocus.current = true;
      isByKeyboard.current = target.matches(":focus-visible");
    },
    // Not called if the focused element is removed, so `hasFocus` then stays true.
    onBlur: () => {
      hasFocus.current = false;
    },
  };
}
