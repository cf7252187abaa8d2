import { splitWhitespace } from "../values/text";

/** Characters 0x80 to 0x9f of the WinAnsi encoding. A space marks an unused code. */
const SIGNS = "€ ‚ƒ„…†‡ˆ‰Š‹Œ Ž  ‘’“”•–—˜™š›œ žŸ";

/** Simpler characters for typographic signs, and for letters such as "ł", whose stroke can't be removed like an accent. */
const REPLACEMENTS: Readonly<Partial<Record<string, string>>> = {
  "″": '"',
  "′": "'",
  "–": "-",
  "—": "-",
  "·": "-",
  "’": "'",
  "‘": "'",
  "“": '"',
  "”": '"',
  Đ: "D",
  đ: "d",
  Ł: "L",
  ł: "l",
};

/** Invisible characters that come along when a name is copied from a web page. */
const INVISIBLE = /(?!\u00ad)\p{Cf}/gu;

/**
 * Encodes text for the built-in PDF fonts. Accents that the fonts lack are dropped, and other unsupported characters
 * become "?".
 */
export function winAnsi(text: string): readonly number[] {
  return codesOf(text).map(code => code ?? 0x3f);
}

/**
 * True if the text can be written with the built-in PDF fonts, which only have Latin letters. Some letters may lose
 * their accents.
 */
export function canWrite(text: string): boolean {
  return !codesOf(text).includes(null);
}

/** Removes characters that the built-in PDF fonts lack: "Li Wei (李伟)" becomes "Li Wei". */
export function writableName(name: string): string {
  const letters =
    name
      .replace(/\s/g, " ")
      .normalize("NFC")
      .match(/\P{M}\p{M}*/gu) ?? [];
  const written = letters.filter(canWrite).join("");
  return splitWhitespace(written.replace(/\(\s*\)/g, "")).join(" ");
}

function codesOf(text: string): readonly (number | null)[] {
  return Array.from(text.normalize("NFC").replace(INVISIBLE, ""), character => {
    const written = REPLACEMENTS[character] ?? character;
    const letter = written.replace(/\p{L}/u, accented => accented.normalize("NFD").charAt(0));
    return codeOf(written) ?? codeOf(letter);
  });
}

function codeOf(character: string): number | null {
  const code = character.codePointAt(0) ?? 0;
  if ((code >= 0x20 && code <= 0x7e) || (code >= 0xa0 && code <= 0xff)) return code;
  const place = SIGNS.indexOf(character);
  return place < 0 ? null : 0x80 + place;
}

/** Escapes text for a PDF string in parentheses. The result is ASCII. */
export function pdfEscaped(text: string): string {
  return winAnsi(text)
    .map(code => (code > 0x7e ? `\\${code.toString(8)}` : String.fromCharCode(code).replace(/[()\\]/, "\\$&")))
    .join("");
}
