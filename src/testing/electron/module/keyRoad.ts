import type { Input } from "electron";
import type { KeyStep } from "../wire";

/**
 * The way of keys through the main process to a page, for the person's and for those that the app sends. Whoever takes a
 * key as it goes down keeps its sign from the page too, and its way up, until the next one goes down. One that is sent
 * while another is looked at lifts that ban.
 */
export class KeyRoad {
  private isHeldBack = false;

  constructor(
    private readonly isTaken: (input: Input) => boolean,
    private readonly pass: (key: KeyStep) => void,
  ) {}

  /** Whether the page gets it. */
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
