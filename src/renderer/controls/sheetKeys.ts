import type { KeyboardEvent } from "react";
import { onceSeen } from "../bridge/bridge";

/**
 * Time when the current step of a sheet became visible. Earlier key presses are ignored. Infinity while it isn't
 * visible yet.
 */
let stepSeen = 0;

/** Ignores key presses until the next step of a sheet is visible. Called when a key press leads to this step. */
export function beginStep(): void {
  stepSeen = Number.POSITIVE_INFINITY;
  onceSeen(() => {
    stepSeen = performance.now();
  });
}

/** Confirms the sheet on Ctrl+Enter and closes it on Escape. No other code gets these key presses. */
export function takeSheetKey(event: KeyboardEvent, confirm: (() => void) | null, leave: () => void): void {
  const confirms = confirm && event.key === "Enter" && event.ctrlKey && !event.altKey && !event.shiftKey;
  if (!confirms && event.key !== "Escape") return;
  event.preventDefault();
  event.stopPropagation();
  if (confirms) confirm();
  else leave();
}

/**
 * Ignores held keys, and keys that were pressed before the current step was visible. They would skip steps that the
 * user hasn't seen.
 */
export function ignoreHeldKey(event: KeyboardEvent): void {
  const { key, target } = event;
  const isTyping = !event.ctrlKey && key !== "Escape" && (target as Element).matches("textarea, input.field");
  const isForStep = !event.repeat && (event.ctrlKey || event.timeStamp >= stepSeen); // Ctrl+Enter confirms the whole sheet, not a step.
  if (isForStep || isTyping || !/^(Enter|Escape|Delete)$/.test(key)) return;
  event.preventDefault();
  event.stopPropagation();
}
