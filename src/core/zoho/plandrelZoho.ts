import type { QueryItem } from "../http/query";
import type { TransportResponse } from "../http/transport";
import type { PlandrelClient } from "../plandrel/plandrelClient";
import { mayHaveLanded, PlandrelError } from "../plandrel/plandrelError";
import { UNREADABLE } from "../plandrel/sentences";
import { type JSONObject, JSONValue, jsonNumberValue, objectValue } from "../values/json";

const RELAY = "/api/tessan/zoho";
const WRITE_TIMEOUT = 60_000;
const SERVICE_TITLES = { inventory: "Zoho Inventory", books: "Zoho Books", crm: "Zoho CRM" } as const;

export type ZohoService = keyof typeof SERVICE_TITLES;

export const ZohoService = {
  title: (service: ZohoService): string => SERVICE_TITLES[service],
};

/** Request that the company's service forwards to Zoho, using the user's own Zoho connection. */
export interface RelayedRequest {
  readonly service: ZohoService;
  /** Path in Zoho's API without a leading slash: "items/101". */
  readonly path: string;
  readonly query: readonly QueryItem[];
  /** Null for requests to Zoho CRM. */
  readonly organizationID: string | null;
  /** Null for a read. Otherwise the request is a write, sent as a POST. */
  readonly body: JSONObject | null;
  readonly asPdf?: boolean;
}

/** Response from Zoho, which may also be an error. */
export interface RelayedResponse {
  readonly status: number;
  readonly retryAfter: string | null;
  /** JSON object in the response. Empty if Zoho sent none. */
  readonly body: JSONObject;
  /** Present only if the response is a PDF. */
  readonly pdf?: Uint8Array;
}

/** Response from the company's service itself, not from Zoho. */
export interface ServiceAnswer {
  readonly body: JSONObject;
  /** Address of the company's service. */
  readonly baseURL: string;
}

/** Tells whether the service may have received a request. */
export interface Dispatch {
  sent: boolean;
}

export interface ZohoGateway {
  zoho(request: RelayedRequest, dispatch: Dispatch, signal?: AbortSignal): Promise<RelayedResponse>;
  /** Sends a POST for a task that the service does itself, such as sending a text message. It isn't forwarded to Zoho. */
  post(path: string, body: JSONObject, dispatch: Dispatch, signal?: AbortSignal): Promise<ServiceAnswer>;
}

/**
 * Sends requests to Zoho through the service. Stops sending when `current` returns null, because the sign-in has ended
 * or been replaced.
 */
export function plandrelGateway(current: () => PlandrelClient | null): ZohoGateway {
  const signIn = () => {
    const client = current();
    if (!client) throw new PlandrelError("signedOut", "Sign in to Quorvel in Settings → Plandrel to reach Zoho.");
    return { client, how: { scope: "zoho", stillCurrent: () => current() === client } as const };
  };
  const post: ZohoGateway["post"] = async (path, body, dispatch, signal) => {
    const { client, how } = signIn();
    const request = { ...how, method: "POST", path, body, timeout: WRITE_TIMEOUT, dispatch } as const;
    const answer = await client.send(request, signal);
    return { body: answer, baseURL: client.session.current.baseURL };
  };
  return {
    post,
    async zoho(request, dispatch, signal) {
      if (request.body) return relayedResponse((await post(RELAY, relayBody(request), dispatch, signal)).body);
      const { client, how } = signIn();
      const read = { ...how, method: "GET", path: RELAY, query: relayQuery(request) } as const;
      const pdf: { response: TransportResponse | null } = { response: null };
      const answer = await client.send(request.asPdf ? { ...read, pdf } : read, signal);
      return pdf.response ? relayedPdf(pdf.response) : relayedResponse(answer);
    },
  };
}

/** True if a write may have succeeded despite this error. */
export function isUncertainRelay(error: PlandrelError): boolean {
  return mayHaveLanded(error) || error.code === "uncertain";
}

function relayBody({ service, path, body, organizationID, query }: RelayedRequest): JSONObject {
  return {
    service,
    path,
    body,
    ...(organizationID !== null && { organizationId: organizationID }),
    ...(query.length > 0 && { query: Object.fromEntries(query) }),
  };
}

function relayQuery({ service, path, organizationID, query, asPdf }: RelayedRequest): readonly QueryItem[] {
  const organization: QueryItem[] = organizationID === null ? [] : [["organizationId", organizationID]];
  const form: QueryItem[] = asPdf ? [["accept", "pdf"]] : [];
  return [["service", service], ["path", path], ...organization, ...query, ...form];
}

function relayedResponse(answer: JSONObject): RelayedResponse {
  const zoho = objectValue(answer.zoho) ?? {};
  const status = jsonNumberValue(zoho.status);
  if (status === null) throw new PlandrelError("unavailable", UNREADABLE);
  return {
    status: Math.trunc(status),
    retryAfter: JSONValue.string(zoho.retryAfter),
    body: objectValue(zoho.body) ?? {},
  };
}

function relayedPdf({ status, bytes = new Uint8Array() }: TransportResponse): RelayedResponse {
  return { status, retryAfter: null, body: {}, pdf: bytes };
}
