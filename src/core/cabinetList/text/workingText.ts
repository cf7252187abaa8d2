import { asciiFold } from "../../language/asciiFold";
import { APART, COUNT_LABEL, PIECES, SIZE_UNIT, THOUSANDS, UNIT } from "../../language/countWords";
import { everywhere, pattern, singleSpaced } from "../../language/patterns";
import { sizesInDigits } from "../../language/spelledNumbers";
import { onceForText } from "../../values/once";
import { withoutOtherNumbers } from "../count/otherNumbers";
import { handsTogether } from "./handsTogether";

type Rewrite = (text: string) => string;

/** What people write in their own ways, made plain. */
const PLAINER: readonly Rewrite[] = [
  withInFull, //             w/ 2 doors
  withoutLeaders, //         B30......2, B30 _2_, qty ___
  closeSizeLetters, //       30 w, 36 h      → 30w, 36h
  sizesInDigits, //          thirty-six wide → 36 wide
  withoutOtherNumbers, //    for apt 4, by 3/15
  codesInOrder, //           36sb            → sb36
  handsTogether, //          1 left 1 right  → qty 2
  countAfterSlash, //        36 / 2          → 36 qty 2
];

/** In this order: counts are made plain before prices go, and a price goes with its words before it goes alone. */
const WITHOUT_PRICES: readonly Rewrite[] = [
  shortenLabelledCounts, //  qty 2.0         → qty 2
  shortenUnitCounts, //      2.00 pcs        → 2 pcs
  shortenBareCounts, //      02, 2.0         → 2
  keepCountOfProduct, //     2 x 350 = 700   → 2x
  dropLabelledAmounts, //    price: 350, @ 350
  dropBareAmounts, //        289 ea
  dropCurrencyAmounts, //    usd 350, 350 dollars
  dropDollarAmounts, //      $350
  dropThousands, //          1,200
  dropCents, //              350.00
  dropLastPriceWord, //      each, total
  halvesAsDecimals, //       1 1/2           → 1.5
];

/**
 * What codes, counts and descriptions are read from: lower-case ASCII with single spaces, and without prices. Each stage of a
 * match asks for it.
 */
export const workingText = onceForText((text: string): string =>
  [...PLAINER, ...WITHOUT_PRICES].reduce(rewritten, folded(text)),
);

/** The same, but with all else that somebody wrote. */
export function withoutPrices(text: string): string {
  return WITHOUT_PRICES.reduce(rewritten, folded(text));
}

function folded(text: string): string {
  return singleSpaced(asciiFold(text));
}

function rewritten(text: string, rewrite: Rewrite): string {
  const changed = rewrite(text);
  return changed === text ? text : singleSpaced(changed);
}

function withInFull(text: string): string {
  return text.replace(/\bw(?:\/ ?(?!o\b)| (?=\d [a-z]{3}))/g, "with ");
}

function withoutLeaders(text: string): string {
  return text.replace(/_{2,}/g, "?").replace(/\.{2,}|(?<!\S)_|_(?!\S)/g, " ");
}

/** Some write the width first, as they measure it. */
function codesInOrder(text: string): string {
  return text.replace(/(?<!\S)(\d\d(?!w)|\d{4})(s?b|db|ls|w)(?![\w"'])/g, "$2$1");
}

/** Or else "w, 36" would be a code. */
function closeSizeLetters(text: string): string {
  return text.replace(/(?<=\d"?) (?=[whd]\b(?! ?\d))/g, "");
}

function countAfterSlash(text: string): string {
  return text.replace(/(?<=\w\w) ?\/ ?(?=\d(?![\w./"']))/g, " qty ");
}

/** Bounded, since it may begin after each of its own commas. */
const AMOUNT = /\d[\d,]{0,24}(?:\.\d{1,24})?/;
const CENTS = /\d+\.\d\d(?!\d)/;
const EACH = / ?(?:\/ ?)?(?:each|ea|apiece)\b/;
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

/** With two decimals it may be a price. */
function shortenBareCounts(text: string): string {
  return text.replace(/(?<!\S)0?(\d)(?:\.0)?(?!\S)/g, "$1");
}

function withoutTrailingZeros(_: string, whole: string, decimals: string): string {
  return whole + (/^\.\d*[1-9]/.exec(decimals)?.[0] ?? "");
}

/** A smaller number may be a size or a count. */
const LIKE_PRICE = pattern`\$|${THOUSANDS}|${CENTS}|\d{3}`;
const TIMES = pattern`[x*] ?(?=${LIKE_PRICE})\$?`;
const TIMES_PRICE = everywhere`${APART}(?<!\d-)(?:x ?)?(\d{1,3}) ?${TIMES} ?${AMOUNT}${EACH}?(?: ?= ?\$? ?${AMOUNT})?(?![\w.])`;

function keepCountOfProduct(text: string): string {
  return text.replace(TIMES_PRICE, "$1x ");
}

const PRICE_LABEL = pattern`\b(?:unit )?(?:price|rate|cost|msrp|list|net|amount|ext|extended)\b(?: ?[:=]|(?= ?${LIKE_PRICE}))|@`;
/** "10 ea 8' toe kick" has no price, and "2 each 30x36" neither. */
const BEFORE_PRICE = pattern`\b(?:each|ea|at|for|total)\b ?[:=]? ?(?=${LIKE_PRICE})`;
const LABELLED_AMOUNT = everywhere`(?:${PRICE_LABEL}|${BEFORE_PRICE}) ?\$? ?${AMOUNT}(?![.,]?\d| ?${SIZE_UNIT})(?: dollars)?${EACH}?(?: ?= ?\$? ?${AMOUNT})?`;

function dropLabelledAmounts(text: string): string {
  return text.replace(LABELLED_AMOUNT, " ");
}

/** "289 ea", and the last of "DB18 2 318 636" */
const BARE_AMOUNT = everywhere`${APART}\d{3}${EACH}|(?<=[a-z]\d{2,6}[a-z]? \d\d?(?: ea| pcs?)?)(?: \d{3,4}){1,2}$`;

function dropBareAmounts(text: string): string {
  return text.replace(BARE_AMOUNT, " ");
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
const CENTS_AMOUNT = everywhere`(?<![^\s(])(?!${BROKEN_COUNT})${CENTS}${EACH}?(?![^\s)])`;

function dropCents(text: string): string {
  return text.replace(CENTS_AMOUNT, "");
}

function dropLastPriceWord(text: string): string {
  return text.replace(/(?<!(?<![\w.,])\d\d? (?:in )?)\b(?:usd|each|total)$/, "");
}

const AND_A_HALF = everywhere`${APART}(\d+)[ -]+1/2\b`;

function halvesAsDecimals(text: string): string {
  return text.replace(AND_A_HALF, "$1.5");
}
