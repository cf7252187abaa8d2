/*
 * Tests the sheet of Shopify orders through the whole office app, with a service in memory that
 * answers its requests. The tests act as the user would, read the result from
 * `shopifyOrdersState`, and count requests by route. They cover an order opened over the list, the
 * renewal of an expired sign-in and the text for an empty list.
 */
import { afterEach, beforeEach, expect, test, vi } from "vitest";
import { officeModelAt } from "../../testing/people/office";
import { pastSales } from "../../testing/people/pastSales";
import { signedInFiles } from "../../testing/people/signedIn";
import { SAM } from "../../testing/service/account";
import { company } from "../../testing/service/company/company";
import { MemoryService } from "../../testing/service/memoryService";
import { connectionWith, tokenAnswer } from "../../testing/service/plandrel";
import { Refusal } from "../../testing/service/routes";
import { SHOPIFY_ORDERS, ShopifyOrders } from "../../testing/service/shop/shopifyOrders";
import { ZohoRecords } from "../../testing/service/zoho/zoho";
import { shopifyOrdersState } from "./shopifyOrdersState";

const RENEWAL = "POST /api/oauth/token";
const HOUR = 3_600_000;
const NOW = Date.UTC(2026, 0, 5);

// Only `Date` is faked, so the real timers behind `expect.poll` keep running.
beforeEach(() => void vi.useFakeTimers({ toFake: ["Date"], now: NOW }));
afterEach(() => void vi.useRealTimers());

/** Signed-in app whose access token expires in an hour. */
function inFrontOf(zoho: ZohoRecords) {
  const service = new MemoryService(zoho);
  const app = officeModelAt(service, signedInFiles(connectionWith({ accessExpires: NOW + HOUR })));
  const asked = (route: string) => service.askedOf(route).length;
  return { service, asked, ...pastSales(app, "shopifyOrders") };
}

test("an order lies over the list, and is kept up to date, until somebody has that read anew", async () => {
  const { app, service, act } = inFrontOf(company());
  const shown = () => {
    const { rows = [], order, more } = shopifyOrdersState(app) ?? {};
    return [rows.length, order?.name, more];
  };
  await act(send => send.showShopifyOrders());
  await act(send => send.openShopifyOrder(shopifyOrdersState(app)?.rows[3]?.id));
  // No order has this ID, so the order opened before stays open.
  await act(send => send.openShopifyOrder("1"));
  // The second page brings the list from 25 to 50 rows without closing the order.
  await act(send => send.moreShopifyOrders());
  expect(shown()).toEqual([50, "#3057", true]);
  const orders = service.zoho.of(ShopifyOrders);
  // Changes the orders at the service only. The sheet can learn of it just by loading them again,
  // which `tick` sets off in the background.
  orders.all = orders.all.map(order => ({ ...order, cancelled: true }));
  app.tick();
  await expect.poll(() => JSON.stringify(shopifyOrdersState(app)?.order?.facts)).toContain("Cancelled");
  expect(shown()).toEqual([50, "#3057", true]);
  // Unlike the background refresh, this drops the loaded pages. With no page, the model forgets
  // the open order, and only the first 25 rows come back.
  await act(send => send.refreshShopifyOrders());
  expect(shown()).toEqual([25, undefined, true]);
});

test("a sign-in that has run out is renewed once, and then the orders are read", async () => {
  const { app, service, asked, act } = inFrontOf(new ZohoRecords());
  await act(send => send.showShopifyOrders());
  // Moves the clock to the exact moment at which the access token expires.
  vi.setSystemTime(NOW + HOUR);
  service.next(RENEWAL, { answer: new Refusal(200, { ...tokenAnswer() }) });
  await act(send => send.refreshShopifyOrders());
  expect(shopifyOrdersState(app)).toMatchObject({ notice: null, empty: "No Shopify orders in the last 60 days." });
  // One request for orders came from opening the sheet and one from the refresh, so none was spent
  // on the expired token.
  expect([asked(RENEWAL), asked(SHOPIFY_ORDERS)]).toEqual([1, 2]);
});

test("nobody is told that there are no orders while some haven't been read", async () => {
  const { app, service, act } = inFrontOf(new ZohoRecords());
  // No rows, but a `next` page: the list is empty only as far as it has been read.
  const answer = { organizationId: SAM.booksOrganizationId, orders: [], next: "older" };
  service.next(SHOPIFY_ORDERS, { answer: new Refusal(200, answer) });
  await act(send => send.showShopifyOrders());
  expect(shopifyOrdersState(app)).toMatchObject({ more: true, empty: expect.stringContaining("looks further back") });
});

test("one that the service has ended leaves the sheet with the reason", async () => {
  const { app, service, asked, act } = inFrontOf(new ZohoRecords());
  await act(send => send.showShopifyOrders());
  vi.setSystemTime(NOW + HOUR);
  service.next(RENEWAL, { answer: new Refusal(400, { error: "invalid_grant" }) });
  await act(send => send.refreshShopifyOrders());
  // The failed renewal ends the connection, which may happen only after the refresh has returned,
  // so the test waits for it.
  await expect.poll(() => app.payments.isConnected).toBe(false);
  const message = "Sign in to the Plandrel in Settings → Plandrel to see Shopify orders.";
  expect(shopifyOrdersState(app)).toMatchObject({ message, notice: null, empty: null, rows: [] });
  // The single request for orders is the one from opening the sheet. After the failed renewal, no
  // second one was sent.
  expect([app.payments.isConnected, asked(SHOPIFY_ORDERS)]).toEqual([false, 1]);
});
