import { FILLER, isTelling } from "./identityWords";
import { wordSet } from "./phrases";

const TITLES = wordSet("mr, mrs, ms, dr");
const WHOSE = wordSet("my, his, her, their, our, your");
const WHERE = wordSet("in, at, on, near, from");
const SENDS = /^(?:deliver|ship|driv)/;
const SIGNS_OFF = wordSet("regards, sincerely, cheers, best, thanks, you");
/** "Isn't" is read as "isn" and "t". */
const NOTS = wordSet("not, t, never, isnt, dont");
const UNDER_A_NAME = wordSet("put, use, it, under, to, with");

const GIVES = wordSet("for, under, as, is, be, it, named, called, with");
const CHANGES = wordSet("change, switch, move, make, out, goes");
/** How many words before "to" say what for. */
const REACH = 3;

/** A name that takes another's place: "put it under pat lee", "make it out to pat lee", "sorry, pat lee". */
export function isGiven(words: readonly string[], start: number, end: number): boolean {
  const place = placeBefore(words, start);
  const before = words[place] ?? "";
  if (end - start > 1 && before === "|" && (words[end] ?? "|") === "|") return true;
  return GIVES.has(before) || (before === "to" && wordsBefore(words, place).some(word => CHANGES.has(word)));
}

/** A name that is no customer's: "her architect Tom", "in Hudson", "for the island". */
export function isSomethingElse(
  words: readonly string[],
  owners: ReadonlySet<number>,
  start: number,
  end: number,
): boolean {
  const place = placeBefore(words, start);
  const before = words[place] ?? "";
  if (WHERE.has(before) || (before === "|" && SIGNS_OFF.has(words[place - 1] ?? ""))) return true;
  if (before === "to" && wordsBefore(words, place).some(word => SENDS.test(word))) return true;
  // "For the Lees", but "for the island".
  if (before === "the" && end - start === 1 && !(words[start] ?? "").endsWith("s")) return true;
  return isRelative(words, owners, before === "|" || before === "is" ? place - 1 : place);
}

/** "Her architect", "Lena's mom", "my general contractor", and "installer" before "is". */
function isRelative(words: readonly string[], owners: ReadonlySet<number>, place: number): boolean {
  if (!isTelling(words[place] ?? "", "name")) return false;
  const isLabel = words[place + 1] === "is" && (words[place - 1] ?? "|") === "|";
  return isLabel || owners.has(place - 1) || [place - 1, place - 2].some(each => WHOSE.has(words[each] ?? ""));
}

/** "Not for Sam." */
export function isRefused(words: readonly string[], start: number): boolean {
  let first = placeBefore(words, start);
  while (FILLER.has(words[first] ?? "") || UNDER_A_NAME.has(words[first] ?? "")) first -= 1;
  return NOTS.has(words[first] ?? "");
}

function placeBefore(words: readonly string[], start: number): number {
  return TITLES.has(words[start - 1] ?? "") ? start - 2 : start - 1;
}

function wordsBefore(words: readonly string[], place: number): readonly string[] {
  return words.slice(Math.max(place - REACH, 0), place);
}
