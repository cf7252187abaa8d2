import { type RefObject, useLayoutEffect, useRef } from "react";
import type { RecordFields } from "../../core/records/recordEditView";

const CONTROLS = "input, textarea, button";

/**
 * Whoever adds a line types on in it. When the control that has the focus goes away or moves, the keyboard goes with it,
 * or to the line that takes its place.
 */
export function useLineFocus({ lines, picker }: RecordFields, section: RefObject<HTMLElement | null>): void {
  const drawn = useRef({ count: lines.length, target: picker?.target });
  // Before the page changes: afterwards nothing tells where the focus was.
  const focused = document.activeElement;
  const line = focused?.closest<HTMLElement>(".record-line");
  const place = line ? rowsOf(section.current).indexOf(line) : -1;
  const control = line ? controlsOf(line).indexOf(focused as HTMLElement) : -1;

  useLayoutEffect(() => {
    const { count, target } = drawn.current;
    drawn.current = { count: lines.length, target: picker?.target };
    const rows = rowsOf(section.current);
    if (lines.length > count) return rows.at(-1)?.querySelector<HTMLElement>(".field")?.focus();
    if (target && !picker) {
      const row = rows.find(each => each.dataset.key === target);
      return (row?.querySelector<HTMLElement>(".field") ?? section.current?.querySelector("ul ~ * button"))?.focus();
    }
    if (!line || document.activeElement !== document.body) return;
    const row = line.isConnected ? line : (rows[place] ?? rows.at(-1));
    const controls = row ? controlsOf(row) : [];
    (controls[control] ?? controls[0])?.focus();
  });
}

function rowsOf(section: HTMLElement | null): readonly HTMLElement[] {
  return [...(section?.querySelectorAll<HTMLElement>(".record-line") ?? [])];
}

function controlsOf(line: HTMLElement): readonly HTMLElement[] {
  return [...line.querySelectorAll<HTMLElement>(CONTROLS)];
}
