import { useLayoutEffect } from "react";
import type { FieldReport } from "../../core/bridge/fieldReport";
import { sendFieldReport } from "../bridge/bridge";
import { keepFocusInSight } from "./focusInSight";
import { keepFocus, stopsIn } from "./keptFocus";
import { giveUpByEscape, isChanged } from "./oldText";
import { keepOutcomeInSight } from "./outcomeInSight";
import { watchPresses } from "./presses";
import { watchDemands } from "./tooQuick";
import { dropLetters, keepLetters } from "./waitingLetters";

let openSheets = 0;
/** True while a requested sheet hasn't appeared yet. */
let isSheetAwaited = false;

/**
 * True if the focus is inside a form marked with `data-has-letters`. Typed letters then belong to the form's fields,
 * not to the search.
 */
export function isBesideField(): boolean {
  return document.activeElement?.closest("[data-has-letters]") != null;
}

/** Describes the focused element for the main process. */
export function currentFocus(): FieldReport {
  const focused = document.activeElement;
  const field = isTextField(focused) ? focused : null;
  const search = !!field?.matches(".search-field");
  return {
    editing: field !== null,
    textEmpty: !field?.value,
    changed: isChanged(),
    modal: openSheets > 0,
    // Includes containers that got the focus because their control was removed. The next Enter was meant for that
    // control, not for the search.
    control: !field && !!focused?.matches("button, select, input, summary, [tabindex='-1']:not(dialog)"),
    search,
    menu: isMenuOpen(),
    // True if the arrow keys belong to the focused control. After a click on a radio button or a row, they move through
    // the search results again, except in carousels.
    arrows: !!focused?.matches("select, [data-arrows=always] *, :is([role=radio], [data-arrows] *):focus-visible"),
  };
}

/** Reports the focused element to the main process, which needs it to decide where keys go and when the panel hides. */
export function reportFocus(): void {
  sendFieldReport(currentFocus());
}

function isTextField(element: Element | null): element is HTMLInputElement | HTMLTextAreaElement {
  if (element instanceof HTMLInputElement) return !["checkbox", "radio", "button"].includes(element.type);
  return element instanceof HTMLTextAreaElement;
}

/**
 * Starts the functions that control the keyboard focus and report it to the main process. When the user edits a field,
 * the focus is reported before the new text.
 */
export function watchFocus(): void {
  keepFocus();
  keepFocusInSight();
  keepOutcomeInSight();
  watchDemands();
  watchPresses();
  giveUpByEscape(reportFocus);
  keepLetters(isSheetComing);
  typeOver();
  document.addEventListener("focusin", reportFocus);
  // The next element gets the focus only after this event.
  document.addEventListener("focusout", () => setTimeout(reportFocus));
  document.addEventListener("input", reportFocus, { capture: true });
  document.addEventListener("click", followMenu);
  document.addEventListener("keyup", followMenu);
}

/** Selects the text of search and number fields on focus, so that typing 2 into a quantity of 1 gives 2, not 21. */
function typeOver(): void {
  let isOfWindow = false;
  /** Field that was clicked last. The first click keeps its text selected, and the second click places the caret. */
  let clicked: EventTarget | null = null;
  document.addEventListener("focusout", ({ target }) => {
    isOfWindow = target === document.activeElement;
  });
  document.addEventListener("focusin", ({ target }) => {
    if (!isOfWindow && target instanceof HTMLInputElement && target.matches("search input, input.figure")) {
      target.select();
      clicked = null;
    }
    isOfWindow = false;
  });
  for (const part of ["mousedown", "mouseup"]) {
    document.addEventListener(part, event => {
      if (clicked === event.target || !isAllSelected(event.target)) return;
      event.preventDefault();
      if (part === "mousedown") event.target.focus();
    });
  }
  document.addEventListener("click", ({ target }) => (clicked = target));
  document.addEventListener("input", () => (clicked = null));
  // Selects the number after Enter, so that the next digit starts a new one. Skipped if Enter has moved the focus.
  document.addEventListener("keydown", ({ key, target }) => {
    if (key === "Enter" && isFigure(target) && target === document.activeElement) target.select();
  });
}

function isFigure(target: EventTarget | null): target is HTMLInputElement {
  return target instanceof HTMLInputElement && target.matches(".figure");
}

/** True for a number or search field whose whole text is selected. */
function isAllSelected(target: EventTarget | null): target is HTMLInputElement {
  if (!(target instanceof HTMLInputElement && target.matches(".figure, .search-field, .help-search .field")))
    return false;
  return target.selectionStart === 0 && target.selectionEnd === target.value.length;
}

function isSheetComing(): boolean {
  return (isSheetAwaited || openSheets > 0) && document.querySelector("dialog[open]") === null;
}

/** Saves letters that are typed before a requested sheet opens, and enters them there. */
export function useAwaitedSheet(isAwaited: boolean): void {
  useLayoutEffect(() => {
    if (!isAwaited) return undefined;
    isSheetAwaited = true;
    return () => {
      isSheetAwaited = false;
      queueMicrotask(() => isSheetComing() || document.querySelector("dialog[open]") || dropLetters());
    };
  }, [isAwaited]);
}

function isMenuOpen(): boolean {
  return document.querySelector("select:open") !== null;
}

/**
 * Tells the main process when a dropdown menu opens and closes. Polls, because the browser sends no event when it
 * closes.
 */
async function followMenu(): Promise<void> {
  if (!isMenuOpen()) return;
  reportFocus();
  while (isMenuOpen()) await new Promise(resolve => setTimeout(resolve, 50));
  reportFocus();
}

/** Reports to the main process that a sheet is open, while `isOpen` is true. */
export function useModal(isOpen: boolean): void {
  useLayoutEffect(() => {
    if (!isOpen) return undefined;
    openSheets += 1;
    reportFocus();
    return () => {
      openSheets -= 1;
      reportFocus();
    };
  }, [isOpen]);
}

/** Keeps Tab inside an open sheet. */
export function trapTab(
  event: Pick<KeyboardEvent, "key" | "shiftKey" | "preventDefault">,
  box: HTMLElement | null,
): void {
  if (event.key !== "Tab" || !box) return;
  const stops = stopsIn(box);
  const [first, last] = [stops.at(0), stops.at(-1)];
  const focused = document.activeElement;
  const isAtEnd = event.shiftKey ? focused === first || focused === box : focused === last;
  if (first && box.contains(focused) && !isAtEnd) return;
  event.preventDefault();
  (event.shiftKey ? last : first)?.focus();
}
