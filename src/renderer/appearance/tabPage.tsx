import { type ReactNode, useLayoutEffect, useRef } from "react";
import { classes } from "../controls/controls";
import { HeldInPlace } from "../controls/heldInPlace";

interface TabPageProps {
  readonly class: string;
  readonly children: ReactNode;
}

/** Scrollable content of a tab. Takes the focus if no control has it, so that keys scroll the page. */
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
