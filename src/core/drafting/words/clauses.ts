import { phrases, wordSet } from "./phrases";

/** Part of the user's text, separated by punctuation or by words such as "and" and "but". */
export interface Clause {
  /** Lower-case text, including the spaces around it. */
  readonly text: string;
  /** True if the clause rejects or cancels something: "no delivery fee". */
  readonly no: boolean;
  /** Word or comma before the clause, such as "and". Empty at the start of a sentence. */
  readonly joiner: string;
}

/** Words that reject something, such as "don't" or "skip". Excludes "remove", which asks for a change to the quote. */
export const NEGATION = phrases(
  "don't|doesn't|didn't|isn't|aren't|wasn't|won't|can't|cannot|not|no(?! (problem|worries|rush|hurry))|never|without",
  "skip|forget|cancel|hold off|never mind|nevermind",
);

export const TAKE_AWAY =
  "(remov|delet|omit|exclud|eliminat|cancel|eras|wip|withdr)*|drop(ping|ped)?|los(e|ing)|get(ting)? rid( of)?|scrap|scratch|strike|clear|ditch|nix|kill|axe|dump|toss|yank|strip";
/** Words that cancel something, including verbs such as "remove". */
const NEGATIVE = phrases(
  `don't|doesn't|no|not(?! (right|correct))|without|skip|forget|never mind|nevermind|hold off|blank|empty|${TAKE_AWAY}`,
  String.raw`(take|leave) (it|that|them|(the|his|her|their|my|our|\S+'s) \S+|the \S+ \S+) (off|out)`,
  String.raw`(take|leave) (off|out)(?! \d)|(name|phone|number|project|customer) (off|out|goes)`,
);
/**
 * Matches requests to keep something, such as "don't remove the name". They contain a verb like "remove", but cancel
 * nothing.
 */
const LEFT_ON = phrases(
  "(don't|never|not) (touch|change|remove|delete|drop|clear|lose|cancel|blank|take|get rid of)",
  "no changes?|(disregard|ignore) …5 (remov|delet|drop|clear|tak)*",
);
/** Matches "take it off", where "it" was named in the previous clause. */
const POINTS_BACK = phrases(
  "it|that|them|those|(need|want|have) (one|any)",
  "^(please |just |so |)(delete|remove|drop|clear|cancel|take off)( please|)$",
);

/** Words that ask for nothing, such as "the", "please" or "delivery". A clause of only these words just names a topic. */
export const NAMES_ONLY = wordSet(
  `the, a, an, my, our, your, that, this, those, these, its, their, either, too, also, as, well, after, all, please,
  discount, discounts, tax, taxes, delivery, shipping, freight, fee, fees, charge, charges, assembly, cost, costs, price,
  prices, rate, rates, picture, photo, zoho, customer, phone, number, project, name, it, them`,
);
const AMOUNT_WORDS = wordSet("to, at, of, for, dollars, dollar, bucks, percent, each");

const SENTENCE_END = /[;.!?\n]/;
const SEPARATOR = new RegExp(`(${phrases("and|but|then|also|plus|so|because").source}|[,:])`, "u");

const CHARGE = "(delivery|shipping|freight|tax|taxes|discount|assembly)( (fee|charge|cost)s?|)";
const ITEM = "(crown|toe|kicks?|molding|trim|(upper|lower|base|drawer|door|filler|panel)s?|[a-z]+\\d+s?)";
/** Matches a charge or item with the word that rejects it. Excludes "I had no tax on this". */
const REJECTED = phrases(
  `(?<!(had|has|have|was|were|don't|never|not) )(no|without|skip|forget|don't (charge|add|touch|change)) [more|the|any|his|her|their] [sales] (${CHARGE}( or ${CHARGE}|)|${ITEM})`,
  "not (un|)assembled",
).source;
/** Words that belong to the rejected thing before them, as in "no delivery date" and "no toe kick". */
const GOES_ON = phrases(
  `fee|charge|cost|${ITEM}|and|plus|or|on|in|for|at|to|by|from|not|either|date|address|number|id|certificate|form|exempt*`,
).source;
const BESIDE_REJECTED = new RegExp(` (?=${REJECTED})| (?!${GOES_ON})(?<=${REJECTED} )`, "gu");

/** Words after which a "no" still applies: "no discount and delivery fee". */
const CARRIES_ON = new Set(["and", "plus", ",", ":"]);
/** Matches a "no" that only answers a question, before a request: "no keep the quote". */
const ANSWERS_NO = /^\s*no (?=(?:just )?(?:keep|leave|put|make|add|use|give|go|i|we|he|she|they)\b)/;
/** Matches "charge" as a verb. "Charge the tax" asks for tax, although "charge" can also mean a fee. */
const CHARGES_IT = /^\s*charge\b/;

/**
 * Separates a "no" from the requests around it, because dictated text may lack commas: "assembled no delivery two b30"
 * becomes "assembled ; no delivery ; two b30".
 */
export function withNosApart(reading: string): string {
  return reading.toLowerCase().replace(BESIDE_REJECTED, " ; ");
}

export function clausesOf(reading: string, negative: RegExp): readonly Clause[] {
  return withNosApart(reading)
    .split(SENTENCE_END)
    .flatMap(sentence => clausesIn(sentence, negative));
}

function clausesIn(sentence: string, negative: RegExp): readonly Clause[] {
  const clauses: Clause[] = [];
  let joiner = "";
  for (const [place, text] of sentence.replace(ANSWERS_NO, " ").split(SEPARATOR).entries()) {
    const isSeparator = place % 2 === 1;
    // Of ", so", only the word is kept.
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

/**
 * Whether a lower-case text only names a topic or an amount, without asking for anything: "delivery fee 150", "phone
 * number".
 */
export function namesOnly(text: string): boolean {
  const words = text.split(/[^\p{L}\p{M}\d.']+/u);
  return words.every(
    word => word === "" || NAMES_ONLY.has(word) || AMOUNT_WORDS.has(word) || /^\d+(?:\.\d+)?$/.test(word),
  );
}

/** Finds the clauses that cancel something, such as "no delivery fee". In "take it off", adds what "it" means. */
export function saidNo(reading: string): readonly string[] {
  const clauses = clausesOf(reading, NEGATIVE);
  let subject = "";
  return clauses.flatMap(({ text, no }) => {
    const isAboutBefore = POINTS_BACK.test(text.trim());
    const about = isAboutBefore ? subject : "";
    // In "the project's wrong, I don't need one. Take it off", "it" is the project.
    if (!no) subject = text;
    if (!no || LEFT_ON.test(text)) return [];
    return [`${about} ${text}`];
  });
}
