import { asciiFold } from "./asciiFold";
import { APART, COUNT_LABEL, PIECES, THOUSANDS, UNIT } from "./countWords";
import { everywhere, pattern, singleSpaced } from "./patterns";

type Rewrite = (text: string) => string;

/** In this order: counts are made plain before prices go, and a price goes with its words before it goes alone. */
const REWRITES: readonly Rewrite[] = [
  shortenLabelledCounts, //  qty 2.0         → qty 2
  shortenUnitCounts, //      2.00 pcs        → 2 pcs
  keepCountOfProduct, //     2 x 350 = 700   → 2x
  dropPriceWords, //         for $350        → $350
  dropLabelledAmounts, //    price: 350, @ 350
  dropCurrencyAmounts, //    usd 350, 350 dollars
  dropDollarAmounts, //      $350
  dropThousands, //          1,200
  dropCents, //              350.00
  dropLastPriceWord, //      each, total
  closeFractions, //         3 / 4           → 3/4
  halvesAsDecimals, //       1 1/2           → 1.5
];

/** What codes, counts and descriptions are read from: lower-case ASCII with single spaces, and without prices. */
export function workingText(text: string): string {
  return REWRITES.reduce(rewritten, singleSpaced(asciiFold(text)));
}

function rewritten(text: string, rewrite: Rewrite): string {
  const changed = rewrite(text);
  return changed === text ? text : singleSpaced(changed);
}

/** Bounded, since it may begin after each of its own commas. */
const AMOUNT = /\d[\d,]{0,24}(?:\.\d{1,24})?/;
const CENTS = /\d+\.\d\d(?!\d)/;
const EACH = / ?(?:\/ ?)?(?:each|ea)\b/;
/** In "2 $350" the sign belongs to the second number. */
const CURRENCY_AFTER = /\$(?!\d)| \$(?! ?\d)| ?(?:usd|cad|dollars?)\b/;

const LABELLED_DECIMAL = everywhere`(${COUNT_LABEL}\d{1,3})(\.\d+)`;
const UNIT_DECIMAL = everywhere`${APART}(0{0,2}\d)(\.\d+)(?= ?${UNIT})`;

function shortenLabelledCounts(text: string): string {
  return text.replace(LABELLED_DECIMAL, withoutTrailingZeros);
}

/** Only below 10: a larger one may be a price. */
function shortenUnitCounts(text: string): string {
  return text.replace(UNIT_DECIMAL, withoutTrailingZeros);
}

function withoutTrailingZeros(_: string, whole: string, decimals: string): string {
  return whole + (/^\.\d*[1-9]/.exec(decimals)?.[0] ?? "");
}

const TIMES = pattern`\* ?\$?|x ?\$|x ?(?=${THOUSANDS}|${CENTS}|\d{3})`;
const TIMES_PRICE = everywhere`${APART}(?:x ?)?(\d{1,3}) ?${TIMES} ?${AMOUNT}${EACH}?(?: ?= ?\$? ?${AMOUNT})?(?![\w.])`;

function keepCountOfProduct(text: string): string {
  return text.replace(TIMES_PRICE, "$1x ");
}

const MONEY = pattern`(?:\$|usd|cad) ?\d|${AMOUNT}${CURRENCY_AFTER}|${THOUSANDS}|${CENTS}`;
const PRICE_CONNECTIVE = everywhere`\b(?:for|at|per)\b ?(?=${MONEY})`;

function dropPriceWords(text: string): string {
  return text.replace(PRICE_CONNECTIVE, "");
}

const PRICE_LABEL = /\b(?:unit )?(?:price|rate|cost|msrp|list|total|amount|ext|extended|each|ea)\b ?[:=]?|@/;
const LABELLED_AMOUNT = everywhere`${PRICE_LABEL} ?\$? ?${AMOUNT}${EACH}?`;

function dropLabelledAmounts(text: string): string {
  return text.replace(LABELLED_AMOUNT, " ");
}

const CURRENCY_AMOUNT = everywhere`(?:\b(?:usd|cad)\b ?${AMOUNT}|${APART}${AMOUNT}${CURRENCY_AFTER})${EACH}?`;

function dropCurrencyAmounts(text: string): string {
  return text.replace(CURRENCY_AMOUNT, " ");
}

const DOLLAR_AMOUNT = everywhere`\$ ?${AMOUNT}${EACH}?`;

function dropDollarAmounts(text: string): string {
  return text.replace(DOLLAR_AMOUNT, " ");
}

const THOUSANDS_AMOUNT = everywhere`\b${THOUSANDS}(?:\.\d+)?(?:${EACH}|\b)`;

function dropThousands(text: string): string {
  return text.replace(THOUSANDS_AMOUNT, " ");
}

/** "qty 2.25" and "2.25 pcs" are broken counts. Taken for prices, they would leave a sure quantity of 1. */
const BROKEN_COUNT = pattern`(?<=${COUNT_LABEL})|\d\.\d\d ${PIECES}`;
const CENTS_AMOUNT = everywhere`(?<!\S)(?!${BROKEN_COUNT})${CENTS}${EACH}?(?!\S)`;

function dropCents(text: string): string {
  return text.replace(CENTS_AMOUNT, "");
}

function dropLastPriceWord(text: string): string {
  return text.replace(/\b(?:usd|each|total)$/, "");
}

function closeFractions(text: string): string {
  return text.replace(/(?<=\d) ?\/ ?(?=\d)/g, "/");
}

const AND_A_HALF = everywhere`${APART}(\d+)[ -]+1/2\b`;

function halvesAsDecimals(text: string): string {
  return text.replace(AND_A_HALF, "$1.5");
}
