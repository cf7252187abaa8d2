import { splitWhitespace } from "../values/text";
import { PALETTE_FAMILY_INFO, type PaletteFamily } from "./paletteFamilies";
import { frecency, type PaletteUsage } from "./paletteUsage";
import { PALETTE_GROUPS, PALETTE_TEXT, type PaletteCommand } from "./paletteView";

const PALETTE_RECENT_COUNT = 5;
const PALETTE_MAX_MATCHES = 40;

type Rows = readonly PaletteCommand[];

export interface PaletteSection {
  readonly title: string;
  readonly commands: Rows;
}

/** Sections that the palette lists for a query. `family` limits them to one group of commands, such as all themes. */
export function rankPalette(
  query: string,
  commands: Rows,
  usage: PaletteUsage,
  now: number,
  family: PaletteFamily | null = null,
): readonly PaletteSection[] {
  const words = queryWords(query);
  const { recent, rest } = recentAndRest(family ? membersOf(family, commands) : commands, words, usage, now);
  const sections = [{ title: PALETTE_TEXT.recent, commands: recent }, ...restSections(rest, words, family)];
  return sections.filter(section => section.commands.length > 0);
}

function restSections(rest: Rows, words: readonly string[], family: PaletteFamily | null): readonly PaletteSection[] {
  if (family) return [{ title: PALETTE_FAMILY_INFO[family].title, commands: rest }];
  if (words.length > 0) return [{ title: PALETTE_TEXT.matches, commands: rest.slice(0, PALETTE_MAX_MATCHES) }];
  return PALETTE_GROUPS.map(title => ({ title, commands: rest.filter(row => row.group === title && !row.memberOf) }));
}

/** Returns the commands of one group, such as all themes, with short titles: "Theme: Oak" becomes "Oak". */
function membersOf(family: PaletteFamily, commands: Rows): Rows {
  return commands.flatMap(row =>
    row.memberOf === family && row.member
      ? { ...row, title: row.member.title, terms: row.member.terms, memberOf: null }
      : [],
  );
}

function queryWords(text: string): readonly string[] {
  return splitWhitespace(text.toLowerCase());
}

function recentAndRest(rows: Rows, words: readonly string[], usage: PaletteUsage, now: number) {
  const isNamed = ({ title }: PaletteCommand) => Number(title.toLowerCase() === words.join(" "));
  const ranked = rows
    .map(row => ({ row, tier: matchTier(row, words), score: frecency(usage[row.id], now) }))
    .filter(({ tier, score }) => (words.length > 0 ? tier : score) > 0)
    .sort((one, other) => other.tier - one.tier || other.score - one.score || isNamed(other.row) - isNamed(one.row))
    .map(({ row }) => row);
  if (words.length > 0) return { recent: [], rest: ranked };
  const recent = ranked.slice(0, PALETTE_RECENT_COUNT);
  return { recent, rest: rows.filter(row => !recent.includes(row)) };
}

/**
 * Scores how well a command matches the search. Help topics get low scores, since a user who types a command's name
 * wants the command itself.
 */
function matchTier(row: PaletteCommand, words: readonly string[]): number {
  const tier = tierByPlace(row, words);
  return row.memberOf === "help-topic" && tier > 1 ? 1 + tier / 10 : tier;
}

/**
 * Scores how well a command matches the search, from 0 to 4. Themes and help topics get at most 3, so that other
 * commands come first.
 */
function tierByPlace(row: PaletteCommand, words: readonly string[]): number {
  const [first] = words;
  if (first === undefined) return 1;
  const [title = "", ...terms] = [row.title, ...row.terms].map(text => text.toLowerCase());
  const isCalled = (word: string) => terms.some(term => term.split(" ").some(part => part.startsWith(word)));
  if (row.id === "quote.undo" && !words.some(isCalled)) return 0; // "clear quote" isn't "Undo: Cleared the quote"
  const all = [title, ...terms].join(" · ");
  if (!words.every(word => all.includes(word))) return 0;
  if (title.startsWith(first) && !row.memberOf) return 4;
  if (terms.some(term => term.startsWith(first))) return 3;
  return title.split(/[^\p{L}\p{N}]+/u).some(part => part.startsWith(first)) ? 2 : 1;
}
