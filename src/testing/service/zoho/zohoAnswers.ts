import type { JSONObject } from "../../../core/values/json";
import type { Fields } from "../routes";

const LARGEST_PAGE = 200;

/** Wraps Zoho's response in the service's response. */
export function relayed(status: number, body: JSONObject | null, retryAfter?: number): JSONObject {
  return { zoho: { status, retryAfter, body } };
}

/** Success in the format of Books and Inventory, which return status 201 for new records. */
export function success(body: JSONObject, status = 200): JSONObject {
  return relayed(status, { code: 0, message: "success", ...body });
}

export function refused(message: string): JSONObject {
  return relayed(400, { code: 4, message });
}

export function isActive({ status }: JSONObject): boolean {
  return String(status).toLowerCase() !== "inactive";
}

export function isListed(whole: JSONObject, query: Fields): boolean {
  return query.filter_by !== "Status.Active" || isActive(whole);
}

/** Response with one record of Books or Inventory, or their error if the record doesn't exist. */
export function record(
  key: string,
  found: JSONObject | readonly JSONObject[] | undefined,
  title = "Resource",
): JSONObject {
  return found ? success({ [key]: found }) : relayed(404, { code: 1002, message: `${title} does not exist.` });
}

/** Requested page of a list in Books or Inventory. `row` removes fields that only single records have. */
export function page(
  key: string,
  records: readonly JSONObject[],
  query: Fields,
  row = (whole: JSONObject) => whole,
): JSONObject {
  const { rows, hasMore, place } = cut(records, query);
  return success({ [key]: rows.map(row), page_context: { ...place, has_more_page: hasMore } });
}

/** Pages of the CRM have no `code`, and an empty page has no body. */
export function crmPage(records: readonly JSONObject[], query: Fields): JSONObject {
  const { rows, hasMore, place } = cut(records, query);
  if (rows.length === 0) return relayed(204, null);
  return relayed(200, { data: rows, info: { ...place, count: rows.length, more_records: hasMore } });
}

function cut(records: readonly JSONObject[], query: Fields) {
  const [number, size] = [Number(query.page ?? 1), Math.min(Number(query.per_page ?? LARGEST_PAGE), LARGEST_PAGE)];
  return {
    rows: records.slice((number - 1) * size, number * size),
    hasMore: number * size < records.length,
    place: { page: number, per_page: size },
  };
}
