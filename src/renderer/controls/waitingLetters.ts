import { stopsIn } from "./keptFocus";

const LOCKED = ":is(input, textarea)[readonly]";
const OPEN = ":is(input, textarea):read-write";
/** What a sheet has the focus at. Letters wait there while none of its fields can be typed in. */
const PLACE = "dialog, dialog [tabindex]:not(button, a, input, select, textarea)";

/** It is always there. Whom a key has led to it has left what was on its way. */
const SEARCH = ".search-field:not(dialog *)";

/** With Tab and Enter as the signs that they are in a text. */
let letters = "";

/**
 * No letter is lost while something is on its way, and no pasted text. Typed in a sheet or form whose fields are still to come, it waits for the
 * first of them that has the keyboard, and typed in a locked field, for the moment in which that takes letters again. Tab between
 * such letters leads to the next field, and Enter to the next line where there are lines. Whoever clicks or presses another
 * key has gone on, and Escape gives up what nobody has seen yet.
 */
export function keepLetters(isSheetComing: () => boolean): void {
  const isComing = () => isAtSheetWithoutField() || areFieldsComing() || isSheetComing();
  const listen = (event: KeyboardEvent, isWaiting = false) => {
    if (event.defaultPrevented || !isWaiting) return;
    event.preventDefault();
    event.stopPropagation();
    letters = event.key === "Backspace" ? letters.slice(0, -1) : letters + (SIGNS[event.key] ?? event.key);
  };
  // Before a sheet takes it, which would lead to one of its buttons.
  const takeStep = (event: KeyboardEvent) => {
    if (event.key === "Escape") dropLetters();
    if (event.key !== "Tab" || letters === "" || hasModifier(event)) return;
    if (!event.shiftKey && (isSheetComing() || areFieldsComing())) listen(event, true);
    else dropLetters();
  };
  const takeLetter = (event: KeyboardEvent) => {
    if (event.isComposing || hasModifier(event)) return;
    const isLocked = document.activeElement?.matches(LOCKED) === true;
    const isScroll = event.key === " " && letters === "" && !isLocked;
    const isLetter = [...event.key].length === 1 && !isScroll;
    const isOfLetters = letters !== "" && /^(Backspace|Enter)$/.test(event.key);
    if (isLetter || isOfLetters) listen(event, isLocked || isComing());
  };
  const takePaste = (event: ClipboardEvent) => {
    const text = event.clipboardData?.getData("text/plain") ?? "";
    const isWaiting = document.activeElement?.matches(LOCKED) || isComing();
    if (event.defaultPrevented || text === "" || !isWaiting) return;
    event.preventDefault();
    letters += text.replaceAll("\t", " ");
  };
  document.addEventListener("keydown", takeStep, { capture: true });
  document.addEventListener("paste", takePaste);
  document.addEventListener("keydown", takeLetter);
  document.addEventListener("pointerdown", dropLetters, { capture: true });
  document.addEventListener("focusin", () => queueMicrotask(give)); // once whoever gave the focus has placed the caret
  new MutationObserver(give).observe(document, { subtree: true, attributeFilter: ["readonly"] });
}

const SIGNS: { readonly [Key in string]?: string } = { Tab: "\t", Enter: "\n" };

function isAtSheetWithoutField(): boolean {
  const { activeElement } = document;
  return activeElement?.matches(PLACE) === true && activeElement.querySelector(OPEN) === null;
}

/** Otherwise a form may have none to type in, and Tab leads to its buttons. */
function areFieldsComing(): boolean {
  return document.activeElement?.closest("[data-coming]") != null;
}

function hasModifier({ ctrlKey, altKey, metaKey }: KeyboardEvent): boolean {
  return ctrlKey || altKey || metaKey;
}

export function dropLetters(): void {
  letters = "";
}

function give(): void {
  if (document.activeElement?.matches(SEARCH)) dropLetters();
  if (letters === "" || !document.activeElement?.matches(OPEN)) return;
  const [first = "", ...others] = letters.split("\t");
  letters = "";
  type(first);
  for (const text of others) {
    if (!goToNextField()) return;
    type(text);
  }
}

function type(text: string): void {
  const hasLines = document.activeElement instanceof HTMLTextAreaElement;
  const typed = hasLines ? text : text.replaceAll("\n", "");
  if (typed !== "") document.execCommand("insertText", false, typed);
}

/** As Tab does, which selects what is in it. */
function goToNextField(): boolean {
  const field = document.activeElement;
  const stops = stopsIn(field?.closest("dialog") ?? document.body);
  const next = stops[stops.indexOf(field as HTMLElement) + 1];
  next?.focus();
  if (next instanceof HTMLInputElement) next.select();
  return next?.matches(OPEN) === true;
}
