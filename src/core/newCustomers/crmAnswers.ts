import type { QueryItem } from "../http/query";
import { TessanError } from "../values/errors";
import { type JSONObject, objectArray, objectValue } from "../values/json";
import { prefixCharacters } from "../values/text";
import { fieldText } from "../zoho/fields";
import type { RelayedResponse } from "../zoho/plandrelZoho";
import { isSuccess, pauseOf } from "../zoho/zohoClient";
import type { ZohoSource } from "../zoho/zohoSource";

/** For requests that the CRM turns away unread. */
export interface RefusalWords {
  readonly denied: string;
  /** What has to wait, as in "refreshing pipelines". */
  readonly next: string;
}

/** One of the CRM's lists. */
export interface CRMList extends RefusalWords {
  readonly path: string;
  /** Where an answer has its rows. */
  readonly key: string;
  readonly query: readonly QueryItem[];
  /** Begins the sentence for an answer without rows. */
  readonly failed: string;
  /** Ends it when the CRM doesn't say why. */
  readonly incomplete: string;
}

/** Null unless the request was turned away. Nothing was done then. */
export function crmRefusal(response: RelayedResponse, { denied, next }: RefusalWords): TessanError | null {
  const { status } = response;
  if (status === 401 || status === 403) return TessanError.accessDenied(denied);
  if (status !== 429) return null;
  const minutes = Math.ceil(pauseOf(response) / 60_000);
  const wait = minutes === 1 ? "a minute" : `${minutes} minutes`;
  return TessanError.message(`Zoho CRM is limiting requests. Wait ${wait} before ${next}.`);
}

/** Why, in the CRM's own words. */
export function crmMessage({ message }: JSONObject, otherwise: string): string {
  return prefixCharacters(fieldText(message), 240) || otherwise;
}

/** One page of a list. */
export async function crmRows(
  { client, signal }: ZohoSource,
  list: CRMList,
): Promise<{ readonly rows: readonly JSONObject[]; readonly hasMore: boolean }> {
  const response = await client.askCRM(list.path, { query: list.query, signal });
  const { status, body } = response;
  const refusal = crmRefusal(response, list);
  if (refusal) throw refusal;
  if (status === 204) return { rows: [], hasMore: false };
  const rows = isSuccess(status) ? objectArray(body[list.key]) : null;
  if (!rows) throw TessanError.message(`${list.failed}: ${crmMessage(body, list.incomplete)} (HTTP ${status}).`);
  return { rows, hasMore: objectValue(body.info)?.more_records === true };
}
