/*
 * Keeps one action per key string and runs it when the simulated user presses exactly those keys.
 */
import type { GlobalShortcut } from "electron";
import type { Stroke } from "../wire";
import { Known } from "./known";
import { readiness } from "./readiness";

class GlobalShortcutDouble extends Known implements Pick<GlobalShortcut, "register" | "unregister"> {
  private readonly actions = new Map<string, () => void>();

  register(keys: string, action: () => void): boolean {
    readiness.needed("globalShortcut");
    // Keys that are already registered keep their first action, and the caller learns of the
    // refusal from false.
    if (this.actions.has(keys)) return false;
    this.actions.set(keys, action);
    return true;
  }

  unregister(keys: string): void {
    readiness.needed("globalShortcut");
    this.actions.delete(keys);
  }

  /** Returns true if the keys are a registered shortcut, which no window receives. */
  press({ control, alt, shift, code }: Stroke): boolean {
    // Modifiers are joined in a fixed order, so control, shift and the code F9 match
    // "Ctrl+Shift+F9" but not "Shift+Ctrl+F9".
    const action = this.actions.get(`${control ? "Ctrl+" : ""}${alt ? "Alt+" : ""}${shift ? "Shift+" : ""}${code}`);
    action?.();
    return action !== undefined;
  }
}

export const globalShortcut = new GlobalShortcutDouble();
