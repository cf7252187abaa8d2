import { FILLER, type IdentityWords, isTelling } from "./identityWords";
import { wordSet } from "./phrases";

const TITLES = wordSet("mr, mrs, ms, dr");
const WHOSE = wordSet("my, his, her, their, our, your");
const BUYERS = wordSet("owner, homeowner, company, business, buyer, lady, woman, man, guy");
const WHERE = wordSet("in, at, on, near, from");
const SENDS = /^(?:deliver|ship|driv)/;
const SIGNS_OFF = wordSet("regards, sincerely, cheers, best, thanks, you");
/** "Isn't" is read as "isn" and "t". */
const NOTS = wordSet("disregard, ignore, not, t, never, isnt, dont");
const UNDER_A_NAME = wordSet("name, put, use, it, under, to, with");

/** "I'm" is read as "i" and "m". */
const GIVES = wordSet("for, under, as, is, be, it, named, called, with, m");
const CHANGES = wordSet("change, switch, move, make, out, goes");
/** How many words before "to" say what for. */
const REACH = 3;

/** Where a name was said. */
export interface SaidName {
  readonly start: number;
  readonly end: number;
}

/** A name that takes another's place: "put it under pat lee", "make it out to pat lee", "sorry, pat lee". */
export function isGiven({ start, end }: SaidName, { words }: IdentityWords): boolean {
  // "For the Lees."
  const place = placeBefore(words, words[start - 1] === "the" ? start - 1 : start);
  const before = words[place] ?? "";
  if (end - start > 1 && before === "|" && (words[end] ?? "|") === "|") return true;
  return GIVES.has(before) || (before === "to" && wordsBefore(words, place).some(word => CHANGES.has(word)));
}

/** "It's for Karen", "I'm Carla": whoever else was named isn't the customer. */
export function isIntroduced(place: number, { capitals, words }: IdentityWords): boolean {
  const [before = "", ahead = ""] = [words[place - 1], words[place - 2]];
  const isFor = (before === "for" || before === "under") && (ahead === "is" || ahead === "it" || ahead === "s");
  return (
    isFor || (capitals.has(place) && (before === "for" || before === "under" || (before === "m" && ahead === "i")))
  );
}

/** A name that is no customer's: "her architect Tom", "in Hudson", "for the island". */
export function isSomethingElse({ start, end }: SaidName, said: IdentityWords): boolean {
  const { words } = said;
  const place = placeBefore(words, start);
  const before = words[place] ?? "";
  if (WHERE.has(before) || (before === "|" && SIGNS_OFF.has(words[place - 1] ?? ""))) return true;
  if (before === "to" && wordsBefore(words, place).some(word => SENDS.test(word))) return true;
  // "Friends of Bill Hardy."
  if (before === "of" && !["|", "name"].includes(words[place - 1] ?? "|")) return true;
  // "They're a church."
  if (before === "a" || before === "an") return true;
  // "For the Lees", but "for the cabin".
  if (before === "the" && end - start === 1 && !(words[start] ?? "").endsWith("s")) return true;
  const isApart = before === "|" || before === "is";
  return (
    isRelative(isApart ? place - 1 : place, said) ||
    (words[end] === "|" && !said.capitals.has(end + 1) && isRole(end + 2, said))
  );
}

/** "Her architect", "Lena's mom", "my general contractor", but not "for my sister". */
function isRelative(place: number, said: IdentityWords): boolean {
  const { owners, words } = said;
  if (!isTelling(words[place] ?? "", "name")) return false;
  const whose = [place - 1, place - 2].find(each => WHOSE.has(words[each] ?? ""));
  return owners.has(place - 1) || (whose !== undefined && words[whose - 1] !== "for") || isRole(place, said);
}

/** "The plumber" between pauses, and "installer" before "is". */
function isRole(place: number, { words }: IdentityWords): boolean {
  const [before = "|", word = "", next = "|"] = [words[place - 1], words[place], words[place + 1]];
  const isAlone = (before === "the" || WHOSE.has(before)) && (words[place - 2] ?? "|") === "|" && next === "|";
  const isLabel = next === "is" && (before === "|" || (before === "the" && !BUYERS.has(word)));
  return isTelling(word, "name") && (isAlone || isLabel);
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
