import { type ReactNode, useLayoutEffect, useRef } from "react";
import { classes } from "../controls/controls";
import { HeldInPlace } from "../controls/heldInPlace";

interface TabPageProps {
  readonly class: string;
  readonly children: ReactNode;
}

/** What scrolls in the window. It has the focus while no control has, so that keys scroll it at once. */
export function TabPage({ class: name, children }: TabPageProps) {
  const page = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => {
    if (document.activeElement === document.body) page.current?.focus();
  }, []);
  return (
    <div ref={page} className={classes("appearance-page scroller", name)} data-place tabIndex={-1}>
      <HeldInPlace />
      {children}
    </div>
  );
}
