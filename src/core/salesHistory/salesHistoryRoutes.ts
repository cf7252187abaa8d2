import type { PlandrelClient } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import { type ListPage, readOn } from "../shop/listPage";
import { isTrue } from "../shop/shopRecord";
import { SHOP_ROUTES } from "../shop/shopRoutes";
import { JSONValue } from "../values/json";
import { type SalesHistoryEntry, salesHistoryEntry, unreadableHistory } from "./salesHistoryEntry";
import { SalesHistoryFilter } from "./salesHistoryFilter";

const TIMEOUT = 30_000;
/** Maximum number of requests in a row if the loaded pages contain no new rows. */
const MOST_REQUESTS = 5;
const UNSUPPORTED =
  "Sales history isn't available on the Plandrel yet. Ask your administrator to update the Plandrel; Checkouts and each invoice's Refunds and exchanges still work.";

/**
 * Loaded part of the sales history. `rows` may be empty although there are more pages, because the user may not have
 * access to the newest sales.
 */
export interface SalesHistoryPage extends ListPage {
  readonly rows: readonly SalesHistoryEntry[];
  /** Whether the service records checkouts and refunds for this organization. */
  readonly hasCheckouts: boolean;
  readonly hasRefunds: boolean;
}

/** Loads the newest sales. If `shown` is set, loads the next older ones and returns them together with `shown`. */
export function readSalesHistory(
  client: PlandrelClient,
  organizationID: string,
  filter: SalesHistoryFilter,
  shown: SalesHistoryPage | null,
  signal?: AbortSignal,
): Promise<SalesHistoryPage> {
  return readOn(shown, before => readPage(client, organizationID, filter, before, signal), MOST_REQUESTS);
}

async function readPage(
  client: PlandrelClient,
  organizationID: string,
  filter: SalesHistoryFilter,
  before: string | null,
  signal?: AbortSignal,
): Promise<SalesHistoryPage> {
  const query = [
    ["organizationId", organizationID] as const,
    ...SalesHistoryFilter.queryItems(filter),
    ...(before === null ? [] : [["before", before] as const]),
  ];
  const request = { method: "GET", path: SHOP_ROUTES.salesHistory, query } as const;
  const answer = await client.send({ ...request, scope: "checkouts", timeout: TIMEOUT }, signal).catch(error => {
    const isUnsupported = error instanceof PlandrelError && error.kind === "unsupported";
    throw isUnsupported ? new PlandrelError("unsupported", UNSUPPORTED, error) : error;
  });
  if (!Array.isArray(answer.entries)) throw unreadableHistory();
  return {
    rows: answer.entries.map(salesHistoryEntry),
    next: JSONValue.number(answer.next)?.toString() ?? null,
    hasCheckouts: isTrue(answer.checkouts),
    hasRefunds: isTrue(answer.refunds),
  };
}
