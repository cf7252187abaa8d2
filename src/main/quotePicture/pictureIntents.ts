/*
 * Passes the page's picture intents on to `QuotePictures`; none of them takes an argument, so
 * there is nothing to check.
 */
import type { QuotePictures } from "../../app/quotePicture/quotePictures";
import type { IntentTable } from "../../core/bridge/intents";
import type { PictureIntents } from "../../core/quotePicture/pictureView";

export function pictureIntents(pictures: QuotePictures): IntentTable<PictureIntents> {
  return {
    makeQuotePicture: () => pictures.makeQuotePicture(),
    closePicture: () => pictures.pictureClosed(),
    awaitPictureCopy: () => pictures.awaitCopy(),
  };
}
