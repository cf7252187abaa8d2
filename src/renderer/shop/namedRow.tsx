import type { ReactNode } from "react";
import { classes } from "../controls/controls";
import { Whose } from "../controls/whose";

interface NamedRowProps {
  readonly id: string;
  /** What tells it from the other rows. */
  readonly name: string;
  readonly class?: string | false;
  readonly children: ReactNode;
}

/** It takes the focus from a button that goes. Whoever listens is told which row that is, and so is each of its buttons. */
export function NamedRow({ id, name, class: extra, children }: NamedRowProps) {
  return (
    <li className={classes("row shop-row selectable", extra)} data-row={id} aria-label={name} tabIndex={-1}>
      <Whose name={name}>{children}</Whose>
    </li>
  );
}
