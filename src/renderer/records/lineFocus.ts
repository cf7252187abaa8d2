import { type RefObject, useLayoutEffect, useRef } from "react";
import type { RecordFields } from "../../core/records/documents/recordEditView";

/** Moves the focus to a newly added line. When an item search closes, returns the focus to its line. */
export function useLineFocus({ lines, picker }: RecordFields, section: RefObject<HTMLElement | null>): void {
  const drawn = useRef({ count: lines.length, target: picker?.target });

  useLayoutEffect(() => {
    const { count, target } = drawn.current;
    drawn.current = { count: lines.length, target: picker?.target };
    const rows = [...(section.current?.querySelectorAll<HTMLElement>(".record-line") ?? [])];
    if (lines.length > count) rows.at(-1)?.querySelector<HTMLElement>(".field")?.focus();
    else if (target && !picker) {
      const row = rows.find(each => each.dataset.key === target);
      (row?.querySelector<HTMLElement>(".field") ?? section.current?.querySelector("ul ~ * button"))?.focus();
    }
  });
}
