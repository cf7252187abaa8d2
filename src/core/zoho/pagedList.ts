import { sleep } from "../http/http";
import type { QueryItem } from "../http/query";
import { PlandrelError } from "../plandrel/plandrelError";
import { TessanError } from "../values/errors";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../values/json";
import { ZohoFailure } from "./zohoClient";
import { ZohoRequestsLimited } from "./zohoLimits";

export const PAGE_SIZE = 200;
const MOST_PAGES = 1_000;
/** Maximum number of pages to read when looking for changes. If there are more, the complete list is read instead. */
const MOST_NEWS = 10;
const LATEST = "last_modified_time";
const LATEST_FIRST: readonly QueryItem[] = [
  ["sort_column", LATEST],
  ["sort_order", "D"],
];
/** Changes from this many ms before the previous read are read again, because Zoho may report changes out of order. */
const LATE = 5 * 60_000;
/** Pauses in ms before a failed page is requested again. The second one outlasts Zoho's limit per minute. */
const WAITS = [5_000, 65_000, 65_000];

/** List that Zoho returns page by page, and how to read it. */
export interface PagedList<Row> {
  /** Loads the page that the query parameters describe. */
  page(pairs: readonly QueryItem[]): Promise<JSONObject>;
  /** Name of the response field that contains the rows. */
  readonly key: string;
  /** Query parameters that apply only to reading the complete list, such as its order. */
  readonly whole?: readonly QueryItem[];
  /** Other name of the response field with the rows. Some responses use it instead of `key`. */
  readonly otherKey?: string | null;
  records(rows: readonly JSONObject[]): readonly Row[];
  /** Error messages: `incomplete` for a page without rows, `unfinished` for a list that repeats itself or never ends. */
  readonly incomplete: string;
  readonly unfinished: string;
  readonly signal?: AbortSignal;
  /** Pause between two pages in ms. */
  readonly rest?: number | undefined;
}

/** Callbacks that report progress while a long list is read. */
export interface Reading<Row> {
  /**
   * Called after the first page, with the time of the latest change by Zoho's clock. Null if the rows contain no such
   * times.
   */
  readonly begun: (changedAt: number | null) => void;
  /** Called several times during the read, with all rows read so far. */
  readonly arrived: (rows: readonly Row[]) => Promise<void>;
}

export interface Changes<Row> {
  readonly rows: readonly Row[];
  /** Time of the latest change that was read, by Zoho's clock. */
  readonly changedAt: number;
}

/** Reads the complete list. A row that moves to another page meanwhile is returned only once. */
export async function readPages<Row extends { readonly id: string }>(
  list: PagedList<Row>,
  reading?: Reading<Row>,
): Promise<readonly Row[]> {
  const kept = new Map<string, Row>();
  for (let page = 1; ; page += 1) {
    const answer = await pageOf(list, page, list.whole);
    const rows = rowsOf(list, answer);
    // Any change from now on is later than all changes on the first page.
    if (page === 1) reading?.begun(latestOf(rows));
    const before = kept.size;
    for (const record of list.records(rows)) if (!kept.has(record.id)) kept.set(record.id, record);
    if (!hasMore(answer, rows.length)) return [...kept.values()];
    if (kept.size === before || page === MOST_PAGES) throw TessanError.message(list.unfinished);
    await sleep(list.rest ?? 0, list.signal);
    if (Number.isInteger(Math.log2(page))) await reading?.arrived([...kept.values()]); // Only after 1, 2, 4, 8 … pages, because each call takes longer than the previous one.
  }
}

/**
 * Reads all rows that changed after `since`, a time by Zoho's clock. Null if there are too many. `isKnown` recognizes
 * unchanged rows, because some lists contain only the date of a change, not the time.
 */
export async function readChanges<Row extends { readonly id: string }>(
  list: PagedList<Row>,
  since: number,
  isKnown: (row: Row) => boolean,
): Promise<Changes<Row> | null> {
  const changed = new Map<string, Row>();
  let latest = since;
  let last = Number.POSITIVE_INFINITY;
  for (let page = 1; page <= MOST_NEWS; page += 1) {
    const answer = await pageOf(list, page, LATEST_FIRST);
    const rows = rowsOf(list, answer);
    const times = rows.map(timeOfChange);
    const isSorted = times.every((time, place) => time <= (times[place - 1] ?? last));
    if (!isSorted || (pageContext(answer)?.sort_column ?? LATEST) !== LATEST) {
      throw new ZohoFailure(list.incomplete, false, false);
    }
    latest = Math.max(latest, times[0] ?? since);
    last = times.at(-1) ?? last;
    const recordsOf = (isOne: (time: number) => boolean) =>
      list.records(rows.filter((_, place) => isOne(times[place] ?? 0)));
    // A change during the read moves other rows to the next page, where they appear again.
    for (const record of recordsOf(time => time >= since - LATE)) {
      if (!changed.has(record.id)) changed.set(record.id, record);
    }
    const isEnd =
      last < since - LATE || (last <= since && recordsOf(time => time >= since - LATE && time <= since).every(isKnown));
    if (isEnd || !hasMore(answer, rows.length)) return { rows: [...changed.values()], changedAt: latest };
  }
  return null;
}

/** Reads the newest records. Works only for a list that starts with them. */
export async function readNewest<Row>(list: PagedList<Row>): Promise<readonly Row[]> {
  return list.records(rowsOf(list, await pageOf(list, 1)));
}

function latestOf(rows: readonly JSONObject[]): number | null {
  const latest = Math.max(0, ...rows.map(timeOfChange));
  return Number.isNaN(latest) ? null : latest;
}

function timeOfChange(row: JSONObject): number {
  return Date.parse(JSONValue.string(row[LATEST]) ?? "");
}

function rowsOf({ key, otherKey, incomplete }: PagedList<unknown>, answer: JSONObject): readonly JSONObject[] {
  const rows = objectArray(answer[key] ?? answer[otherKey ?? key]);
  if (!rows) throw TessanError.message(incomplete);
  return rows;
}

/** Loads a page, and retries it after a temporary error. Starting over each time would never complete a long list. */
async function pageOf(
  list: Pick<PagedList<unknown>, "page" | "signal">,
  place: number,
  order: readonly QueryItem[] = [],
  waits = WAITS,
): Promise<JSONObject> {
  const [wait, ...others] = waits;
  try {
    return await list.page([["page", String(place)], ["per_page", String(PAGE_SIZE)], ...order]);
  } catch (error) {
    // After the last retry, an error of Zoho counts as lasting. A network error doesn't, because retrying later costs
    // no requests.
    if (wait === undefined && error instanceof ZohoFailure) throw error.lasting;
    if (place === 1 || wait === undefined || !isTemporary(error)) throw error;
  }
  await sleep(wait, list.signal);
  return pageOf(list, place, order, others);
}

/** True if the same request may succeed a minute later. */
export function isTemporary(error: unknown): boolean {
  if (error instanceof PlandrelError)
    return error.kind === "unavailable" || error.status === 429 || error.status >= 500;
  if (error instanceof ZohoRequestsLimited) return error.dailyOf === null;
  return error instanceof ZohoFailure && error.isTemporary;
}

/** True if Zoho says that another page follows. Null if Zoho doesn't say. */
export function saysMore(answer: JSONObject): boolean | null {
  return JSONValue.bool(pageContext(answer)?.has_more_page);
}

/** True if another page follows. If Zoho doesn't say so, a full page is taken as a sign of another one. */
function hasMore(answer: JSONObject, rowCount: number): boolean {
  const size = JSONValue.number(pageContext(answer)?.per_page)?.intValue() ?? PAGE_SIZE;
  return saysMore(answer) ?? rowCount >= Math.max(size, 1);
}

/**
 * Information about the page in a response, such as whether another page follows. Some lists in Zoho Books wrap it in
 * an array.
 */
function pageContext({ page_context }: JSONObject): JSONObject | undefined {
  return objectValue(page_context) ?? objectArray(page_context)?.[0];
}
