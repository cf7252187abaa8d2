import { phraseAmong } from "./familyPhrases";
import { type Shape, shapeOf } from "./skuShape";
import { COUNT_TOKEN, SKU_TOKEN, tokensOf } from "./tokens";
import { wordsOf } from "./words";
import { workingText } from "./workingText";

/** What a piece of a row names, as far as that shows without the catalog. */
interface Named {
  readonly isCode: boolean;
  readonly families: readonly string[];
  readonly size: string | undefined;
}

/** After each semicolon and comma, but not within "1,200". */
const PIECE_END = /(?<=[;,])(?!(?<=\d,)\d{3}(?!\d))/;
const SEPARATOR_AT_END = /[;,]$/;
const SIZE = /\b\d\d(?!\d)/;

/**
 * Cuts a row at each comma or semicolon that another item follows: a code, or a kind of cabinet with a size. Whatever
 * else follows one stays with the item before, as in "VSD3621, left", "B30, 2" and "SB36, sink base 36".
 */
export function splitItems(body: string): readonly string[] {
  const pieces = body.split(PIECE_END);
  if (pieces.length < 2 || isBareCount(pieces[0] ?? "")) return body === "" ? [] : [body];
  const items = [""];
  let current: Named | null = null;
  for (const piece of pieces) {
    const named = namedIn(piece);
    if (named && current && !isSameItem(named, current)) items.push(piece);
    else items[items.length - 1] += piece;
    current = named ?? current;
  }
  return items.length === 1 ? items : items.map(item => item.trim().replace(SEPARATOR_AT_END, "").trim());
}

/** In "2, B15, 3, B30" each count belongs to what follows it, which `splitCounts` knows. */
function isBareCount(piece: string): boolean {
  return COUNT_TOKEN.test(tokensOf(workingText(piece)).join(""));
}

function namedIn(piece: string): Named | null {
  const working = workingText(piece);
  const code = tokensOf(working).find(token => SKU_TOKEN.test(token) && !COUNT_TOKEN.test(token));
  if (code) return namedBy(shapeOf(code));
  const size = SIZE.exec(working)?.[0];
  const phrase = size && phraseAmong(wordsOf(working));
  return phrase ? { isCode: false, families: phrase.families, size } : null;
}

function namedBy({ family, dims }: Shape): Named {
  return { isCode: true, families: [family], size: dims[0] };
}

/** A code and its description. */
function isSameItem(left: Named, right: Named): boolean {
  const isSameFamily = left.families.some(family => right.families.includes(family));
  return left.isCode !== right.isCode && isSameFamily && left.size === right.size;
}
