/*
 * Searches the item list, steps its filters and copies from the chosen item, reading the results
 * back from the panel's list and headline. Three tests get their app from the common helper, while
 * the last one starts its own with a signed-in service, because it has to restart the app. Either
 * way the app is put in the shared variable, which the helpers read and the clean-up after a test
 * stops.
 */
import { afterEach, expect, onTestFinished, test } from "vitest";
import { startService } from "../service/service";
import { ZohoRecords, zohoItem } from "../service/zoho/zoho";
import { type RunningApp, startApp } from "./app";
import { oneAppForTests } from "./oneApp";

const start = oneAppForTests();
let app: RunningApp;
afterEach(() => app.stop());

const panel = () => app.page("panel");
/**
 * An option's label begins with the SKU, so the part before the first comma is enough to tell
 * which items are listed and in which order.
 */
const found = async () =>
  (await panel())
    .getByRole("listbox")
    .getByRole("option")
    .evaluateAll(rows => rows.map(row => row.getAttribute("aria-label")?.split(",").at(0)));
const headline = async () => (await panel()).getByRole("heading", { level: 2 }).innerText();

test("an item is found, chosen and copied by keyboard alone", async () => {
  ({ app } = await start());
  const { keyboard } = app.screen;
  await expect.poll(found).toEqual(["B30_WS", "SB30_WS"]);

  // Widens the list by B30_WSx, the assembled form of the first item, which the arrow key then
  // selects.
  await keyboard.press("Control+Shift+BracketLeft");
  await expect.poll(found).toEqual(["B30_WS", "B30_WSx", "SB30_WS"]);
  await keyboard.press("ArrowDown");
  await expect.poll(headline).toBe("30″ White Shaker Base Cabinet · Assembled");
  await keyboard.press("Control+Shift+KeyC");
  // Waits for "attached" instead of the default "visible", so a status meant for screen readers is
  // found as well.
  await (await panel()).getByRole("status").filter({ hasText: "SKU copied" }).waitFor({ state: "attached" });

  // No field is clicked or cleared first: typing on must start a new search, and its first result
  // must become the chosen item.
  await keyboard.type("w30");
  await expect.poll(found).toEqual(["W3015_WS"]);
  await expect.poll(headline).toBe("30″ × 15″ White Shaker Bridge Wall Cabinet");
});

test("whoever clicks a choice and goes on by arrow key copies with Enter", async () => {
  ({ app } = await start());
  const page = await panel();
  await page.getByRole("radio", { name: "Physical" }).click();
  await app.screen.keyboard.press("ArrowDown");
  // The click left the focus on the radio button. The arrow key has to bring it back to the
  // search, or Enter would act on the radio button instead of copying.
  await page.locator(".search-field:focus").waitFor();
  await app.screen.keyboard.press("Enter");
  await page.getByRole("status").filter({ hasText: "Description copied" }).waitFor({ state: "attached" });
});

test("the panel goes away from under an open menu when another program comes forward", async () => {
  ({ app } = await start());
  await (await panel()).getByLabel("Category").click();
  // This point lies outside the panel, so the click stands for another program coming forward.
  await app.screen.mouse.click(20, 20);
  await expect.poll(() => app.screen.locator("[data-window=panel]").isVisible()).toBe(false);
});

test("choices survive a restart", async () => {
  const service = await startService();
  onTestFinished(() => service.stop());
  // One base and one wall cabinet, so the list shows which category is chosen.
  service.zoho = new ZohoRecords([zohoItem("1", "B30_WS", 12), zohoItem("2", "W3030_WS", 4)], []);
  app = await startApp({ signedIn: service });
  const { keyboard } = app.screen;
  await expect.poll(found).toEqual(["B30_WS", "W3030_WS"]);
  // Two steps lead from all categories over the base cabinets to the wall cabinets.
  await keyboard.press("Control+BracketRight");
  await keyboard.press("Control+BracketRight");
  await expect.poll(found).toEqual(["W3030_WS"]);
  await app.restart();
  await expect.poll(found).toEqual(["W3030_WS"]);
});
