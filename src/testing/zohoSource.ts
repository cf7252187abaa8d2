/*
 * Gives tests a real client whose requests are answered by a function in memory. The two kinds of
 * source differ only in that function; what they share notes the paths asked for and keeps the
 * clock still.
 */
import { type JSONObject, parseJSONObject, stringifyJSON } from "../core/values/json";
import type { RelayedRequest, RelayedResponse } from "../core/zoho/plandrelZoho";
import { ZohoClient } from "../core/zoho/zohoClient";
import type { ZohoRecords } from "./service/zoho";
import { readZoho } from "./service/zohoRelay";

/** A Zoho that answers each path as the test says. What it has no answer for is gone. */
export function zohoWith(answer: (path: string, page: number) => JSONObject | undefined) {
  return sourceOf(({ path, query }) => {
    // Without a page in the query this is NaN, not 1.
    const body = answer(path, Number(Object.fromEntries(query).page));
    // The answer is spread last, so its own code replaces the 0.
    return { status: body ? 200 : 404, retryAfter: null, body: body ? { code: 0, ...body } : { message: "Gone." } };
  });
}

/** The stand-in's Zoho, without a network between. */
export function zohoHaving(zoho: ZohoRecords) {
  return sourceOf(({ service, path, query }) => {
    const answer = readZoho(zoho, { service, path, ...Object.fromEntries(query) });
    const { status, body } = answer.zoho as RelayedResponse;
    // Passing through text gives the client a copy, so it can't change the records.
    return { status, retryAfter: null, body: parseJSONObject(stringifyJSON(body)) };
  });
}

function sourceOf(respond: (request: RelayedRequest) => RelayedResponse) {
  const asked: string[] = [];
  const zoho = async (request: RelayedRequest) => {
    // Noted before answering, so a request whose answer throws is listed too.
    asked.push(request.path);
    return respond(request);
  };
  const client = new ZohoClient({ zoho }, { requestInterval: 0 });
  return { client, organizationID: "700", signal: new AbortController().signal, now: () => 5_000, asked };
}
