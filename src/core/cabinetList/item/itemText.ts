import { KIND_LETTERS } from "../../language/aliases";
import { phraseAmong } from "../../language/familyPhrases";
import { everywhere, pattern } from "../../language/patterns";
import { wordsOf } from "../../language/words";

const ARTICLES = /(?: (?:a|an|the|my|our|new|each|every|existing))*/;
const HELD = /(?:sink|microwave|oven|drawer|trash|garbage|bin|can|rack|bottle|jar)s?(?: of)?/;
/** "base for sink" is a sink base: that says what it is for, and not where it goes. */
const PURPOSE = pattern`(?= (?:the )?(?:corner )?(?:diagonal|blind)\b)|(?: the)?(?: (?:side|end)s? of)?${ARTICLES}(?: [a-z]+|(?: [a-z-]+){0,2} ${HELD})[. ]?(?=$|[,;()\d])`;
const BESIDE = /over|above|below|under|underneath|next to|beside|between|behind|inside|near|against|along|off the/;
const PLACE = everywhere`\b(?:by|on|in|at) the (?!left|right)(?:\d+ ft )?[a-z]+|\b(?:for(?!${PURPOSE})|${BESIDE}|fits?|because|since|bc|cuz)\b(?:(?! (?:and|another|then|also|but|plus|same|there|we|i) )[^,;()])*`;

const FEW = /\b(?<!\d\.)(?:\d|one|two|three|four|five|six) *-?/;
/** "3 dr" is more likely drawers. */
const DOORS = everywhere`${FEW}(?:adj[a-z]*\.? )?(?:doors?|bins|cans|shel(?:f|ves))\b|\b[12](?: ?drs?|d)\b`;
const DRAWER = /d(?:ra?)?we?r|drw/;
const DRAWERS = everywhere`${FEW}(?:${DRAWER})s?\b`;
/** With doors below it, it makes no drawer base. */
const TOP_DRAWER = everywhere`\b(?:[12]|one|two) *-?(?:${DRAWER})\b`;
const WITH_TOP_DRAWER = everywhere`\b(?:with|and) (?:a|1|one) (?:${DRAWER})\b(?! base)|\b(?:${DRAWER}) over doors?\b`;

const CODE = /[a-z-]+\d[^\s,;()]*/;
const BESIDE_HOST = /for|in|(?<=(?:sides?|ends?|left|right) )of|f\/|fits?|to fit|between|beside|next to|against|inside/;
/** "For A2 and B24" may order the B24, unlike "for the B30 and the B24". */
const HOSTS = pattern`between${ARTICLES} ${CODE} (?:and|&)${ARTICLES} ${CODE}|${BESIDE_HOST}${ARTICLES} ${CODE}(?: (?:and|&) (?:the|my|our) ${CODE})?`;
export const HOST = everywhere`\b${HOSTS}`;

/** What describes the item of a code: neither where it goes, nor what it isn't, nor the one drawer that most cabinets have. */
export function textBesideCode(text: string): string {
  return withoutPlace(withoutFronts(text));
}

export function withoutPlace(text: string): string {
  return text.replace(PLACE, " ");
}

export function withoutFronts(text: string): string {
  const withoutDoors = text.replace(WITH_TOP_DRAWER, " ").replace(DOORS, " ");
  return (withoutDoors === text ? text : withoutDoors.replace(TOP_DRAWER, " ")).replace(DRAWERS, " drawer ");
}

/** Without the codes of cabinets that another item is for: "roll out tray for B24", "BF3 between B30 and SB36". */
export function withoutHosts(text: string): string {
  const item = text.replace(HOST, " ");
  return item !== text && namesItem(item) ? item : text;
}

function namesItem(text: string): boolean {
  const words = wordsOf(text);
  const isKind = (word: string) => word.length > 1 && KIND_LETTERS.has(word.toUpperCase());
  const kind = phraseAmong(words);
  return /[a-z]\d/.test(text) || words.some(isKind) || (kind !== null && kind.words.join() !== "drawer");
}
