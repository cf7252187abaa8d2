import type { KeyboardEvent } from "react";
import { send } from "../panel/send";

const STEPS: Partial<Record<string, -1 | 1>> = { ArrowUp: -1, ArrowLeft: -1, ArrowDown: 1, ArrowRight: 1 };

/** Enter never asks the drawn state whether it may: that can be a few letters behind, and the model knows. */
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
  } else if (/^\S$/u.test(key) && !ctrlKey && !altKey && !target.matches(".field")) search?.focus(); // It gets the letter.
}

/** For a list that is one Tab stop. Before its first control comes `before`. */
export function moveInList(event: KeyboardEvent<HTMLElement>, before?: HTMLElement | null): void {
  const step = STEPS[event.key];
  if (!step || event.ctrlKey || event.altKey || event.shiftKey) return;
  event.preventDefault();
  const controls = [...event.currentTarget.querySelectorAll<HTMLElement>("input, button")];
  const place = controls.indexOf(event.target as HTMLElement) + step;
  (place < 0 ? before : controls[place])?.focus();
}

/** A held key does nothing: it may still be the one that opened the sheet. */
function take(event: KeyboardEvent, intent: "applyReplace" | "pickFirstReplacement"): void {
  event.preventDefault();
  event.stopPropagation();
  if (!event.repeat) send(intent);
}
