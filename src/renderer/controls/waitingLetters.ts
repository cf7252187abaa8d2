const LOCKED = ":is(input, textarea)[readonly]";
/** What a sheet has the focus at while none of its fields can be typed in. */
const PLACE = "dialog, dialog [tabindex]:not(button, a, input, select, textarea)";

let letters = "";

/**
 * No letter is lost while something is on its way. Typed in a sheet whose fields are still to come, it waits for the first
 * of them that has the keyboard, and typed in a locked field, for the moment in which that takes letters again. Whoever
 * presses or clicks something else has gone on.
 */
export function keepLetters(isSheetComing: () => boolean): void {
  document.addEventListener("keydown", event => {
    if (event.defaultPrevented || event.isComposing || event.ctrlKey || event.altKey || event.metaKey) return;
    if (/^(Tab|Enter)$/.test(event.key)) letters = "";
    const isLocked = document.activeElement?.matches(LOCKED) === true;
    const isWaiting = isLocked || document.activeElement?.matches(PLACE) || isSheetComing();
    const isScroll = event.key === " " && letters === "" && !isLocked;
    const isLetter = [...event.key].length === 1 && !isScroll;
    if (!isWaiting || !(isLetter || (letters && event.key === "Backspace"))) return;
    event.preventDefault();
    letters = isLetter ? letters + event.key : letters.slice(0, -1);
  });
  // Nobody has seen them yet: whoever gives up types them again.
  document.addEventListener("keydown", ({ key }) => void (key === "Escape" && drop()), { capture: true });
  document.addEventListener("pointerdown", drop, { capture: true });
  document.addEventListener("focusin", () => queueMicrotask(give)); // once whoever gave the focus has placed the caret
  new MutationObserver(give).observe(document, { subtree: true, attributeFilter: ["readonly"] });
}

function drop(): void {
  letters = "";
}

function give(): void {
  if (letters === "" || !document.activeElement?.matches(":is(input, textarea):read-write")) return;
  const typed = letters;
  letters = "";
  document.execCommand("insertText", false, typed);
}
