import type { KeyboardEvent } from "react";
import { onceSeen } from "../bridge/bridge";

/** The time at which the step that was taken last came on the screen. */
let stepSeen = 0;

/** For what a key leads on to: until it can be seen, no press is for it. */
export function beginStep(): void {
  stepSeen = Number.POSITIVE_INFINITY;
  onceSeen(() => {
    stepSeen = performance.now();
  });
}

/** Ctrl+Enter does what a sheet or a box in it is for, if anything, and Escape leaves it. Neither goes further. */
export function takeSheetKey(event: KeyboardEvent, confirm: (() => void) | null, leave: () => void): void {
  const confirms = confirm && event.key === "Enter" && event.ctrlKey && !event.altKey && !event.shiftKey;
  if (!confirms && event.key !== "Escape") return;
  event.preventDefault();
  event.stopPropagation();
  if (confirms) confirm();
  else leave();
}

/**
 * Where these keys lead on to a next step, a held one would take several at once, and a second press one that wasn't on the
 * screen when the key went down.
 */
export function ignoreHeldKey(event: KeyboardEvent): void {
  const { key, target } = event;
  const isTyping = !event.ctrlKey && key !== "Escape" && (target as Element).matches("textarea, input.field");
  const isForStep = !event.repeat && (event.ctrlKey || event.timeStamp >= stepSeen); // Ctrl+Enter is for the whole sheet.
  if (isForStep || isTyping || !/^(Enter|Escape|Delete)$/.test(key)) return;
  event.preventDefault();
  event.stopPropagation();
}
