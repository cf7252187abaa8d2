import { type RefObject, useLayoutEffect } from "react";

/**
 * Keeps the focus in the list when the focused button disappears: moves it to the button's row, or to the row that has
 * taken its place.
 */
export function useRowFocus(sheet: RefObject<HTMLElement | null>): void {
  // Read before the page updates, because the focus is lost afterwards.
  const focused = document.activeElement;
  const row = focused?.closest<HTMLElement>("[data-row]");
  const id = row?.dataset.row;
  const place = row ? rowsIn(row.closest(".list-sheet")).indexOf(row) : 0;
  const byKeyboard = focused?.matches(":focus-visible") ?? false;

  useLayoutEffect(() => {
    if (id === undefined || document.activeElement !== document.body) return;
    const rows = rowsIn(sheet.current);
    const next = rows.find(({ dataset }) => dataset.row === id) ?? rows[place] ?? rows.at(-1) ?? sheet.current;
    next?.focus({ preventScroll: !byKeyboard }); // With a mouse, scrolling would move the rows under the pointer.
  });
}

function rowsIn(sheet: Element | null): readonly HTMLElement[] {
  return [...(sheet?.querySelectorAll<HTMLElement>("[data-row]") ?? [])];
}
