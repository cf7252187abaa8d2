import type { QueryItem } from "../http/query";
import type { PlandrelClient } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import { type ListPage, readOn } from "../shop/listPage";
import { SHOP_ROUTES } from "../shop/shopRoutes";
import { TessanError } from "../values/errors";
import { JSONValue } from "../values/json";
import { isID } from "../zoho/identifiers";
import { type ShopifyOrder, shopifyOrder, unreadableOrders } from "./shopifyOrder";

const TIMEOUT = 45_000;

export interface ShopifyOrderPage extends ListPage {
  readonly rows: readonly ShopifyOrder[];
}

/**
 * Loads the newest orders, or adds the next page to `shown`. Doesn't renew an expired access token, so call this
 * through `renewingOnce`.
 */
export async function readShopifyOrders(
  client: PlandrelClient,
  organizationID: string,
  shown: ShopifyOrderPage | null,
  signal?: AbortSignal,
): Promise<ShopifyOrderPage> {
  if (!isID(organizationID)) throw TessanError.message("Choose a Zoho Books organization first.");
  return readOn(shown, after => readPage(client, organizationID, after, signal));
}

/** Calls `read`. If the access token has expired, calls `renew` and then `read` again. */
export async function renewingOnce<Answer>(
  read: () => Promise<Answer>,
  renew: () => Promise<unknown>,
): Promise<Answer> {
  try {
    return await read();
  } catch (error) {
    if (!(error instanceof PlandrelError) || error.code !== "token_expired") throw error;
    await renew();
    return read();
  }
}

async function readPage(
  client: PlandrelClient,
  organizationID: string,
  after: string | null,
  signal?: AbortSignal,
): Promise<ShopifyOrderPage> {
  const query: readonly QueryItem[] = [
    ["organizationId", organizationID],
    ...(after === null ? [] : [["after", after] as const]),
  ];
  const request = { method: "GET", path: SHOP_ROUTES.shopifyOrders, query } as const;
  const answer = await client.send({ ...request, scope: "shopifyOrders", timeout: TIMEOUT }, signal);
  const { orders, next = null } = answer;
  const answered = JSONValue.string(answer.organizationId);
  if (answered === null || !Array.isArray(orders)) throw unreadableOrders();
  if (answered !== organizationID) {
    throw new PlandrelError("unavailable", "The Plandrel answered for another Zoho Books organization. Try again.");
  }
  // A page that refers to itself would cause an endless loop.
  const isStuck = Boolean(next) && next === after;
  if ((next !== null && typeof next !== "string") || isStuck) throw unreadableOrders();
  return { rows: orders.map(shopifyOrder), next: next || null };
}
