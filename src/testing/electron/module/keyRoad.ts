import type { Input } from "electron";
import type { KeyStep } from "../wire";

/**
 * Passes keys through the main process to a page, as Electron does. If the app handles a key press, the page gets
 * neither its character nor its release. A key that the app itself sends meanwhile cancels this.
 */
export class KeyRoad {
  private isHeldBack = false;

  constructor(
    private readonly isTaken: (input: Input) => boolean,
    private readonly pass: (key: KeyStep) => void,
  ) {}

  /** Returns true if the page gets the key. */
  send(key: KeyStep): boolean {
    const isDown = key.step === "rawKeyDown";
    if (this.isHeldBack && !isDown) return false;
    this.isHeldBack = isDown;
    if (key.step !== "char" && this.isTaken(input(key))) return false;
    this.isHeldBack = false;
    this.pass(key);
    return true;
  }
}

function input({ step, key, code, shift, control, alt, isRepeat }: KeyStep): Input {
  return {
    ...{ type: step === "keyUp" ? "keyUp" : "keyDown", key, code, shift, control, alt, meta: false },
    ...{ isAutoRepeat: isRepeat, isComposing: false, location: 0 },
    modifiers: [
      ...(shift ? ["shift"] : []),
      ...(control ? ["control"] : []),
      ...(alt ? ["alt"] : []),
      ...(isRepeat ? ["isautorepeat"] : []),
    ],
  };
}
