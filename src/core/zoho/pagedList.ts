import { sleep } from "../http/http";
import type { QueryItem } from "../http/query";
import { PlandrelError } from "../plandrel/plandrelError";
import { TessanError } from "../values/errors";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../values/json";
import { ZohoRequestsPaused } from "./requestGate";
import { ZohoFailure, ZohoRequestsLimited } from "./zohoClient";

export const PAGE_SIZE = 200;
const MOST_PAGES = 1_000;
/** Before a page is asked for again, in milliseconds. The second time also a minute's limit of Zoho's is over. */
const WAITS = [5_000, 65_000, 65_000];

/** One of Zoho's lists. */
export interface PagedList<Row> {
  /** Reads the page that these pairs of a query name. */
  page(pairs: readonly QueryItem[]): Promise<JSONObject>;
  /** Where an answer has its rows. */
  readonly key: string;
  /** Where some answers have them instead. */
  readonly otherKey?: string | null;
  records(rows: readonly JSONObject[]): readonly Row[];
  /** The sentences for a page without rows, and for a list that repeats itself or never ends. */
  readonly incomplete: string;
  readonly unfinished: string;
  /** Of a list that begins with what is newest, this is enough for somebody who has the rest. */
  readonly isFirstPageEnough?: boolean;
  readonly signal?: AbortSignal;
}

/** All rows in their order, each once: one that moves while the list is read can come twice. */
export async function readPages<Row extends { readonly id: string }>(list: PagedList<Row>): Promise<readonly Row[]> {
  const kept = new Map<string, Row>();
  for (let page = 1; ; page += 1) {
    const answer = await pageOf(list, page);
    const rows = objectArray(answer[list.key] ?? answer[list.otherKey ?? list.key]);
    if (!rows) throw TessanError.message(list.incomplete);
    const before = kept.size;
    for (const record of list.records(rows)) if (!kept.has(record.id)) kept.set(record.id, record);
    if (list.isFirstPageEnough || !hasMore(answer, rows.length)) return [...kept.values()];
    if (kept.size === before || page === MOST_PAGES) throw TessanError.message(list.unfinished);
  }
}

/** Among hundreds of pages one is lost now and then. A list that began anew for each would never end. */
async function pageOf(
  list: Pick<PagedList<unknown>, "page" | "signal">,
  place: number,
  waits = WAITS,
): Promise<JSONObject> {
  const [wait, ...others] = waits;
  try {
    return await list.page([
      ["page", String(place)],
      ["per_page", String(PAGE_SIZE)],
    ]);
  } catch (error) {
    // By now it isn't a passing trouble of Zoho's. A network can still come back, and costs no requests until then.
    if (wait === undefined && error instanceof ZohoFailure) throw error.lasting;
    if (place === 1 || wait === undefined || !passes(error)) throw error;
  }
  await sleep(wait, list.signal);
  return pageOf(list, place, others);
}

/** Whether the same request may well be answered a minute later. */
export function passes(error: unknown): boolean {
  if (error instanceof PlandrelError)
    return error.kind === "unavailable" || error.status === 429 || error.status >= 500;
  if (error instanceof ZohoRequestsLimited) return !error.isDaily;
  return error instanceof ZohoRequestsPaused || (error instanceof ZohoFailure && error.isPassing);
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
