import { type KeyPress, keyPress } from "../../../core/bridge/keys";

/** What Windows reports in place of a key that an input method has taken. */
const COMPOSING = 229;

/** By themselves they do nothing. */
const MODIFIERS = ["Shift", "Control", "Alt", "AltGraph", "Meta"];

interface KeyDesk {
  /** Waits for the answer. True keeps the key from the page. */
  isTaken(press: KeyPress): boolean;
  /** A key was pressed that is the page's in any case. */
  typed(): void;
}

/**
 * Has each key decided before the page gets it, but after all that the page sent before: its letters are in the search by
 * then. What only types a sign waits for nobody. While somebody composes a word, keys are the input method's alone.
 */
export function decideKeys({ isTaken, typed }: KeyDesk): void {
  const decide = (event: KeyboardEvent): void => {
    if (!event.isTrusted || MODIFIERS.includes(event.key)) return;
    const isComposing = event.isComposing || event.keyCode === COMPOSING;
    const isTyping = [...event.key].length === 1 && !event.ctrlKey && !event.altKey && !event.metaKey;
    if (isComposing || isTyping) typed();
    else if (isTaken(keyPress(event))) event.preventDefault();
    if (isComposing || event.defaultPrevented) event.stopImmediatePropagation();
  };
  addEventListener("keydown", decide, { capture: true });
}
