import type { KeyPress } from "../desktop/desktop";

/** A key with exactly its modifiers, by its place on the keyboard: "Escape", "Ctrl+Shift+KeyR". */
export function chord({ code, ctrl, alt, shift, meta }: KeyPress): string {
  const key = code === "NumpadEnter" ? "Enter" : code;
  return `${ctrl ? "Ctrl+" : ""}${alt ? "Alt+" : ""}${shift ? "Shift+" : ""}${meta ? "Win+" : ""}${key}`;
}
