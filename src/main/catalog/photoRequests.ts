import type { PhotoLibrary } from "../../app/catalog/photoLibrary";
import type { RequestTable } from "../../core/bridge/intents";
import type { PhotoRequests } from "../../core/catalog/photosView";

const LONGEST_SKU = 512;

export function photoRequests(pictures: PhotoLibrary): RequestTable<PhotoRequests> {
  return {
    catalogPhoto: sku => {
      if (typeof sku !== "string" || sku.length > LONGEST_SKU) return { none: true };
      if (pictures.needsRefresh) void pictures.refresh(); // The page asks again when there is a new list.
      return pictures.catalogPhoto(sku);
    },
  };
}
