import { atOnce, forEachInSteps, type Steps, sortedInSteps } from "../http/steps";
import { Lines } from "../values/lines";
import { normalize } from "../values/text";

export interface DirectoryRow {
  readonly id: string;
  readonly fetchedAt: number;
  /** It was read by itself, and has what a row of Zoho's list hasn't. */
  readonly isDetail: boolean;
}

/** What a line has to have, all of it. */
export type Rank = readonly string[];

/** How one kind of record is found. Texts are folded to letters and digits, so other signs can mark where they begin. */
export interface SearchRules<Row> {
  /** The order of equally good matches. */
  compare(left: Row, right: Row): number;
  /** All that a row is found by, on one line. */
  line(row: Row): string;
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
    return this.listed.rows.length + this.newer.rows.filter(({ id }) => !this.listed.byID.has(id)).length;
  }

  /** The list as it was read. An index is made of it much faster in this order. */
  get searchOrder(): readonly Row[] {
    return this.listed.rows;
  }

  get newerRows(): readonly Row[] {
    return this.newer.rows;
  }

  get groups(): readonly string[] {
    return [...new Set([...this.listed.groups, ...this.newer.groups])].sort();
  }

  row(id: string): Row | null {
    return this.newer.byID.get(id) ?? this.listed.byID.get(id) ?? null;
  }

  /** With these in the place of the rows of their IDs, or added. It costs nothing that grows with the list. */
  with(rows: readonly Row[]): DirectoryIndex<Row> {
    const kept = this.newer.rows.filter(({ id }) => !rows.some(row => row.id === id));
    return new DirectoryIndex(this.rules, this.listed, atOnce(sorting(this.rules, [...kept, ...rows])));
  }

  /** In one group, or in all for the empty text. */
  search(query: string, limit: number, group = ""): readonly Row[] {
    const ranks = this.rules.ranks(query).map(parts => (group ? [...parts, groupMark(group)] : parts));
    return this.having(ranks, limit);
  }

  having(ranks: readonly Rank[], limit: number): readonly Row[] {
    const found = new Set<Row>();
    for (const parts of ranks) {
      if (found.size < limit) for (const row of this.ofRank(parts, limit)) found.add(row);
    }
    return [...found].slice(0, limit);
  }

  private ofRank(parts: Rank, limit: number): readonly Row[] {
    const { listed, newer } = this;
    const first = ({ rows, lines }: SortedRows<Row>, most: number) =>
      lines.having(parts, most).flatMap(place => rows[place] ?? []);
    const standing = first(listed, limit + newer.rows.length).filter(({ id }) => !newer.byID.has(id));
    const fresh = first(newer, limit);
    return fresh.length === 0 ? standing : [...standing, ...fresh].sort(this.rules.compare);
  }
}

interface SortedRows<Row> {
  readonly rows: readonly Row[];
  readonly lines: Lines;
  readonly byID: ReadonlyMap<string, Row>;
  readonly groups: ReadonlySet<string>;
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
  return { rows, lines, byID, groups: new Set(marks.keys()) };
}

/** In capitals, which no folded search has. */
function groupMark(group: string): string {
  return `[${normalize(group).toUpperCase()}]`;
}
