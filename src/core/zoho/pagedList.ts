import type { QueryItem } from "../http/query";
import { TessanError } from "../values/errors";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../values/json";

const PAGE_SIZE = 200;
const MOST_PAGES = 1_000;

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
}

/** All rows in their order, each once: one that moves while the list is read can come twice. */
export async function readPages<Row extends { readonly id: string }>(list: PagedList<Row>): Promise<readonly Row[]> {
  const kept = new Map<string, Row>();
  for (let page = 1; ; page += 1) {
    const answer = await list.page([
      ["page", String(page)],
      ["per_page", String(PAGE_SIZE)],
    ]);
    const rows = objectArray(answer[list.key] ?? answer[list.otherKey ?? list.key]);
    if (!rows) throw TessanError.message(list.incomplete);
    const before = kept.size;
    for (const record of list.records(rows)) if (!kept.has(record.id)) kept.set(record.id, record);
    if (list.isFirstPageEnough || !hasMore(answer, rows.length)) return [...kept.values()];
    if (kept.size === before || page === MOST_PAGES) throw TessanError.message(list.unfinished);
  }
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
