import type { Input, KeyboardInputEvent, WebContents } from "electron";

/**
 * Windows beeps when a page gets Alt+Enter, even if the page uses it. So the page gets an artificial copy instead,
 * which Windows doesn't notice. The copy keeps its place among the characters typed before and after it.
 */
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
