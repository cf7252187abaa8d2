import { encode } from "fast-png";
import { imageDataURL } from "../../core/catalog/photoBytes";
import { viewOf } from "../../core/values/bytes";
import type { Pictures } from "../../main/desktop/desktop";

/** As a page hands it in. */
export function blankPage(width = 1240): string {
  return imageDataURL(encode({ width, height: 2, channels: 1, data: new Uint8Array(width * 2) })) ?? "";
}

/** Reads only a PNG's header, and gives only a JPEG's. */
export const PICTURE_HEADERS: Pictures = {
  size: async png => ({ width: viewOf(png).getUint32(16), height: viewOf(png).getUint32(20) }),
  jpeg: async () => Uint8Array.of(0xff, 0xd8, 0xff, 0xc0, 0, 17, 8, 0, 2, 4, 216, 3),
  scaled: async png => png,
};
