import type { ReactNode } from "react";
import { classes } from "../controls/controls";
import { Whose } from "../controls/whose";

interface NamedRowProps {
  readonly id: string;
  /** Unique name for screen readers, such as "SO-501, Ann Smith". */
  readonly name: string;
  readonly class?: string | false;
  readonly children: ReactNode;
}

/**
 * List row that takes the focus when its focused button disappears. Screen readers say its name with each of its
 * buttons.
 */
export function NamedRow({ id, name, class: extra, children }: NamedRowProps) {
  return (
    <li className={classes("row shop-row selectable", extra)} data-row={id} aria-label={name} tabIndex={-1}>
      <Whose name={name}>{children}</Whose>
    </li>
  );
}
