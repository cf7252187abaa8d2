export interface KeyPress {
  /** Position on the keyboard, whatever its layout: "KeyK" or "Digit0". */
  readonly code: string;
  /** Typed character, or the name of the key: "k" or "Enter". */
  readonly key: string;
  readonly ctrl: boolean;
  readonly alt: boolean;
  readonly shift: boolean;
  readonly meta: boolean;
  /** True if the key is held down and repeats. */
  readonly repeat: boolean;
}

/** Fields of a browser's keyboard event that describe the key. */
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

/** Name of a pressed key with its modifiers, such as "Ctrl+Shift+KeyR". Letters follow the user's keyboard layout. */
export function chord(press: KeyPress): string {
  const { ctrl, alt, shift, meta } = press;
  if (ctrl && alt && typesSomethingElse(press)) return `AltGr+${press.code}`;
  return `${ctrl ? "Ctrl+" : ""}${alt ? "Alt+" : ""}${shift ? "Shift+" : ""}${meta ? "Win+" : ""}${keyName(press)}`;
}

/** Name of a keyboard event's key with its modifiers: "Ctrl+KeyK". */
export function chordOf(event: KeyEvent): string {
  return chord(keyPress(event));
}

function keyName({ code, key }: KeyPress): string {
  if (code === "NumpadEnter") return "Enter";
  if (/^[a-z]$/i.test(key)) return `Key${key.toUpperCase()}`;
  const isOtherSign = code.startsWith("Key") && /^[!-~]$/.test(key);
  return SIGNS.get(key) ?? (isOtherSign ? key : code || key); // `code` is empty if another program typed the key.
}

/**
 * True if a letter or digit key types another character with AltGr, and so isn't a shortcut. Windows reports AltGr as
 * Ctrl+Alt.
 */
function typesSomethingElse({ code, key }: KeyPress): boolean {
  const [, own] = /^(?:Key|Digit)(.)$/.exec(code) ?? [];
  const isLetter = /^([a-z]|(?!\p{scx=Latin}|\p{scx=Common})\p{L})$/iu.test(key);
  return own !== undefined && !isLetter && key !== own;
}
