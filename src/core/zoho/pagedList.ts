import { sleep } from "../http/http";
import type { QueryItem } from "../http/query";
import { PlandrelError } from "../plandrel/plandrelError";
import { TessanError } from "../values/errors";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../values/json";
import { ZohoFailure } from "./zohoClient";
import { ZohoRequestsLimited } from "./zohoLimits";

export const PAGE_SIZE = 200;
const MOST_PAGES = 1_000;
/** Of what has changed. A list with more news is read whole. */
const MOST_NEWS = 10;
const LATEST = "last_modified_time";
const LATEST_FIRST: readonly QueryItem[] = [
  ["sort_column", LATEST],
  ["sort_order", "D"],
];
/** In milliseconds. A change can come into a list later than the one after it. */
const LATE = 5 * 60_000;
/** Before a page is asked for again, in milliseconds. The second time also a minute's limit of Zoho's is over. */
const WAITS = [5_000, 65_000, 65_000];

/** One of Zoho's lists. */
export interface PagedList<Row> {
  /** Reads the page that these pairs of a query name. */
  page(pairs: readonly QueryItem[]): Promise<JSONObject>;
  /** Where an answer has its rows. */
  readonly key: string;
  /** What of a query is only for the whole list, as its order. */
  readonly whole?: readonly QueryItem[];
  /** Where some answers have them instead. */
  readonly otherKey?: string | null;
  records(rows: readonly JSONObject[]): readonly Row[];
  /** The sentences for a page without rows, and for a list that repeats itself or never ends. */
  readonly incomplete: string;
  readonly unfinished: string;
  readonly signal?: AbortSignal;
  /** As a `ZohoSource` has it. */
  readonly rest?: number | undefined;
}

/** For whoever follows how a long list is read. */
export interface Reading<Row> {
  /** No change up to then will be missing, by Zoho's clock. Null where Zoho doesn't say when its rows were changed. */
  readonly begun: (changedAt: number | null) => void;
  /** Takes over all rows that have come so far, while more are to come. */
  readonly arrived: (rows: readonly Row[]) => Promise<void>;
}

export interface Changes<Row> {
  readonly rows: readonly Row[];
  /** No change up to then is missing, by Zoho's clock. */
  readonly changedAt: number;
}

/** All rows in their order, each once: one that moves while the list is read can come twice. */
export async function readPages<Row extends { readonly id: string }>(
  list: PagedList<Row>,
  reading?: Reading<Row>,
): Promise<readonly Row[]> {
  const kept = new Map<string, Row>();
  for (let page = 1; ; page += 1) {
    const answer = await pageOf(list, page, list.whole);
    const rows = rowsOf(list, answer);
    // Whatever changes on this page from now on does so later than all that is on it.
    if (page === 1) reading?.begun(latestOf(rows));
    const before = kept.size;
    for (const record of list.records(rows)) if (!kept.has(record.id)) kept.set(record.id, record);
    if (!hasMore(answer, rows.length)) return [...kept.values()];
    if (kept.size === before || page === MOST_PAGES) throw TessanError.message(list.unfinished);
    await sleep(list.rest ?? 0, list.signal);
    if (Number.isInteger(Math.log2(page))) await reading?.arrived([...kept.values()]); // Each time costs more than the one before.
  }
}

/**
 * What was changed since that time, by Zoho's clock, and a little before. Some lists know only the day of a change: all of
 * that day comes each time, up to a page of which each row `isKnown` as it is. Null: there is so much of it that the whole list
 * is read as fast. Fails where Zoho doesn't give a list in this order.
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
    // What changes meanwhile moves others to the next page, where they come again.
    for (const record of recordsOf(time => time >= since - LATE)) {
      if (!changed.has(record.id)) changed.set(record.id, record);
    }
    const isEnd =
      last < since - LATE || (last <= since && recordsOf(time => time >= since - LATE && time <= since).every(isKnown));
    if (isEnd || !hasMore(answer, rows.length)) return { rows: [...changed.values()], changedAt: latest };
  }
  return null;
}

/** What was made last, of a list that begins with it. */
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

/** Among hundreds of pages one is lost now and then. A list that began anew for each would never end. */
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
    // By now it isn't a passing trouble of Zoho's. A network can still come back, and costs no requests until then.
    if (wait === undefined && error instanceof ZohoFailure) throw error.lasting;
    if (place === 1 || wait === undefined || !passes(error)) throw error;
  }
  await sleep(wait, list.signal);
  return pageOf(list, place, order, others);
}

/** Whether the same request may well be answered a minute later. */
export function passes(error: unknown): boolean {
  if (error instanceof PlandrelError)
    return error.kind === "unavailable" || error.status === 429 || error.status >= 500;
  if (error instanceof ZohoRequestsLimited) return error.dailyOf === null;
  return error instanceof ZohoFailure && error.isPassing;
}

/** Null when Zoho doesn't say whether another page follows. */
export function saysMore(answer: JSONObject): boolean | null {
  return JSONValue.bool(pageContext(answer)?.has_more_page);
}

/** Where Zoho doesn't say, a full page is taken to have another after it. */
function hasMore(answer: JSONObject, rowCount: number): boolean {
  const size = JSONValue.number(pageContext(answer)?.per_page)?.intValue() ?? PAGE_SIZE;
  return saysMore(answer) ?? rowCount >= Math.max(size, 1);
}

/** Some lists of Books have it in a list. */
function pageContext({ page_context }: JSONObject): JSONObject | undefined {
  return objectValue(page_context) ?? objectArray(page_context)?.[0];
}
