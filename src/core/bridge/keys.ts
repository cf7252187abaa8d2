export interface KeyPress {
  /** The key's place on the keyboard, such as "KeyK" or "Digit0". */
  readonly code: string;
  /** What it types, or its name. */
  readonly key: string;
  readonly ctrl: boolean;
  readonly alt: boolean;
  readonly shift: boolean;
  readonly meta: boolean;
  /** The key is held. */
  readonly repeat: boolean;
}

/** What a page's keyboard events have of it. */
type KeyEvent = Pick<KeyPress, "code" | "key" | "repeat"> & {
  readonly ctrlKey: boolean;
  readonly altKey: boolean;
  readonly shiftKey: boolean;
  readonly metaKey: boolean;
};

const SIGNS: ReadonlyMap<string, string> = new Map([
  [",", "Comma"],
  ["/", "Slash"],
  ["?", "Slash"],
  ["[", "BracketLeft"],
  ["{", "BracketLeft"],
  ["]", "BracketRight"],
  ["}", "BracketRight"],
]);

export function keyPress(event: KeyEvent): KeyPress {
  const { code, key, ctrlKey: ctrl, altKey: alt, shiftKey: shift, metaKey: meta, repeat } = event;
  return { code, key, ctrl, alt, shift, meta, repeat };
}

/**
 * A key with exactly its modifiers, under its name on a US keyboard: "Escape", "Ctrl+Shift+KeyR". It is the key that
 * types this Latin letter or sign on the person's own keyboard. With other letters, such as Cyrillic ones, it is the key
 * in that place.
 */
export function chord(press: KeyPress): string {
  const { ctrl, alt, shift, meta } = press;
  if (ctrl && alt && typesSomethingElse(press)) return `AltGr+${press.code}`;
  return `${ctrl ? "Ctrl+" : ""}${alt ? "Alt+" : ""}${shift ? "Shift+" : ""}${meta ? "Win+" : ""}${keyName(press)}`;
}

/** The same for a page's event. */
export function chordOf(event: KeyEvent): string {
  return chord(keyPress(event));
}

function keyName({ code, key }: KeyPress): string {
  if (code === "NumpadEnter") return "Enter";
  if (/^[a-z]$/i.test(key)) return `Key${key.toUpperCase()}`;
  const isOtherSign = code.startsWith("Key") && /^[!-~]$/.test(key);
  return SIGNS.get(key) ?? (isOtherSign ? key : code || key); // What a program types has no place on a keyboard.
}

/** Windows reports AltGr as Ctrl+Alt, so a letter or digit that types something else with them is no shortcut. */
function typesSomethingElse({ code, key }: KeyPress): boolean {
  const [, own] = /^(?:Key|Digit)(.)$/.exec(code) ?? [];
  const isLetter = /^([a-z]|(?!\p{scx=Latin}|\p{scx=Common})\p{L})$/iu.test(key);
  return own !== undefined && !isLetter && key !== own;
}
