import type { QueryItem } from "../http/query";
import type { PlandrelClient, ServiceRequest } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import { UNREADABLE } from "../plandrel/sentences";
import { type JSONObject, JSONValue, jsonNumberValue, objectValue } from "../values/json";

const RELAY = { path: "/api/tessan/zoho", scope: "zoho" } as const;
const WRITE_TIMEOUT = 60_000;
const SERVICE_TITLES = { inventory: "Zoho Inventory", books: "Zoho Books", crm: "Zoho CRM" } as const;

export type ZohoService = keyof typeof SERVICE_TITLES;

export const ZohoService = {
  title: (service: ZohoService): string => SERVICE_TITLES[service],
};

/** What the company's service asks of Zoho, with the person's own connections. */
export interface RelayedRequest {
  readonly service: ZohoService;
  /** Zoho's own, without a slash before it: "items/101". */
  readonly path: string;
  readonly query: readonly QueryItem[];
  /** Null for the CRM. */
  readonly organizationID: string | null;
  /** Makes it a write, which is a POST. Null for a read. */
  readonly body: JSONObject | null;
}

/** What Zoho answered. Its failures stand in here too. */
export interface RelayedResponse {
  readonly status: number;
  readonly retryAfter: string | null;
  /** Empty when Zoho sent no JSON object. */
  readonly body: JSONObject;
}

export interface ZohoGateway {
  zoho(request: RelayedRequest, signal?: AbortSignal): Promise<RelayedResponse>;
}

/** `current` gives the client of the gateway's sign-in for as long as that is in use. After that nothing is sent. */
export function plandrelGateway(current: () => PlandrelClient | null): ZohoGateway {
  return {
    async zoho(request, signal) {
      const client = current();
      if (!client) throw new PlandrelError("signedOut", "Sign in to Quorvel in Settings → Plandrel to reach Zoho.");
      const stillCurrent = () => current() === client;
      const send = (how: Omit<ServiceRequest, "path">) => client.send({ ...RELAY, stillCurrent, ...how }, signal);
      const answer = request.body
        ? unsent(dispatch => send({ method: "POST", body: relayBody(request), timeout: WRITE_TIMEOUT, dispatch }))
        : send({ method: "GET", query: relayQuery(request) });
      return relayedResponse(await answer);
    },
  };
}

/** A write that failed with this may have been carried out. */
export function isUncertainRelay({ kind, code }: PlandrelError): boolean {
  return kind === "unavailable" || code === "uncertain";
}

/** Tells a write that never left from one that may have landed, which the service's words alone don't. */
async function unsent(write: (dispatch: { sent: boolean }) => Promise<JSONObject>): Promise<JSONObject> {
  const dispatch = { sent: false };
  try {
    return await write(dispatch);
  } catch (error) {
    if (!(error instanceof PlandrelError)) throw error;
    const { kind, message, status } = error;
    if (!dispatch.sent && kind === "unavailable") throw new PlandrelError("refused", message);
    if (dispatch.sent && status === 504) throw new PlandrelError(kind, message, { status, code: "uncertain" });
    throw error;
  }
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

function relayQuery({ service, path, organizationID, query }: RelayedRequest): readonly QueryItem[] {
  const organization: QueryItem[] = organizationID === null ? [] : [["organizationId", organizationID]];
  return [["service", service], ["path", path], ...organization, ...query];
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
