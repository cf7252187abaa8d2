import type { KeyPress } from "../desktop/desktop";

/** Whoever has pressed nothing for so long has stopped typing. In milliseconds. */
export const PAUSE = 10_000;

/**
 * A key with exactly its modifiers, by its place on the keyboard: "Escape", "Ctrl+Shift+KeyR".
 * Windows reports AltGr as Ctrl+Alt, so a letter or digit that types something else with them is no shortcut.
 */
export function chord({ code, key, ctrl, alt, shift, meta }: KeyPress): string {
  const [, own] = /^(?:Key|Digit)(.)$/.exec(code) ?? [];
  if (ctrl && alt && own && key.toUpperCase() !== own) return `AltGr+${code}`;
  const place = code === "NumpadEnter" ? "Enter" : code;
  return `${ctrl ? "Ctrl+" : ""}${alt ? "Alt+" : ""}${shift ? "Shift+" : ""}${meta ? "Win+" : ""}${place}`;
}
