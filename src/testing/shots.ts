import { join } from "node:path";
import type { ViewportSize } from "playwright-core";
import { PRESETS } from "../core/appearance/presets";
import { startApp } from "./app/app";
import { helpShowing } from "./pages/helpStates";
import { startPages } from "./pages/pages";
import {
  crowdedPanel,
  itemsShowing,
  loadingItems,
  longItem,
  noItems,
  paletteShowing,
  panelShowing,
  refreshingItem,
  TOUR_CARDS,
  unrefreshedItem,
} from "./pages/panelStates";
import { answerWithPhotos, photosShown } from "./pages/photos";
import {
  refusedByWindows,
  signedIn,
  signedOut,
  signingIn,
  syncFailed,
  syncing,
  troubled,
} from "./pages/settingsStates";
import { withOwnTheme, wornWith } from "./themes";

const NORMAL = { width: 940, height: 590 };
const SMALLEST = { width: 720, height: 460 };
const HELP = { width: 820, height: 560 };
const SMALLEST_HELP = { width: 680, height: 440 };
const LARGE_TEXT = wornWith({ textSize: 1.4, boldText: true });
const USED_PALETTE = paletteShowing("sel.copyId", "appearance.scheme", "theme:preset:navy");
const TOAST = { toast: "SKU copied", hints: [], right: "Tessan · Zoho Inventory" };
const PINNED = { panelPinned: true, footer: { ...TOAST, toast: "Pinned: the panel stays up when you click away" } };
const PHOTOS_NOT_UPDATED = {
  summary: "Photos for 1,240 SKUs · Updated Jan 5, 2026, 3:04 PM",
  notice: "Cabinet photos could not be updated. Saved photos stay available. The storefront answered 503.",
  refreshing: false,
};

interface Shot {
  readonly name: string;
  readonly page: "panel" | "gallery";
  readonly state?: unknown;
  readonly viewport: ViewportSize;
  /** Items have the photos of the stand-in shop. */
  readonly photos?: true;
  /** Typed into what has the focus. A line break is Enter. */
  readonly typed?: string;
}

/** Every window in its main states. A feature adds its own. */
const SHOTS: readonly Shot[] = [
  { name: "controls", page: "gallery", viewport: { width: 1100, height: 1040 } },
  { name: "panel", page: "panel", state: panelShowing(), viewport: NORMAL },
  { name: "panel-small", page: "panel", state: panelShowing(), viewport: SMALLEST },
  { name: "panel-toast", page: "panel", state: panelShowing({ query: "b30", footer: TOAST }), viewport: NORMAL },
  { name: "panel-crowded", page: "panel", state: crowdedPanel, viewport: NORMAL },
  { name: "panel-crowded-small", page: "panel", state: crowdedPanel, viewport: SMALLEST },
  { name: "items", page: "panel", state: itemsShowing("B30_WSx"), viewport: NORMAL },
  { name: "items-small", page: "panel", state: itemsShowing("B30_WSx"), viewport: SMALLEST },
  { name: "items-pinned", page: "panel", state: itemsShowing("B30_WSx", { panel: PINNED }), viewport: SMALLEST },
  { name: "items-no-stock", page: "panel", state: itemsShowing("W0936_WS"), viewport: NORMAL },
  { name: "items-no-stock-small", page: "panel", state: itemsShowing("W0936_WS"), viewport: SMALLEST },
  { name: "items-none", page: "panel", state: noItems, viewport: NORMAL },
  { name: "items-none-small", page: "panel", state: noItems, viewport: SMALLEST },
  { name: "items-long", page: "panel", state: longItem, viewport: NORMAL },
  { name: "items-long-small", page: "panel", state: longItem, viewport: SMALLEST },
  { name: "items-loading", page: "panel", state: loadingItems, viewport: NORMAL },
  { name: "items-refreshing", page: "panel", state: refreshingItem, viewport: NORMAL },
  { name: "items-unrefreshed", page: "panel", state: unrefreshedItem, viewport: NORMAL },
  { name: "items-unrefreshed-small", page: "panel", state: unrefreshedItem, viewport: SMALLEST },
  { name: "photos", page: "panel", state: itemsShowing("B30_WSx"), viewport: NORMAL, photos: true },
  { name: "photos-small", page: "panel", state: itemsShowing("B30_WSx"), viewport: SMALLEST, photos: true },
  { name: "photos-long", page: "panel", state: longItem, viewport: NORMAL, photos: true },
  { name: "photos-long-small", page: "panel", state: longItem, viewport: SMALLEST, photos: true },
  { name: "palette", page: "panel", state: USED_PALETTE, viewport: NORMAL },
  { name: "palette-small", page: "panel", state: paletteShowing(), viewport: SMALLEST },
  { name: "palette-search", page: "panel", state: USED_PALETTE, viewport: NORMAL, typed: "co" },
  { name: "palette-themes", page: "panel", state: USED_PALETTE, viewport: NORMAL, typed: "theme…\n" },
  { name: "palette-none", page: "panel", state: USED_PALETTE, viewport: SMALLEST, typed: "order more coffee" },
  { name: "palette-large-text", page: "panel", state: { ...USED_PALETTE, ...LARGE_TEXT }, viewport: SMALLEST },
  ...TOUR_CARDS.flatMap((state, index): readonly Shot[] => [
    { name: `tour-${index + 1}`, page: "panel", state, viewport: NORMAL },
    { name: `tour-${index + 1}-large-text`, page: "panel", state: { ...state, ...LARGE_TEXT }, viewport: SMALLEST },
  ]),
  { name: "help", page: "panel", state: helpShowing(), viewport: HELP },
  { name: "help-search", page: "panel", state: helpShowing("ctrl k", "privacy"), viewport: HELP },
  { name: "help-long", page: "panel", state: helpShowing("", "troubleshooting"), viewport: SMALLEST_HELP },
  { name: "help-keys", page: "panel", state: helpShowing("", "shortcuts"), viewport: { width: 1200, height: 1000 } },
  { name: "help-none", page: "panel", state: helpShowing("walnut"), viewport: SMALLEST_HELP },
  {
    name: "help-large-text",
    page: "panel",
    state: { ...helpShowing("", "assembled"), ...LARGE_TEXT },
    viewport: SMALLEST_HELP,
  },
  ...settings("photos", { ...signedIn, photos: PHOTOS_NOT_UPDATED }),
  ...settings("photos-updating", { ...signedIn, photos: { ...PHOTOS_NOT_UPDATED, notice: null, refreshing: true } }),
  ...settings("signed-out", signedOut),
  ...settings("signing-in", signingIn),
  ...settings("signed-in", signedIn),
  ...settings("syncing", syncing),
  ...settings("sync-failed", syncFailed),
  ...settings("troubled", troubled),
  { name: "settings-preferences", page: "panel", state: refusedByWindows, viewport: { width: 600, height: 1200 } },
  ...PRESETS.map(({ id }) => themed(id.replace("preset:", ""), { active: id })),
  themed("large-text", { textSize: 1.4, boldText: true }),
  { ...themed("large-text-small", { textSize: 1.4, boldText: true }), viewport: SMALLEST },
  themed("small-text", { textSize: 0.85 }),
  themed("wallpaper", withOwnTheme({ wallpaper: "gradient", gradientShift: 60, panelOpacity: 0.75, glass: true })),
  themed("aurora", withOwnTheme({ backdrop: "aurora", gradientShift: 60, panelOpacity: 0.75 })),
];

/** The Settings window as it opens, and at its smallest. */
function settings(name: string, state: object): readonly Shot[] {
  return [
    { name: `settings-${name}`, page: "panel", state, viewport: { width: 650, height: 750 } },
    { name: `settings-${name}-small`, page: "panel", state, viewport: { width: 600, height: 650 } },
  ];
}

/** The panel under saved appearance settings. */
function themed(name: string, settings: object): Shot {
  return {
    name: `theme-${name}`,
    page: "panel",
    state: { ...itemsShowing("B30_WSx"), ...wornWith(settings) },
    viewport: NORMAL,
  };
}

export async function takeShots(folder: string): Promise<void> {
  const pages = await startPages();
  for (const colorScheme of ["light", "dark"] as const) {
    const path = (name: string) => join(folder, `${name}-${colorScheme}.png`);
    for (const { name, page: file, state, viewport, photos, typed } of SHOTS) {
      const { page } = await pages.open(file, state, {
        colorScheme,
        viewport,
        ...(photos && { answer: answerWithPhotos }),
      });
      if (photos) await photosShown(page);
      if (typed) await page.keyboard.type(typed);
      await page.screenshot({ path: path(name), animations: "disabled" });
      await pages.closeOpenPages();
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
