/*
 * Checks that item photos are fetched from the shop, kept on the computer, and managed in
 * Settings. Every test gets a new service and an app that points to it. The service records each
 * request, so the tests can tell a photo that was saved from one that was fetched again.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { seen } from "../computer/seen";
import { Refusal } from "../service/routes";
import { type Service, startService } from "../service/service";
import { type RunningApp, startApp } from "./app";

const LIST = "GET /products.json";

let service: Service;
let app: RunningApp;
beforeEach(async () => {
  service = await startService();
  app = await startApp({ service: service.address });
});
// The app stops first, so it doesn't lose its service while still running.
afterEach(async () => {
  await app.stop();
  await service.stop();
});

const timesAsked = (route: string) => service.asked.filter(asked => asked.route === route).length;
const tryDemo = async () => (await app.inFront("panel")).getByRole("button", { name: "Try the demo" }).click();
const photoOf = async (sku: string) =>
  (await app.page("panel")).getByRole("img", { name: `Photo of ${sku}` }).waitFor();

test("an item's photo comes from the shop once, and from this computer after that", async () => {
  // Set before the demo starts, so even the first request for this photo gets only half an answer.
  // It must be asked for once and its row must stay without a picture.
  service.always(service.shop.photoRoute("SB30_WS"), { answer: "half", landed: true });
  await tryDemo();
  await photoOf("B30_WS");
  await expect.poll(() => timesAsked(service.shop.photoRoute("SB30_WS"))).toBe(1);
  const rows = (await app.page("panel")).getByRole("listbox").getByRole("option");
  await expect
    .poll(() => rows.evaluateAll(all => all.map(row => row.querySelector("img") !== null)))
    .toEqual([true, false]);

  await app.restart();
  await tryDemo();
  await photoOf("B30_WS");
  // The service keeps its record through the app's restart, so a count of 1 means that the second
  // showing needed no request.
  expect(timesAsked(service.shop.photoRoute("B30_WS"))).toBe(1);
  // The list is read in pages of 100 until one isn't full: 250 products take 3 requests, and 200
  // also take 3, the last one empty.
  expect(timesAsked(LIST)).toBe(Math.floor(service.shop.products.length / 100) + 1);
});

test("Settings updates the photos, says why it couldn't, and removes them", async () => {
  // The first product's picture serves two SKUs and the second product has none, which gives the 2
  // SKUs expected below.
  service.shop.products = [{ skus: ["B30_WS", "B30_WSx"] }, { skus: ["TK8_WS"], picture: null }];
  // Only the next request is refused, so the second press of the button succeeds.
  service.next(LIST, { answer: new Refusal(503) });
  await app.screen.keyboard.press("Control+Comma");
  const group = (await app.inFront("settings")).getByRole("group", { name: "Quote pictures" });
  const press = (name: string) => group.getByRole("button", { name }).click();

  await press("Update photos");
  await seen(group, "The storefront answered 503.").waitFor();
  await press("Update photos");
  await seen(group, "Photos for 2 SKUs").waitFor();
  await press("Remove saved photos");
  await seen(group, "No photos are saved on this PC.").waitFor();
});
