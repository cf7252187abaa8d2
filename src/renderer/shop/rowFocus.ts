import { type RefObject, useLayoutEffect } from "react";

/**
 * When what has the focus goes, its row gets it, or else the row that is in its place by then. A row is whatever names
 * itself with `data-row`, and can take the focus.
 */
export function useRowFocus(sheet: RefObject<HTMLElement | null>): void {
  // Before the page changes: afterwards nothing tells where the focus was.
  const focused = document.activeElement;
  const row = focused?.closest<HTMLElement>("[data-row]");
  const id = row?.dataset.row;
  const place = row ? rowsIn(row.closest(".list-sheet")).indexOf(row) : 0;
  const byKeyboard = focused?.matches(":focus-visible") ?? false;

  useLayoutEffect(() => {
    if (id === undefined || document.activeElement !== document.body) return;
    const rows = rowsIn(sheet.current);
    const next = rows.find(({ dataset }) => dataset.row === id) ?? rows[place] ?? rows.at(-1) ?? sheet.current;
    next?.focus({ preventScroll: !byKeyboard }); // What is under the pointer stays there.
  });
}

function rowsIn(sheet: Element | null): readonly HTMLElement[] {
  return [...(sheet?.querySelectorAll<HTMLElement>("[data-row]") ?? [])];
}
