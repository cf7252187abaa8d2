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
/** One was asked for, and there is nothing of it yet. */
let isSheetAwaited = false;

/** The focus is at a button of a form with `data-has-letters`. What is typed there was meant for its fields, not for a search. */
export function isBesideField(): boolean {
  return document.activeElement?.closest("[data-has-letters]") != null;
}

/** What has the focus now. */
export function currentFocus(): FieldReport {
  const focused = document.activeElement;
  const field = isTextField(focused) ? focused : null;
  const search = !!field?.matches(".search-field");
  return {
    editing: field !== null,
    textEmpty: !field?.value,
    changed: isChanged(),
    modal: openSheets > 0,
    // What holds a control has it once that has gone. The next Enter was still for that one, and not for the search.
    control: !field && !!focused?.matches("button, select, input, summary, [tabindex='-1']:not(dialog)"),
    search,
    menu: isMenuOpen(),
    // Whoever clicked a choice goes on through the results. Cards are leafed through after a click, too.
    arrows: !!focused?.matches("select, [data-arrows=always] *, :is([role=radio], [data-arrows] *):focus-visible"),
  };
}

/** Tells the main process what has the focus. It routes keys and hides the panel by it. */
export function reportFocus(): void {
  sendFieldReport(currentFocus());
}

function isTextField(element: Element | null): element is HTMLInputElement | HTMLTextAreaElement {
  if (element instanceof HTMLInputElement) return !["checkbox", "radio", "button"].includes(element.type);
  return element instanceof HTMLTextAreaElement;
}

/** Keeps the focus, and reports it wherever it goes, and each change of a text before the change itself is sent. */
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
  // The element that receives the focus has it only on the next turn.
  document.addEventListener("focusout", () => setTimeout(reportFocus));
  document.addEventListener("input", reportFocus, { capture: true });
  document.addEventListener("click", followMenu);
  document.addEventListener("keyup", followMenu);
}

/**
 * Whoever comes back to a search looks for something else, and whoever clicks into a quantity of 1 and types 2 means 2, not
 * 21. Whoever comes back to the window goes on.
 */
function typeOver(): void {
  let isOfWindow = false;
  /** The first click into a selected text leaves it selected, and the next one is for a letter of it. */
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
  // Enter finishes a figure, and what is typed next is another one. Where it has led on, selecting would take it back.
  document.addEventListener("keydown", ({ key, target }) => {
    if (key === "Enter" && isFigure(target) && target === document.activeElement) target.select();
  });
}

function isFigure(target: EventTarget | null): target is HTMLInputElement {
  return target instanceof HTMLInputElement && target.matches(".figure");
}

/** Of a figure or a window's search. */
function isAllSelected(target: EventTarget | null): target is HTMLInputElement {
  if (!(target instanceof HTMLInputElement && target.matches(".figure, .search-field, .help-search .field")))
    return false;
  return target.selectionStart === 0 && target.selectionEnd === target.value.length;
}

function isSheetComing(): boolean {
  return (isSheetAwaited || openSheets > 0) && document.querySelector("dialog[open]") === null;
}

/** Unlike `useModal` it takes no keys from the panel, so that Escape can call the sheet off. */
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

/** An open menu has all keys to itself, Escape too. The page isn't told when it closes, and so looks after it. */
async function followMenu(): Promise<void> {
  if (!isMenuOpen()) return;
  reportFocus();
  while (isMenuOpen()) await new Promise(resolve => setTimeout(resolve, 50));
  reportFocus();
}

/** Counts a sheet as open for as long as it says so. */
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
