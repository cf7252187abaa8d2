import { type KeyPress, keyPress } from "../../../core/bridge/keys";

/** Key code that Windows reports for a key used by an input method. */
const COMPOSING = 229;

/** Keys that do nothing alone. */
const MODIFIERS = ["Shift", "Control", "Alt", "AltGraph", "Meta"];

interface KeyDesk {
  /** Asks the main process about a key and waits for the answer. Returns true to keep the key from the page. */
  isTaken(press: KeyPress): boolean;
  /**
   * Tells the main process that the user typed a character. Returns true if the character was sent to a window that is
   * opening.
   */
  typed(sign: string): boolean;
  /** Waits for the results of the user's earlier actions, such as clicks, and shows them on the page. */
  catchUp(): void;
}

/**
 * Asks the main process about each key before the page handles it. Plain characters are reported without waiting for an
 * answer.
 */
export function decideKeys({ isTaken, typed, catchUp }: KeyDesk): void {
  let hasTyped = false;
  const isOwn = (event: KeyboardEvent) => event.isTrusted && !MODIFIERS.includes(event.key);
  const composes = (event: KeyboardEvent) => event.isComposing || event.keyCode === COMPOSING;
  const types = (event: KeyboardEvent) =>
    composes(event) || ([...event.key].length === 1 && !event.ctrlKey && !event.altKey && !event.metaKey);

  const wait = (event: KeyboardEvent): void => {
    if (!isOwn(event)) return;
    if (!hasTyped && !event.isComposing) catchUp();
    hasTyped = types(event);
  };
  const decide = (event: KeyboardEvent): void => {
    if (!isOwn(event)) return;
    const isGone = types(event) ? typed(composes(event) ? "" : event.key) : isTaken(keyPress(event));
    if (isGone) event.preventDefault();
    if (composes(event) || event.defaultPrevented) event.stopImmediatePropagation();
  };
  addEventListener("pointerdown", () => (hasTyped = false), { capture: true });
  addEventListener("focus", () => (hasTyped = false)); // After a return to this window, the next key waits for the latest state.
  // Two listeners, because a control may get the focus back between them. The page then reports the focus before the
  // key.
  addEventListener("keydown", wait, { capture: true });
  addEventListener("keydown", decide, { capture: true });
}
