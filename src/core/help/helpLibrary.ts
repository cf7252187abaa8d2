import { isOneOf } from "../values/equal";
import { fold } from "../values/text";
import { HELP_GROUPS, type HelpTopic } from "./helpTopic";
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

/** In reading order. */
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
  /** The topics that have every word, best first. Equally good ones keep their order. */
  search(query: string, topics: readonly HelpTopic[] = HELP_TOPICS): readonly HelpTopic[] {
    const normalized = HelpLibrary.normalize(query);
    if (normalized === "") return topics;
    const terms = normalized.split(" ");
    return topics
      .map(topic => ({ topic, score: topicScore(topic, terms) }))
      .filter(({ score }) => score > 0)
      .sort((one, other) => other.score - one.score)
      .map(({ topic }) => topic);
  },

  /** Plain words with single spaces. A key has all of its names there, so that each of them finds it. */
  normalize(text: string): string {
    const spelled = fold(text, true).replace(ANY_SYMBOL, symbol => ` ${SYMBOLS.get(symbol)} `);
    const words = spelled.match(/[\p{L}\p{M}\p{N}]+/gu) ?? [];
    return words.map(word => WORDS.get(word) ?? word).join(" ");
  },

  groupTitle: (id: string | undefined): string | null =>
    HELP_GROUPS.find(({ ids }) => isOneOf<string>(ids, id))?.title ?? null,

  /** Null unless the topic at that place begins a group. */
  groupHeading(topics: readonly HelpTopic[], index: number): string | null {
    const title = HelpLibrary.groupTitle(topics[index]?.id);
    return title === HelpLibrary.groupTitle(topics[index - 1]?.id) ? null : title;
  },
};

function topicScore({ title, keywords, summary, paragraphs, shortcuts }: HelpTopic, terms: readonly string[]): number {
  const body = [...paragraphs, ...shortcuts.map(({ keys, action }) => `${keys} ${action}`)];
  const fields = [field(title, 4), field(keywords.join(" "), 3), field(summary, 2), field(body.join(" "), 1)];
  const scores = terms.map(term => Math.max(...fields.map(scoreOf => scoreOf(term))));
  return scores.includes(0) ? 0 : scores.reduce((sum, score) => sum + score);
}

function field(text: string, weight: number): (term: string) => number {
  const words = ` ${HelpLibrary.normalize(text)} `;
  return term => {
    if (words.includes(` ${term} `)) return weight + 0.5;
    if (words.includes(` ${term}`)) return weight;
    return words.includes(term) ? weight / 4 : 0;
  };
}
