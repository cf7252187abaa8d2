import { type RefObject, useEffect, useRef } from "react";

/** Whoever works by keyboard still sees their control when a notice takes room from the pane. Under a pointer nothing moves. */
export function useFocusInSight(): RefObject<HTMLDivElement | null> {
  const pane = useRef<HTMLDivElement>(null);
  useEffect(() => {
    const { current } = pane;
    if (!current) return;
    let height = current.clientHeight;
    const observer = new ResizeObserver(() => {
      const focused = current.querySelector(":focus-visible");
      const { top } = current.getBoundingClientRect();
      const bottom = focused?.getBoundingClientRect().bottom ?? 0;
      const isCovered = bottom > top + current.clientHeight && bottom <= top + height;
      height = current.clientHeight;
      if (isCovered && !current.matches(":hover")) focused?.scrollIntoView({ block: "nearest" });
    });
    observer.observe(current);
    return () => observer.disconnect();
  }, []);
  return pane;
}
