import { phrases, wordSet } from "./phrases";

/** A piece of what was said that is about one thing. */
export interface Clause {
  /** In lower case, with the white space around it. */
  readonly text: string;
  /** It says no to what it is about. */
  readonly no: boolean;
  /** What joins it to the clause before: "and", ",". Empty for the first of a sentence. */
  readonly joiner: string;
}

/** Plain negation. */
export const NEGATION = phrases(
  "don't|doesn't|didn't|isn't|aren't|wasn't|won't|can't|cannot|not|no|never|without",
  "skip|forget|cancel|hold off|never mind|nevermind",
);

/** What people say for taking something away. */
export const TAKE_AWAY =
  "(remov|delet|omit|exclud|eliminat|cancel|eras|wip|withdr)*|drop(ping|ped)?|los(e|ing)|get(ting)? rid( of)?|scrap|scratch|strike|clear|ditch|nix|kill|axe|dump|toss|yank|strip";
/** Calls something off, be it by taking it away. */
const NEGATIVE = phrases(
  `don't|doesn't|no|not(?! (right|correct))|without|skip|forget|never mind|nevermind|hold off|blank|empty|${TAKE_AWAY}`,
  String.raw`(take|leave) (it|that|them|(the|his|her|their|my|our|\S+'s) \S+|the \S+ \S+) (off|out)`,
  String.raw`(take|leave) (off|out)(?! \d)|(name|phone|number|project|customer) (off|out|goes)`,
);
/** "Don't remove the name." */
const LEFT_ON = phrases(
  "(don't|never|not) (touch|change|remove|delete|drop|clear|lose|cancel|blank|take|get rid of)",
  "no changes?|(disregard|ignore) …5 (remov|delet|drop|clear|tak)*",
);
/** "Take it off": what it is about was said right before. */
const POINTS_BACK = phrases(
  "it|that|them|those|(need|want|have) (one|any)",
  "^(please |just |so |)(delete|remove|drop|clear|cancel|take off)( please|)$",
);

/** Words that only name the things a clause talks about. */
export const NAMES_ONLY = wordSet(
  `the, a, an, my, our, your, that, this, those, these, its, their, either, too, also, as, well, after, all, please,
  discount, discounts, tax, taxes, delivery, shipping, freight, fee, fees, charge, charges, assembly, cost, costs, price,
  prices, rate, rates, picture, photo, zoho, customer, phone, number, project, name, it, them`,
);
const AMOUNT_WORDS = wordSet("to, at, of, for, dollars, dollar, bucks, percent, each");

const SENTENCE_END = /[;.!?\n]/;
const SEPARATOR = new RegExp(`(${phrases("and|but|then|also|plus|so|because").source}|[,:])`, "u");
/** After these a "no" holds on: "no discount and delivery fee". */
const CARRIES_ON = new Set(["and", "plus", ",", ":"]);
/** "No keep the quote" and "no she wants them" answer no, and then ask for something. */
const ANSWERS_NO = /^\s*no (?=(?:just )?(?:keep|leave|put|make|add|use|give|go|i|we|he|she|they)\b)/;
/** "Charge the tax" asks for it. */
const CHARGES_IT = /^\s*charge\b/;

export function clausesOf(reading: string, negative: RegExp): readonly Clause[] {
  return reading
    .toLowerCase()
    .split(SENTENCE_END)
    .flatMap(sentence => clausesIn(sentence, negative));
}

function clausesIn(sentence: string, negative: RegExp): readonly Clause[] {
  const clauses: Clause[] = [];
  let joiner = "";
  for (const [place, text] of sentence.replace(ANSWERS_NO, " ").split(SEPARATOR).entries()) {
    const isSeparator = place % 2 === 1;
    // Of ", so" the word counts.
    if (isSeparator) joiner = joiner === "" || joiner === "," ? text : joiner;
    else if (text.trim() !== "") {
      const isCarriedOn =
        clauses.at(-1)?.no === true && CARRIES_ON.has(joiner) && namesOnly(text) && !CHARGES_IT.test(text);
      clauses.push({ text, joiner, no: isCarriedOn || negative.test(text) });
      joiner = "";
    }
  }
  return clauses;
}

/** Whether a lower-case text says nothing but what things are called, and amounts. */
export function namesOnly(text: string): boolean {
  const words = text.split(/[^\p{L}\p{M}\d.']+/u);
  return words.every(
    word => word === "" || NAMES_ONLY.has(word) || AMOUNT_WORDS.has(word) || /^\d+(?:\.\d+)?$/.test(word),
  );
}

/** The texts of the clauses that call something off. */
export function saidNo(reading: string): readonly string[] {
  const clauses = clausesOf(reading, NEGATIVE);
  let subject = "";
  return clauses.flatMap(({ text, no }) => {
    const isAboutBefore = POINTS_BACK.test(text.trim());
    const about = isAboutBefore ? subject : "";
    // "The project's wrong, I don't need one. Take it off."
    if (!no) subject = text;
    if (!no || LEFT_ON.test(text)) return [];
    return [`${about} ${text}`];
  });
}
