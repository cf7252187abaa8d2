import { type RefObject, useLayoutEffect } from "react";
import type { TrimSheetState } from "../../core/trim/trimView";

/** Keeps the focus in the length field of the highlighted row, so that typing replaces the length. */
export function useTrimFocus(box: RefObject<HTMLElement | null>, { rows, pricing }: TrimSheetState): void {
  const row = rows.find(each => each.highlighted);
  // biome-ignore lint/correctness/useExhaustiveDependencies: these are what takes the field away, or brings another
  useLayoutEffect(() => {
    if (box.current) followHighlight(box.current);
  }, [row?.role, row?.designLength === null, pricing]);
}

/** Focuses the length field of the row and selects its text. Returns false if there is none. */
export function focusLength(row: Element | null): boolean {
  const field = row?.querySelector<HTMLInputElement>("[type=text]:enabled");
  field?.focus();
  field?.select();
  return !!field;
}

function followHighlight(box: HTMLElement): void {
  const row = box.querySelector("[aria-current=true]");
  const focused = box.querySelector(":focus:enabled");
  row?.scrollIntoView({ block: "nearest" });
  if (row?.contains(focused) || focusLength(row)) return;
  if (!focused || focused.closest(".trim-row")) box.focus();
}
