import { isNumberWord } from "../../values/spokenNumbers";
import { isTelling } from "../people/identityWords";
import { endsSentence, NO_THING, type Part, partOf } from "./parts";
import { phrases, wordSet } from "./phrases";
import { INSTEAD_OF } from "./requests";

const ALL_WRONG = "or no|scratch that|strike that|(that's |that was |)(the |)(wrong|old) (one|number|price)(?=$)";
/** Words that take back what was just said: "wait", "sorry". "No" is included only as an exclamation, not in "no tax". */
const CORRECTS = phrases(
  `${ALL_WRONG}|wait|sorry|actually|nah|nope|on second thoughts?|i beg your pardon|i meant?|make that(?! the )|or rather|or should i say|oops|correction|er|hold on(?! to)|hold it|hang on(?! to)`,
  `no(?=$| ${NO_THING})|you know what|not yet(?= (hold|just|only))`,
);
const CORRECTION = new RegExp(`^(?:${CORRECTS.source} ?)+`, "u");
const TAKES_ALL_BACK = phrases(ALL_WRONG);
/** Matches words that cancel the previous request: "no, leave it", "sorry, three's enough", "wait, don't". */
const LET_BE = new RegExp(
  `^(?:(?:just|please|so) )*${
    phrases(
      "don't(?=$| (bother|do|add|change|leave|no)(?!\\S))|(forget|scratch|skip) (it|that|them)|never ?mind|no changes",
      "(leave|keep) (it|that|them|those|everything|things)(?=$| (on|in|there|alone|the way|as|how|like|where|be|all)(?!\\S))",
      "(he|she|they)(('ve|'s| has| have|) changed|( don't want| doesn't want| won't need| keeps?| wants?)(?=$| (it|them|that|those|any|one|more)(?!\\S)))",
      "(that's|that was|those are) (the|his|her|their|another)|(it|they|those|that) (can |)stays?|…4 (enough|plenty|sufficient)(?=$)",
    ).source
  }`,
  "u",
);
/**
 * Matches a correction that rejects something instead of giving a new value: "no, forget the b18s", "no, delivery
 * stays".
 */
const REFUSES = /^(?:forget|never ?mind|skip|scratch|no|not|don'?t|leave|keep)\b|\bstays?\b/;
const REQUEST = /^(?:add|make|take|put|save|create|send|share|read|give|remove|clear|drop|lose)$/;
const ALSO = /\b(?:too|also|another|as well)\b/;
const LEADS_TO_VALUE =
  /^(?:\s|(?:oh|um|uh|well|so|it['’]?s|they['’]re|that['’]s(?: (?:wrong|too \w+|(?:the|his|her) old \w+))?|(?:he|she|they) gets?|make it|let['’]s (?:do|say)|call it|just|only|for|at|to|an?|the) )+/i;
/** Matches phrases that contain nothing to correct, such as "please" or "I was about to say". */
const NOTHING = phrases(
  "^(please|thanks|thank you|hm+|)$|(going to|gonna|about to|wanted to|almost|nearly) (say|said|suggest|suggested|offer|offered)(?!\\S)",
);
/** Words for parts of a quote, which tell what a correction is about: "sorry, delivery 200". */
const THINGS = wordSet(
  "percent, discount, tax, delivery, shipping, freight, assembly, picture, zoho, phone, project, name, copy, create, share, send",
);
/** Words that don't tell what a correction is about, such as "more". */
const LIGHT_WORDS = wordSet("more, less, fewer, each, off, on, there, still, only, just, left, right");

/**
 * Maximum number of phrases before "no, wait" that are searched for the mistake. Also limits the words compared in a
 * phrase.
 */
const REACH = 8;

/** Applies the user's corrections: "delivery 150, no wait, 200" becomes "delivery 200". */
export function withCorrections(spoken: readonly Part[]): readonly Part[] {
  const parts = spoken.flatMap(withCorrectionApart);
  const result: Part[] = [];
  for (let place = 0; place < parts.length; place += 1) {
    const part = parts[place] as Part;
    const [next, later] = parts.slice(place + 1, place + 3);
    const said = result.slice(-REACH).filter(({ plain }) => !NOTHING.test(plain));
    const isTakenBack = isCorrection(part);
    // In "hold on, wrong one", only the second correction counts.
    if (said.length > 0 && isTakenBack && next && isCorrection(next)) continue;
    const wrong = (next && said.findLast(each => nameTheSame(each, next))) || said.at(-1);
    const corrected = isTakenBack && wrong && correctedPart(wrong, part, next, later);
    if (wrong && corrected) {
      const since = said.slice(said.indexOf(wrong) + 1).map(each => (each.end.trim() ? each : { ...each, end: ", " }));
      result.splice(result.lastIndexOf(wrong), result.length, ...since, corrected.part);
      place += corrected.used;
    } else {
      // In "unassembled no wait she says assembled", the "no" doesn't reject "assembled".
      const isPause = isTakenBack && part.end === " " && /^(?:no|nah|nope)\b/.test(part.plain);
      result.push(isPause ? partOf(part.text, ", ") : part);
    }
  }
  return result;
}

function nameTheSame(before: Part, { plain }: Part): boolean {
  const named = plain.split(" ").filter(tells).map(withoutS);
  return before.plain.split(" ").some(word => named.includes(withoutS(word)));
}

interface Corrected {
  /** Phrase with the correction applied, such as "delivery 200" after "delivery 150, no wait, 200". */
  readonly part: Part;
  /** Number of phrases to skip after "no, wait", because they are part of the correction: 1 for "make it 200". */
  readonly used: number;
}

function correctedPart(wrong: Part, correction: Part, next?: Part, later?: Part): Corrected | null {
  const nothing = { part: withoutLastRequest(wrong), used: 0 };
  const [letBe] = LET_BE.exec(next?.plain ?? "") ?? [];
  // Skips the next part only if it does nothing but cancel, like "leave it".
  if (letBe) return { ...nothing, used: letBe === next?.plain ? 1 : 0 };
  if (next && ALSO.test(next.plain)) return null;
  if (next && REFUSES.test(next.plain)) return nameTheSame(wrong, next) ? nothing : null;
  const right = next && withValue(wrong, next);
  if (right) return { part: right, used: 1 };
  // In "no wait, she's counting, four", the new value comes one part later.
  const isOver = !next || !later || endsSentence(next);
  const late = isOver ? null : REFUSES.test(later.plain) ? nothing.part : withValue(wrong, later);
  if (late) return { part: late, used: 2 };
  return TAKES_ALL_BACK.test(correction.plain) ? nothing : null;
}

/** Removes only the last request from a part: "add two b30 take the delivery off, no, leave it" keeps the b30s. */
function withoutLastRequest({ text }: Part): Part {
  const words = text.trim().split(/\s+/);
  const place = words.findLastIndex(word => isRequest(word.toLowerCase()));
  return partOf(place > 0 ? ` ${words.slice(0, place).join(" ")}` : "", ", ");
}

/**
 * Replaces a wrong value with the right one: "b27" changes "three b24" to "three b27". Null if the text has no similar
 * value.
 */
function withValue(wrong: Part, right: Part): Part | null {
  const value = wordsOf(right.text.replace(LEADS_TO_VALUE, ""));
  const words = value.length > 2 * REACH ? [] : wordsOf(wrong.text);
  const at = value.findIndex(word => words.some(each => areAlike(each, word)));
  const known = value[at];
  if (known === undefined || !value.slice(0, at).every(word => tells(word) || isNumber(word))) return null;
  const likeness = (start: number) =>
    value.filter(word => words.slice(start).some(each => each === word || areAlike(each, word))).length +
    (words[start]?.split(" ").length === known.split(" ").length ? 1 : 0);
  const places = [...words.keys()].filter(place => areAlike(words[place] as string, known)).slice(-REACH);
  const first = places.reduce((best, place) => (likeness(place) >= likeness(best) ? place : best));
  let end = first;
  for (const word of value.slice(at)) {
    const again = words.findIndex((each, place) => place >= end && areAlike(each, word));
    end = again < 0 ? end + 1 : again + 1;
  }
  const text = [...words.slice(0, Math.max(first - at, 0)), ...value, ...words.slice(end)].join(" ");
  return partOf(` ${text}`, right.end);
}

/** Splits a text into words, but keeps numbers such as "two hundred" together. */
function wordsOf(text: string): readonly string[] {
  const words: string[] = [];
  for (const word of text.replace(INSTEAD_OF, " ").replaceAll("%", " percent").trim().split(/\s+/)) {
    const before = words.at(-1);
    if (before && isNumber(before) && isNumber(word)) words[words.length - 1] = `${before} ${word}`;
    else words.push(word);
  }
  return words;
}

function areAlike(one: string, other: string): boolean {
  const [first, second] = [one, other].map(word => withoutS(word.toLowerCase())) as [string, string];
  return (tells(first) && first === second) || [isNumber, isSKU, isRequest].some(is => is(first) && is(second));
}

/** Separates a correction from the new value, so that "sorry ten" is read like "sorry, ten". */
function withCorrectionApart(part: Part, place: number, parts: readonly Part[]): readonly Part[] {
  const [said = ""] = CORRECTION.exec(part.plain) ?? [];
  const before = parts[place - 1];
  const isBoth = said !== "" && said !== part.plain;
  // Adds a missing "sorry" before a corrected number: "three more b30s? Oh, just two", "two b30. Three, sorry."
  const isAgain = before?.end.includes("?")
    ? [before, part].every(each => isNumber(each.plain.replace(LEADS_TO_VALUE, "").split(" ")[0] ?? ""))
    : isNumber(part.plain) && /^(?:sorry|i mean)$/.test(parts[place + 1]?.plain ?? "");
  if (isAgain) return [partOf(" sorry", " "), part];
  const rest = part.text
    .trim()
    .replace(/\s+/g, " ")
    .slice(said.length - part.plain.length);
  return isBoth ? [partOf(` ${said}`, " "), partOf(` ${rest}`, part.end)] : [part];
}

function isCorrection({ plain }: Part): boolean {
  return plain !== "" && CORRECTION.exec(plain)?.[0] === plain;
}

function isSKU(word: string): boolean {
  return /^[a-z]+\d/.test(word);
}

function isRequest(word: string): boolean {
  return REQUEST.test(word);
}

function withoutS(word: string): string {
  return word.replace(/(?<=\d)s$/, "");
}

function isNumber(word: string): boolean {
  return word
    .split(" ")
    .every(each => /^\$?\d[\d.,()-]*$/.test(each) || each.toLowerCase().split("-").every(isNumberWord));
}

/** Whether a word tells what a text is about, such as "delivery" or "b30", unlike "the" or "more". */
function tells(word: string): boolean {
  const plain = word.toLowerCase().replace(/['’]s$/, "");
  return (isTelling(plain, "project") && !LIGHT_WORDS.has(plain)) || THINGS.has(plain) || isSKU(plain);
}
