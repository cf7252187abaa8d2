import type { PicturePaper } from "./picture";
import type { PictureData } from "./pictureData";

/** Everything that the page needs to draw a quote picture. Images are data URLs. */
export interface PictureSource {
  readonly data: PictureData;
  readonly paper: PicturePaper;
  readonly logo: string | null;
  /**
   * Product photos by SKU, spelled as in the quote's lines. Null if the photo couldn't be loaded. SKUs without a photo
   * are missing.
   */
  readonly photos: Readonly<Record<string, string | null>>;
}
