import { answerWithPhotos, photosShown } from "../pages/records/photos";
import { toEnd } from "../pages/records/recordShots";
import { item } from "../records/items";
import { NORMAL, type Shot, SMALLEST, settingsShots } from "../shot";
import {
  composing,
  hiddenItem,
  itemsShowing,
  loadingItems,
  longItem,
  noItems,
  refreshingItem,
  unrefreshedItem,
} from "../states/panelStates";
import { signedIn, syncFailed, syncing } from "../states/settingsStates";

/** Shows photos from the simulated shop. */
const PHOTOS = { answer: answerWithPhotos, prepare: photosShown };
const PHOTOS_NOT_UPDATED = {
  summary: "Photos for 1,240 SKUs · Updated Jan 5, 2026, 3:04 PM",
  notice: "Cabinet photos could not be updated. Saved photos stay available. The storefront answered 503.",
  refreshing: false,
};

const LEGS = item({ id: "901", sku: "LEG4", name: "Four legs for B30_WS" });
const ON_QUOTE = composing(({ quote }) => quote.hide());

export const SHOTS: readonly Shot[] = [
  { name: "items", state: itemsShowing("B30_WSx"), viewport: NORMAL },
  { name: "items-small", state: itemsShowing("B30_WSx"), viewport: SMALLEST },
  { name: "items-on-quote", state: ON_QUOTE, viewport: NORMAL, prepare: toEnd },
  { name: "items-on-quote-small", state: ON_QUOTE, viewport: SMALLEST, prepare: toEnd },
  { name: "items-no-stock", state: itemsShowing("W0936_WS"), viewport: NORMAL },
  { name: "items-no-stock-small", state: itemsShowing("W0936_WS"), viewport: SMALLEST },
  { name: "items-none", state: noItems, viewport: NORMAL },
  { name: "items-none-small", state: noItems, viewport: SMALLEST },
  { name: "items-hidden", state: hiddenItem(), viewport: NORMAL },
  { name: "items-hidden-small", state: hiddenItem(), viewport: SMALLEST },
  { name: "items-hidden-others", state: hiddenItem(LEGS), viewport: NORMAL },
  { name: "items-hidden-others-small", state: hiddenItem(LEGS), viewport: SMALLEST },
  { name: "items-long", state: longItem, viewport: NORMAL },
  { name: "items-long-small", state: longItem, viewport: SMALLEST },
  { name: "items-loading", state: loadingItems, viewport: NORMAL },
  { name: "items-refreshing", state: refreshingItem, viewport: NORMAL },
  { name: "items-unrefreshed", state: unrefreshedItem, viewport: NORMAL },
  { name: "items-unrefreshed-small", state: unrefreshedItem, viewport: SMALLEST },
  { name: "photos", state: itemsShowing("B30_WSx"), viewport: NORMAL, ...PHOTOS },
  { name: "photos-small", state: itemsShowing("B30_WSx"), viewport: SMALLEST, ...PHOTOS },
  { name: "photos-long", state: longItem, viewport: NORMAL, ...PHOTOS },
  { name: "photos-long-small", state: longItem, viewport: SMALLEST, ...PHOTOS },
  ...settingsShots("photos", { ...signedIn, photos: PHOTOS_NOT_UPDATED }),
  ...settingsShots("photos-updating", {
    ...signedIn,
    photos: { ...PHOTOS_NOT_UPDATED, notice: null, refreshing: true },
  }),
  ...settingsShots("syncing", syncing),
  ...settingsShots("sync-failed", syncFailed),
];
