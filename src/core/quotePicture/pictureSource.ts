import type { PicturePaper } from "./picture";
import type { PictureData } from "./pictureData";

/** What a page needs to paint a quote. The images are data URLs. */
export interface PictureSource {
  readonly data: PictureData;
  readonly paper: PicturePaper;
  readonly logo: string | null;
  /** By SKU, exactly as the lines have it. Null for those that the shop didn't send in time. */
  readonly photos: Readonly<Record<string, string | null>>;
}
