import { join } from "node:path";
import type { ViewportSize } from "playwright-core";
import { startApp } from "./app/app";
import { startPages } from "./pages/pages";
import { crowdedPanel, panelShowing } from "./pages/panelStates";

const NORMAL = { width: 940, height: 590 };
const SMALLEST = { width: 720, height: 460 };
const TOAST = { toast: "SKU copied", hints: [], right: "Tessan · Zoho Inventory" };

interface Shot {
  readonly name: string;
  readonly page: "panel" | "gallery";
  readonly state?: unknown;
  readonly viewport: ViewportSize;
}

/** Every window in its main states. A feature adds its own. */
const SHOTS: readonly Shot[] = [
  { name: "controls", page: "gallery", viewport: { width: 1100, height: 1040 } },
  { name: "panel", page: "panel", state: panelShowing(), viewport: NORMAL },
  { name: "panel-small", page: "panel", state: panelShowing(), viewport: SMALLEST },
  { name: "panel-toast", page: "panel", state: panelShowing({ query: "b30", footer: TOAST }), viewport: NORMAL },
  { name: "panel-crowded", page: "panel", state: crowdedPanel, viewport: NORMAL },
  { name: "panel-crowded-small", page: "panel", state: crowdedPanel, viewport: SMALLEST },
];

export async function takeShots(folder: string): Promise<void> {
  const pages = await startPages();
  for (const colorScheme of ["light", "dark"] as const) {
    const path = (name: string) => join(folder, `${name}-${colorScheme}.png`);
    for (const { name, page: file, state, viewport } of SHOTS) {
      const { page } = await pages.open(file, state, { colorScheme, viewport });
      await page.screenshot({ path: path(name), animations: "disabled" });
    }
  }
  await pages.close();

  const app = await startApp({ workArea: { width: 1280, height: 800 } });
  await (await app.page("panel")).waitForSelector(".welcome");
  for (const colorScheme of ["light", "dark"] as const) {
    await app.screen.emulateMedia({ colorScheme });
    await app.screen.screenshot({ path: join(folder, `desktop-${colorScheme}.png`), animations: "disabled" });
  }
  await app.stop();
}
