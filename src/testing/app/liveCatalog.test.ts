/*
 * Runs the app against a simulated Zoho Inventory and tells apart a sync of the whole catalog from
 * a check of the selected item. Before each test a service with two items and a kit is started,
 * the app is signed in to it, and Settings is open with the first sync done. The tests then change
 * the service's records behind the app's back and watch which of the changes the panel shows, and
 * when.
 */
import { afterEach, beforeEach, expect, test } from "vitest";
import { seen } from "../computer/seen";
import { type Service, startService } from "../service/service";
import { ZOHO, ZohoRecords, zohoItem, zohoKit, zohoSays, zohoStock } from "../service/zoho/zoho";
import { type RunningApp, startApp } from "./app";

let service: Service;
let app: RunningApp;
beforeEach(async () => {
  service = await startService();
  service.zoho = new ZohoRecords(
    [zohoItem("1", "B30_WS", 12), zohoItem("2", "W3030_WS", 4)],
    [zohoKit("3", "SET", [])],
  );
  app = await startApp({ signedIn: service });
  await openSettings();
  await seen(await settings(), "3 items · synced").waitFor();
});
// The app is stopped before the service it talks to.
afterEach(async () => {
  await app.stop();
  await service.stop();
});

const panel = () => app.page("panel");
const settings = () => app.page("settings");
const press = (keys: string) => app.screen.keyboard.press(keys);
const click = async (name: string) => (await settings()).getByRole("button", { name }).click();
const shows = async (text: string) => seen(await panel(), text).waitFor();
const stock = async () => (await panel()).locator(".metric strong").last().innerText();
/**
 * Counts requests for the whole list only: reading a single item has a path such as "items/2" and
 * doesn't match.
 */
const syncs = () => service.asked.filter(({ query }) => query.service === "inventory" && query.path === "items").length;

async function openSettings(): Promise<void> {
  await press("Control+Comma");
  await app.inFront("settings");
}

test("the company's items are searched after a restart without a sync, and the selected one is fresh", async () => {
  // A sync still running could fetch the changed stock itself, and the 3 would then say nothing
  // about the check of the selected item.
  await seen(await settings(), "Syncing catalog…").waitFor({ state: "detached" });
  service.zoho.change("2", zohoStock(3));
  await app.restart();
  await app.screen.keyboard.type("w30");
  await expect.poll(stock).toBe("3");
  await shows("Item checked");
  // The stock went from 4 to 3 with the one sync from before the restart, so the catalog was kept
  // and the selected item was asked for by itself.
  expect(syncs()).toBe(1);

  service.next(`${ZOHO}?path=items/2`, { answer: zohoSays(404, { code: 1002, message: "Item does not exist." }) });
  await press("Control+KeyR");
  await shows("Could not refresh. Zoho: Item does not exist. (HTTP 404, code 1002).");
  // A failed refresh says why, but leaves the last known stock in place.
  expect(await stock()).toBe("3");

  service.zoho.items = [...service.zoho.items, zohoItem("4", "W3036_WS", 9)];
  await press("Control+Shift+KeyR");
  // "w30" matches W3030_WS and the new W3036_WS, while the index holds three items and the kit.
  await shows("2 shown · 4 indexed");

  // Answers Zoho's pages with an empty one, so that the test doesn't depend on the real site.
  await app.screen.context().route(/zoho\.com/, route => route.fulfill({ body: "" }));
  // The wait starts before the key is pressed, or the page could open unnoticed. It is awaited
  // only afterwards, since it would block the key press.
  const opened = app.screen.context().waitForEvent("page");
  await press("Control+Enter");
  await (await opened).waitForURL("https://inventory.zoho.com/app/700000001#/inventory/items/2");
});

test("Settings leaves out the kits, goes to the demo and back, and signs out", async () => {
  await (await settings()).getByLabel("Include composite items and kits").click();
  // Of the three indexed entries one is the kit, so two are left without a restart.
  await seen(await settings(), "2 items · synced").waitFor();
  await click("Try demo");
  await app.inFront("panel");
  await shows("Demo · Fictional products");
  await openSettings();
  await click("Use connected catalog");
  await app.inFront("panel");
  await shows("2 shown · 2 indexed"); // The demo's search text is cleared.
  await openSettings();
  await click("Sign out");
  await (await settings()).getByRole("button", { name: "Sign in to Quorvel" }).waitFor(); // Waits, because the buttons below move up.
  await click("Open search");
  await shows("Connect Zoho Inventory");
});
