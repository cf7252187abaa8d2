import { type SyntheticEvent, useLayoutEffect, useRef, useState } from "react";

const FOCUSED = ":is(button, a, input, select, textarea):focus";

/**
 * For notices that come and go by themselves above something else: while the pointer or the keyboard is there, their place
 * keeps its height, and nothing moves under the hand.
 */
export function useHeldHeight() {
  const notices = useRef<HTMLDivElement>(null);
  const [height, setHeight] = useState<number | null>(null);
  const measure = () => notices.current?.getBoundingClientRect().height ?? 0;
  const hold = () => setHeight(held => held ?? measure());

  // What comes lies over the first of what is below, but for a control that has the keyboard: that it would hide.
  useLayoutEffect(() => {
    const place = notices.current?.parentElement;
    const control = height === null ? null : document.querySelector(FOCUSED)?.getBoundingClientRect();
    const { top, bottom } = notices.current?.getBoundingClientRect() ?? new DOMRect();
    if (place) place.style.overflow = control && control.top < bottom && control.bottom > top ? "clip" : "";
  });

  return {
    notices,
    /** Of the place around them. */
    style: { height: height ?? "auto" },
    /** For what is below. */
    below: {
      onPointerEnter: hold,
      onPointerLeave: ({ currentTarget }: SyntheticEvent) =>
        setHeight(currentTarget.matches(":focus-within") ? measure() : null),
      onFocus: hold,
      onBlur: ({ currentTarget }: SyntheticEvent) => currentTarget.matches(":hover") || setHeight(null),
    },
    /** Their place is as high as they are now. */
    renew() {
      if (height !== null) setHeight(measure());
    },
  };
}
