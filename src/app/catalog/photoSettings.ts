/*
 * Turns the state of a PhotoLibrary into the values for its settings: without an index the summary
 * says that nothing is saved, otherwise it gives SKU count and list time.
 */
import type { PhotoSettings } from "../../core/catalog/photosView";
import { Format } from "../../core/values/format";
import type { PhotoLibrary } from "./photoLibrary";

export function photoSettings(pictures: PhotoLibrary): PhotoSettings {
  return { summary: summary(pictures), notice: pictures.notice, refreshing: pictures.isRefreshing };
}

function summary({ index, count }: PhotoLibrary): string {
  if (!index) return "No photos are saved on this PC.";
  const skus = Format.counted(count, "SKU");
  return `Photos for ${skus} · Updated ${Format.dateTimeShort(index.fetchedAt)}`;
}
