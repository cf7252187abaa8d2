import type { KeyPress } from "../../../../core/bridge/keys";

/** True if the pressed keys are the shortcut, such as "Ctrl+Shift+Space". */
export function isShortcut(shortcut: string, { code, ctrl, alt, shift, meta }: KeyPress): boolean {
  const keys = shortcut.split("+");
  const name = keys.pop() ?? "";
  return (
    [name, `Key${name}`, `Digit${name}`].includes(code) &&
    keys.includes("Ctrl") === ctrl &&
    keys.includes("Alt") === alt &&
    keys.includes("Shift") === shift &&
    !meta
  );
}
