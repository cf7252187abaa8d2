import type { Frame } from "playwright-core";
import { afterAll, onTestFailed } from "vitest";
import { seen } from "../computer/seen";
import { SAM } from "../service/account";
import { type Service, startService } from "../service/service";
import type { ZohoRecords } from "../service/zoho/zoho";
import { type RunningApp, startApp } from "./app";

interface Work {
  readonly app: RunningApp;
  readonly service: Service;
}

/**
 * Shares one app between the tests of a file, because a start costs more than most tests. Each test begins in a new
 * company, or in the demo if it passes no records. Settings of the computer stay as the previous test left them.
 */
export function oneAppForTests() {
  let work: Work | null = null;
  let moves = 0;
  const end = async () => {
    const ended = work;
    work = null;
    await ended?.app.stop();
    await ended?.service.stop();
  };
  afterAll(end);
  return async (zoho: ZohoRecords | null = null): Promise<Work> => {
    onTestFailed(end); // After a failure, the next test starts a new app.
    if (!work) {
      const service = await startService();
      work = {
        service,
        app: await startApp({ signedIn: service, permissions: ["clipboard-read", "clipboard-write"] }),
      };
    }
    const { app, service } = work;
    moves += 1;
    service.forget();
    await app.screen.evaluate(() => navigator.clipboard.writeText(""));
    await (zoho ? workFor(`Company ${moves}`, zoho, work) : tryDemo(app));
    return { service, app: { ...app, stop: async () => service.check() } };
  };
}

async function workFor(company: string, zoho: ZohoRecords, { app, service }: Work): Promise<void> {
  service.zoho = zoho;
  service.person = { ...SAM, booksOrganizationId: company.replace(/\D+/, "800"), booksOrganizationName: company };
  const settings = await openSettings(app);
  await settings.getByRole("button", { name: "Refresh account" }).click();
  await seen(settings, company).first().waitFor();
  await settings.getByRole("button", { name: "Open search" }).click();
  const panel = await searchItems(app);
  await app.screen.keyboard.press("Control+KeyA");
  await app.screen.keyboard.press("Backspace");
  if (zoho.items.length > 0) await panel.getByRole("listbox").getByRole("option").first().waitFor();
}

async function tryDemo(app: RunningApp): Promise<void> {
  await (await openSettings(app)).getByRole("button", { name: "Try demo" }).click();
  await (await searchItems(app)).waitForFunction(() => getSelection()?.toString() === "B30");
}

/** Opens Settings from the tray, because an open sheet in the panel would take the shortcut. */
async function openSettings({ screen, inFront }: RunningApp): Promise<Frame> {
  await screen.getByRole("button", { name: "Quorvel Tessan", exact: true }).click();
  await screen.getByRole("menuitem", { name: "Settings…" }).click();
  return inFront("settings");
}

async function searchItems({ screen, inFront }: RunningApp): Promise<Frame> {
  const panel = await inFront("panel");
  await screen.keyboard.press("Control+Digit1");
  await panel.locator("[aria-label='Search items']:focus").waitFor();
  return panel;
}
