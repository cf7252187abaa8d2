/*
 * Turns a keyboard event into a plain object with shorter modifier names.
 */
import type { KeyPress } from "../../desktop";

export function keyPress(event: KeyboardEvent): KeyPress {
  const { code, key, ctrlKey: ctrl, altKey: alt, shiftKey: shift, metaKey: meta, repeat } = event;
  return { code, key, ctrl, alt, shift, meta, repeat };
}
