import { wordSet } from "./phrases";

/** A stretch of what was said, up to where the speaker may turn to something else. */
export interface Part {
  readonly text: string;
  /** What ended it, as it was written: ", but". */
  readonly end: string;
  /** The text in lower case, without white space around it and without what only opens a sentence: "well, um". */
  readonly plain: string;
}

const FEW = "two|three|four|five|six|seven|eight|nine|ten|eleven|twelve";
const MANY = "(?:thir|four|fif|six|seven|eigh|nine)teen|(?:twen|thir|for|fif|six|seven|eigh|nine)ty";
/** What may follow "hundred and". */
export const TO_NINETY_NINE = `(?:one|${FEW}|${MANY})\\b`;
/** "No one" is nobody. */
const NUMBER = `\\$?\\d|(?:${FEW}|${MANY}|hundred|one (?:${MANY}|hundred|more|[a-z]+\\d+))\\b`;
const NOT_THINGS = [
  "no|wait|sorry|not|actually|don'?t|forget|leave|keep|hold|hang|never|make|you know|just|only",
  "assembled|unassembled|flat|the|an?|at|it|it's|that's|those are|(?:he|she|they)(?:'s|'re)?",
  "add|take|put|save|create|send|share|read it|give|remove|clear|call it",
].join("|");
export const SPOKEN = `(?:\\$?\\d[\\d.]*|one|${FEW}|${MANY}|hundred)`;
/** A "no" before these isn't about them but about what was said before it: "two ten no two twenty", not "no tax". */
export const NO_THING = `(?:${NUMBER}|(?:${NOT_THINGS})\\b|delivery ${SPOKEN}\\b(?! (?:${SPOKEN} )?(?:percent|[a-z]+\\d)))`;
/** Before these a dictated text has no comma. */
const TURNS = `anyway|(?<!\\b(?:said|says?|him|her|them|is|there's|has|have) )(?:uh |oh )?(?:actually )?no (?=${NO_THING.replaceAll("'", "['’]")})|(?:uh |um )?not yet (?=hold|just|only)|actually (?=${NUMBER}|(?:make|call) it\\b)|nah|nope|wait|sorry|i mean|make that(?! the )|er|oops|scratch that|strike that|hold on wrong|(?:i )?told (?:him|her|them) no|(?:i|we) (?:said|told (?:him|her|them))|(?:he|she|they) thought (?:he|she|they|it)\\b`;
const BREAK = new RegExp(
  // Not "Mr. Lee", "6.25" or "1,250".
  String.raw`([;:!?\n–—]|\s-\s|(?<!\d|\b[dm]rs?|\bms)\.|\.(?=\s|$)(?<!\b(?:[dm]rs?|ms)\.)|(?<!\d),|,(?!\d)|\b(?:and(?! a (?:half|quarter))|but|then|so)\b|(?<!\bno)\s(?=(?:${TURNS})\b))`,
  "i",
);
const OPENERS = wordSet(
  "ok, okay, so, um, uh, oh, ah, eh, hey, hmm, well, yeah, lol, anyway, now, right, alright, and, but",
);

/** Joined again, the parts are the whole reading. */
export function partsOf(reading: string): readonly Part[] {
  const parts: Part[] = [];
  const pieces = reading.split(BREAK);
  for (let place = 0; place < pieces.length; place += 2) {
    const { [place]: text = "", [place + 1]: end = "" } = pieces;
    const before = partOf(text, "").plain === "" ? parts.pop() : null;
    parts.push(before ? partOf(before.text, before.end + text + end) : partOf(text, end));
  }
  return parts;
}

export function partOf(text: string, end: string): Part {
  const words = text.toLowerCase().replaceAll("’", "'").trim().split(/\s+/);
  const start = words.findIndex(word => !OPENERS.has(word));
  return {
    text,
    end: /^\w/.test(end) && /\S$/.test(text) ? ` ${end}` : end,
    plain: start < 0 ? "" : words.slice(start).join(" "),
  };
}

export function endsSentence({ end }: Part): boolean {
  return /[.;!?\n]/.test(end);
}
