import { onceForText } from "../values/once";
import { fold } from "../values/text";

const FRACTIONS = "¼½¾⅐⅑⅒⅓⅔⅕⅖⅗⅘⅙⅚⅛⅜⅝⅞";
/** What word processors and spreadsheets make of the signs on a keyboard. */
const TYPED_SIGNS: ReadonlyMap<string, string> = new Map([
  ...typedAs('"', "\u201c\u201d\u2033"),
  ...typedAs("'", "\u2018\u2019\u2032"),
  ...typedAs("x", "\u00d7"),
  ...typedAs("-", "\u2010\u2011\u2012\u2013\u2014\u2212\ufe63"),
  ...typedAs("+", "\ufe62"),
  ...typedAs("/", "\u2044"),
  ...[...FRACTIONS].flatMap(sign => typedAs(` ${sign.normalize("NFKD").replace("\u2044", "/")}`, sign)),
]);
/** The keyboard's own signs, as East Asian input methods type them: "２ × Ｂ30". */
const WIDE_SIGN = /[\uff01-\uff5e]/;
const WIDE_OFFSET = 0xfee0;
const FOREIGN_CHARACTER = /\P{ASCII}/gu;

/** Lower-case ASCII: "30½″ × 36″" gives `30 1/2" x 36"`. What has no such form becomes a space. */
export function asciiFold(text: string): string {
  // One by one: folding sorts a letter's accents, which takes seconds where it has thousands.
  return (/\P{ASCII}/u.test(text) ? text.replace(FOREIGN_CHARACTER, foldedCharacter) : text).toLowerCase();
}

const foldedCharacter = onceForText((character: string): string => {
  if (WIDE_SIGN.test(character)) return String.fromCharCode(character.charCodeAt(0) - WIDE_OFFSET);
  return TYPED_SIGNS.get(character) ?? fold(character).replace(FOREIGN_CHARACTER, " ");
});

function typedAs(typed: string, signs: string): readonly (readonly [string, string])[] {
  return [...signs].map(sign => [sign, typed]);
}
