import { asciiFold } from "../../language/asciiFold";
import { NUMBER_WORD, wholeCount } from "../../language/countWords";
import { isCabinetSize } from "../../language/families";
import { phraseAmong } from "../../language/familyPhrases";
import { everywhere, pattern } from "../../language/patterns";
import { sizesInDigits } from "../../language/spelledNumbers";
import { isTelling, wordsOf } from "../../language/words";
import { onceForText } from "../../values/once";
import { codesIn } from "../text/tokens";
import { SHARED_SIZE } from "./titles";

const COUNT = pattern`\d(?![\d"])|${NUMBER_WORD}`;
const SIZE = /\d{4}|\d\d(?:\.5)?(?:"? ?x ?\d\d(?:\.5)?)*|\d(?=")/;
/** "2", "2 @", "(1)" and "two that are" */
const COUNT_BEFORE = pattern`\(?(${COUNT})\)?(?: that (?:are|is))? ?(?:[x*@-] ?)?`;
/** "x2", "- 2" and "(2)" */
const COUNT_AFTER = / ?(?:[*=(-]? ?x|[*=(-]|qty) ?(\d)(?!\d)\)?/;
const PIECE = everywhere`(?:${COUNT_BEFORE})?(?<![\dx])(${SIZE})(?!\d)(?:"|[ws]\b)?(?:${COUNT_AFTER})?`;
const NO_PIECE = /[^\s,;:&+./()-]/;
const BREAK = /[;&+] ?$/;
const COMMA = /, ?$/;

/** In "2 for the B33" the code is only a size. */
const FOR_CODE = /\b(?:for|in) (?:the )?[a-z]{1,3}(?=\d\d)/g;
/** Any but those that say what a number is. */
const WORD = everywhere`(?<![a-z\d]|\d")(?!(?:[xwhd]|qty|with|high|tall|deep|height|depth|${NUMBER_WORD})(?![a-z]))[a-z]+(?!\d)`;
/** What was said up to the kind, whose words are marked: "we need two # units:" */
const LEAD = pattern`^(?:[^\d#]{0,80}(${COUNT}))?[^\d#]{0,80}#(?:[a-z ]{1,24}(?=:))?([:,-]?)`;

interface CountedSize {
  readonly count: number | null;
  readonly size: string;
}

/**
 * The items of a row that names one kind in several sizes: "B24, 27 and 30", "roll outs: 2 for the B33, 4 for the B36", "two
 * base cabinets, one 15 and one 18". Null for other rows.
 */
export const brokenDown = onceForText((text: string): readonly string[] | null => {
  const folded = sizesInDigits(asciiFold(text)).replace(FOR_CODE, "").replace(/ and /g, " & ");
  const codes = codesIn(folded);
  const [code = ""] = codes;
  const letters = /^[a-z]*(?=\d*$)/.exec(code)?.[0];
  const kind = code ? [] : phraseAmong(wordsOf(folded))?.words;
  if (codes.length > 1 || letters === undefined || !kind) return null;

  const shared = folded.match(SHARED_SIZE) ?? [];
  const marked = folded
    .replace(code, code.slice(letters.length))
    .replace(SHARED_SIZE, " ")
    .replace(WORD, word => marksOf(word, kind));
  const name = letters.toUpperCase() || `${kind.join(" ")} `;
  const sizes = countedSizes(marked.replace(/\s+/g, " ").replace(/ ?#[ #]*/g, "#"));
  return sizes?.map(({ count, size }) => [count ? `${count}x` : "", name + size, ...shared].join(" ").trim()) ?? null;
});

/** Words that tell nothing go. */
function marksOf(word: string, kind: readonly string[]): string {
  const telling = wordsOf(word).filter(isTelling);
  if (telling.length === 0) return "";
  return telling.every(each => kind.includes(each)) ? "#" : word;
}

/** Null where the text has anything else, or where a number may be a count or a height as well: "base 30, 12". */
function countedSizes(text: string): readonly CountedSize[] | null {
  const [lead = "", total, sign = ""] = LEAD.exec(text) ?? [];
  const rest = text.slice(lead.length).replace(/#$/, "");
  const pieces = [...rest.matchAll(PIECE)];
  const sizes = pieces.map(([, before, size = "", after]) => ({ count: wholeCount(before ?? after ?? ""), size }));
  const endsInCount = (place: number) => pieces[place - 1]?.[3] !== undefined;
  const isList = pieces.length > 2 || total !== undefined || sign !== "";
  const isApart = ({ index }: RegExpExecArray, place: number) => {
    const before = rest.slice(Math.max(index - 2, 0), index);
    return (
      place === 0 || pieces[place]?.[1] || endsInCount(place) || BREAK.test(before) || (isList && COMMA.test(before))
    );
  };
  const isAlike = ({ size }: CountedSize, place: number) =>
    (size.length === 1 || isCabinetSize(Number(size.slice(0, 2)))) &&
    size.length === sizes[0]?.size.length &&
    (place === 0 || size !== sizes[place - 1]?.size);
  const isBroken = pieces.length > 1 && pieces.every(isApart) && sizes.every(isAlike);
  if (!isBroken || NO_PIECE.test(rest.replace(PIECE, ""))) return null;
  return total === undefined ? sizes : addingUp(sizes, wholeCount(total), sign !== "");
}

/** A count before the kind is that of all, or else that of the first size: "2 wall 30x36 and one 24x36". */
function addingUp(
  sizes: readonly CountedSize[],
  total: number | null,
  isOfAll: boolean,
): readonly CountedSize[] | null {
  const uncounted = sizes.filter(({ count }) => count === null);
  if (!isOfAll && uncounted.length === 1 && uncounted[0] === sizes[0]) {
    return sizes.map(({ count, size }) => ({ count: count ?? total, size }));
  }
  return sizes.reduce((sum, { count }) => sum + (count ?? 1), 0) === total ? sizes : null;
}
