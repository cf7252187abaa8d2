import { expect, test } from "vitest";
import { checkoutAnswer } from "../../testing/records/checkouts";
import { drivenClient } from "../../testing/service/plandrelClient";
import { changeCheckout, readCheckouts, readQuoteCheckouts, readStart, startCheckout } from "./checkoutRoutes";

const START = { organizationID: "7", quoteID: "501", operationKey: "k1" };
const always = () => true;

function answering(answer: object, status = 200) {
  const { client, service } = drivenClient();
  service.answer(status, answer);
  return { client, requests: service.requests };
}

test("pages are read one after the other", async () => {
  const { client, requests } = answering({ live: true, checkouts: [checkoutAnswer()], next: "25" });
  const { next } = await readCheckouts(client, "7");
  const older = answering({ checkouts: [], next: "none" });
  expect(await readCheckouts(older.client, "7", next)).toEqual({ live: false, checkouts: [], next: null });
  expect(requests[0]?.url).toMatch(/checkouts\?organizationId=7$/);
  expect(older.requests[0]?.url).toMatch(/checkouts\?organizationId=7&before=25$/);
});

test.each([
  [{}, "checkouts Tessan could not read"],
  [{ checkouts: ["c1"] }, "checkouts Tessan could not read"],
  [{ checkouts: [checkoutAnswer(), checkoutAnswer({ charge: null })] }, "a checkout Tessan could not read"],
  [{ checkouts: [checkoutAnswer({ quoteId: "502" })] }, "answered about another quote"],
  [{ checkouts: [checkoutAnswer({ kind: "invoice", quoteId: null })] }, "answered about another quote"],
])("a quote's checkouts aren't taken from %j", async (answer, said) => {
  await expect(readQuoteCheckouts(answering(answer).client, "7", "501")).rejects.toThrow(said);
});

test.each([
  [{}, "did not return the checkout"],
  [{ checkout: checkoutAnswer({ quoteId: "502" }) }, "another quote's checkout"],
  [{ checkout: checkoutAnswer(), start: "ready" }, "answer about this Checkout couldn't be read"],
  [{ checkout: checkoutAnswer(), start: { operationKey: "k2", state: "ready" } }, "about another Checkout"],
])("a Start that was answered with %j may have landed", async (answer, said) => {
  const error = await startCheckout(answering(answer).client, START, always).catch(error => error);
  expect(error).toMatchObject({ kind: "unavailable", message: expect.stringContaining(said) });
});

test("a service that keeps no operation keys says nothing of a Start", async () => {
  const checkout = checkoutAnswer();
  expect(await startCheckout(answering({ checkout }).client, START, always)).toMatchObject({ start: null });
  expect(await readStart(answering({ checkouts: [] }).client, "7", "k1")).toBeNull();
});

test("a write is stopped right before it leaves", async () => {
  const { client, service } = drivenClient();
  await expect(startCheckout(client, START, () => false)).rejects.toMatchObject({ code: "replaced", status: 0 });
  await expect(changeCheckout(client, "c1", "cancel", () => false)).rejects.toMatchObject({ code: "replaced" });
  expect(service.requests).toEqual([]);
});

test("an answer about another checkout changes nothing, and an old service is told apart", async () => {
  const other = answering({ checkout: checkoutAnswer({ id: "c2" }) });
  await expect(changeCheckout(other.client, "c1", "check", always)).rejects.toThrow("about another checkout");
  const { client, service } = drivenClient();
  service.answer(404, "<p>Not found</p>");
  await expect(readCheckouts(client, "7")).rejects.toMatchObject({
    kind: "unsupported",
    status: 404,
    message: expect.stringContaining("doesn't take in-person checkouts"),
  });
});
