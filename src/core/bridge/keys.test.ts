import { expect, test } from "vitest";
import { chord } from "./keys";

const CTRL = { ctrl: true };
const CTRL_ALT = { ctrl: true, alt: true };
const CTRL_SHIFT = { ctrl: true, shift: true };

test.each([
  { on: "a US keyboard", code: "KeyZ", key: "z", held: CTRL, pressed: "Ctrl+KeyZ" },
  { on: "a German one, where Y lies there,", code: "KeyZ", key: "y", held: CTRL, pressed: "Ctrl+KeyY" },
  { on: "a French one, where Z lies there,", code: "KeyW", key: "z", held: CTRL, pressed: "Ctrl+KeyZ" },
  { on: "a French one", code: "KeyM", key: ",", held: CTRL, pressed: "Ctrl+Comma" },
  { on: "a French one, whose digits need Shift,", code: "Digit1", key: "&", held: CTRL, pressed: "Ctrl+Digit1" },
  { on: "a German one", code: "Minus", key: "?", held: CTRL_SHIFT, pressed: "Ctrl+Shift+Slash" },
  { on: "a German one without such a key", code: "BracketLeft", key: "ü", held: CTRL, pressed: "Ctrl+BracketLeft" },
  { on: "a US one", code: "BracketRight", key: "}", held: CTRL_SHIFT, pressed: "Ctrl+Shift+BracketRight" },
  { on: "Dvorak", code: "KeyI", key: "c", held: CTRL, pressed: "Ctrl+KeyC" },
  { on: "Dvorak", code: "KeyZ", key: ";", held: CTRL, pressed: "Ctrl+;" },
  { on: "a Russian one", code: "KeyZ", key: "я", held: CTRL, pressed: "Ctrl+KeyZ" },
  { on: "a Hebrew one", code: "KeyZ", key: "ז", held: CTRL, pressed: "Ctrl+KeyZ" },
  { on: "a Russian one", code: "KeyA", key: "ф", held: CTRL_ALT, pressed: "Ctrl+Alt+KeyA" },
  { on: "a US one", code: "KeyA", key: "A", held: CTRL_ALT, pressed: "Ctrl+Alt+KeyA" },
  { on: "a Polish one, where it types a letter,", code: "KeyA", key: "ą", held: CTRL_ALT, pressed: "AltGr+KeyA" },
  { on: "a German one, where it types a sign,", code: "KeyM", key: "µ", held: CTRL_ALT, pressed: "AltGr+KeyM" },
  { on: "a German one, where it types a sign,", code: "Digit0", key: "}", held: CTRL_ALT, pressed: "AltGr+Digit0" },
  { on: "a US one", code: "Digit0", key: "0", held: CTRL_ALT, pressed: "Ctrl+Alt+Digit0" },
  { on: "none, by a scanner's program", code: "", key: "Enter", held: { alt: true }, pressed: "Alt+Enter" },
  { on: "any", code: "NumpadEnter", key: "Enter", held: { alt: true, shift: true }, pressed: "Alt+Shift+Enter" },
])("$code is $pressed on $on typing $key", ({ code, key, held, pressed }) => {
  const press = { code, key, ctrl: false, alt: false, shift: false, meta: false, repeat: false, ...held };
  expect(chord(press)).toBe(pressed);
});
