import type { Input, KeyboardInputEvent, WebContents } from "electron";

/** Replaces each Alt+Enter key press with an artificial copy, because Windows beeps at the real one. */
export function sendAltEnterAgain(page: WebContents): void {
  let copy: KeyboardInputEvent | null = null;
  let isSending = false;

  const send = (): void => {
    if (!copy || page.isDestroyed()) return;
    const next = copy;
    copy = null;
    isSending = true; // The copy triggers this event, too.
    page.sendInputEvent(next);
    isSending = false;
  };

  page.on("before-input-event", (event, input) => {
    if (isSending) return;
    send();
    if (input.type !== "keyDown" || !isAltEnter(input)) return;
    event.preventDefault();
    copy = { type: "keyDown", keyCode: "Enter", modifiers: modifiersOf(input) };
    setImmediate(send); // If the copy were sent within this event, the page would also get the original.
  });
}

function isAltEnter({ key, alt, control, meta }: Input): boolean {
  return key === "Enter" && alt && !control && !meta;
}

function modifiersOf({ shift, isAutoRepeat }: Input): NonNullable<KeyboardInputEvent["modifiers"]> {
  return ["alt", ...(shift ? (["shift"] as const) : []), ...(isAutoRepeat ? (["isautorepeat"] as const) : [])];
}
