/*
 * Turns shortcuts and typed characters into the presses and releases that a keyboard would send. A
 * character goes through `signMoves`, which adds Shift where needed and hands over to
 * `chordMoves`. There `keyOf` finds the key, and the modifiers are wrapped around it.
 */
import type { Stroke } from "./wire";

/** Press or release of a key. */
export interface Move {
  readonly stroke: Stroke;
  readonly isDown: boolean;
}

interface Key {
  readonly key: string;
  readonly code: string;
  readonly number: number;
  readonly text: string | null;
}

type Held = Pick<Stroke, "shift" | "control" | "alt">;

const MODIFIERS = [
  { name: "shift", key: "Shift", code: "ShiftLeft", number: 16, text: null },
  { name: "control", key: "Control", code: "ControlLeft", number: 17, text: null },
  { name: "alt", key: "Alt", code: "AltLeft", number: 18, text: null },
] as const;

const KEYS: readonly Key[] = [
  { key: "Enter", code: "Enter", number: 13, text: "\r" },
  { key: "Escape", code: "Escape", number: 27, text: null },
  { key: " ", code: "Space", number: 32, text: " " },
  { key: "-", code: "Minus", number: 189, text: "-" },
  { key: ".", code: "Period", number: 190, text: "." },
  { key: "_", code: "Minus", number: 189, text: "_" },
];

/** Key events of a shortcut such as "Alt+Enter". The keys are released in reverse order. */
export function chordMoves(keys: string): readonly Move[] {
  const names = keys.split("+");
  const last = keyOf(names.at(-1) ?? "");
  // Modifiers follow the order of MODIFIERS, not of the text: "Control+Shift+p" presses Shift,
  // then Control.
  const modifiers = MODIFIERS.filter(({ key }) => names.slice(0, -1).includes(key));
  const down: Move[] = [];
  const up: Move[] = [];
  let held: Held = { shift: false, control: false, alt: false };
  for (const { name, ...modifier } of modifiers) {
    // A release carries the modifiers still held without this key, so it is built before `held`
    // changes. With Shift and Control, Control's release has Shift set, and Shift's comes last
    // with none.
    up.unshift({ stroke: { ...modifier, ...held, isRepeat: false }, isDown: false });
    held = { ...held, [name]: true };
    down.push({ stroke: { ...modifier, ...held, isRepeat: false }, isDown: true });
  }
  // With Control or Alt held, only Enter still produces a character.
  const text = (held.control || held.alt) && last.key !== "Enter" ? null : last.text;
  const stroke = { ...last, ...held, text, isRepeat: false };
  return [...down, { stroke, isDown: true }, { stroke, isDown: false }, ...up];
}

/** Key events of a character, with Shift if needed. */
export function signMoves(sign: string): readonly Move[] {
  // The underscore sits on the Minus key and needs Shift like a capital letter.
  return chordMoves(/[A-Z_]/.test(sign) ? `Shift+${sign}` : sign);
}

function keyOf(name: string): Key {
  const found = KEYS.find(({ key, code }) => key === name || code === name);
  if (found) return found;
  if (!/^[a-z0-9]$/i.test(name)) throw new Error(`The tests' keyboard has no key ${name}.`);
  const upper = name.toUpperCase();
  const code = /\d/.test(name) ? `Digit${name}` : `Key${upper}`;
  // For "a" this gives KeyA and 65, for "5" Digit5 and 53. `key` keeps the case given.
  return { key: name, code, number: upper.charCodeAt(0), text: name };
}
