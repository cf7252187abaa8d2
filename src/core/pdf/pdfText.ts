import { splitWhitespace } from "../values/text";

/** What WinAnsi has from 0x80 to 0x9f. It leaves some of these places empty. */
const SIGNS = "€ ‚ƒ„…†‡ˆ‰Š‹Œ Ž  ‘’“”•–—˜™š›œ žŸ";

/** Typographic signs are written plainly, as one would type them. */
const PLAIN: Readonly<Partial<Record<string, string>>> = {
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

/** Marks that come along when a name is copied from a web page. */
const INVISIBLE = /(?!\u00ad)\p{Cf}/gu;

/** In WinAnsi, the encoding of the PDF's own fonts. A letter that it lacks loses its accent, any other sign is "?". */
export function winAnsi(text: string): readonly number[] {
  return codesOf(text).map(code => code ?? 0x3f);
}

/** The PDF's own fonts have all of the text, if need be without accents. They have Latin letters only. */
export function canWrite(text: string): boolean {
  return !codesOf(text).includes(null);
}

/** What the PDF's own fonts have of a name: "Li Wei" of "Li Wei (李伟)". */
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
    const written = PLAIN[character] ?? character;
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

/** The text as it stands between a PDF's parentheses, in ASCII. */
export function pdfEscaped(text: string): string {
  return winAnsi(text)
    .map(code => (code > 0x7e ? `\\${code.toString(8)}` : String.fromCharCode(code).replace(/[()\\]/, "\\$&")))
    .join("");
}
