import { type RefObject, useLayoutEffect } from "react";
import type { TrimSheetState } from "../../core/trim/trimView";

/** Keeps the keyboard with the highlighted kind, so that typing replaces its length. */
export function useTrimFocus(box: RefObject<HTMLElement | null>, { rows, pricing }: TrimSheetState): void {
  const row = rows.find(each => each.highlighted);
  // biome-ignore lint/correctness/useExhaustiveDependencies: these are what takes the field away, or brings another
  useLayoutEffect(() => {
    if (box.current) followHighlight(box.current);
  }, [row?.role, row?.designLength === null, pricing]);
}

/** False when the row has no field to type in. */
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
