/** How the rows of a list begin with their number. */
export interface Numbering {
  /** Finds it, with the signs behind it. Its group is the number. */
  readonly mark: RegExp;
  /** Or else these may be counts as well. */
  readonly isSure: boolean;
}

/** No count is written like that. */
const MARKS = [
  /^[[(]?(\d{1,3})[.)\]](?:\s+|(?=[a-z]))/i, // 1. B30, 1.B30
  /^#(\d{1,3})\s+/, // #1 B30
  /^(?:[a-z]{1,2}-?|(?:cab|cabinet|box) #?)(\d{1,2})(?:\s*[:-]\s+|\s+(?=[a-z]{2}|[a-z]\d))/i, // A1 - B30, C-01: B30
];
/** 1 B30, 1: B30 */
const BARE = /^(\d{1,3})(?:\s*[:-]\s+|\s+)(?=\S)/;
const LEAST_BARE = 5;

/** Numbers that run 1, 2, 3 number the rows, as a long run from any other does. The rest may be counts. */
export function numberingOf(rows: readonly string[]): Numbering | null {
  const mark = MARKS.find(mark => isRun(numbersAt(mark, rows), 2));
  if (mark) return { mark, isSure: true };
  const numbers = numbersAt(BARE, rows);
  return isRun(numbers, 3) && !numbers.includes(1, 1) ? { mark: BARE, isSure: numbers.length >= LEAST_BARE } : null;
}

function numbersAt(mark: RegExp, rows: readonly string[]): readonly number[] {
  return rows.flatMap(row => mark.exec(row)?.[1] ?? []).map(Number);
}

/** Each section of a list may begin again. Ones and twos alone, "(1) B30" and "(2) B24", are counts. */
function isRun(numbers: readonly number[], least: number): boolean {
  const follows = (number: number, place: number) =>
    number === (numbers[place - 1] ?? number - 1) + 1 || (number === 1 && numbers[place - 1] !== 1);
  const isLong = numbers.length >= (numbers[0] === 1 ? least : 4);
  return isLong && numbers.every(follows) && (!numbers.includes(1, 1) || numbers.some(number => number > 2));
}
