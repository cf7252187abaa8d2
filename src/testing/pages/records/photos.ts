/*
 * Answers photo requests with drawn pictures and lets a test wait until those in sight have
 * arrived. Both sides use `WITHOUT_PHOTO`, so that products without a picture aren't waited for.
 */
import type { Page } from "playwright-core";
import { imageDataURL } from "../../../core/catalog/photoBytes";
import type { CatalogPhotoAnswer } from "../../../core/catalog/photosView";
import { cabinetPicture } from "../../service/shop/cabinetPicture";
import { usualProducts } from "../../service/shop/shop";

const WITHOUT_PHOTO = usualProducts().flatMap(({ skus, picture }) => (picture === null ? skus : []));

/** Replies to a page's request for a photo with a drawing, or with `none` for products that have no photo. */
export function answerWithPhotos(_request: string, sku: unknown): CatalogPhotoAnswer {
  const url = WITHOUT_PHOTO.includes(String(sku)) ? null : imageDataURL(cabinetPicture(String(sku)));
  return url ? { url } : { none: true };
}

/**
 * Waits until each tile still without an image is outside its scrolling pane or belongs to a
 * product that has no photo. Tiles outside any pane aren't waited for. The list is passed as an
 * argument because the function runs in the page, where this module's variables don't exist.
 */
export async function photosShown(page: Page): Promise<void> {
  await page.waitForFunction(
    without =>
      [...document.querySelectorAll(".item-photo:not(:has(img))")].every(tile => {
        const pane = tile.closest(".scroller")?.getBoundingClientRect();
        const { top, bottom } = tile.getBoundingClientRect();
        const sku = tile.parentElement?.querySelector("strong, .item-sku")?.textContent ?? "";
        return !pane || top >= pane.bottom || bottom <= pane.top || without.includes(sku);
      }),
    WITHOUT_PHOTO,
  );
}
