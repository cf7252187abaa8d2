import { expect, test } from "vitest";
import { shortcut } from "../controls/shortcut";
import { HELP_TOPICS, HelpLibrary } from "./helpLibrary";
import type { HelpTopic } from "./helpTopic";

const BLANK: HelpTopic = {
  id: "demo",
  title: "",
  symbol: "book",
  summary: "",
  paragraphs: [],
  shortcuts: [],
  keywords: [],
};

test.each([
  { text: "  Ｑuóte—ßize! ", words: "quote ssize" },
  { text: "⌃⇧↩", words: "control ctrl control command cmd shift return enter return" },
  { text: "Alt+Esc", words: "alt option opt esc escape" },
  { text: "constructor", words: "constructor" },
])("“$text” is searched as “$words”", ({ text, words }) => expect(HelpLibrary.normalize(text)).toBe(words));

test("a match counts by its field, and by how much of a word it is", () => {
  const bestFirst: readonly Partial<HelpTopic>[] = [
    { title: "Trim" },
    { title: "Trimming" },
    { keywords: ["crown", "trim"] },
    { keywords: ["trims"] },
    { summary: "Add trim." },
    { summary: "Add trims." },
    { shortcuts: [shortcut("Ctrl+Alt+T", "Trim")] },
    { paragraphs: ["- Trims"] },
    { keywords: ["retrim"] },
    { summary: "Retrim." },
    { paragraphs: ["Retrim"] },
  ];
  const topics = bestFirst.map(fields => ({ ...BLANK, ...fields }));
  expect(HelpLibrary.search("TRIM", [BLANK, ...topics.toReversed()])).toEqual(topics);
});

test("every word has to be found, their scores add up, and equal ones keep their order", () => {
  const [onlyOne, first, second, best] = [
    { ...BLANK, title: "Toe" },
    { ...BLANK, title: "Toe", summary: "Kick" },
    { ...BLANK, title: "Kick", summary: "Toe" },
    { ...BLANK, title: "Toe kick" },
  ] as const;
  expect(HelpLibrary.search("toe kick", [onlyOne, first, second, best])).toEqual([best, first, second]);
  expect(HelpLibrary.search(" ?! ", [onlyOne, best])).toEqual([onlyOne, best]);
});

test.each([
  ["ctrl k", "command-palette"],
  ["⌘K", "command-palette"],
  ["sync", "sync"],
  ["dark mode", "appearance"],
  ["share a theme", "appearance-custom"],
  ["in stock", "item-stock"],
  ["flat pack", "assembled"],
  ["quote", "quote"],
  ["tax exempt", "quote-totals"],
  ["undo", "quote-undo"],
  ["could not confirm", "quote-books"],
  ["log out", "connect"],
  ["print", "pdf"],
  ["text message", "send-to-customers"],
  ["deposit", "square-payments"],
  ["not working", "troubleshooting"],
  ["return a cabinet", "refunds"],
  ["a customer brings a check", "payments-received"],
  ["what is the plandrel", "connect"],
])("“%s” finds %s first", (query, id) => expect(HelpLibrary.search(query)[0]?.id).toBe(id));

test("no topic is there twice, and each group has one heading", () => {
  expect(new Set(HELP_TOPICS.map(({ id }) => id)).size).toBe(HELP_TOPICS.length);
  const headed = HELP_TOPICS.flatMap(({ id }, index) => {
    const heading = HelpLibrary.groupHeading(HELP_TOPICS, index);
    return heading ? [`${heading}: ${id}`] : [];
  });
  expect(headed.slice(0, 2)).toEqual(["Start here: getting-started", "Find things: items"]);
  expect(headed.at(-1)).toBe("Settings and safety: settings");
});
