import { splitWhitespace } from "./text";

const ONES = `zero one two three four five six seven eight nine ten eleven twelve thirteen fourteen fifteen sixteen
  seventeen eighteen nineteen`.split(/\s+/);
const TENS = "twenty thirty forty fifty sixty seventy eighty ninety".split(" ");

const VALUES: readonly (readonly [word: string, value: number])[] = [
  ...ONES.map((word, place) => [word, place] as const),
  ...TENS.map((word, place) => [word, 20 + 10 * place] as const),
];
/**
 * Plurals of number words, as in "B thirty sixes" for several B36 cabinets. Omits "ones", because "the big ones"
 * contains no number.
 */
const SEVERAL: ReadonlyMap<string, number> = new Map(
  VALUES.filter(([word]) => word !== "one").map(([word, value]) => [several(word), value]),
);
const ADDED: ReadonlyMap<string, number> = new Map([...VALUES, ...SEVERAL]);
/**
 * Words that multiply the number before them, with their factors. In "two thousand three hundred", the word "hundred"
 * multiplies only "three".
 */
const TIMES: ReadonlyMap<string, number> = new Map([
  ["hundred", 100],
  ["dozen", 12],
]);
const SCALES: ReadonlyMap<string, number> = new Map([
  ["thousand", 1000],
  ["million", 1_000_000],
]);
/** Words for numbers below 100, without those that need two words. */
export const NUMBER_WORDS: readonly string[] = [...ADDED.keys()];
const AFTER_ARTICLE = new Set(["hundred", "thousand", "dozen"]);
const DIGITS = /^\d+$/;
const READ_OUT = /(?<![\w-])([a-z]{3,5})-([a-z]{3,5}?)(s?)(?![\w-])/gi;
/** Rejects input such as "hundred hundred hundred …", whose value would be too large to be exact. */
const LARGEST = 1e15;

/** Number that is built word by word. */
interface Sum {
  readonly thousands: number;
  readonly rest: number;
  /** Limit for the value of the next word. After "twenty" it is 10, so "five" can follow, but "twelve" can't. */
  readonly room: number;
}
const FULL_ROOM = 100;
const NOTHING: Sum = { thousands: 0, rest: 0, room: FULL_ROOM };

interface WrittenNumber {
  readonly digits: string;
  /** Index after the number's last word. */
  readonly end: number;
}

/** "two thousand five hundred" becomes "2500". Also reduces all whitespace to single spaces. */
export function spokenNumbers(text: string): string {
  const words = splitWhitespace(withNumbersApart(text));
  const written: string[] = [];
  for (let place = 0; place < words.length; ) {
    const { digits, end } = numberAt(words, place) ?? { digits: words[place] as string, end: place + 1 };
    written.push(digits);
    place = end;
  }
  return written.join(" ");
}

/** "three" becomes "3" and "oh" becomes "0". Digits stay unchanged. Null for any other word. */
export function digitOf(word: string): string | null {
  if (DIGITS.test(word)) return word;
  const spoken = word.toLowerCase();
  const value = spoken === "oh" ? 0 : ADDED.get(spoken);
  return value !== undefined && value < 10 ? String(value) : null;
}

/** "twenty-one" becomes "twenty one", and "three-six" becomes "36". "lazy-susan" stays unchanged. */
function withNumbersApart(text: string): string {
  const read = text.replace(READ_OUT, (said, first: string, second: string, more: string) => {
    const digits = [first, second].map(digitOf);
    return digits.includes(null) ? said : digits.join("") + more;
  });
  const several = read.replace(/\b([a-z]+ty)-ones\b/gi, (said, tens: string) =>
    ADDED.has(tens.toLowerCase()) ? `${(ADDED.get(tens.toLowerCase()) ?? 0) + 1}s` : said,
  );
  return several.replace(/-(?<=(\p{L}+)-)(?=(\p{L}+))/gu, (hyphen, before: string, after: string) =>
    [before, after].some(isNumberWord) ? " " : hyphen,
  );
}

/** "six" becomes "sixes", and "thirty" becomes "thirties". */
function several(word: string): string {
  return `${word.replace(/y$/, "ie").replace(/x$/, "xe")}s`;
}

export function isNumberWord(word: string): boolean {
  return [ADDED, TIMES, SCALES].some(words => words.has(word.toLowerCase()));
}

function numberAt(words: readonly string[], start: number): WrittenNumber | null {
  const wordAt = (place: number) => words[place]?.toLowerCase() ?? "";
  const first = wordAt(start);
  if (DIGITS.test(first)) {
    return wordAt(start + 1) === "point" ? withDecimals(words, first.replace(/^0+(?=\d)/, ""), start + 1) : null;
  }
  const hasArticle = (first === "a" || first === "an") && AFTER_ARTICLE.has(wordAt(start + 1));
  let end = hasArticle ? start + 1 : start;
  let sum = withWord(NOTHING, wordAt(end));
  if (!sum) return null;
  for (let longer: Sum | null = sum; longer; longer = withWord(sum, wordAt(end))) {
    sum = longer;
    end += 1;
    if (sum.room === FULL_ROOM && wordAt(end) === "and" && ADDED.has(wordAt(end + 1))) end += 1;
  }
  const digits = String(sum.thousands + sum.rest);
  return SEVERAL.has(wordAt(end - 1)) ? { digits: `${digits}s`, end } : withDecimals(words, digits, end);
}

/** Adds the next word to the number. Null if the word doesn't belong to it. */
function withWord({ thousands, rest, room }: Sum, word: string): Sum | null {
  const added = ADDED.get(word);
  if (added !== undefined) {
    return added < room ? { thousands, rest: rest + added, room: added < 20 ? 0 : 10 } : null;
  }
  const product = (rest || 1) * (TIMES.get(word) ?? SCALES.get(word) ?? Number.NaN);
  if (!(thousands + product < LARGEST)) return null;
  return SCALES.has(word)
    ? { thousands: thousands + product, rest: 0, room: FULL_ROOM }
    : { thousands, rest: product, room: FULL_ROOM };
}

/** Adds the digits after "point": "one point two five" becomes "1.25". */
function withDecimals(words: readonly string[], whole: string, end: number): WrittenNumber {
  if (words[end]?.toLowerCase() !== "point") return { digits: whole, end };
  let decimals = "";
  let place = end + 1;
  for (let digit = digitOf(words[place] ?? ""); digit !== null; digit = digitOf(words[place] ?? "")) {
    decimals += digit;
    place += 1;
  }
  return decimals === "" ? { digits: whole, end } : { digits: `${whole}.${decimals}`, end: place };
}
