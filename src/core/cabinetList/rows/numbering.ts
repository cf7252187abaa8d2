/** How a list numbers its rows, such as "1." or "A1 -". */
export interface Numbering {
  /** Matches the row number and the signs after it. Its capture group is the number. */
  readonly mark: RegExp;
  /** False if the numbers may also be quantities. */
  readonly isSure: boolean;
}

/** Row numbers in a form that is rarely used for quantities. */
const MARKS = [
  /^(\d{1,3})[.)\]](?:\s+|(?=[a-z]))/i, // 1. B30, 1.B30
  /^#(\d{1,3})\s+/, // #1 B30
  /^(?:[a-z]{1,2}-?|(?:cab|cabinet|box) #?)(\d{1,2})(?:\s*[:-]\s+|\s+(?=[a-z]{2}|[a-z]\d))/i, // A1 - B30, C-01: B30
];
/** Numbers that may be row numbers or quantities: "1 B30", "1: B30", "(1) B30". */
const UNSURE = [/^(\d{1,3})(?:\s*[:-]\s+|\s+)(?=\S)/, /^[[(](\d{1,3})[)\]]\s*(?=\S)/];
const LEAST_UNSURE = 5;

/** Finds out how the rows are numbered. Null if the numbers are quantities, or if there are none. */
export function numberingOf(rows: readonly string[]): Numbering | null {
  const mark = MARKS.find(mark => isRun(numbersAt(mark, rows), 2));
  if (mark) return { mark, isSure: true };
  for (const unsure of UNSURE) {
    const numbers = numbersAt(unsure, rows);
    if (isRun(numbers, 3) && !numbers.includes(1, 1)) return { mark: unsure, isSure: numbers.length >= LEAST_UNSURE };
  }
  return null;
}

function numbersAt(mark: RegExp, rows: readonly string[]): readonly number[] {
  return rows.flatMap(row => mark.exec(row)?.[1] ?? []).map(Number);
}

/**
 * True if the numbers are row numbers, such as 1, 2, 3. They may start again at 1 in each section. But 1, 2, 1 are
 * probably quantities.
 */
function isRun(numbers: readonly number[], least: number): boolean {
  const follows = (number: number, place: number) =>
    number === (numbers[place - 1] ?? number - 1) + 1 || (number === 1 && numbers[place - 1] !== 1);
  const isLong = numbers.length >= (numbers[0] === 1 ? least : 4);
  return isLong && numbers.every(follows) && (!numbers.includes(1, 1) || numbers.some(number => number > 2));
}
