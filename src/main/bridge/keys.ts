import type { KeyPress } from "../desktop/desktop";

/** A key with exactly its modifiers, by its place on the keyboard: "Escape", "Ctrl+Shift+KeyR". */
export function chord({ code, ctrl, alt, shift, meta }: KeyPress): string {
  return `${ctrl ? "Ctrl+" : ""}${alt ? "Alt+" : ""}${shift ? "Shift+" : ""}${meta ? "Win+" : ""}${code}`;
}
