import { phraseAmong } from "./familyPhrases";
import { everywhere, pattern } from "./patterns";
import { wordsOf } from "./words";

const ARTICLES = /(?: (?:a|an|the|my|our|new|each|every|existing))*/;
/** "base for sink" is a sink base: that says what it is for, and not where it goes. */
const PURPOSE = pattern`${ARTICLES} [a-z]+(?: (?:bin|can|rack|bottle|jar|drawer|oven)s?)?[. ]?(?=$|[,;()\d])`;
const BESIDE =
  /over|above|below|under|underneath|next to|beside|between|behind|inside|near|against|along|side of|off the|(?:by|on|in|at) the(?! (?:left|right))/;
const PLACE = everywhere`\b(?:for(?!${PURPOSE})|${BESIDE}|to (?:fit|go)|fits?)\b[^,;()]*`;
const DENIED = /\b(?:not|instead of|rather than) [^,;()]*/g;

const FEW = /\b(?<!\d\.)(?:\d|one|two|three|four|five|six) *-?/;
/** "3 dr" is more likely drawers. */
const DOORS = everywhere`${FEW}doors?\b|\b[12] ?drs?\b`;
const DRAWER = /d(?:ra?)?we?r|drw/;
const DRAWERS = everywhere`${FEW}(?:${DRAWER})s?\b`;
/** With doors below it, it makes no drawer base. */
const TOP_DRAWER = everywhere`\b(?:1|one) *-?(?:${DRAWER})\b`;

const CODE = /[a-z-]+\d[^\s,;()]*/;
const HOST = everywhere`\b(?:for|f/|fits?|to fit|between|beside|next to|against|inside)${ARTICLES} ${CODE}(?: (?:and|&)${ARTICLES} ${CODE})?`;

/** What cabinets are made of or fitted with, and no catalog has as an item of its own. */
const FITTING =
  /(?<!apron[ -])\b(?:front|hinge|knob|handle|slide|glide|leg|bracket|organizer|divider|insert|liner|grid|mirror|faucet|heater|hardware|countertop|granite)s?$/;
/** These describe a cabinet too, unless something follows that they are for. */
const FRONT = /\b(?:doors?|drawers?|shelf|shelves|box|boxes)$/;
const END_OF_NAME = / (?:for|with|from|to|in|on)\b|["\d,;()]/;

/** What describes the item of a code: neither where it goes, nor what it isn't, nor the one drawer that most cabinets have. */
export function textBesideCode(text: string): string {
  return withoutPlace(withoutFronts(text.replace(TOP_DRAWER, " ")));
}

export function withoutPlace(text: string): string {
  return text.replace(DENIED, " ").replace(PLACE, " ");
}

export function withoutFronts(text: string): string {
  const withoutDoors = text.replace(DOORS, " ");
  return (withoutDoors === text ? text : withoutDoors.replace(TOP_DRAWER, " ")).replace(DRAWERS, " drawer ");
}

/** Without the codes of cabinets that another item is for: "roll out tray for B24", "BF3 between B30 and SB36". */
export function withoutHosts(text: string): string {
  const item = text.replace(HOST, " ");
  const namesItem = () => /[a-z]\d/.test(item) || isCabinetPart(text) || phraseAmong(wordsOf(item)) !== null;
  return item !== text && namesItem() ? item : text;
}

/** "drawer front for an 18 drawer base", "sink grid 30": the last word of a name says what it is. */
export function isCabinetPart(text: string): boolean {
  const name =
    text
      .split(END_OF_NAME)
      .find(piece => /[a-z]/.test(piece))
      ?.trim() ?? "";
  if (FITTING.test(name)) return true;
  if (!FRONT.test(name) || !text.includes(`${name} for `)) return false;
  const kind = phraseAmong(wordsOf(name));
  return !kind || kind.words.join() === "drawer"; // a glass door is an item
}
