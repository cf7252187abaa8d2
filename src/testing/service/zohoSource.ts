import { setMaxListeners } from "node:events";
import { MAKER } from "../../core/maker";
import type { PlandrelClient } from "../../core/plandrel/plandrelClient";
import type { JSONObject } from "../../core/values/json";
import { plandrelGateway, type RelayedRequest, type ZohoGateway } from "../../core/zoho/plandrelZoho";
import { ZohoClient } from "../../core/zoho/zohoClient";
import type { ZohoSource } from "../../core/zoho/zohoSource";
import type { MemoryService } from "./memoryService";
import { drivenClient } from "./plandrelClient";

/** Zoho whose responses come from the test. Paths without a response return status 404. */
export function zohoWith(answer: (path: string, page: number) => JSONObject | undefined) {
  const asked: string[] = [];
  const zoho = async ({ path, query }: RelayedRequest) => {
    asked.push(path);
    const body = answer(path, Number(Object.fromEntries(query).page));
    return { status: body ? 200 : 404, retryAfter: null, body: body ? { code: 0, ...body } : { message: "Gone." } };
  };
  const post = () => Promise.reject(new Error("Only Zoho answers here."));
  return { ...sourceOf({ zoho, post }, "700"), asked };
}

/** Access to the simulated service's Zoho, through the app's own client. */
export function zohoAt({ transport }: MemoryService): ZohoSource {
  return zohoThrough(drivenClient({}, { transport }).client);
}

export function zohoThrough(client: PlandrelClient): ZohoSource {
  const gateway = plandrelGateway(() => client);
  return sourceOf(gateway, MAKER.organizationID);
}

function sourceOf(gateway: ZohoGateway, organizationID: string): ZohoSource {
  const client = new ZohoClient(gateway, { requestInterval: 0 });
  const { signal } = new AbortController();
  setMaxListeners(0, signal); // Prevents a warning when a test reads all records at once.
  return { client, organizationID, signal, now: () => 5_000 };
}
