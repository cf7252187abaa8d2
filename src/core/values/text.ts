const SPACE_TEXT =
  "\t \u00a0\u1680\u2000\u2001\u2002\u2003\u2004\u2005\u2006\u2007\u2008\u2009\u200a\u202f\u205f\u3000";
export const SPACES: ReadonlySet<string> = new Set(SPACE_TEXT);
export const WHITESPACE: ReadonlySet<string> = new Set(`${SPACE_TEXT}\n\v\f\r\u0085\u2028\u2029`);

export const FOLDS: ReadonlyMap<string, string> = new Map([
  ["ß", "ss"],
  ["ẞ", "ss"],
  ["ŉ", "ʼn"],
  ["ﬀ", "ff"],
  ["ﬁ", "fi"],
  ["ﬂ", "fl"],
  ["ﬃ", "ffi"],
  ["ﬄ", "ffl"],
  ["ﬅ", "st"],
  ["ﬆ", "st"],
  ["և", "եւ"],
  ["ﬓ", "մն"],
  ["ﬔ", "մե"],
  ["ﬕ", "մի"],
  ["ﬖ", "վն"],
  ["ﬗ", "մխ"],
  ["ς", "σ"],
]);
const FOLDED = new RegExp([...FOLDS.keys()].join("|"), "g");
/** Matches text without accents, ligatures or emoji. Such text can be handled by simpler and faster code. */
const PLAIN = /^[\t-~\u2010-\u205e]*$/;

let collator: Intl.Collator | undefined;
let segmenter: Intl.Segmenter | undefined;

/** Unlike `String.trim`, removes U+0085 and keeps U+FEFF. */
export function trim(text: string): string {
  return trimmed(text, WHITESPACE);
}

/** Removes spaces at both ends, but no line breaks. */
export function trimSpaces(text: string): string {
  return trimmed(text, SPACES);
}

function trimmed(text: string, spaces: ReadonlySet<string>): string {
  let start = 0;
  let end = text.length;
  while (start < end && spaces.has(text.charAt(start))) start += 1;
  while (start < end && spaces.has(text.charAt(end - 1))) end -= 1;
  return text.slice(start, end);
}

/** Removes invisible characters, which are often copied along with phone numbers and addresses. */
export function withoutMarks(text: string): string {
  return text.replace(/\p{Cf}+/gu, "");
}

export function isWhitespace(character: string): boolean {
  return WHITESPACE.has(character);
}

export function splitWhitespace(text: string): readonly string[] {
  return text.match(/\P{White_Space}+/gu) ?? [];
}

export function allNumbers(text: string): boolean {
  return /^\p{N}+$/u.test(text);
}

/** Converts full-width and half-width characters to normal ones. */
export function foldWidth(text: string): string {
  return text.replace(/[\u3000\uff01-\uff5e\uff61-\uffdc]/g, character => character.normalize("NFKC"));
}

/** Removes differences in case, accents and ligatures, for comparisons. */
export function fold(text: string, width = false): string {
  if (PLAIN.test(text)) return text.toLowerCase();
  return (width ? foldWidth(text) : text)
    .normalize("NFD")
    .replace(/\p{Mn}+/gu, "")
    .toLowerCase()
    .replace(FOLDED, character => FOLDS.get(character) ?? character)
    .normalize("NFC");
}

/** Text for catalog searches: "B30-WS" and "b30 ws" both become "b30ws". */
export function normalize(text: string): string {
  // The result of `replace` would take ten times the memory, because it keeps all the small pieces.
  return foldedWords(text).join("");
}

/** "B30-WS" becomes "b30" and "ws". */
export function foldedWords(text: string): readonly string[] {
  if (PLAIN.test(text)) return text.toLowerCase().match(/[a-z0-9]+/g) ?? [];
  const folded = fold(text);
  return folded.match(PLAIN.test(folded) ? /[a-z0-9]+/g : /[\p{L}\p{M}\p{N}]+/gu) ?? [];
}

/** Skips empty parts. */
export function joinPresent(parts: readonly string[], separator: string): string {
  return parts.filter(part => part !== "").join(separator);
}

/** Lists the first names and counts the rest, such as "B30_WS, W3030_WS, SB36_WS and 2 more". */
export function firstOf(names: readonly string[], most = 3): string {
  const more = names.length - most;
  return names.slice(0, most).join(", ") + (more > 0 ? ` and ${more} more` : "");
}

export function sameFolded(left: string, right: string): boolean {
  return fold(left) === fold(right);
}

/** Ignores case, but not accents. */
export function sameIgnoringCase(left: string, right: string): boolean {
  return left.toLowerCase().replaceAll("ß", "ss") === right.toLowerCase().replaceAll("ß", "ss");
}

/** Sorts "B9" before "B12". Returns 0 only for identical texts. */
export function localizedStandardCompare(left: string, right: string): number {
  collator ??= new Intl.Collator(undefined, { numeric: true });
  return collator.compare(left, right) || (left < right ? -1 : left > right ? 1 : 0);
}

export function capitalized(text: string): string {
  return text.replace(/(?<![\p{L}\p{M}'’])(\p{L})|\p{L}+/gu, (letters, first) =>
    first ? letters.toUpperCase() : letters.toLowerCase(),
  );
}

function characters(text: string): Intl.Segments {
  segmenter ??= new Intl.Segmenter("en");
  return segmenter.segment(text);
}

/** Counts characters as the user sees them: a letter with its accents is one character. */
export function characterCount(text: string): number {
  if (PLAIN.test(text)) return text.replaceAll("\r\n", "\n").length;
  return [...characters(text)].length;
}

export function prefixCharacters(text: string, count: number): string {
  if (text.length <= count) return text;
  let left = count;
  for (const { index } of characters(text)) if (left-- <= 0) return text.slice(0, index);
  return text;
}

/** Cuts the text to at most `limit` UTF-16 units, without splitting a character. */
export function prefixFittingUTF16(text: string, limit: number): string {
  return text.length <= limit ? text : text.slice(0, characters(text).containing(limit)?.index ?? 0);
}

/**
 * Puts text from outside the app on one line, for use in a sentence. Cuts long text after `limit` UTF-16 units and adds
 * "…".
 */
export function excerpt(text: string, limit: number): string {
  const whole = trim(text);
  const isLonger = whole.length > limit + 1; // Replacing a single character with "…" would save nothing.
  return `${splitWhitespace(isLonger ? prefixFittingUTF16(whole, limit) : whole).join(" ")}${isLonger ? "…" : ""}`;
}

/** Shortens a name for use in a notice. */
export function nameInNotice(name: string): string {
  return excerpt(name, 28);
}

/** Text before and after the first `separator`. Without a separator: the whole text, and null. */
export function splitAtFirst(text: string, separator: string): readonly [string, string | null] {
  return splitAt(text, text.indexOf(separator), separator);
}

export function splitAtLast(text: string, separator: string): readonly [string, string | null] {
  return splitAt(text, text.lastIndexOf(separator), separator);
}

function splitAt(text: string, place: number, separator: string): readonly [string, string | null] {
  return place < 0 ? [text, null] : [text.slice(0, place), text.slice(place + separator.length)];
}

export function uuid(): string {
  const bytes = crypto
    .getRandomValues(new Uint8Array(16))
    .map((byte, index) => (index === 6 ? (byte & 0x0f) | 0x40 : index === 8 ? (byte & 0x3f) | 0x80 : byte));
  const digits = Array.from(bytes, byte => byte.toString(16).padStart(2, "0")).join("");
  return digits.toUpperCase().replace(/^(.{8})(.{4})(.{4})(.{4})/, "$1-$2-$3-$4-");
}

export function isUUID(text: string): boolean {
  return /^[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/i.test(text);
}
