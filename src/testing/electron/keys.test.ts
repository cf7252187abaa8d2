/*
 * Types into the built app as fast as quick typists or faster, and checks that no key is lost or
 * lands in the wrong place. Keys are sent without waiting for the app to react, so the results are
 * compared afterwards through the recorded screen, the clipboard and the page's fields. Pauses and
 * the order of SKUs are computed, not random, so each run types the same.
 */
import { expect, onTestFinished, test } from "vitest";
import { ALL_SKUS, unevenly, wholeCatalog } from "../service/company/wholeCatalog";
import { startService } from "../service/service";
import type { ElectronApp } from "./electronApp";
import { startElectronApp } from "./startElectronApp";

const PANEL = "Quorvel Tessan";
/**
 * With the panel hidden, no window of the app is visible and the keyboard is elsewhere.
 */
const AWAY = { visible: [], inFront: "another program" };
const HERE = { visible: [PANEL], inFront: PANEL };

/** Ms between two keys, from 3 like the fastest typists to 40. */
function pauses(): () => number {
  let count = 0;
  return () => {
    count += 1;
    // The remainder runs from 0 to 37, so the pause from 3 to 40. The first three are 18, 33 and
    // 10, and all 38 values come up before one repeats.
    return 3 + ((count * 7919) % 38);
  };
}

/** Quantities on the quote, by SKU. */
async function quantities(app: ElectronApp): Promise<Record<string, string>> {
  const fields = (await app.page("panel")).getByLabel(/^Quantity of /);
  // Reads all fields in one call into the page, not one after another.
  const found = await fields.evaluateAll(all => all.map(field => [field.ariaLabel, (field as HTMLInputElement).value]));
  return Object.fromEntries(found.map(([label, value]) => [label?.replace("Quantity of ", ""), value]));
}

test("an item is typed and copied, and the shortcut takes the panel away and brings it back", async () => {
  const app = await startElectronApp();
  onTestFinished(() => app.stop());
  await expect.poll(() => app.screen).toEqual(HERE);
  const panel = await app.page("panel");
  await panel.getByRole("button", { name: "Try the demo" }).click();
  await panel.waitForFunction(() => getSelection()?.toString() === "B30");

  app.press("Control+2");
  await expect.poll(() => panel.locator(".search-field").getAttribute("aria-label")).toBe("Search customers");
  await app.type("grace", pauses());
  app.press("Control+h");
  await app.type("flat", () => 0); // Typed before the Help window exists.
  await expect.poll(() => app.screen.inFront).toBe("Quorvel Tessan Help");
  await app.type(" pack", pauses());
  await expect.poll(async () => (await app.page("help")).locator("input").inputValue()).toBe("flat pack");
  app.press("Control+w");
  await expect.poll(() => app.screen).toEqual(AWAY);
  app.press("Alt+Space");
  await expect.poll(() => app.screen).toEqual(HERE);
  app.press("Control+1");
  await app.type("w0936", () => 0); // Typed without a pause: every letter must reach the items' search field, and none may be overwritten.
  app.press("Enter");
  await expect.poll(() => app.copied).toEqual([expect.stringMatching(/^9″ × 36″ White Shaker Wall Cabinet/)]);
  app.press("Alt+Space");
  await expect.poll(() => app.screen).toEqual(AWAY);
  app.press("Alt+Space");
  await expect.poll(() => app.screen).toEqual(HERE);
  app.press("Escape");
  await expect.poll(() => app.screen).toEqual(AWAY);
});

test("Enter and Alt+Enter right after a SKU are for that item, and the next letter for the next, however fast they come", async () => {
  const service = await startService();
  onTestFinished(() => service.stop());
  service.zoho = wholeCatalog();
  const app = await startElectronApp({ service });
  onTestFinished(() => app.stop());
  await expect.poll(() => app.screen).toEqual(HERE);
  await (await app.page("panel")).getByText("First 100 matches").waitFor(); // Waits until the catalog is loaded.
  // Set once the catalog has loaded, so that it applies to the requests made while typing.
  service.always("GET /api/tessan/zoho", unevenly());

  const between = pauses();
  const copied: string[] = [];
  const quoted: Record<string, string> = {};
  for (let count = 0; count < 48; count += 1) {
    const sku = ALL_SKUS[(count * 7) % ALL_SKUS.length] ?? "";
    // Two items are copied, then two quoted, so the test covers both a repeated key and a change
    // between the two.
    const isCopied = count % 4 < 2;
    await app.type(sku, between);
    app.press(isCopied ? "Enter" : "Alt+Enter");
    if (isCopied) copied.push(`For ${sku}`);
    else quoted[sku] = "1";
  }
  // Compares order and count as well: a key applied to the neighbouring SKU, or twice, would show
  // here.
  await expect.poll(() => app.copied).toEqual(copied);
  app.press("Control+0");
  await expect.poll(() => quantities(app)).toEqual(quoted);
  expect(app.beeps).toBe(0);
});
