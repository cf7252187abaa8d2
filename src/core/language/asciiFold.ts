import { onceForText } from "../values/once";
import { fold } from "../values/text";

const FRACTIONS = "¼½¾⅐⅑⅒⅓⅔⅕⅖⅗⅘⅙⅚⅛⅜⅝⅞";
/** Keyboard characters for the typographic characters that word processors and spreadsheets insert. */
const TYPED_SIGNS: ReadonlyMap<string, string> = new Map([
  ...typedAs('"', "\u201c\u201d\u2033"),
  ...typedAs("'", "\u2018\u2019\u2032"),
  ...typedAs("x", "\u00d7"),
  ...typedAs("-", "\u2010\u2011\u2012\u2013\u2014\u2212\ufe63"),
  ...typedAs("+", "\ufe62"),
  ...typedAs("/", "\u2044"),
  ...[...FRACTIONS].flatMap(sign => typedAs(` ${sign.normalize("NFKD").replace("\u2044", "/")}`, sign)),
]);
/** Full-width characters typed with East Asian input methods, such as "Ｂ" for "B". */
const WIDE_SIGN = /[\uff01-\uff5e]/;
const WIDE_OFFSET = 0xfee0;
const FOREIGN_CHARACTER = /\P{ASCII}/gu;

/**
 * Converts text to lower-case ASCII: "30½″ × 36″" becomes `30 1/2" x 36"`. Characters without an ASCII form become
 * spaces.
 */
export function asciiFold(text: string): string {
  // Folds each character alone, because folding a letter with thousands of accents takes seconds.
  return (/\P{ASCII}/u.test(text) ? text.replace(FOREIGN_CHARACTER, foldedCharacter) : text).toLowerCase();
}

const foldedCharacter = onceForText((character: string): string => {
  if (WIDE_SIGN.test(character)) return String.fromCharCode(character.charCodeAt(0) - WIDE_OFFSET);
  return TYPED_SIGNS.get(character) ?? fold(character).replace(FOREIGN_CHARACTER, " ");
});

function typedAs(typed: string, signs: string): readonly (readonly [string, string])[] {
  return [...signs].map(sign => [sign, typed]);
}
