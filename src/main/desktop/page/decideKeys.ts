import { type KeyPress, keyPress } from "../../../core/bridge/keys";

/** What Windows reports in place of a key that an input method has taken. */
const COMPOSING = 229;

/** By themselves they do nothing. */
const MODIFIERS = ["Shift", "Control", "Alt", "AltGraph", "Meta"];

interface KeyDesk {
  /** Waits for the answer. True keeps the key from the page. */
  isTaken(press: KeyPress): boolean;
  /** A key was pressed that is the page's in any case. True: what it types is for another window, and was sent there. */
  typed(sign: string): boolean;
  /** Waits until the page shows what came of all that it has sent. */
  catchUp(): void;
}

/**
 * Has each key decided before the page gets it, but after all that the page sent before: its letters are in the search by
 * then. What only types a sign waits for nobody, but after another key or a click: what came of that, such as the end of a
 * sheet, is drawn first. While somebody composes a word, keys are the input method's alone.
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
  addEventListener("focus", () => (hasTyped = false)); // The window has come back.
  // Two steps: whatever gets the focus back has it between them, and the page says so.
  addEventListener("keydown", wait, { capture: true });
  addEventListener("keydown", decide, { capture: true });
}
