/*
 * Turns a typed or dictated request into lower-case text in which charges, numbers and units are
 * written in a uniform way. Typed forms are settled first, then scaled numbers such as "1·5k",
 * then number words, and spoken phrases last, because those patterns need digits. The two number
 * helpers expect the "·" decimals that these rewrites produce.
 */
import { Decimal, dec } from "../../values/decimal";
import { spokenNumbers } from "../../values/spokenNumbers";
import { SPOKEN } from "../words/parts";
import { every, type Rewrite, rewritten } from "../words/rewrites";
import { CHARGE, SPOKEN_AMOUNTS } from "./amountPhrases";
import { chargeName } from "./chargeNames";

const ONES = "one|two|three|four|five|six|seven|eight|nine";

/**
 * The order matters: phone numbers go before their periods and hyphens are rewritten, and "6 1/4%"
 * becomes "6·25%" before the percent sign is replaced.
 */
const TYPED: readonly Rewrite[] = [
  // A phone number is no amount.
  [/(?<![\d$.])(?:\+?1[ .-]?)?(?:\(\d{3}\)|\d{3})[ .-]?\d{3}[ .-]?\d{4}(?!\d)/g, " ; "],
  // "Delivery ninety two b30" becomes "delivery ninety , two b30".
  [every`(?<=\b${CHARGE} (?:(?:fee|is|at|a|${ONES}) )*\w*(?:ty|hundred)) (?=(?:${ONES}) (?:more )?[a-z]+\d)`, " , "],
  [/[‘’]/g, "'"],
  [/\n/g, " ; "],
  [every`(?<=\b${SPOKEN})'s\b`, " is"],
  [/(?<=\d)\.(?=\d)/g, "·"],
  [/(?<![^\s$])\.(?=\d)/g, "0·"],
  [/(?<=\d)(?: 1\/2(?!\d)| ?½)/g, "·5"],
  [/(?<=\d)(?: 1\/4(?!\d)| ?¼)/g, "·25"],
  [/(?<=\d)(?: 3\/4(?!\d)| ?¾)/g, "·75"],
  [/%|(?:\b|(?<=\d))(?:per ?cent|pct)\b/g, " percent "],
  [/[$€£] ?(\d[\d·]*)(?: ?(k)\b)?/g, "$1$2 dollars "],
  [/(?<=\d) ?(?:[$€£]|usd\b)/g, " dollars "],
  [/(?<=\d) ?["″]|(?<=\d)'{1,2}(?!\w)/g, " inch "],
  [/\bw\//g, "with "],
  [/(?<=\d)(?=(?:ea|each|per|off|bucks)\b)/g, " "],
  [/@/g, " at "],
  [/&|(?<=\s)\+(?=\s)/g, " and "],
  [/(?<=\d|dollars )\/(?=[a-z])/g, " per "],
  [/(?<=\s)\/(?=\s)/g, " , "],
  [/[,;:!?.]/g, " $& "],
  [/[=()[\]–—~*]/g, " "],
];

const SCALED = /(?<![\w·])(\d+(?:·\d+)?) ?(hundred|thousand|grand|k)\b/g;
const TIMES: Readonly<Record<string, number>> = { hundred: 100, thousand: 1000, grand: 1000, k: 1000 };

/** Simplifies a request so that rules can find its amounts: "$1,250" becomes "1250 dollars". */
export function amountText(reading: string): string {
  // Commas inside thousands go first, because TYPED would put spaces around them.
  const typed = rewritten(
    reading
      .toLowerCase()
      .replace(/(?<![\w.,])\d{1,3}(?:,\d{3})+(?!\d)/g, withoutCommas)
      .replace(/\b[a-z]{3,}\b\.?/g, chargeName),
    TYPED,
  );
  return rewritten(spokenNumbers(typed.replace(SCALED, scaled)), SPOKEN_AMOUNTS);
}

/**
 * Allows at most 12 digits on each side of "·", so a run of 500 ones is no number.
 */
export function isNumber(word: string | undefined): word is string {
  return /^\d{1,12}(?:·\d{1,12})?$/.test(word ?? "");
}

export function toDecimal(number: string): Decimal {
  return dec(number.replace("·", "."));
}

function withoutCommas(number: string): string {
  return number.replaceAll(",", "");
}

/**
 * "1·2345k" gives "1234.5", and SPOKEN_AMOUNTS turns that period back into "·".
 */
function scaled(_: string, number: string, scale: string): string {
  return toDecimal(number)
    .times(Decimal.of(TIMES[scale] ?? 1))
    .toString();
}
