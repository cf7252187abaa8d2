import { pattern } from "./patterns";

const ONE_TO_TWENTY = `one two three four five six seven eight nine ten eleven twelve thirteen fourteen fifteen sixteen
  seventeen eighteen nineteen twenty`.split(/\s+/);
const NUMBER_WORDS: ReadonlyMap<string, number> = new Map([
  ...ONE_TO_TWENTY.map((word, place) => [word, place + 1] as const),
  ["single", 1],
  ["pair", 2],
  ["couple", 2],
]);

export const SPELLED_NUMBER = new RegExp(`(?:${ONE_TO_TWENTY.join("|")})\\b`);
export const NUMBER_WORD = pattern`${SPELLED_NUMBER}|(?:single|pair|couple)\b`;
export const WORD_COUNT_TOKEN = pattern`^${NUMBER_WORD}$`;

export const COUNT_LABEL = /\b(?:qty|qnty|quantity|count) ?[:=#.-]? ?/;
/** Units that only follow a quantity, unlike "each", which can also follow a price. */
export const PIECES =
  /(?:pcs?|pieces?|pzas?|piezas?|pecas?|szt|stk|stuck|units?|nos|ct|sticks?|lengths?|off|needed|req(?:'d|d|uired)?)\b/;
export const UNIT = pattern`${PIECES}|(?:ea|each)\b`;

/** Text after a number that makes it a size instead of a quantity: a unit or a dimension. */
export const SIZE_UNIT =
  /"|''?|-?inch(?:es)?\b|(?:in|ft|feet|foot|lf|lin|linear|wide|high|tall|deep|mm|(?<=\d\d ?)cm)\b/;
export const SIZE_LETTER = /[whd]\b/;

const FEATURE_WORD = /(?:door|dr(?:a?we?r?)?|dwr|bowl|tier|way|lite|side)s?|shelf|shelves|bins|cans/;
/** Text after a number that counts parts of a cabinet: "3 drawer base" is one cabinet, "3 drawer bases" are three. */
export const FEATURE = pattern`^[ -]?(?:(?:equal|deep|shallow|large|small|top) )?(?:${FEATURE_WORD})\b(?! (?:bases|cabinets)\b)`;
/** Text after a number that counts parts or accessories of a cabinet: "with 2 trays". */
export const EXTRA = pattern`${FEATURE}|^[ -]?(?:(?:hinge|panel|piece|part|tray|bin|roll-?out)s?|glass)\b`;

/** Plural noun after a number, which makes the number a quantity: "2 wall cabinets", but not "24 with doors". */
export const SEVERAL = /^ ?(?:(?!w |with )[a-z-]+ ){0,3}[a-z]{2,}[^s\W]s\b/;

/** Larger numbers aren't read as a quantity if they could also be a size or a price. */
export const LARGEST_BARE_COUNT = 20;

/** Prevents matching a number inside a word or inside another number. */
export const APART = /(?<![\w.])/;
/** Number such as "1,200". The repetition is limited, because an unlimited one can be very slow. */
export const THOUSANDS = /\d{1,3}(?:,\d{3}){1,6}/;

/** Whole number that a text such as "12", "two" or "pair" means. Null for fractions, and for words above "twenty". */
export function wholeCount(written: string): number | null {
  return /^\d+(?:\.0+)?$/.test(written) ? Number(written) : (NUMBER_WORDS.get(written) ?? null);
}
