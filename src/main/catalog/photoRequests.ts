import type { PhotoLibrary } from "../../app/catalog/photoLibrary";
import type { RequestTable } from "../../core/bridge/intents";
import type { PhotoRequests } from "../../core/catalog/photosView";

const LONGEST_SKU = 512;

export function photoRequests(pictures: PhotoLibrary): RequestTable<PhotoRequests> {
  return {
    catalogPhoto: sku => {
      if (typeof sku !== "string" || sku.length > LONGEST_SKU) return { none: true };
      if (pictures.needsRefresh) void pictures.refresh(); // When the new list has arrived, the page requests its photos again.
      return pictures.catalogPhoto(sku);
    },
  };
}
