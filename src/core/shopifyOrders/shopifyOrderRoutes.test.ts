import { expect, test } from "vitest";
import { shopifyAnswer } from "../../testing/records/shopifyOrders";
import { drivenClient } from "../../testing/service/plandrelClient";
import { readShopifyOrders, renewingOnce } from "./shopifyOrderRoutes";

const NOW = Date.UTC(2026, 0);

test("pages are read one after the other", async () => {
  const { client, service } = drivenClient();
  service.answer(200, { organizationId: "7", orders: [shopifyAnswer()], next: "6001 &" });
  const first = await readShopifyOrders(client, "7", null);
  service.answer(200, { organizationId: "7", orders: [shopifyAnswer(), shopifyAnswer({ id: "6000" })], next: "" });
  const all = await readShopifyOrders(client, "7", first);
  expect([all.rows.map(({ id }) => id), all.next]).toEqual([["6001", "6000"], null]);
  expect(service.requests.map(({ url }) => url.split("?")[1])).toEqual([
    "organizationId=7",
    "organizationId=7&after=6001%20%26",
  ]);
});

test.each([
  { answer: { orders: [] }, says: "could not read" },
  { answer: { organizationId: "8", orders: [] }, says: "another Zoho Books organization" },
  { answer: { organizationId: "7", orders: [shopifyAnswer(), shopifyAnswer({ total: 189 })] }, says: "could not read" },
  { answer: { organizationId: "7", orders: [], next: 2 }, says: "could not read" },
  { answer: { organizationId: "7", orders: [], next: "page-1" }, says: "could not read" },
])("no orders are taken from $answer", async ({ answer, says }) => {
  const { client, service } = drivenClient();
  service.answer(200, answer);
  await expect(readShopifyOrders(client, "7", { rows: [], next: "page-1" })).rejects.toThrow(says);
});

test("a sign-in that the service doesn't take for orders is neither renewed nor ended", async () => {
  const ended: string[] = [];
  const { client, service, saved } = drivenClient({}, { ended: reason => void ended.push(reason) });
  service.answer(401, { error: "No." });
  await expect(readShopifyOrders(client, "7", null)).rejects.toMatchObject({ kind: "refused", status: 401 });
  expect([service.requests.length, saved, ended]).toEqual([1, [], []]);
});

test("one that has run out is renewed by its owner, once", async () => {
  const { client, service } = drivenClient({ accessExpires: NOW }, { now: () => NOW });
  let renewals = 0;
  const read = () =>
    renewingOnce(
      () => readShopifyOrders(client, "7", null),
      async () => (renewals += 1),
    );
  await expect(read()).rejects.toMatchObject({ code: "token_expired" });
  expect([renewals, service.requests]).toEqual([1, []]);
});
