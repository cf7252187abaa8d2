import { asciiFold } from "./asciiFold";
import { NUMBER_WORD, wholeCount } from "./countWords";
import { phraseAmong } from "./familyPhrases";
import { pattern } from "./patterns";
import { SHARED_SIZE } from "./titles";
import { wordsOf } from "./words";

const COUNT = pattern`\d\d?(?=[ x])|${NUMBER_WORD}`;
const PIECE_BREAK = /, ?(?:and )?|; ?| and /;
/** "2 for the B33", "one 15", "2 30x36" */
const PIECE = pattern`^(${COUNT}) ?(?:x|-|@|of the|at|that (?:are|is))? ?((?:for|in) .*\d\d.*|\d\d.*)$`;
const TOTAL = pattern`(?:^| )(${COUNT}) `;

/**
 * The items of a row that names a kind, and then how many of it in each size: "roll outs: 2 for the B33, 4 for the B36".
 * Without a colon the counts have to add up to the kind's: "two base cabinets, one 15 and one 18". Null for other rows.
 */
export function brokenDown(text: string): readonly string[] | null {
  const [, label = "", sign, rest = ""] = /^([^:]*|[^,;]*)([:,]) ?(.+)$/.exec(asciiFold(text)) ?? [];
  const kind = phraseAmong(wordsOf(label));
  const pieces = rest.split(PIECE_BREAK).map(piece => PIECE.exec(piece));
  if (!kind || pieces.length < 2) return null;
  const counts = pieces.map(piece => wholeCount(piece?.[1] ?? "") ?? Number.NaN);
  const sum = counts.reduce((total, count) => total + count);
  const isWhole = sign === ":" ? !Number.isNaN(sum) : sum === wholeCount(TOTAL.exec(label)?.[1] ?? "");
  const named = [...kind.words, ...(label.match(SHARED_SIZE) ?? [])].join(" ");
  return isWhole ? pieces.map((piece, place) => `${counts[place]} ${named} ${piece?.[2]}`) : null;
}
