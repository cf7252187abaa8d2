import { atOnce, forEachInSteps, type Steps, sortedInSteps } from "../http/steps";
import { Lines } from "../values/lines";
import { normalize } from "../values/text";
import { keepingLeftOut } from "./leftOut";

export interface DirectoryRow {
  readonly id: string;
  readonly fetchedAt: number;
  /** True if the record was read individually, with all details. Zoho's list contains only some of them. */
  readonly isDetail: boolean;
}

export interface Rank {
  /**
   * A record matches if its search text contains all these parts. A part that starts with "\n" matches only the start
   * of the text.
   */
  readonly parts: readonly string[];
  /**
   * Limits the search to records that have this text among their `SearchRules.keys`, such as an invoice number. This is
   * fast even in a long list.
   */
  readonly key?: string;
  /** Set if the query must be the record's complete name or number, not just a part of it. */
  readonly isName?: true;
  /** Set if this way of matching is used only when all better ones find nothing. */
  readonly isLastResort?: true;
}

/**
 * Rules for searching one kind of record, such as invoices. Searched texts contain only letters and digits, so that
 * other characters can separate them.
 */
export interface SearchRules<Row> {
  /** Sorts equally good matches. */
  compare(left: Row, right: Row): number;
  /** All texts by which the record can be found, on one line. */
  line(row: Row): string;
  /** Copy of the record without dates, whose digits can match a searched number by accident. */
  undated(row: Row): Row;
  /** Keys for fast lookups, such as the digits of a document's number. Only few records may share a key. */
  keys?(row: Row): readonly string[];
  /** Value by which the list can be filtered, such as a status. */
  group(row: Row): string;
  /** Ways in which a record can match the query, best first. */
  ranks(query: string): readonly Rank[];
}

/** All records of one kind, prepared for a fast search. */
export class DirectoryIndex<Row extends DirectoryRow> {
  private constructor(
    private readonly rules: SearchRules<Row>,
    private readonly listed: SortedRows<Row>,
    /** Records that were added or updated after `listed` was read. Their old versions in `listed` are ignored. */
    private readonly newer: SortedRows<Row>,
    /** IDs of listed records that have been deleted in Zoho. */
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

  /** Sorted records of the last sync, without later updates. */
  get searchOrder(): readonly Row[] {
    return this.listed.rows;
  }

  get newerRows(): readonly Row[] {
    return this.newer.rows;
  }

  /** All records in their latest version. */
  get rows(): readonly Row[] {
    return [...this.newer.rows, ...this.listed.rows.filter(row => this.isStanding(row))];
  }

  get groups(): readonly string[] {
    return [...new Set([...this.listed.groups, ...this.newer.groups])].sort();
  }

  row(id: string): Row | null {
    return this.newer.byID.get(id) ?? (this.gone.has(id) ? null : this.listed.byID.get(id)) ?? null;
  }

  /** Returns an index in which these records are added or replaced. Fields that Zoho left out keep their earlier values. */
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

  /** Finds records, best matches first. `group` is a filter such as a status, or empty to search all records. */
  search(query: string, limit: number, group = ""): readonly Row[] {
    const filter = group ? [groupMark(group)] : [];
    const ranks = this.rules.ranks(query).map(rank => ({ ...rank, parts: [...rank.parts, ...filter] }));
    return this.having(ranks, limit);
  }

  /** Records whose complete name or number is the query. */
  named(query: string): readonly Row[] {
    const names = this.rules.ranks(query).filter(({ isName }) => isName);
    return this.having(names, Number.POSITIVE_INFINITY);
  }

  /** Record with the typed name or number, if the filter hides it. Null if the list already shows such a record. */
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
      ? lines.linesContaining(parts, limit)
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

/** Text for filtering records by a group, such as a status. It is in upper case, so that typed queries can't match it. */
function groupMark(group: string): string {
  return `[${normalize(group).toUpperCase()}]`;
}
