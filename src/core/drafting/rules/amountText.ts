/*
 * Rewrites a reading into plain lower-case words, so that the code that looks for amounts can
 * split on spaces and compare whole words. Typed signs are spelled out first, then scales are
 * multiplied out, spoken numbers become digits, phone numbers are blanked, and set phrases are
 * reduced to a few fixed words. Each step expects the output of the one before, so their order
 * matters. `isNumber` and `toDecimal` read the "·" form that these steps write.
 */
import { CatalogCategory } from "../../catalog/catalogCategory";
import { Decimal, dec } from "../../values/decimal";
import { spokenNumbers } from "../said/spokenNumbers";

type Rewrite = readonly [found: RegExp, written: string];

/** A decimal point is written "·", since a full stop ends a sentence. */
const NUMBER = String.raw`\d+(?:·\d+)?`;
const CHARGE = "(?:delivery|shipping|freight|assembly|discount|tax|taxes)";

/**
 * Rows run from top to bottom on each other's output. Dotted phone numbers must go before the
 * decimal row changes their stops, and decimals must be written "·" before the punctuation row
 * sets every "." apart. "$6.25/box" becomes "6·25 dollars per box", as the slash row looks for the
 * "dollars" written above it.
 */
const TYPED: readonly Rewrite[] = [
  [/[‘’]/g, "'"],
  [/[“”]/g, '"'],
  [/(?<!\S)"([^"]*)"/g, " $1 "],
  [/\n/g, " ; "],
  // A phone number, an order number.
  [/\b\d{3}\.\d{3}\.\d{4}\b|#\s?\d+/g, " "],
  [/(?<=\d)\.(?=\d)/g, "·"],
  [/(?<![^\s$])\.(?=\d)/g, "0·"],
  [/(?<=\d)(?: 1\/2(?!\d)| ?½)/g, "·5"],
  [/(?<=\d)(?: 1\/4(?!\d)| ?¼)/g, "·25"],
  [/(?<=\d)(?: 3\/4(?!\d)| ?¾)/g, "·75"],
  [/%|\b(?:per cent|pct)\b/g, " percent "],
  [/[$€£] ?(\d[\d·]*)(?: ?(k)\b)?/g, "$1$2 dollars "],
  [/(?<=\d) ?(?:[$€£]|usd\b)/g, " dollars "],
  [/(?<=\d) ?["″]|(?<=\d)'{1,2}(?!\w)/g, " inch "],
  [/\bw\/o\b/g, "without"],
  [/\bw\//g, "with "],
  [/@/g, " at "],
  [/&|(?<=\s)\+(?=\s)/g, " and "],
  [/(?<=\d|dollars )\/(?=[a-z])/g, " per "],
  [/(?<=\s)\/(?=\s)/g, " , "],
  // "10-percent", but not "BBC36-12".
  [/(?<![\w·-])([\d·]+)-(?=[a-z])/g, "$1 "],
  [/[,;:!?.]/g, " $& "],
  [/[=()[\]–—~*]/g, " "],
];

/**
 * The one to three capitals right before a digit in the catalog's SKUs, hyphen ignored. They let a
 * spoken "b 30" be joined into "b30" if "b" is among them.
 */
const SKU_LETTERS = new Set(
  CatalogCategory.rows.flatMap(([sku]) => /^[A-Z]{1,3}(?=\d)/.exec(sku.replace("-", "")) ?? []),
);
/**
 * Two digits followed by one of these are a price, not the end of a SKU: "b 24 30" joins to
 * "b2430", but "b 24 50 dollars" to "b24 50 dollars".
 */
const PRICE_AFTER = "(?: dollars| bucks| percent| each| apiece| per)";

/**
 * Order counts here too: "dont" becomes "don't" before the row that drops "why don't we".
 */
const SPOKEN: readonly Rewrite[] = [
  [/(?<=\d)\.(?=\d)/g, "·"],
  [/(?<=\d) and (?:a )?half\b/g, "·5"],
  [/(?<=\d) and (?:a )?quarter\b/g, "·25"],
  [/(?<=\d) and 3 quarters\b/g, "·75"],
  // "One oh five."
  [/(?<=\b\d) oh (?=\d\b)/g, " 0"],
  [/\bhalf (?:off|price)\b/g, "50 percent off"],
  [
    new RegExp(
      String.raw`(?<![\w'·])(${[...SKU_LETTERS].join("|").toLowerCase()}) (\d+)(?: (\d\d)(?!${PRICE_AFTER}))?(?![\w·])`,
      "g",
    ),
    "$1$2$3",
  ],
  [new RegExp(`(?<=${CHARGE}(?: fee| charge)?) n?or (?=${CHARGE})`, "g"), " and "],
  [/\bdown to\b/g, "at"],
  [/\bdown (?:by )?(?=\d)/g, "off "],
  [/\bea\b/g, "each"],
  [/\ba piece\b/g, "apiece"],
  [/(?<=\d|dollars) an? (?=(?:pop|unit|box|cabinet|base|door|drawer|panel|filler|upper)\b)/g, " per "],
  [new RegExp(`(${CHARGE}|it)'s\\b`, "g"), "$1 is"],
  [/\bdo not\b|\bdont\b/g, "don't"],
  [/\b(?:instead of|rather than)\b/g, "not"],
  [new RegExp(`\\bfrom (?=(?:the )?${NUMBER}(?: percent| dollars)? (?:down |up )?to\\b)`, "g"), "not "],
  [/\b(?:for free|on us|on the house|(?:at |for )?no (?:extra )?(?:charge|cost))\b/g, "free"],
  // "Take off the delivery", "take the delivery fee off", but not "take 10 off".
  [new RegExp(`\\b(?:take|leave) (?:off|out|away) (?=(?:the |that )?${CHARGE})`, "g"), "remove "],
  [
    new RegExp(
      `\\b(?:take|leave) (?=(?:the |that )?(?:\\S+ ){0,2}?${CHARGE}(?: fee| charge)? (?:off|out|away)\\b)`,
      "g",
    ),
    "remove ",
  ],
  [/\bget rid of\b|\bnever mind\b|\bhold off on\b/g, "remove"],
  [/\bwhy (?:not|don't (?:we|you))\b|\bfeel free to\b/g, " "],
  // "This one."
  [/\b(the|this|that|each|every|which|last|other|another) 1\b(?! (?:\d|percent|dollar))/g, "$1"],
];

/**
 * The lookbehind keeps a match from starting inside a SKU or halfway through a number. "2·5k"
 * becomes 2500.
 */
const SCALED = new RegExp(String.raw`(?<![\w·])(${NUMBER}) ?(hundred|thousand|grand|k)\b`, "g");
const TIMES: Readonly<Record<string, number>> = { hundred: 100, thousand: 1000, grand: 1000, k: 1000 };

/** A reading in lower case in which each amount is one word of digits, and each sign and set phrase a plain word. */
export function amountText(reading: string): string {
  // Commas within thousands go first, or the punctuation row would split "1,250" into two numbers.
  const typed = rewritten(reading.toLowerCase().replace(/(?<![\w.,])\d{1,3}(?:,\d{3})+(?!\d)/g, withoutCommas), TYPED);
  const spoken = spokenNumbers(typed.replace(SCALED, scaled));
  // Phone numbers are looked for only now, when spoken digits are digits too, and before the SKU
  // row can join any of them to a letter.
  return rewritten(spoken.replace(/(?<![\w·])\d+(?:[ -]+(?:\d+|oh)(?![\w·]))*/g, withoutPhone), SPOKEN);
}

/**
 * Takes undefined, so callers may look past the last word. Signs, and more than 12 digits on
 * either side of the point, don't pass.
 */
export function isNumber(word: string | undefined): word is string {
  return /^\d{1,12}(?:·\d{1,12})?$/.test(word ?? "");
}

export function toDecimal(number: string): Decimal {
  return dec(number.replace("·", "."));
}

function rewritten(text: string, rewrites: readonly Rewrite[]): string {
  return rewrites.reduce((rest, [found, written]) => rest.replace(found, written), text);
}

function withoutCommas(number: string): string {
  return number.replaceAll(",", "");
}

function scaled(_: string, number: string, scale: string): string {
  return toDecimal(number)
    .times(Decimal.of(TIMES[scale] ?? 1))
    .toString();
}

/** Phone numbers are said in groups that end after the third and the sixth digit, if not one by one. */
function withoutPhone(digits: string): string {
  // The running count of digits after each group: "555 123 4567" gives 3, 6, 10.
  const ends: number[] = [];
  for (const group of digits.replaceAll("oh", "0").match(/\d+/g) ?? []) ends.push((ends.at(-1) ?? 0) + group.length);
  const length = ends.at(-1) ?? 0;
  const breaks = { 7: [3], 10: [3, 6], 11: [1, 4, 7] }[length];
  // Ten digits need groups ending at 3 and 6, so "555 123 4567" is blanked. "1200 350" has seven
  // digits but ends at 4 and 7, not at 3, and stays. An unbroken run of 7, 10 or 11 digits goes as
  // well; other lengths are kept.
  return breaks && (ends.length === 1 || breaks.every(end => ends.includes(end))) ? " " : digits;
}
