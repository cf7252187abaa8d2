import type { JSONObject } from "../../../core/values/json";
import type { Fields } from "../routes";

const MINUTE = 60_000;

/**
 * Modification times of records in Zoho's lists. Tests replace records directly, so a change is noticed at the next
 * request.
 */
export class Modified {
  private readonly lists = new Map<string, List>();

  /** Records with their modification times, in the order that the query asks for. */
  sorted(list: string, idKey: string, records: readonly JSONObject[], query: Fields): readonly JSONObject[] {
    const before = this.lists.get(list);
    const known = before?.records === records ? before : noted(records, idKey, before);
    this.lists.set(list, known);
    if (query.sort_column !== "last_modified_time") return known.dated;
    known.latestFirst ??= known.dated.toSorted((left, right) => timeOf(right).localeCompare(timeOf(left)));
    return known.latestFirst;
  }
}

interface List {
  readonly records: readonly JSONObject[];
  readonly versions: ReadonlyMap<unknown, Version>;
  readonly dated: readonly JSONObject[];
  latestFirst?: readonly JSONObject[];
}

interface Version {
  readonly record: JSONObject;
  readonly time: string;
}

/** Records of the first request count as old. If several records are new later, the first is the latest. */
function noted(records: readonly JSONObject[], idKey: string, before: List | undefined): List {
  const now = Date.now();
  const versions = new Map<unknown, Version>();
  const dated = records.map((record, place) => {
    const id = record[idKey];
    const earlier = before?.versions.get(id);
    const isSame = earlier && (earlier.record === record || JSON.stringify(earlier.record) === JSON.stringify(record));
    const time = isSame ? earlier.time : new Date(now - (before ? place : (place + 1) * MINUTE)).toISOString();
    versions.set(id, { record, time });
    return { last_modified_time: time, ...record };
  });
  return { records, versions, dated };
}

function timeOf({ last_modified_time }: JSONObject): string {
  return String(last_modified_time);
}
