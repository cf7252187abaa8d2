import { useRef, useState } from "react";

/**
 * For notices that come and go by themselves above something else: while the pointer is over that, their place keeps its
 * height, and nothing moves under the hand.
 */
export function useHeldHeight() {
  const notices = useRef<HTMLDivElement>(null);
  const [height, setHeight] = useState<number | null>(null);
  const hold = () => setHeight(notices.current?.getBoundingClientRect().height ?? 0);
  return {
    notices,
    /** Of the place around them. */
    style: { height: height ?? "auto" },
    /** For what is below. */
    below: { onPointerEnter: hold, onPointerLeave: () => setHeight(null) },
    /** Their place is as high as they are now. */
    renew() {
      if (height !== null) hold();
    },
  };
}
