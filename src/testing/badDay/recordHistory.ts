import { type JSONObject, stringifyJSON } from "../../core/values/json";

/** Ms that a response may take at most. */
export const MAX_RESPONSE_TIME = 15_000;

export interface Shown {
  readonly id: string;
  readonly fetchedAt: number;
}

interface Version<Row> {
  readonly source: JSONObject;
  readonly row: Row;
  readonly since: number;
  readonly by: string;
}

interface Reading<Row> {
  readonly name: string;
  /** Current records in Zoho. */
  readonly sources: () => readonly JSONObject[];
  readonly read: (source: JSONObject) => Row;
  /** Values of a record that a pane shows, named as in the messages about faults. */
  readonly said: (row: Row) => { readonly [what: string]: unknown };
}

/** All versions that Zoho's records have had, to check what a panel shows. */
export class RecordHistory<Row extends Shown> {
  private readonly versions = new Map<string, readonly Version<Row>[]>();
  private readonly noted = new WeakSet<JSONObject>();

  constructor(private readonly reading: Reading<Row>) {}

  /** Stores the records that have changed. `by` is the device that changed them, or the office. */
  note(by: string): void {
    for (const source of this.reading.sources()) {
      if (this.noted.has(source)) continue;
      this.noted.add(source);
      const row = this.reading.read(source);
      const before = this.of(row);
      this.versions.set(row.id, [...before, { source, row, since: Date.now(), by }]);
    }
  }

  /** Values shown in the app that the record hasn't had since the given time. */
  untrue(shown: Row, from = shown.fetchedAt - MAX_RESPONSE_TIME): readonly string[] {
    const { name, said } = this.reading;
    const versions = this.of(shown);
    const since = versions
      .filter((_, place) => (versions[place + 1]?.since ?? Number.POSITIVE_INFINITY) >= from)
      .map(({ row }) => said(row));
    return Object.entries(said(shown))
      .filter(([what, value]) => !since.some(each => String(each[what]) === String(value)))
      .map(([what, value]) => `${name} ${shown.id} has the ${what} ${value}, and not ${since.map(each => each[what])}`);
  }

  /** Time at which the condition stopped being true. Null if it is still true. */
  overSince(id: string, isSo: (source: JSONObject) => boolean): number | null {
    const versions = this.versions.get(id) ?? [];
    const last = versions.findLastIndex(({ source }) => isSo(source));
    return versions[last + 1]?.since ?? null;
  }

  /**
   * Texts that came back after another text replaced them. Each text is typed only once, so a return means that a
   * change was lost.
   */
  undone(of: (row: Row) => string): readonly string[] {
    return [...this.versions.values()].flatMap(versions => {
      const texts = versions.map(({ row }) => of(row));
      const changes = texts.filter((text, place) => text !== texts[place - 1]);
      return changes.filter((text, place) => text !== "" && changes.indexOf(text) !== place);
    });
  }

  /** Who last changed the record, or the given fields of it. */
  lastChanged(id: string, members?: readonly string[]): string | undefined {
    const said = ({ source }: Version<Row>) =>
      stringifyJSON(members ? Object.fromEntries(members.map(key => [key, source[key]])) : source);
    const versions = this.versions.get(id) ?? [];
    return versions.findLast((version, place) => {
      const before = versions[place - 1];
      return before && said(before) !== said(version);
    })?.by;
  }

  /** True if the field has this value, or had it earlier. */
  was(id: string, member: string, value: unknown): boolean {
    return (this.versions.get(id) ?? []).some(({ source }) => source[member] === value);
  }

  had(text: string): boolean {
    const isIn = ({ source }: Version<Row>) => stringifyJSON(source).includes(text);
    return [...this.versions.values()].some(versions => versions.some(isIn));
  }

  private of({ id }: Shown): readonly Version<Row>[] {
    return this.versions.get(id) ?? [];
  }
}
