import type { QueryItem } from "../http/query";
import type { PlandrelClient } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import { UNREADABLE } from "../plandrel/sentences";
import { type JSONObject, JSONValue, jsonNumberValue, objectValue } from "../values/json";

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
      const query = relayQuery(request);
      return relayedResponse(
        await client.send({ method: "GET", path: "/api/tessan/zoho", query, scope: "zoho", stillCurrent }, signal),
      );
    },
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
