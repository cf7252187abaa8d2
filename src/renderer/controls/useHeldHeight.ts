import { type SyntheticEvent, useLayoutEffect, useRef, useState } from "react";

const FOCUSED = ":is(button, a, input, select, textarea):focus";

/**
 * Keeps the height of a notice area while the user works below it, so that buttons don't move when notices appear or
 * disappear.
 */
export function useHeldHeight() {
  const notices = useRef<HTMLDivElement>(null);
  const [height, setHeight] = useState<number | null>(null);
  const measure = () => notices.current?.getBoundingClientRect().height ?? 0;
  const hold = () => setHeight(held => held ?? measure());

  // New notices may cover the content below, but not the focused control.
  useLayoutEffect(() => {
    const place = notices.current?.parentElement;
    const control = height === null ? null : document.querySelector(FOCUSED)?.getBoundingClientRect();
    const { top, bottom } = notices.current?.getBoundingClientRect() ?? new DOMRect();
    if (place) place.style.overflow = control && control.top < bottom && control.bottom > top ? "clip" : "";
  });

  return {
    notices,
    /** Style of the element around the notices. */
    style: { height: height ?? "auto" },
    /** Event handlers for the content below the notices. */
    below: {
      onPointerEnter: hold,
      onPointerLeave: ({ currentTarget }: SyntheticEvent) =>
        setHeight(currentTarget.matches(":focus-within") ? measure() : null),
      onFocus: hold,
      onBlur: ({ currentTarget }: SyntheticEvent) => currentTarget.matches(":hover") || setHeight(null),
    },
    /** Fits the height of the notice area to the notices that are displayed now. */
    renew() {
      if (height !== null) setHeight(measure());
    },
  };
}
