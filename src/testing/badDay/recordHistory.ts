import type { DocumentRecord } from "../../core/documents/document";
import type { DocumentKind } from "../../core/documents/documentKind";
import { documentRecord } from "../../core/documents/documentReader";
import type { JSONObject } from "../../core/values/json";
import type { ZohoRecords } from "../service/zoho";
import { Documents } from "../service/zohoDocuments";

/** What a pane says of a record at a glance. */
const SAID = [
  "number",
  "customer",
  "date",
  "status",
  "reference",
  "total",
  "balance",
  "dueDate",
  "expiryDate",
] as const;
/** An answer may be so many milliseconds on its way. */
const ON_ITS_WAY = 15_000;

interface Version {
  readonly source: JSONObject;
  readonly record: DocumentRecord;
  readonly since: number;
}

/** All that Zoho's documents have ever been, and when. */
export class RecordHistory {
  private readonly versions = new Map<string, readonly Version[]>();

  constructor(
    private readonly zoho: ZohoRecords,
    private readonly kinds: readonly DocumentKind[],
  ) {}

  /** After whatever may have changed one. */
  note(): void {
    for (const kind of this.kinds) {
      for (const source of this.zoho.of(Documents).all(kind)) {
        const record = documentRecord(source, kind, 0, true);
        const before = this.of(record);
        if (before.at(-1)?.source === source) continue;
        this.versions.set(key(record), [...before, { source, record, since: Date.now() }]);
      }
    }
  }

  /** What is said of it in an app, and wasn't so at the time that this names, nor at any time since. */
  untrue(shown: DocumentRecord): readonly string[] {
    const versions = this.of(shown);
    const from = shown.fetchedAt - ON_ITS_WAY;
    const since = versions.filter((_, place) => (versions[place + 1]?.since ?? Number.POSITIVE_INFINITY) >= from);
    return SAID.filter(field => !since.some(({ record }) => String(record[field]) === String(shown[field]))).map(
      field => `${shown.number} has the ${field} ${shown[field]}, and not ${since.map(({ record }) => record[field])}`,
    );
  }

  /** Texts that each person writes only once, and that came back after another had taken their place. */
  undone(field: "reference" | "notes"): readonly string[] {
    return [...this.versions.values()].flatMap(versions => {
      const texts = versions.map(({ record }) => record[field]);
      const changes = texts.filter((text, place) => text !== texts[place - 1]);
      return changes.filter((text, place) => text !== "" && changes.indexOf(text) !== place);
    });
  }

  private of(record: DocumentRecord): readonly Version[] {
    return this.versions.get(key(record)) ?? [];
  }
}

function key({ kind, id }: DocumentRecord): string {
  return `${kind} ${id}`;
}
