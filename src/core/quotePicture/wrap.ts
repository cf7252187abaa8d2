import { joinPresent, prefixCharacters, prefixFittingUTF16, splitWhitespace, trim } from "../values/text";
import type { Font, Measure } from "./fonts";

/**
 * Maximum length of a measured text in UTF-16 units. Longer texts never fit on a line, and measuring them would block
 * the app.
 */
export const LONGEST_LINE = 500;

type Fits = (text: string) => boolean;

/** Breaks text into 1 to `limit` lines. The last line ends in "…" if text was cut off. */
export function wrap(text: string, width: number, font: Font, measure: Measure, limit: number): readonly string[] {
  const fits = fitsIn(width, font, measure);
  const lines: string[] = [];
  for (const paragraph of trim(text).split("\n")) {
    for (const line of paragraphLines(paragraph, fits)) {
      if (lines.length === limit) return lines.with(-1, withEllipsis(lines.at(-1) ?? "", fits));
      lines.push(line);
    }
  }
  return lines;
}

/** Shortens the text to one line. Text that is too long is cut, even within a word, and ends in "…". */
export function oneLine(text: string, width: number, font: Font, measure: Measure): string {
  const fits = fitsIn(width, font, measure);
  const line = splitWhitespace(text).join(" ");
  return fits(line) ? line : withEllipsis(line.slice(0, LONGEST_LINE), fits);
}

function fitsIn(width: number, font: Font, measure: Measure): Fits {
  return line => line.length <= LONGEST_LINE && measure(line, font) <= width;
}

function* paragraphLines(paragraph: string, fits: Fits): Generator<string> {
  let line = "";
  for (const word of splitWhitespace(paragraph)) {
    const longer = joinPresent([line, word], " ");
    if (fits(longer)) {
      line = longer;
      continue;
    }
    if (line) yield line;
    line = yield* brokenWord(word, fits);
  }
  yield line;
}

/** Breaks a word that is too long for a line. Yields the full lines and returns the rest of the word. */
function* brokenWord(word: string, fits: Fits): Generator<string, string> {
  let rest = word;
  while (!fits(rest)) {
    const start = rest.slice(0, LONGEST_LINE);
    const piece = longestBeginning(start, fits) || prefixCharacters(start, 1);
    if (piece === rest) break;
    yield piece;
    rest = rest.slice(piece.length);
  }
  return rest;
}

function withEllipsis(line: string, fits: Fits): string {
  return `${trim(longestBeginning(line, beginning => fits(`${beginning}…`)))}…`;
}

function longestBeginning(text: string, fits: Fits): string {
  let [fitting, tooLong] = [0, text.length + 1];
  while (tooLong - fitting > 1) {
    const middle = Math.floor((fitting + tooLong) / 2);
    if (fits(prefixFittingUTF16(text, middle))) fitting = middle;
    else tooLong = middle;
  }
  return prefixFittingUTF16(text, fitting);
}
