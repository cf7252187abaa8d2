import { isNumberWord } from "../../values/spokenNumbers";
import { isTelling } from "../people/identityWords";
import { endsSentence, NO_THING, type Part, partOf } from "./parts";
import { phrases, wordSet } from "./phrases";
import { INSTEAD_OF } from "./requests";

const ALL_WRONG = "or no|scratch that|strike that|(that's |that was |)(the |)(wrong|old) (one|number|price)(?=$)";
/** They take back what was said right before. A "no" needs a pause or another such word after it: not "no tax". */
const CORRECTS = phrases(
  `${ALL_WRONG}|wait|sorry|actually|nah|nope|on second thoughts?|i beg your pardon|i meant?|make that(?! the )|or rather|or should i say|oops|correction|er|hold on(?! to)|hold it|hang on(?! to)`,
  `no(?=$| ${NO_THING})|you know what|not yet(?= (hold|just|only))`,
);
const CORRECTION = new RegExp(`^(?:${CORRECTS.source} ?)+`, "u");
const TAKES_ALL_BACK = phrases(ALL_WRONG);
const APOLOGY = /^(?:sorry|i mean|i meant)$/;
/** What was asked for right before isn't to be done: "no, leave it", "sorry, three's enough", "wait, don't". */
const LET_BE = new RegExp(
  `^(?:(?:just|please|so) )*${
    phrases(
      "don't(?=$| (bother|do|add|change|leave|no)(?!\\S))|(forget|scratch|strike|skip) (it|that|them|those|about it)",
      "never mind|nevermind|nvm|no (more |other |)changes?|(put|take) (it|that|them) back",
      "(leave|keep) (it|that|them|those|everything|things)(?=$| (on|in|there|alone|the way|as|how|like|where|be|all)(?!\\S))",
      "(it|they|that) (won't|doesn't|don't|can't) (fit|work)|no (time|need)(?=$)",
      "(he|she|they)(('ve|'s| has| have|) changed|( don't want| doesn't want| won't need| keeps?| wants?)(?=$| (it|them|that|those|any|one|more)(?!\\S)))",
      "(that's|that was|those are) (the|his|her|their|another)|(it|they|those|that) (can |)stays?|…4 (enough|plenty|sufficient)(?=$)",
    ).source
  }`,
  "u",
);
/** "No, forget the b18s." */
const REFUSES = /^(?:forget|never ?mind|skip|scratch|no|don'?t|leave|keep)\b/;
/** "Clear the phone, no, not the phone, clear the project." */
const NOT_THAT = /^not (?:(?:the|an?|his|her|their) )?(\S+)(?: |$)/;
/** What is done once the quote is right. Somebody who thinks again wants one of them. */
const AFTERWARDS = phrases("picture|photo|image|screenshot|share|save …2 copy|in(to|) zoho|plandrel|read …2 back");
/** They may follow any number. */
const UNIT = /^(?:each|apiece|percent|off|total|more|dollars|bucks|half|quarter|yeah|yes|[a-z]+\d[\w-]*)$/;
/** What begins a request of its own. */
const REQUEST = /^(?:add|make|take|put|save|create|send|share|read|give|remove|clear|drop|lose)$/;
const ALSO = /\b(?:too|also|another|as well)\b/;
/** "Two b30, no, that's fine." */
const REMARK = /^(?:that's|it's|i'm|thanks?)\b/;
const LEADS_TO_VALUE =
  /^(?:(?:it's|its|they're|that's (?:wrong|too \w+|(?:the|his|her) old \w+)|(?:he|she|they) gets?|make it|let's (?:do|say)|call it|just|only|for|at|to|(?:take|add|do)(?= \S+(?: off| out| more)?$)|an?(?= hundred\b)) )+/;
/** "A w2442", "one b27", "the b24s". */
const ONLY_SKU = /^(?:(?:an?|the) )?(?:(\S+) )?([a-z]+\d[\w-]*)(?: please| instead| is what [^,]+)?$/;
/** They say nothing that could be wrong: "two more b24, I was about to say, but no". */
const NOTHING = phrases(
  "^(please|thanks|thank you|hm+|)$|(going to|gonna|about to|wanted to|almost|nearly) (say|said|suggest|suggested|offer|offered)(?=$)",
);
/** They stand for a thing of the quote, though they tell no name from another. */
const THINGS = wordSet(
  "percent, discount, tax, delivery, shipping, freight, assembly, picture, zoho, phone, project, name, copy, create, share, send",
);
/** And these for none. */
const LIGHT_WORDS = wordSet("more, less, fewer, each, off, on, there, still, only, just, left, right");
/** How many parts later the right value may come: "no wait, she's counting, four". */
const REACH = 2;
/** And how many parts back the wrong one may be. */
const REACH_BACK = 8;
/** How many words an answer to "no" may have that takes the place of as many: "assembled, no, flat pack". */
const SHORT = 2;

/**
 * "Delivery 150, no wait, 200" becomes "delivery 200". A correction takes back only what it names: "two b24, delivery
 * 150, sorry, three b24" leaves the delivery. One that names nothing is about what was said last.
 */
export function withCorrections(spoken: readonly Part[]): readonly Part[] {
  const parts = withApologiesFirst(withoutSilence(spoken.flatMap(withCorrectionApart)));
  const result: Part[] = [];
  for (let place = 0; place < parts.length; place += 1) {
    const part = parts[place] as Part;
    const following = parts.slice(place + 1, place + 1 + REACH);
    const [next] = following;
    const said = result.slice(-REACH_BACK).filter(({ plain }) => !NOTHING.test(plain));
    const isTakenBack = isCorrection(part);
    // Of "hold on, wrong one" the last counts.
    if (said.length > 0 && isTakenBack && next && isCorrection(next)) continue;
    const right = isTakenBack ? next : part;
    const wrong = (right && said.findLast(each => nameTheSame(each, right))) || said.at(-1);
    const corrected = wrong && (isTakenBack ? correctedPart(wrong, part, following) : heardAgain(wrong, part));
    if (wrong && corrected) {
      const since = said.slice(said.indexOf(wrong) + 1).map(each => (each.end.trim() ? each : { ...each, end: ", " }));
      result.splice(result.lastIndexOf(wrong), result.length, ...since, corrected.part);
      place += corrected.used;
    } else result.push(isPlainNo(part) && !isNumber(next && valueWords(next)[0]) ? partOf(part.text, ", ") : part);
  }
  return result;
}

function nameTheSame(before: Part, { plain }: Part): boolean {
  const named = plain.split(" ").filter(tells).map(withoutS);
  return before.plain.split(" ").some(word => named.includes(withoutS(word)));
}

interface Corrected {
  /** What takes the wrong part's place. */
  readonly part: Part;
  /** How many of the following parts are in it. */
  readonly used: number;
}

/** "Three more b30s? Oh, just two." "Four b24, oh, it's five b24." */
function heardAgain(asked: Part, answer: Part): Corrected | null {
  const isAgain = asked.end.includes("?") || (answer.plain.startsWith("it's ") && nameTheSame(asked, answer));
  const part = isAgain && [asked, answer].every(each => isNumber(valueWords(each)[0])) && withNumber(asked, answer);
  return part ? { part, used: 0 } : null;
}

function correctedPart(wrong: Part, correction: Part, following: readonly Part[]): Corrected | null {
  const [next] = following;
  if (next && ALSO.test(next.plain)) return null;
  const withRightSKU = next && withSKU(wrong, next);
  if (withRightSKU) return { part: withRightSKU, used: 1 };
  const place = following.findIndex(each => isNumber(valueWords(each)[0]));
  const right = following[place];
  const withRightNumber = right && withNumber(wrong, right);
  if (withRightNumber) return { part: withRightNumber, used: place + 1 };
  const instead = next && withoutDenied(wrong, next);
  if (instead) return { part: instead, used: 1 };
  // What lets it be says nothing more.
  const [letBe] = (next && LET_BE.exec(next.plain)) ?? [];
  if (next && letBe) return { part: withoutLastRequest(wrong), used: letBe === next.plain ? 1 : 0 };
  const left = withoutWrong(wrong, correction, next);
  return left && { part: left, used: 0 };
}

/** "Add two b30 take the delivery off, no, leave it": the b30s stay. */
function withoutLastRequest({ text }: Part): Part {
  const words = text.trim().split(/\s+/);
  const place = words.findLastIndex(isRequest);
  return partOf(place > 0 ? ` ${words.slice(0, place).join(" ")}` : "", ", ");
}

function isRequest(word: string): boolean {
  return REQUEST.test(word.trim().toLowerCase());
}

/** "Clear the phone, no, not the phone": what comes after it holds, and what was to be done if it's only a thing. */
function withoutDenied(wrong: Part, right: Part): Part | null {
  const [notThat = "", thing = ""] = NOT_THAT.exec(right.plain) ?? [];
  const rest = right.plain.slice(notThat.length);
  const words = wrong.plain.split(" ");
  const place = words.lastIndexOf(thing);
  if (place < 0) return null;
  const isThing = /^(?:$|(?:the|an?|[a-z]+\d[\w-]*)\b)/.test(rest);
  const start = words[place - 1] === "the" ? place - 1 : place;
  return partOf(isThing ? ` ${words.slice(0, start).join(" ")} ${rest}` : `, ${rest}`, right.end);
}

/** "Two b12, actually, hmm, no, one": what says nothing belongs to what ends before it. */
function withoutSilence(spoken: readonly Part[]): readonly Part[] {
  const parts: Part[] = [];
  for (const part of spoken) {
    const before = part.plain === "" ? parts.pop() : null;
    parts.push(before ? { ...before, end: before.end + part.text + part.end } : part);
  }
  return parts;
}

/** "Two b30. Three, sorry." */
function withApologiesFirst(spoken: readonly Part[]): readonly Part[] {
  const parts = [...spoken];
  for (let place = 2; place < parts.length; place += 1) {
    const [before, right, apology] = parts.slice(place - 2, place + 1) as [Part, Part, Part];
    const isLate = APOLOGY.test(apology.plain) && endsSentence(before) && endsSentence(apology) && !endsSentence(right);
    if (isLate && right.plain.split(" ").length <= SHORT) {
      parts.splice(place - 1, 2, partOf(apology.text, right.end), partOf(right.text, apology.end));
    }
  }
  return parts;
}

/** "Sorry, ten" and "sorry ten" are the same, but "and no, he isn't paying for delivery" only goes on. */
function withCorrectionApart(part: Part, place: number, parts: readonly Part[]): readonly Part[] {
  const [said = ""] = CORRECTION.exec(part.plain) ?? [];
  const goesOn = said === "no " && parts[place - 1]?.end.trimEnd().endsWith("and");
  const isBoth = said !== "" && said !== part.plain && !goesOn;
  return isBoth ? [partOf(` ${said}`, " "), partWith(part.plain.slice(said.length).trim().split(" "), part)] : [part];
}

function isCorrection({ plain }: Part): boolean {
  return plain !== "" && CORRECTION.exec(plain)?.[0] === plain;
}

/** "Unassembled no wait she says assembled": the "no" isn't about what follows. */
function isPlainNo(part: Part): boolean {
  return part.end === " " && isCorrection(part) && /^(?:no|nah|nope)\b/.test(part.plain);
}

/** The wrong part with the right number. What follows that has to say the same, if it says anything. */
function withNumber(wrong: Part, right: Part): Part | null {
  const words = valueWords(right);
  const said = words.slice(endOfNumber(words, 0));
  const old = wrong.text.replace(INSTEAD_OF, " ").replaceAll("%", " percent").trim().split(/\s+/);
  const start = old.findLastIndex((word, place) => isNumber(word) && !isNumber(old[place - 1]));
  const rest = old.slice(endOfNumber(old, start));
  const telling = said.filter(tells);
  // "Two ten, no, two twenty each."
  const isWhole = rest.length === 0 && telling.every(word => UNIT.test(word)) && !(hasSKU(said) && hasSKU(old));
  if (start >= 0 && isWhole) return partWith([...old.slice(0, start), ...words], right);
  const isAgain = (word: string) => rest.some(each => each.toLowerCase() === word);
  const isSame = telling.every(isAgain);
  if (start < 0 || (!isSame && !telling.some(isAgain))) return null;
  const value = words.slice(0, words.length - said.length);
  return partWith([...old.slice(0, start), ...value, ...(isSame ? rest : said)], right);
}

function hasSKU(words: readonly string[]): boolean {
  return words.some(word => /^[a-z]+\d/i.test(word));
}

/** "Two b24 for the wall, sorry, b27": the wrong part with the right SKU, and with its count if it has one. */
function withSKU(wrong: Part, right: Part): Part | null {
  const [, count, sku] = ONLY_SKU.exec(plainValue(right)) ?? [];
  if (!sku || (count && !isNumber(count))) return null;
  const words = wrong.text.trim().split(/\s+/);
  const place = words.findLastIndex(word => /^[a-z]+\d/i.test(word));
  if (place < 0) return null;
  const start = count && isNumber(words[place - 1]) ? place - 1 : place;
  const value = count ? `${count} ${sku}` : sku;
  return partWith([...words.slice(0, start), value, ...words.slice(place + 1)], right);
}

/** The words with what ended the part that they take the place of. */
function partWith(words: readonly string[], { end }: Part): Part {
  return partOf(` ${words.join(" ")}`, /^\w/.test(end) ? ` ${end}` : end);
}

/** What is left of the wrong part. Null where it isn't plain what was wrong. */
function withoutWrong(wrong: Part, correction: Part, right: Part | undefined): Part | null {
  const nothing = withoutLastRequest(wrong);
  if (TAKES_ALL_BACK.test(correction.plain)) return nothing;
  if (!right) return null;
  const instead = right.plain.split(" ").map(withoutS);
  const words = wrong.text.split(/(?<=\s)(?=\S)/);
  const isAgain = (word: string) => instead.includes(withoutS(word.trim().toLowerCase()));
  const isNo = /\bno\b|not yet/.test(correction.plain);
  // "Take the b24s out, no, take the b30s out."
  if (isNo && words.findLast(isRequest)?.trim().toLowerCase() === instead[0]) return nothing;
  // "For pat lee, no, pat leigh."
  const again = words.findIndex(word => tells(word) && isAgain(word));
  if (again >= 0) {
    const shared = withoutS((words[again] as string).trim().toLowerCase());
    // "Oak hill, sorry, maple hill."
    const at = instead.indexOf(shared);
    const lead = at - 1 - instead.findLastIndex((word, place) => place < at && !tells(word));
    // "Two b24 at 210. Sorry, the b24 is 220."
    if (/^(?:the )?[a-z]+\d\S* (?:is|are)\b/.test(right.plain)) return partOf(words.slice(0, again + 1).join(""), ", ");
    if (THINGS.has(shared) || REFUSES.test(right.plain)) return nothing;
    return partOf(words.slice(0, Math.max(again - lead, 0)).join(""), " ");
  }
  if (!isNo) return null;
  if (!REFUSES.test(right.plain) && [wrong, right].every(({ plain }) => AFTERWARDS.test(plain))) return nothing;
  // "Make it assembled, no wait, flat pack."
  const length = Math.max(words.length - instead.length, 0);
  const isShort = instead.length <= SHORT && !isNumber(instead[0]) && !REMARK.test(right.plain);
  return isShort ? partOf(words.slice(0, length).join(""), " ") : null;
}

function withoutS(word: string): string {
  return word.replace(/(?<=\d)s$/, "");
}

function plainValue({ plain }: Part): string {
  return plain.replace(LEADS_TO_VALUE, "").replace(INSTEAD_OF, "").trim();
}

function valueWords(part: Part): readonly string[] {
  return plainValue(part).replaceAll("%", " percent").split(" ");
}

function endOfNumber(words: readonly string[], start: number): number {
  const length = words.slice(start).findIndex(word => !isNumber(word));
  return length < 0 ? words.length : start + length;
}

function isNumber(word = ""): boolean {
  return /^\$?\d[\d.,()-]*$/.test(word) || word.toLowerCase().split("-").every(isNumberWord);
}

/** Whether a word can tell one thing from another. */
function tells(word: string): boolean {
  const plain = word
    .trim()
    .toLowerCase()
    .replace(/['’]s$/, "");
  return (isTelling(plain, "project") && !LIGHT_WORDS.has(plain)) || THINGS.has(plain) || /^[a-z]+\d/.test(plain);
}
