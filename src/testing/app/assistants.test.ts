/*
 * Takes an assistant through its whole path: settings copied from the app, a connection made with
 * them, a cabinet list matched, and a quote sent over and accepted by the user. Both sides work
 * with the same app data, so the quote has to turn up in the running panel.
 */
import { dirname } from "node:path";
import { expect, onTestFinished, test } from "vitest";
import { connectedAssistant } from "../computer/assistantClient";
import { seen } from "../computer/seen";
import { startService } from "../service/service";
import { showroom } from "../service/zoho/zoho";
import { startApp } from "./app";
import { person } from "./person";

test("an assistant with the copied settings quotes from the synced catalog and sends the quote over for review", async () => {
  const service = await startService();
  onTestFinished(() => service.stop());
  // Set before the app starts, because startApp waits for the first item in the panel when the
  // service has some.
  service.zoho = showroom();
  const app = await startApp({ signedIn: service, permissions: ["clipboard-read", "clipboard-write"] });
  const { keyboard, shows, pressButton } = person(app);

  await keyboard.press("Control+Comma");
  const settings = await app.inFront("settings");
  await settings.getByRole("button", { name: "Copy settings" }).click();
  await seen(settings, "Settings copied").waitFor();
  const copied = await app.screen.evaluate(() => navigator.clipboard.readText());
  // The folder above the data folder is the one startApp hands to the app as its user folder.
  const assistant = await connectedAssistant(copied, dirname(app.dataFolder));
  const ask = async (name: string, given: Record<string, unknown>) =>
    (await assistant.callTool({ name, arguments: given })).structuredContent;

  // SB36 is written without a finish and comes back as SB36_WS.
  expect(await ask("match_cabinet_list", { text: "2 B30_WS\nSB36" })).toMatchObject({
    lines: [{ sku: "B30_WS", quantity: 2 }, { sku: "SB36_WS" }],
  });
  const quote = { lines: [{ sku: "B30_WS", quantity: 2 }], customerName: "Pat Lee" };
  expect(await ask("send_quote_to_tessan", quote)).toMatchObject({ delivered: true, status: "shown" });
  await app.inFront("panel");
  await shows("An AI assistant sent a quote with 1 line for Pat Lee.");
  await pressButton("Review as new quote");
  await shows("An AI assistant sent this quote.");
  await keyboard.press("Control+Enter");
  // One line with quantity 2 makes "1 line · 2 items".
  await shows("1 line · 2 items");
});
