import { isOneOf } from "../values/equal";
import { onceForEach } from "../values/once";
import { fold } from "../values/text";
import { HELP_GROUPS, type HelpTopic } from "./helpTopic";
import { ASKING, EVERYDAY, HELP_WORDS, SAME_WORDS } from "./helpWords";
import { FIND_THINGS } from "./topics/findThings";
import { KEYS_AND_ASSISTANTS } from "./topics/keysAndAssistants";
import { MAKE_A_QUOTE } from "./topics/makeAQuote";
import { PAYMENTS_AND_SALES } from "./topics/paymentsAndSales";
import { RECORDS_IN_ZOHO } from "./topics/recordsInZoho";
import { SETTINGS_AND_SAFETY } from "./topics/settingsAndSafety";
import { START_HERE } from "./topics/startHere";

const WRITTEN = [
  ...START_HERE,
  ...FIND_THINGS,
  ...MAKE_A_QUOTE,
  ...RECORDS_IN_ZOHO,
  ...PAYMENTS_AND_SALES,
  ...KEYS_AND_ASSISTANTS,
  ...SETTINGS_AND_SAFETY,
];

/** All help topics in reading order. */
export const HELP_TOPICS: readonly HelpTopic[] = HELP_GROUPS.flatMap(({ ids }) =>
  ids.flatMap(id => WRITTEN.filter(topic => topic.id === id)),
);

const SYMBOLS = new Map([
  ["⌘", "command cmd"],
  ["⌥", "option opt alt"],
  ["⇧", "shift"],
  ["⌃", "control ctrl"],
  ["↩", "return enter"],
  ["⌫", "delete backspace"],
  ["↑", "up arrow"],
  ["↓", "down arrow"],
  ["←", "left arrow"],
  ["→", "right arrow"],
]);
const ANY_SYMBOL = new RegExp([...SYMBOLS.keys()].join("|"), "g");

const WORDS = new Map([
  ["ctrl", "ctrl control command cmd"],
  ["alt", "alt option opt"],
  ["enter", "enter return"],
  ["backspace", "backspace delete"],
  ["esc", "esc escape"],
]);

export const HelpLibrary = {
  /** Topics that match the query, best match first. Words such as "the" and "how" don't rule out any topic. */
  search(query: string, topics: readonly HelpTopic[] = HELP_TOPICS): readonly HelpTopic[] {
    const normalized = HelpLibrary.normalize(query);
    if (normalized === "") return topics;
    const terms = normalized.split(" ").filter((word, _, { length }) => length === 1 || !/^(an?|the)$/.test(word));
    return topics
      .map(topic => ({ topic, score: topicScore(topic, terms) }))
      .filter(({ score }) => score > 0)
      .sort((one, other) => other.score - one.score)
      .map(({ topic }) => topic);
  },

  /**
   * Reduces a text to plain words for the search. Replaces a key with all its names, so that "↩" is found by "enter"
   * and by "return".
   */
  normalize(text: string): string {
    const spelled = fold(text, true).replace(ANY_SYMBOL, symbol => ` ${SYMBOLS.get(symbol)} `);
    const words = spelled.match(/[\p{L}\p{M}\p{N}]+/gu) ?? [];
    return words.map(word => WORDS.get(word) ?? word).join(" ");
  },

  groupTitle: (id: string | undefined): string | null =>
    HELP_GROUPS.find(({ ids }) => isOneOf<string>(ids, id))?.title ?? null,

  /** Title of the group that begins with this topic. Null if the topic isn't the first of its group. */
  groupHeading(topics: readonly HelpTopic[], index: number): string | null {
    const title = HelpLibrary.groupTitle(topics[index]?.id);
    return title === HelpLibrary.groupTitle(topics[index - 1]?.id) ? null : title;
  },
};

/**
 * Adds other forms of each word, so that "pricing" finds "price". They score lower than exact words because of an extra
 * "s".
 */
function withForms(texts: readonly string[]): ReadonlySet<string> {
  const words = texts.flatMap(text => text.toLowerCase().match(/[a-z0-9]+/g) ?? []);
  return new Set(words.flatMap(word => [word, ...formsOf(word).map(form => `${form}s`)]));
}

function formsOf(word: string): readonly string[] {
  const stem = word.replace(/(?:ies|ied|ying|ing|ed|es|s|e|y)$/, "").replace(/([bdgmnprt])\1$/, "$1");
  if (stem.length < 3) return [];
  if (/[^aeiou](?:ies|ied|y|ying)$/.test(word)) return [`${stem}ies`, `${stem}ied`, `${stem}ying`];
  const doubled = /[^aeiou][aeiou][bdgmnprt]$/.test(stem) ? stem + stem.at(-1) : stem;
  return [`${stem}es`, `${stem}s`, `${stem}ed`, `${stem}ing`, `${doubled}ed`, `${doubled}ing`];
}

function topicScore(topic: HelpTopic, terms: readonly string[]): number {
  const scores = terms.map(term => Math.max(...fieldsOf(topic).map(scoreOf => scoreOf(term))));
  return scores.includes(0) ? 0 : scores.reduce((sum, score) => sum + score);
}

type Field = (term: string) => number;

/**
 * Returns a topic's search functions, one for each part, such as the title. Created at the first search, not when the
 * app starts.
 */
const fieldsOf = onceForEach((topic: HelpTopic): readonly Field[] => {
  const { title, keywords, summary, paragraphs, shortcuts } = topic;
  const body = [...paragraphs, ...shortcuts.map(({ keys, action }) => `${keys} ${action}`)];
  const fields = [field(title, 4), field(summary, 2), field(body.join(" "), 1)];
  if (!HELP_TOPICS.includes(topic)) return [...fields, field(keywords.join(" "), 3)];
  fillerWords ??= field([ASKING, [...withForms([EVERYDAY]), ...Array(1000).keys()].join("")].join(" "), 3);
  return [...fields, field(wordsFor(topic).join(" "), 3), fillerWords];
});

/** Search function for words such as "how", which every help topic matches. Null before the first search. */
let fillerWords: Field | null = null;

/** Extra search words of a topic. The palette doesn't use them, because it would then list topics before commands. */
function wordsFor({ id, title, keywords }: HelpTopic): readonly string[] {
  const known = withForms([title, ...keywords, HELP_WORDS[id]]);
  return [...known, ...SAME_WORDS.filter(names => names.split(" ").some(name => known.has(name)))];
}

function field(text: string, weight: number): Field {
  const words = ` ${HelpLibrary.normalize(text)} `;
  return term => {
    if (words.includes(` ${term} `)) return weight + 0.5;
    if (words.includes(` ${term}`)) return weight;
    return words.includes(term) ? weight / 4 : 0;
  };
}
