import { KIND_LETTERS } from "../../language/aliases";
import { asciiFold } from "../../language/asciiFold";
import { phraseAmong } from "../../language/familyPhrases";
import { everywhere, pattern } from "../../language/patterns";
import { isTelling, wordsOf } from "../../language/words";

const ARTICLES = /(?: (?:a|an|the|my|our|new|each|every|existing))*/;
const HELD = /(?:sink|microwave|oven|drawer|trash|bin|can|rack|bottle|jar)s?/;
/** "base for sink" is a sink base: that says what it is for, and not where it goes. */
const PURPOSE = pattern`(?! (?:the )?glass\b)(?: the)?(?: (?:side|end)s? of)?${ARTICLES}(?: [a-z]+|(?: \d+"?)?(?: [a-z-]+){0,2} ${HELD})[. ]?(?=$|[,;()\d])`;
const BESIDE =
  /over|above|below|under|underneath|next to|beside|between|behind|inside|near|against|along|(?<!for (?:the )?)side of|off the|(?:by|on|in|at) the(?! (?:left|right))/;
const PLACE = everywhere`\b(?:for(?!${PURPOSE})|${BESIDE}|to (?:fit|go)|fits?)\b[^,;()]*`;

const FEW = /\b(?<!\d\.)(?:\d|one|two|three|four|five|six) *-?/;
/** "3 dr" is more likely drawers. */
const DOORS = everywhere`${FEW}(?:adj[a-z]*\.? )?(?:doors?|bins|cans|shel(?:f|ves))\b(?! of)|\b[12](?: ?drs?|d)\b`;
const DRAWER = /d(?:ra?)?we?r|drw/;
const DRAWERS = everywhere`${FEW}(?:equal )?(?:${DRAWER})s?\b|\b[3-5] ?drs?\b`;
/** With doors below it, it makes no drawer base. */
const TOP_DRAWER = everywhere`\b(?:1|one) *-?(?:${DRAWER})\b`;
const WITH_TOP_DRAWER = everywhere`\b(?:with|and) (?:a|1|one) (?:${DRAWER})\b(?! base)|\b(?:${DRAWER}) over (?=doors?\b)`;

const APPLIANCES: ReadonlySet<string> = new Set("dishwasher fridge range stove cooktop hood opening space".split(" "));

const CODE = /[a-z-]+\d[^\s,;()]*/;
const BESIDE_HOST =
  /for|in|(?<=(?:sides?|ends?|left|right) )of|f\/|fits?|to fit|between|beside|next to|against|inside|(?:over|above|under|below) (?:the|my|our)/;
/** "For A2 and B24" may order the B24, unlike "for the B30 and the B24". */
const HOSTS = pattern`between${ARTICLES} ${CODE} (?:and|&)${ARTICLES} ${CODE}|${BESIDE_HOST}${ARTICLES} ${CODE}(?: (?:and|&) (?:the|my|our) ${CODE})?`;
const HOST = everywhere`(?<!(?:same|swapped|traded|exchanged) )\b${HOSTS}`;
const HOST_AS_WRITTEN = new RegExp(HOST, "gi");
/** To where no character has a meaning. */
const HIDDEN = 0xe000;

/** What cabinets are made of or fitted with, and no catalog has as an item of its own. */
const FITTING =
  /(?<!(?:apron|left|right)[ -])\b(?:front|hinge|knob|handle|slide|glide|leg|bracket|organizer|divider|insert|liner|grid|mirror|faucet|heater|hardware|countertop|granite)s?$/;
/** These describe a cabinet too, unless something follows that they are for. */
const FRONT = /\b(?:doors?|drawers?|shelf|shelves|box|boxes)$/;
const END_OF_NAME = / (?:for|with|from|to|in|on)\b|["\d,;()]/;

/** What describes the item of a code: neither where it goes, nor what it isn't, nor the one drawer that most cabinets have. */
export function textBesideCode(text: string): string {
  return withoutPlace(withoutFronts(text.replace(TOP_DRAWER, " ")));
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
  return item !== text && (namesItem(item) || isCabinetPart(text)) ? item : text;
}

/** Cuts a row into its items as if it had no such codes behind the first of them. */
export function cutBesideHosts(text: string, cut: (text: string) => readonly string[]): readonly string[] {
  const [item = "", host] = asciiFold(text).split(HOST, 2);
  if (host === undefined || !namesItem(item)) return cut(text);
  const hidden = text.replace(HOST_AS_WRITTEN, host => host.replace(/[!-~]/g, sign => moved(sign, HIDDEN)));
  return cut(hidden).map(part => part.replace(/[\uE021-\uE07E]/g, sign => moved(sign, -HIDDEN)));
}

function moved(sign: string, distance: number): string {
  return String.fromCharCode(sign.charCodeAt(0) + distance);
}

function namesItem(text: string): boolean {
  const words = wordsOf(text);
  const isKind = (word: string) => word.length > 1 && KIND_LETTERS.has(word.toUpperCase());
  return /[a-z]\d/.test(text) || words.some(isKind) || phraseAmong(words) !== null;
}

/** "dw 24" only says what stands there. */
export function isAppliance(text: string): boolean {
  const words = wordsOf(text.replace(/\d/g, " ")).filter(word => word === "cabinet" || isTelling(word));
  return words.length > 0 && words.every(word => APPLIANCES.has(word));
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
