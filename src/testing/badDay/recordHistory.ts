import { type JSONObject, stringifyJSON } from "../../core/values/json";

/** An answer may be so many milliseconds on its way. */
export const ON_ITS_WAY = 15_000;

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
  /** As they are now. */
  readonly sources: () => readonly JSONObject[];
  readonly read: (source: JSONObject) => Row;
  /** What a pane says of one, each by the name that a fault gives it. */
  readonly said: (row: Row) => { readonly [what: string]: unknown };
}

/** All that some of Zoho's records have ever been, and when. */
export class RecordHistory<Row extends Shown> {
  private readonly versions = new Map<string, readonly Version<Row>[]>();
  private readonly noted = new WeakSet<JSONObject>();

  constructor(private readonly reading: Reading<Row>) {}

  /** After whatever may have changed one, and who that was. */
  note(by: string): void {
    for (const source of this.reading.sources()) {
      if (this.noted.has(source)) continue;
      this.noted.add(source);
      const row = this.reading.read(source);
      const before = this.of(row);
      this.versions.set(row.id, [...before, { source, row, since: Date.now(), by }]);
    }
  }

  /** What is said of it in an app, and wasn't so at that time nor at any time since. */
  untrue(shown: Row, from = shown.fetchedAt - ON_ITS_WAY): readonly string[] {
    const { name, said } = this.reading;
    const versions = this.of(shown);
    const since = versions
      .filter((_, place) => (versions[place + 1]?.since ?? Number.POSITIVE_INFINITY) >= from)
      .map(({ row }) => said(row));
    return Object.entries(said(shown))
      .filter(([what, value]) => !since.some(each => String(each[what]) === String(value)))
      .map(([what, value]) => `${name} ${shown.id} has the ${what} ${value}, and not ${since.map(each => each[what])}`);
  }

  /** Since when this hasn't been so of one. Null: it is so. */
  overSince(id: string, isSo: (source: JSONObject) => boolean): number | null {
    const versions = this.versions.get(id) ?? [];
    const last = versions.findLastIndex(({ source }) => isSo(source));
    return versions[last + 1]?.since ?? null;
  }

  /** What each person writes only once, and came back after another had taken its place. */
  undone(of: (row: Row) => string): readonly string[] {
    return [...this.versions.values()].flatMap(versions => {
      const texts = versions.map(({ row }) => of(row));
      const changes = texts.filter((text, place) => text !== texts[place - 1]);
      return changes.filter((text, place) => text !== "" && changes.indexOf(text) !== place);
    });
  }

  /** Who has last changed a record, or one of these members of it. */
  lastChanged(id: string, members?: readonly string[]): string | undefined {
    const said = ({ source }: Version<Row>) =>
      stringifyJSON(members ? Object.fromEntries(members.map(key => [key, source[key]])) : source);
    const versions = this.versions.get(id) ?? [];
    return versions.findLast((version, place) => {
      const before = versions[place - 1];
      return before && said(before) !== said(version);
    })?.by;
  }

  /** It has or had this in one of its members. */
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
