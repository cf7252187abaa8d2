import { atOnce, forEachInSteps, type Steps, sortedInSteps } from "../http/steps";
import { Lines } from "../values/lines";
import { normalize } from "../values/text";
import { keepingLeftOut } from "./leftOut";

export interface DirectoryRow {
  readonly id: string;
  readonly fetchedAt: number;
  /** It was read by itself, and has what a row of Zoho's list hasn't. */
  readonly isDetail: boolean;
}

export interface Rank {
  /** What a line has to have, all of it. A line begins with its break. */
  readonly parts: readonly string[];
  /** Only the rows that have this key are looked at, which takes no time however long the list is. */
  readonly key?: string;
  /** The text is the whole name or number of the rows that it finds. */
  readonly isName?: true;
  /** Looked for only where the ranks before find nothing. */
  readonly isLastResort?: true;
}

/** How one kind of record is found. Texts are folded to letters and digits, so other signs can mark where they begin. */
export interface SearchRules<Row> {
  /** The order of equally good matches. */
  compare(left: Row, right: Row): number;
  /** All that a row is found by, on one line. */
  line(row: Row): string;
  /** The row without its dates, which have the digits of many a number by chance. */
  undated(row: Row): Row;
  /** What it is looked up by. Few rows share a key. */
  keys?(row: Row): readonly string[];
  /** What a filter can pick it by. */
  group(row: Row): string;
  /** The best matches first. */
  ranks(query: string): readonly Rank[];
}

/** All records of one kind, ready to be searched. What takes time is done beforehand. */
export class DirectoryIndex<Row extends DirectoryRow> {
  private constructor(
    private readonly rules: SearchRules<Row>,
    private readonly listed: SortedRows<Row>,
    /** The few that were read since. Each hides its row of the list. */
    private readonly newer: SortedRows<Row>,
    /** Rows of the list that Zoho hasn't any more. */
    private readonly gone: ReadonlySet<string> = new Set(),
  ) {}

  static *building<Row extends DirectoryRow>(
    rules: SearchRules<Row>,
    rows: readonly Row[],
  ): Steps<DirectoryIndex<Row>> {
    return new DirectoryIndex(rules, yield* sorting(rules, rows), yield* sorting(rules, []));
  }

  static of<Row extends DirectoryRow>(rules: SearchRules<Row>, rows: readonly Row[]): DirectoryIndex<Row> {
    return atOnce(DirectoryIndex.building(rules, rows));
  }

  get count(): number {
    const { listed, newer, gone } = this;
    return listed.rows.length - gone.size + newer.rows.filter(({ id }) => !listed.byID.has(id)).length;
  }

  /** The list as it was read. An index is made of it much faster in this order. */
  get searchOrder(): readonly Row[] {
    return this.listed.rows;
  }

  get newerRows(): readonly Row[] {
    return this.newer.rows;
  }

  /** Each record as it was read last. */
  get rows(): readonly Row[] {
    return [...this.newer.rows, ...this.listed.rows.filter(row => this.isStanding(row))];
  }

  get groups(): readonly string[] {
    return [...new Set([...this.listed.groups, ...this.newer.groups])].sort();
  }

  row(id: string): Row | null {
    return this.newer.byID.get(id) ?? (this.gone.has(id) ? null : this.listed.byID.get(id)) ?? null;
  }

  /**
   * With these in the place of the rows of their IDs, or added. What their own reads left out stays as it is here. It costs
   * nothing that grows with the list.
   */
  with(rows: readonly Row[]): DirectoryIndex<Row> {
    const kept = this.newer.rows.filter(({ id }) => !rows.some(row => row.id === id));
    const whole = rows.map(row => keepingLeftOut(row, this.row(row.id)));
    const gone = new Set([...this.gone].filter(id => !rows.some(row => row.id === id)));
    return new DirectoryIndex(this.rules, this.listed, atOnce(sorting(this.rules, [...kept, ...whole])), gone);
  }

  without(id: string): DirectoryIndex<Row> {
    const { rules, listed, newer } = this;
    const gone = listed.byID.has(id) ? new Set([...this.gone, id]) : this.gone;
    const kept = newer.rows.filter(row => row.id !== id);
    return new DirectoryIndex(rules, listed, atOnce(sorting(rules, kept)), gone);
  }

  /** In one group, or in all for the empty text. */
  search(query: string, limit: number, group = ""): readonly Row[] {
    const filter = group ? [groupMark(group)] : [];
    const ranks = this.rules.ranks(query).map(rank => ({ ...rank, parts: [...rank.parts, ...filter] }));
    return this.having(ranks, limit);
  }

  /** The rows of which the text is the whole name or number. */
  named(query: string): readonly Row[] {
    const names = this.rules.ranks(query).filter(({ isName }) => isName);
    return this.having(names, Number.POSITIVE_INFINITY);
  }

  /** The row whose name or number was typed, where only its group keeps it from being found. */
  filteredOut(query: string, group: string): Row | null {
    if (group === "") return null;
    const named = this.named(query);
    return named.some(row => this.rules.group(row) === group) ? null : (named[0] ?? null);
  }

  having(ranks: readonly Rank[], limit: number): readonly Row[] {
    const found = new Set<Row>();
    for (const rank of ranks) {
      if (rank.isLastResort && found.size > 0) break;
      if (found.size < limit) for (const row of this.ofRank(rank, limit)) found.add(row);
    }
    return [...found].slice(0, limit);
  }

  private isStanding({ id }: Row): boolean {
    return !this.newer.byID.has(id) && !this.gone.has(id);
  }

  private ofRank(rank: Rank, limit: number): readonly Row[] {
    const { listed, newer, gone } = this;
    const standing = first(listed, rank, limit + newer.rows.length + gone.size).filter(row => this.isStanding(row));
    const fresh = first(newer, rank, limit);
    return fresh.length === 0 ? standing : [...standing, ...fresh].sort(this.rules.compare);
  }
}

interface SortedRows<Row> {
  readonly rows: readonly Row[];
  readonly lines: Lines;
  readonly byID: ReadonlyMap<string, Row>;
  readonly placesByKey: ReadonlyMap<string, readonly number[]>;
  readonly groups: ReadonlySet<string>;
}

function first<Row>({ rows, lines, placesByKey }: SortedRows<Row>, { parts, key }: Rank, limit: number): Row[] {
  const places =
    key === undefined
      ? lines.having(parts, limit)
      : (placesByKey.get(key) ?? []).filter(place => lines.has(place, parts)).slice(0, limit);
  return places.flatMap(place => rows[place] ?? []);
}

function* sorting<Row extends DirectoryRow>(rules: SearchRules<Row>, given: readonly Row[]): Steps<SortedRows<Row>> {
  const rows = yield* sortedInSteps(given, rules.compare);
  const byID = new Map<string, Row>();
  const marks = new Map<string, string>();
  yield* forEachInSteps(rows, row => {
    const group = rules.group(row);
    byID.set(row.id, row);
    if (group && !marks.has(group)) marks.set(group, groupMark(group));
  });
  const lines = yield* Lines.building(rows, row => rules.line(row) + (marks.get(rules.group(row)) ?? ""));
  return { rows, lines, byID, placesByKey: yield* keyed(rules, rows), groups: new Set(marks.keys()) };
}

function* keyed<Row>(rules: SearchRules<Row>, rows: readonly Row[]): Steps<ReadonlyMap<string, readonly number[]>> {
  const placesByKey = new Map<string, number[]>();
  yield* forEachInSteps(rows.entries(), ([place, row]) => {
    for (const key of rules.keys?.(row) ?? []) {
      const places = placesByKey.get(key);
      if (places) places.push(place);
      else placesByKey.set(key, [place]);
    }
  });
  return placesByKey;
}

/** In capitals, which no folded search has. */
function groupMark(group: string): string {
  return `[${normalize(group).toUpperCase()}]`;
}
