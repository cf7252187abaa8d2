/*
 * Checks the limits on a requested SKU, 512 characters being accepted and 513 refused. The
 * download never finishes, so an answer proves that the request didn't wait for it, and
 * isRefreshing shows whether a refresh was started at all.
 */
import { expect, test } from "vitest";
import { testModel } from "../../testing/people/models";
import { photoRequests } from "./photoRequests";

test.each([
  { what: "a SKU", sku: "B".repeat(512), answer: { retry: true }, isRefreshing: true },
  { what: "too long a text", sku: "B".repeat(513), answer: { none: true }, isRefreshing: false },
  { what: "no text", sku: ["B30"], answer: { none: true }, isRefreshing: false },
])("a request with $what is answered without waiting for the list", async ({ sku, answer, isRefreshing }) => {
  const { pictures } = testModel({ photoDownload: () => new Promise(() => {}) });
  expect(await photoRequests(pictures).catalogPhoto(sku)).toEqual(answer);
  expect(pictures.isRefreshing).toBe(isRefreshing);
});
