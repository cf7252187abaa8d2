import type { KeyboardEvent } from "react";

/** Ctrl+Enter does what a sheet or a box in it is for, if anything, and Escape leaves it. Neither goes further. */
export function takeSheetKey(event: KeyboardEvent, confirm: (() => void) | null, leave: () => void): void {
  const confirms = confirm && event.key === "Enter" && event.ctrlKey && !event.altKey && !event.shiftKey;
  if (!confirms && event.key !== "Escape") return;
  event.preventDefault();
  event.stopPropagation();
  if (confirms) confirm();
  else leave();
}

/** Where these keys lead on to a next step, a held one would take several at once. */
export function ignoreHeldKey(event: KeyboardEvent): void {
  const { key, target } = event;
  const isTyping = !event.ctrlKey && key !== "Escape" && (target as Element).matches("textarea, input.field");
  if (!event.repeat || isTyping || !/^(Enter|Escape|Delete)$/.test(key)) return;
  event.preventDefault();
  event.stopPropagation();
}
