import type { KeyboardEvent } from "react";
import { send } from "../panel/send";

const STEPS: Partial<Record<string, -1 | 1>> = { ArrowUp: -1, ArrowLeft: -1, ArrowDown: 1, ArrowRight: 1 };

/**
 * Handles keys in the Replace lines dialog. The main process finds the item that Enter picks, because the visible
 * results may be outdated.
 */
export function replaceKey(event: KeyboardEvent, search: HTMLInputElement | null): void {
  const { key, ctrlKey, altKey, shiftKey, target } = event;
  if (!(target instanceof HTMLElement)) return;
  const isControl = target.matches("button, [type=checkbox]");
  if (key === "Enter" && !altKey && !shiftKey) {
    if (ctrlKey || event.repeat) take(event, "applyReplace");
    else if (target === search) {
      take(event, "pickFirstReplacement");
      search.select();
    } else if (!isControl) take(event, "applyReplace");
  } else if (/^\S$/u.test(key) && !ctrlKey && !altKey && !target.matches(".field")) search?.focus(); // The search field receives the typed letter.
}

/**
 * Moves the focus through a list with the arrow keys. `before` gets the focus if the user moves up from the first
 * control.
 */
export function moveInList(event: KeyboardEvent<HTMLElement>, before?: HTMLElement | null): void {
  const step = STEPS[event.key];
  if (!step || event.ctrlKey || event.altKey || event.shiftKey) return;
  event.preventDefault();
  const controls = [...event.currentTarget.querySelectorAll<HTMLElement>("input, button")];
  const place = controls.indexOf(event.target as HTMLElement) + step;
  (place < 0 ? before : controls[place])?.focus();
}

/**
 * Sends the request for a pressed key. Ignores a key that is held down, because the user may have pressed it to open
 * the dialog.
 */
function take(event: KeyboardEvent, intent: "applyReplace" | "pickFirstReplacement"): void {
  event.preventDefault();
  event.stopPropagation();
  if (!event.repeat) send(intent);
}
