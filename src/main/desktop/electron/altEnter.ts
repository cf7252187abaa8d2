import type { Input, KeyboardInputEvent, WebContents } from "electron";

/**
 * Windows beeps at Alt+Enter when a page has got it, whatever the page does with it. So this keeps it from the page, and
 * sends a copy that Windows knows nothing of. That one goes the way of the letters: after those typed before it, and
 * before those typed next.
 */
export function sendAltEnterAgain(page: WebContents): void {
  let copy: KeyboardInputEvent | null = null;
  let isSending = false;

  const send = (): void => {
    if (!copy || page.isDestroyed()) return;
    const next = copy;
    copy = null;
    isSending = true; // It comes by here itself.
    page.sendInputEvent(next);
    isSending = false;
  };

  page.on("before-input-event", (event, input) => {
    if (isSending) return;
    send();
    if (input.type !== "keyDown" || !isAltEnter(input)) return;
    event.preventDefault();
    copy = { type: "keyDown", keyCode: "Enter", modifiers: modifiersOf(input) };
    setImmediate(send); // Within this event, the copy would lift the ban on the original.
  });
}

function isAltEnter({ key, alt, control, meta }: Input): boolean {
  return key === "Enter" && alt && !control && !meta;
}

function modifiersOf({ shift, isAutoRepeat }: Input): NonNullable<KeyboardInputEvent["modifiers"]> {
  return ["alt", ...(shift ? (["shift"] as const) : []), ...(isAutoRepeat ? (["isautorepeat"] as const) : [])];
}
