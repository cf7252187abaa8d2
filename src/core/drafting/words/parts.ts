import { wordSet } from "./phrases";

/** Piece of the user's text, up to a punctuation mark or a word such as "but". */
export interface Part {
  readonly text: string;
  /** Punctuation or word that ended the part, such as ", but". */
  readonly end: string;
  /** Lower-case text without surrounding spaces and without opening words such as "well, um". */
  readonly plain: string;
}

const FEW = "two|three|four|five|six|seven|eight|nine|ten|eleven|twelve";
const MANY = "(?:thir|four|fif|six|seven|eigh|nine)teen|(?:twen|thir|for|fif|six|seven|eigh|nine)ty";
/** Numbers that may follow "hundred and". */
export const TO_NINETY_NINE = `(?:one|${FEW}|${MANY})\\b`;
/** Matches "one" only with more words, such as "one hundred", because "no one" isn't a number. */
const NUMBER = `\\$?\\d|(?:${FEW}|${MANY}|hundred|one (?:${MANY}|hundred|more|[a-z]+\\d+))\\b`;
const NOT_THINGS = [
  "no|wait|sorry|not|actually|don'?t|forget|leave|keep|hold|hang|never|make|you know|just|only",
  "assembled|unassembled|flat|the|an?|at|it|it's|that's|those are|(?:he|she|they)(?:'s|'re)?",
  "add|take|put|save|create|send|share|read it|give|remove|clear|call it",
].join("|");
export const SPOKEN = `(?:\\$?\\d[\\d.]*|one|${FEW}|${MANY}|hundred)`;
/**
 * Matches what follows a "no" that corrects something, as in "two ten no two twenty". Doesn't match the "tax" in "no
 * tax".
 */
export const NO_THING = `(?:${NUMBER}|(?:${NOT_THINGS})\\b|delivery ${SPOKEN}\\b(?! (?:${SPOKEN} )?(?:percent|more [a-z]|[a-z]+\\d)))`;
/** Matches words that begin a new phrase even without a comma, such as "wait". Dictated text may lack commas. */
const TURNS = `anyway|(?<!\\b(?:said|says?|him|her|them|is|there's|has|have) )(?:uh |oh )?(?:actually )?no (?=${NO_THING.replaceAll("'", "['’]")})|(?:uh |um )?not yet (?=hold|just|only)|actually (?=${NUMBER}|(?:make|call) it\\b)|nah|nope|wait|sorry|i mean|make that(?! the )|er|oops|scratch that|strike that|hold on wrong|(?:i )?told (?:him|her|them) no|(?:i|we) (?:said|told (?:him|her|them))|(?:he|she|they) thought (?:he|she|they|it)\\b`;
const BREAK = new RegExp(
  // The periods and commas of "Mr. Lee", "6.25" and "1,250" don't end a part.
  String.raw`([;:!?\n–—]|\s-\s|(?<!\d|\b[dm]rs?|\bms)\.|\.(?=\s|$)(?<!\b(?:[dm]rs?|ms)\.)|(?<!\d),|,(?!\d)|\b(?:and(?! a (?:half|quarter))|but|then|so)\b|(?<!\bno)\s(?=(?:${TURNS})\b))`,
  "i",
);
const OPENERS = wordSet(
  "ok, okay, so, um, uh, oh, ah, eh, hey, hmm, well, yeah, lol, anyway, now, right, alright, and, but",
);

/**
 * Splits a text into phrases, at punctuation and at words such as "and" or "but". Joining the phrases gives the
 * original text.
 */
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
