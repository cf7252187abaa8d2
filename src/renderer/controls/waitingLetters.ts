import { stopsIn } from "./keptFocus";

const LOCKED = ":is(input, textarea)[readonly]";
const OPEN = ":is(input, textarea):read-write";
/**
 * Parts of a sheet that can have the focus, but accept no text. Letters typed there are entered in the next text field
 * that gets the focus.
 */
const PLACE = "dialog, dialog [tabindex]:not(button, a, input, select, textarea)";

/** The panel's search field. Letters that were typed while a sheet was loading are never entered here. */
const SEARCH = ".search-field:not(dialog *)";

/** Text that was typed before its field was ready. Contains "\t" for Tab and "\n" for Enter. */
let letters = "";

/**
 * Saves text that is typed before a sheet or field is ready, and enters it there later. A click or Escape deletes the
 * saved text.
 */
export function keepLetters(isSheetComing: () => boolean): void {
  const isComing = () => isAtSheetWithoutField() || areFieldsComing() || isSheetComing();
  const listen = (event: KeyboardEvent, isWaiting = false) => {
    if (event.defaultPrevented || !isWaiting) return;
    event.preventDefault();
    event.stopPropagation();
    letters = event.key === "Backspace" ? letters.slice(0, -1) : letters + (SIGNS[event.key] ?? event.key);
  };
  // Runs before the sheet handles Tab and moves the focus to a button.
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
  document.addEventListener("focusin", () => queueMicrotask(give)); // after the caret was placed
  new MutationObserver(give).observe(document, { subtree: true, attributeFilter: ["readonly"] });
}

const SIGNS: { readonly [Key in string]?: string } = { Tab: "\t", Enter: "\n" };

function isAtSheetWithoutField(): boolean {
  const { activeElement } = document;
  return activeElement?.matches(PLACE) === true && activeElement.querySelector(OPEN) === null;
}

/** True if the focus is in a form that is still loading its text fields. */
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

/** Moves to the next control and selects its text, like the Tab key. Returns false if the control isn't a text field. */
function goToNextField(): boolean {
  const field = document.activeElement;
  const stops = stopsIn(field?.closest("dialog") ?? document.body);
  const next = stops[stops.indexOf(field as HTMLElement) + 1];
  next?.focus();
  if (next instanceof HTMLInputElement) next.select();
  return next?.matches(OPEN) === true;
}
