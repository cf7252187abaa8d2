import { type Words, wordSet } from "../words/phrases";
import { isOthersName } from "./identityFields";
import { BUYERS, FILLER, type IdentityWords, isTelling, PHRASE_ENDS } from "./identityWords";

const TITLES = wordSet("mr, mrs, ms, dr");
const WHOSE = wordSet("my, his, her, their, our, your");
const FOR = wordSet("for, under, on");
const IS_FOR = wordSet("it, its");
const WHERE = wordSet("in, at, on, near, from");
const MEETS = wordSet("spoke, speaking, talked, talking, met, meeting");
const SIGNS_OFF = wordSet("regards, sincerely, cheers, best, thanks, you");
/** "Isn't" is read as "isn" and "t". */
const NOTS = wordSet("disregard, ignore, not, t, never, isnt, dont");
const UNDER_A_NAME = wordSet("name, put, use, it, under, to, with");

/** "I'm" is read as "i" and "m". */
const GIVES = wordSet("he, she, for, under, on, as, is, be, it, its, named, called, with, m");
const CHANGES = wordSet("change, switch, move, make, out, goes");
/** How many words before "to" say what for. */
const REACH = 3;

/** Where a name was said. */
export interface SaidName {
  readonly start: number;
  readonly end: number;
}

/** A name that takes another's place: "put it under pat lee", "make it out to pat lee", "sorry, pat lee". */
export function isGiven({ start, end }: SaidName, said: IdentityWords): boolean {
  const { words } = said;
  // "For the Lees."
  const place = placeBefore(words, words[start - 1] === "the" ? start - 1 : start);
  const before = words[relativeStart(place, said)] ?? "|";
  if (end - start > 1 && before === "|" && (words[end] ?? "|") === "|") return true;
  return GIVES.has(before) || (before === "to" && wordsBefore(words, place).some(word => CHANGES.has(word)));
}

/** "I'm Carla" may be who orders for somebody else. */
export function isSpeaker({ start }: SaidName, { words }: IdentityWords): boolean {
  return words[start - 1] === "m" && words[start - 2] === "i";
}

/** A name that is no customer's: "her architect Tom", "in Hudson", "for the island". */
export function isSomethingElse({ start, end }: SaidName, said: IdentityWords): boolean {
  const { words } = said;
  const place = placeBefore(words, start);
  const before = words[place] ?? "";
  if (WHERE.has(before) || (before === "|" && SIGNS_OFF.has(words[place - 1] ?? ""))) return true;
  // "I spoke with Josh Pratt", "ask for Luis".
  if (before === "with" && wordsBefore(words, place).some(word => MEETS.has(word))) return true;
  if (before === "for" && (words[place - 1] === "ask" || words[place - 1] === "call")) return true;
  if (before === "is" && isOthersName(place - 1, said.words, said.owners)) return true;
  // "Lena from our office."
  if (words[end] === "from" && (words[end + 1] === "the" || WHOSE.has(words[end + 1] ?? ""))) return true;
  // "They're a church."
  if (before === "a" || before === "an") return true;
  // "For the Lees", but "for the cabin".
  if (before === "the" && end - start === 1 && !(words[start] ?? "").endsWith("s")) return true;
  const isApart = before === "|" || before === "is";
  return (
    isRelative(isApart ? place - 1 : place, said) ||
    (before !== "for" && words[end] === "|" && !said.capitals.has(end + 1) && isRole(end + 2, said))
  );
}

/** "Her architect", "Lena's mom", "my general contractor", but not "for my sister". */
function isRelative(place: number, said: IdentityWords): boolean {
  const { owners, words } = said;
  if (!isTelling(words[place] ?? "", "name")) return false;
  const first = relativeStart(place, said);
  // "It's for my sister Pat", but "it's my wife Pat".
  if (FOR.has(words[first] ?? "") || (IS_FOR.has(words[first] ?? "") && words[first + 1] !== "my")) return false;
  return (
    owners.has(place - 1) || [place - 1, place - 2].some(each => WHOSE.has(words[each] ?? "")) || isRole(place, said)
  );
}

/** The place before "his sister" and "Al's brother", if that is what leads to a name. */
function relativeStart(place: number, { owners, words }: IdentityWords): number {
  const whose = [place - 1, place - 2].find(each => owners.has(each) || WHOSE.has(words[each] ?? ""));
  return whose !== undefined && isTelling(words[place] ?? "", "name") ? whose - 1 : place;
}

/** "The plumber" between pauses, and "installer" before "is". */
function isRole(place: number, { words }: IdentityWords): boolean {
  const [before = "|", word = "", next = "|"] = [words[place - 1], words[place], words[place + 1]];
  const isAlone = (before === "the" || WHOSE.has(before)) && PHRASE_ENDS.has(words[place - 2] ?? "|") && next === "|";
  const isLabel = next === "is" && (before === "|" || (before === "the" && !BUYERS.has(word)));
  return isTelling(word, "name") && (isAlone || isLabel);
}

/** "Not for Sam." */
export function isRefused(words: Words, start: number): boolean {
  let first = placeBefore(words, start);
  while (FILLER.has(words[first] ?? "") || UNDER_A_NAME.has(words[first] ?? "")) first -= 1;
  return NOTS.has(words[first] ?? "");
}

function placeBefore(words: Words, start: number): number {
  return TITLES.has(words[start - 1] ?? "") ? start - 2 : start - 1;
}

function wordsBefore(words: Words, place: number): Words {
  return words.slice(Math.max(place - REACH, 0), place);
}
