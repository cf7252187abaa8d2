import { encode } from "fast-png";
import { imageDataURL } from "../../core/catalog/photoBytes";
import { viewOf } from "../../core/values/bytes";
import type { Pictures } from "../../main/desktop/desktop";

/** Page of a quote picture as a data URL, in the format that the panel sends. */
export function blankPage(width = 1240): string {
  return imageDataURL(encode({ width, height: 2, channels: 1, data: new Uint8Array(width * 2) })) ?? "";
}

/** Fake picture functions: read the size of a PNG, and return only the header of a JPEG. */
export const PICTURE_HEADERS: Pictures = {
  size: async png => ({ width: viewOf(png).getUint32(16), height: viewOf(png).getUint32(20) }),
  jpeg: async () => Uint8Array.of(0xff, 0xd8, 0xff, 0xc0, 0, 17, 8, 0, 2, 4, 216, 3),
  scaled: async png => png,
};
