import { onceForEach } from "../../values/once";
import { isLightWord } from "../charges/namedItems";
import { NEGATION } from "../words/clauses";
import { phrases, wordSet } from "../words/phrases";
import { ASKED } from "../words/requests";
import { type Rewrite, rewritten } from "../words/rewrites";
import { type LineRequest, type Names, namesIn } from "./lineRequests";
import { CHANGES, linesAsked, OTHER_TOPIC, STAYS, verbsOf } from "./lineVerbs";
import { isOfAny, type Mention } from "./mentions";
import type { Items } from "./skuWords";

/** A place where somebody spoke of items, with the count that they gave them. */
export interface SaidCount {
  /**
   * "Two of each" is of all, and "a broom closet" is unknown: the catalog may call it otherwise. Null for "make it two"
   * before anything is named.
   */
  readonly of: Names | "all" | "unknown" | null;
  /** Null for "the b30s". Zero for what is taken off. */
  readonly value: number | null;
  /** What the count does to the line: "two more", "one less", "make it two", "double it". Null where it isn't said. */
  readonly way: "more" | "less" | "total" | "times" | null;
  /** "A b30." */
  readonly isArticle: boolean;
  /** It says how many there are after all that was said before: "two more, that makes five". */
  readonly settles?: boolean;
  /** There may be any number of them: "b30s", "a few b30s", "one for each bathroom". */
  readonly isOpen: boolean;
  /** Where it was said. */
  readonly request: LineRequest;
}

export type SaidCounts = readonly SaidCount[];

/** Each count in digits, without those that are no longer meant. */
const PLAINER: readonly Rewrite[] = [
  [/(?<=^the [a-z]+) 1$/g, " one"],
  // "Four instead of two", "from two to four", "two, not four".
  [/\b(?:instead of|rather than|not|from) (?:the )?\d{1,3}\b(?!″)|\b\d{1,3} (?=->)/g, "total"],
  // "One of the two b30s."
  [/\b(\d+) of (?:the|those|these|my|our|their) \d+\b(?!″)/g, "$1 of the"],
  [/\bmake (\d+ of (?:the \S+|them|those|these)) (?=(?:an? )?(?!please|now|and|instead|total)[a-z])/g, "change $1 to "],
  [/\b(?:a )?(?:couple|pair)(?: more)?(?: of)?\b|\bboth\b(?! the\b)/g, "2"],
  [/\ba (?:lot|little|bit)\b|\b1 size\b|\bsame (?:count|number|quantity|amount)\b|\b(\d+) (?:for|to) \1\b/g, " "],
  [/\b(?:another|an? (?:second|third|fourth|fifth|extra|additional|further))(?: 1)?\b(?! \d+(?![\d″]))/g, "1 more"],
  [/\b(?:double|twice)\b(?! (?:oven|door|vanity|sink))/g, "2 times"],
  [/\btriple\b/g, "3 times"],
  [/\b(?:the )?same (?:again|quantities|order)\b/g, "2 times"],
  [/\b(?:in )?half\b|\bhalve\b/g, "0.5 times"],
];
/** "No paint, just the b36." */
const REFUSED = /\b(?:no|not|without|skip|forget)(?: (?!just|only|but|more|less|\d+(?![\d″]))\S+){1,3}/;
/** A text is cut before each of them. */
const COUNT =
  /(?<![\w.$″-])(?=(?:\d{1,3}(?:\.5)?|an?|same(?= (?:for|on|at|in)\b))(?![\w.%″'-]| (?:ft|feet|foot|percent|dollars|bucks)\b| \d+[- ](?:ft|feet|foot)\b))/;
const AFTER_COUNT = /(?= |$)(?<=^(?:[\d.]+|an?|same))/;
/** A larger number without an item is a price, or something else. */
const MOST_BARE = 20;
/** More of them than an item is called by tell a story. */
const MOST_WORDS = 5;

const MORE = phrases("more|extra|additional|further|on top");
const LESS = phrases("less|fewer|too (many|much)");
const TOTAL = phrases("total|in all|altogether|together|is (right|correct|fine)");
/** "That makes three", "leave it at three", "three will do". */
const SETTLES =
  /\b(?:that(?:'ll| will)? makes?|that(?:'s| is| leaves(?: us| me| him| her)?)|(?:leave|keep) (?:it|that|them) at)$/;
const WILL_DO = phrases("(is|are) (enough|plenty)|will do");
/** "So she has four", "but it's four". */
const SETTLING = wordSet("so, but");
const HAS = /(?:\b(?:have|has|it's|it is)|'(?:ve|s) got)$/;
const IS_RIGHT = /^(?:that's|that is) (?:right|correct)$|^got it$/;
/** "And two on each side" comes on top. */
const ON_TOP = wordSet("and, plus, also, then");
const BEFORE_TOTAL =
  /(?:->|'s|'re|\b(?:qty|quantity|count|say|read|to|it|them|that|those|be|is|are|now|only|just|only (?!take\b)\S+|already \S+|the|that(?:'ll| will)? makes?))$/;
const IN_ITS_PLACE = /\b(?:for|with|by|into|to|instead|not(?! needed))\b/;
/** "Change one of the b30s to a b33." */
const BECOMES = /\b(?:to|into|becomes?)\b/;
const MONEY = phrases("dollars?|bucks?|cents?|pays?|paid");
const ON_BOTH = phrases("(each|either|both) (side|sides|end|ends)");
const LEFT = phrases("left|stays?|remains?|remaining");
const ANY_NUMBER = phrases("each|every|either|per|same|some|few|several|bunch");

/** "One for the island" names no island, "two more of them" nothing new. */
const PLACE =
  /^ (?:(?:for|on|in|at|over|under|by|next)\b|(?:(?:more|less|times) )?(?:of|from) (?:them|those|these)(?=$| (?:please|now|too|instead|should|to|into|go|goes|becomes?|can|are|will|needs?)))/;
/** "Two of each", "two each of b30 and b36". */
const OF_ALL = /^ (?:more |extra )?(?:of (?:each|all|both|every\w*)|each(?= of|$)|apiece)\b/;
/** "Make it two of the b30s." */
const IN_PLACE_OF_ALL = /\b(?:for|with|into|to|instead|not|make|need|it|be|add|put)\b/;
/** "Two of the b30s." */
const PART = /^ of (?:the|those|these|them|my|our|his|her|their)\b/;
/** They name no item of their own: "four sticks", "she said yes". */
const NO_ITEM = wordSet(
  `he, she, there, same, like, too, who, left, piece, pieces, pcs, stick, sticks, length, lengths, unit, units, all, each, both,
  times, nothing, she'd, he'd, they'd, it'd, um, uh, altogether, total, now, instead, then, he's, she's, they're,
  that'll, off, out, away, back, great, awesome, cool, nice, beautiful, excellent, lovely, wonderful, love, looks,
  looking, done, ready, deal, apply, go, hold, hang, hmm, much, sec, second, moment, minute`,
);
const TOLD =
  /^(?:the (?:\S+ ){0,2}\S+(?:'s| (?:was|were|is|are)) (?!missing|needed|wanted|also|still)|(?:he|she|they)(?:'s|'re|'ve)? (?:has|have|had|got)\b|.*\bown\b)/;
/** "Read it back to me" names nothing. */
const PERSONS = wordSet("me, you, him, her, us, she, he, they, we, i");
const WANTED = phrases("add|need|needs|want|wants|get|include|some|extra");

/** All counts of a turn, and the items that were named without one. */
export const saidCounts = onceForEach((items: Items) =>
  onceForEach((heard: readonly string[]): SaidCounts => {
    const counts: SaidCount[] = [];
    for (const request of linesAsked(heard, items)) {
      const last = counts.at(-1);
      // "Three b30s, that's right."
      if (last?.way === null && IS_RIGHT.test(request.text)) counts.splice(-1, 1, { ...last, way: "total" });
      // "A wall filler, the 42 tall one, on each side of the window."
      else if (last?.value && /^on (?:both|each|either) (?:side|end)s?\b/.test(request.text))
        counts.splice(-1, 1, { ...last, value: 2 * last.value });
      else counts.push(...countsOf(request, last && { ...last, of: subjectOf(counts) }, items));
    }
    return withSizes(counts, items);
  }),
);

/** "There's four houses, so make that line four" is about what was named before them. */
function subjectOf(counts: SaidCounts): SaidCount["of"] {
  const last = counts.at(-1)?.of ?? null;
  return last === "unknown" ? (counts.findLast(({ of }) => of !== "unknown")?.of ?? last) : last;
}

const FOR_THE = /\b(?:for (?:the|those)|with)\b/;
const isKind = ({ words }: Mention) => words.size > 0;
const MEASURED = phrases("wide|high|tall|deep|width|height|depth");

/** "Crown molding, nine of the two inch", "a blind corner base, let's say the 42", "four thirties, bases". */
function withSizes(counts: SaidCounts, items: Items): SaidCounts {
  const result = [...counts];
  for (const [place, count] of counts.entries()) {
    const [mention, other] = mentionsOf(count);
    // "A glass door for the diagonal."
    const isFor = FOR_THE.test(count.request.text) && !verbsOf(count.request).changes;
    const joined = isFor && mention && other ? together(mention, other) : null;
    if (joined && isKind(other as Mention) && isOfAny(joined, items))
      result[place] = { ...count, of: { mentions: [joined] } };
    const before = result.findLastIndex((each, at) => at < place && mentionsOf(each).length > 0);
    const [earlier] = mentionsOf(result[before]);
    if (!mention || !earlier || mention.code || earlier.code) continue;
    const { joiner, text } = count.request;
    const isNew = count.of !== result[before]?.of && joiner !== "and";
    const isCloser = isKind(mention) && isKind(earlier) && isNew && /^the /.test(text) && !TOLD.test(text);
    if (!isCloser && isKind(mention) === isKind(earlier)) continue;
    if (isKind(mention) && !isCloser && (mention.sizes.length > 0 || joiner === "and")) continue;
    // "Make one of the 18s a sink base."
    if (count.request === result[before]?.request && verbsOf(count.request).changes) continue;
    // "Three drawer bases: 18, 24 and 30."
    const isNext = !isCloser && isKind(earlier) && earlier.sizes.length > 0 && !MEASURED.test(text);
    const both = together(isNext ? { ...earlier, sizes: [] } : earlier, mention);
    if (!isOfAny(both, items)) continue;
    const heading = counts.findLastIndex((each, at) => at < place && mentionsOf(each).some(isKind));
    const listed = counts.slice(heading + 1, place + 1);
    if (isNext && listed.length === counts[heading]?.value && listed.every(({ value }) => value === count.value))
      result[heading] = { ...(result[heading] as SaidCount), of: "unknown", value: null };
    const former = result[before]?.of;
    for (const [at, each] of result.entries()) {
      if (at === place || (!isNext && (isCloser ? each.of === former : at === before)))
        result[at] = { ...each, of: { mentions: [both] } };
    }
  }
  return result;
}

function together(one: Mention, other: Mention): Mention {
  const words = new Set([...one.words, ...other.words]);
  return { code: one.code || other.code, words, sizes: [...one.sizes, ...other.sizes] };
}

export function mentionsOf(count: SaidCount | undefined): readonly Mention[] {
  return typeof count?.of === "object" ? (count.of?.mentions ?? []) : [];
}

/** A clause that is cut before each of its counts. */
interface CountedClause {
  readonly request: LineRequest;
  readonly text: string;
  readonly head: string;
  /** What is named before the first count. */
  readonly first: Names | null;
  readonly pieces: readonly string[];
  /** "It" and "two more" are about what was counted last. */
  readonly last: SaidCount | undefined;
}

function countsOf(request: LineRequest, last: SaidCount | undefined, items: Items): SaidCounts {
  const text = rewritten(request.text, PLAINER).replace(REFUSED, " ");
  const [head = "", ...pieces] = ` ${text}`.split(COUNT);
  const clause = { request, text, head, first: itemsIn(head, items) ?? closer(last, head, items), pieces, last };
  const counted = countedItems(clause, items);
  const isCounted = counted.some(({ of }) => of !== null && of === clause.first);
  return isCounted ? counted : [...uncountedItem(clause, items), ...counted];
}

/** "Light rail, the traditional": a word that names nothing alone tells what was named before. */
function closer(last: SaidCount | undefined, text: string, items: Items): Names | null {
  const [mention] = mentionsOf(last);
  if (!mention || mention.code || !text.startsWith(" the ")) return null;
  const names = namesIn(`${[...mention.words].join(" ")} ${text.slice(5)}`, items);
  const [both] = names.mentions;
  return both && both.words.size > mention.words.size && isOfAny(both, items) ? names : null;
}

function countedItems({ request, text, head, first, pieces, last }: CountedClause, items: Items): SaidCounts {
  const counts: SaidCount[] = [];
  let of = first ?? last?.of ?? null;
  let before = head;
  for (const piece of pieces) {
    const [written = "", after = ""] = piece.split(AFTER_COUNT);
    const isArticle = /^an?$/.test(written);
    const value = isArticle ? 1 : /^\d/.test(written) ? Number(written) : (last?.value ?? 1);
    if (isArticle && TOLD.test(text)) continue;
    const named = ownItem(after, items);
    const own = named === "unknown" && first ? null : named;
    of = own ?? of;
    const isOpen = !ON_BOTH.test(after) && !OF_ALL.test(after) && ANY_NUMBER.test(after);
    if (own || !(isArticle || value >= MOST_BARE || MONEY.test(text))) {
      // "Two to go either side" are two.
      const isForOne = ON_BOTH.test(after) && (value === 1 || !after.includes("either"));
      const count: SaidCount = {
        ...{ of: OF_ALL.test(after) ? "all" : of, value: isForOne ? 2 * value : value, isArticle, isOpen },
        ...{ way: written === "same" ? null : wayOf(before.trimEnd(), after, request), request },
      };
      const settles = own === null && value > 0 && isSettled(before.trimEnd(), after, request);
      const latest = counts.at(-1) ?? (ON_TOP.has(request.joiner) ? undefined : last);
      if (own || !explains(count, after, latest)) counts.push({ ...count, settles });
    }
    before = piece;
  }
  return counts;
}

/** The SKUs and sizes that a count is of. */
function codesOf(of: SaidCount["of"] = null): string {
  return typeof of === "object" ? (of?.mentions.flatMap(({ code, sizes }) => [code, ...sizes]).join(" ") ?? "") : "";
}

/** "Four b15, two on each side" are four, and "one has to go, just the one" is one. */
function explains({ isOpen, value, way }: SaidCount, after: string, last: SaidCount | undefined): boolean {
  if (!last?.value || !value) return false;
  if (last.way === "less" && way === "total") return last.value === value && !LEFT.test(after);
  return (isOpen || ON_BOTH.test(after)) && value <= last.value;
}

/** "The b30s." */
function uncountedItem({ request, text, head, first, pieces, last }: CountedClause, items: Items): SaidCounts {
  const { changes, takes } = verbsOf(request);
  // "The light rail was vetoed" asks for none.
  if (first && TOLD.test(text) && !OTHER_TOPIC.test(text)) return [];
  const isMeant = first ? changes || !STAYS.test(head) : pieces.length === 0 && !STAYS.test(head) && isUnknown(head);
  if (!isMeant) return [];
  // "Replace the b30s, b33."
  const isNew = request.opening !== request.text && /\b(?:swap|replac|switch)/.test(request.opening);
  const isOff = pieces.length === 0 && takes && !isNew && !IN_ITS_PLACE.test(request.text);
  // "Two more cabinets, the b24."
  const isGeneric =
    request.joiner === "," && head.startsWith(" the ") && last?.request === request.before && codesOf(last?.of) === "";
  if (first && isGeneric && last) return [{ ...last, of: first, request }];
  // "Then one, just one, of the trash can bases."
  const value = isOff ? 0 : ON_BOTH.test(text) ? 2 : head.startsWith(" of ") ? (last?.value ?? null) : null;
  const areSeveral = first ? hasSeveral(head, items) : WANTED.test(text);
  const isOpen = value === null && (areSeveral || ANY_NUMBER.test(text));
  return [{ of: first ?? "unknown", value, way: null, isArticle: false, isOpen, request }];
}

/** What a count is of by its own words. Null when it is of what was named before. */
function ownItem(after: string, items: Items): Names | "unknown" | null {
  if (PLACE.test(after)) return null;
  return itemsIn(after, items) ?? (isUnknown(after) ? "unknown" : null);
}

/** What a text names, if it is an item or a size. */
function itemsIn(text: string, items: Items): Names | null {
  const names = namesIn(text, items);
  return names.mentions.length > 0 ? names : null;
}

/** "The b30s", "uppers", but not "this is the b30". */
function hasSeveral(text: string, items: Items): boolean {
  return text.split(" ").some(word => word.endsWith("s") && itemsIn(word, items) !== null);
}

/** "Add a broom closet": the catalog may call it otherwise. */
function isUnknown(text: string): boolean {
  const thing = text.split(WANTED).at(-1)?.trim() ?? "";
  const words = thing.split(" ");
  const [first = ""] = words;
  const isPointer = CHANGES.test(first) && words.slice(1).every(isLightWord);
  const isTalk =
    isPointer ||
    words.some(word => PERSONS.has(word)) ||
    isLightWord(first) ||
    NO_ITEM.has(first) ||
    words.length > MOST_WORDS;
  return first !== "" && !isTalk && ![OTHER_TOPIC, NEGATION, ASKED.startOver].some(pattern => pattern.test(text));
}

/** "Two more, so she has four", "three will do". */
function isSettled(before: string, after: string, { joiner, text }: LineRequest): boolean {
  return (
    SETTLES.test(before) ||
    WILL_DO.test(after) ||
    (SETTLING.has(joiner) && (/^\d+$/.test(text) || HAS.test(before))) ||
    (joiner === "" && /^(?:[a-z]+ )?\d+(?: (?:sticks|pieces|units))?$/.test(text))
  );
}

function wayOf(before: string, after: string, request: LineRequest): SaidCount["way"] {
  const { changes, lowers, raises, takes } = verbsOf(request);
  const next = after.trim().split(" ").slice(0, 4).join(" ");
  if (next.startsWith("times")) return "times";
  if (MORE.test(next) || /\b(?:extra|additional|more)$/.test(before)) return "more";
  if (LESS.test(next)) return "less";
  if (isSettled(before, after, request)) return "total";
  // "That two of the five can go", "swap just one of the b30s".
  if (changes && PART.test(after) && !TOTAL.test(after) && !IN_PLACE_OF_ALL.test(before)) return "less";
  if (before.endsWith(" by")) return lowers && !raises ? "less" : "more";
  if (TOTAL.test(after) || BEFORE_TOTAL.test(before) || /^(?:now)?$/.test(`${before}${next}`)) return "total";
  if (raises) return "more";
  const isTaken = takes || (changes && BECOMES.test(after));
  return isTaken && !IN_ITS_PLACE.test(before) ? "less" : null;
}
