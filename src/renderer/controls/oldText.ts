type Field = HTMLInputElement | HTMLTextAreaElement;

/** What opens by itself as one types has Escape first, and a search is only left. */
const SEARCH = "[role=combobox]";
/** What a sheet holds is dropped with the sheet, unless leaving the field sends it. */
const OF_SHEET = "dialog :not([data-gives-up])";

interface Change {
  readonly field: Field;
  /** What it had before somebody typed in it. */
  old: string;
  /** As they left it with their last letter. The app may have changed it since. */
  typed: string;
}

let change: Change | null = null;
/** Escape has given up a text, and is still held. */
let isHeld = false;
/** The field that has the focus has nothing to give up any more. */
let onKept = (): void => {};

/** Somebody has typed in the field that has the focus, and could still give that up. */
export function isChanged(): boolean {
  if (!change || document.activeElement !== change.field) return false;
  const { field, old, typed } = change;
  return field.value === typed && typed !== old;
}

/** What stands in the field counts from now on. */
export function keepText(): void {
  const wasChanged = isChanged();
  if (change) change.old = change.field.value;
  if (wasChanged) onKept();
}

/**
 * Escape gives up, and never writes: the first press puts back what the field had. Whatever else the key does comes with the
 * next one. This holds for every field that counts as it stands, and for each that is sent when it is left.
 */
export function giveUpByEscape(tell: () => void): void {
  const options = { capture: true };
  onKept = tell;
  document.addEventListener("focusin", ({ target }) => begin(target), options);
  document.addEventListener("beforeinput", ({ target }) => isKnown(target) || begin(target), options);
  document.addEventListener("input", ({ target }) => follow(target), options);
  document.addEventListener("keydown", takeEscape, options);
}

function begin(target: EventTarget | null): void {
  const isField = target instanceof HTMLInputElement || target instanceof HTMLTextAreaElement;
  const isOwn = isField && !target.matches(SEARCH) && !target.matches(OF_SHEET);
  change = isOwn ? { field: target, old: target.value, typed: target.value } : null;
}

function isKnown(target: EventTarget | null): boolean {
  return target === change?.field && change?.field.value === change?.typed;
}

function follow(target: EventTarget | null): void {
  if (change && target === change.field) change.typed = change.field.value;
}

function takeEscape(event: KeyboardEvent): void {
  isHeld &&= event.repeat;
  if (event.key !== "Escape" || !(isHeld || isChanged())) return;
  event.preventDefault();
  event.stopPropagation();
  if (change && !isHeld) putBack(change);
  isHeld = true;
}

/** As if it had been typed, so that the page hears of it, and Ctrl+Z brings back what was given up. */
function putBack({ field, old }: Change): void {
  field.select();
  document.execCommand(old === "" ? "delete" : "insertText", false, old);
  if (field.value !== old) {
    // A time or a date takes no text.
    Object.getOwnPropertyDescriptor(HTMLInputElement.prototype, "value")?.set?.call(field, old);
    field.dispatchEvent(new Event("input", { bubbles: true }));
  }
  field.select();
}
