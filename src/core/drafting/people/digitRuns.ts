import { digitOf, spokenNumbers } from "../../values/spokenNumbers";

const PHRASE_END = /[,;:!?\n]|\.(?!\d)/;

/** Finds digits said in a row, such as a phone number. Ignores pauses between them. */
export function digitRuns(reading: string): readonly string[] {
  return runsIn([reading, ...reading.split(PHRASE_END)]);
}

/** Finds digits said in a row without a pause. "12, 15, 18 and 21" are sizes, not a phone number. */
export function unbrokenDigitRuns(reading: string): readonly string[] {
  return runsIn(reading.split(PHRASE_END));
}

function runsIn(texts: readonly string[]): readonly string[] {
  const oneByOne = texts.flatMap(text => joined(text, digitOf));
  const asNumbers = texts.flatMap(text => joined(spokenNumbers(text), word => (/^\d+$/.test(word) ? word : null)));
  return [...new Set([...oneByOne, ...asNumbers])];
}

function joined(text: string, digitsOf: (word: string) => string | null): readonly string[] {
  const runs: string[] = [];
  let run = "";
  const single = text
    .toLowerCase()
    .replace(/\bdouble (\w+)/g, "$1 $1")
    .replace(/\btriple (\w+)/g, "$1 $1 $1");
  for (const word of single.split(/[^\p{L}\p{N}]+/u)) {
    const digits = digitsOf(word);
    if ((digits === null || isWholePhone(run)) && run !== "") runs.push(run);
    run = digits === null ? "" : run + digits;
  }
  return run === "" ? runs : [...runs, run];
}

/**
 * Whether the digits are a complete US phone number. The number is then found even if more digits follow, as in "617
 * 555 0134 two bases".
 */
function isWholePhone(run: string): boolean {
  return run.length === (run.startsWith("1") ? 11 : 10);
}
