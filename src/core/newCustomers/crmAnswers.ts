import type { QueryItem } from "../http/query";
import { TessanError } from "../values/errors";
import { type JSONObject, objectArray, objectValue } from "../values/json";
import { prefixCharacters } from "../values/text";
import { fieldText } from "../zoho/fields";
import type { RelayedResponse } from "../zoho/plandrelZoho";
import { isSuccess, pauseOf } from "../zoho/zohoClient";
import type { ZohoSource } from "../zoho/zohoSource";

/** Texts for the error messages if Zoho CRM refuses a request. */
export interface RefusalWords {
  readonly denied: string;
  /** Completes "Wait 5 minutes before …", such as "refreshing pipelines". */
  readonly next: string;
}

/** Describes a list to read from Zoho CRM, with the texts to show if that fails. */
export interface CRMList extends RefusalWords {
  readonly path: string;
  /** Field of the response that contains the rows. */
  readonly key: string;
  readonly query: readonly QueryItem[];
  /** Start of the error message, such as "Could not load CRM campaigns". */
  readonly failed: string;
  /** End of the error message if the CRM gives no reason. */
  readonly incomplete: string;
}

/**
 * Error for a request that the CRM refused for lack of access, or because of its request limit. Null for any other
 * response.
 */
export function crmRefusal(response: RelayedResponse, { denied, next }: RefusalWords): TessanError | null {
  const { status } = response;
  if (status === 401 || status === 403) return TessanError.accessDenied(denied);
  if (status !== 429) return null;
  const minutes = Math.ceil(pauseOf(response) / 60_000);
  const wait = minutes === 1 ? "a minute" : `${minutes} minutes`;
  return TessanError.message(`Zoho CRM is limiting requests. Wait ${wait} before ${next}.`);
}

/** Reason that the CRM gives for a failure, or `otherwise` if there is none. */
export function crmMessage({ message }: JSONObject, otherwise: string): string {
  return prefixCharacters(fieldText(message), 240) || otherwise;
}

/** Reads one page of a list in Zoho CRM. */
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
