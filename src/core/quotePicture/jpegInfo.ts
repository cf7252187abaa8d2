import { viewOf } from "../values/bytes";

const FILL = 0xff;
const START_OF_IMAGE = 0xd8;
const END_OF_IMAGE = 0xd9;
const START_OF_SCAN = 0xda;
/** Markers of baseline, extended and progressive JPEGs, the kinds that a PDF can contain. */
const FRAMES = new Set([0xc0, 0xc1, 0xc2]);
/** Markers without a length field. */
const LONE_MARKERS = new Set([0x01, 0xd0, 0xd1, 0xd2, 0xd3, 0xd4, 0xd5, 0xd6, 0xd7]);

export interface JpegFrame {
  readonly width: number;
  readonly height: number;
  readonly colorSpace: "DeviceRGB" | "DeviceGray";
}

/** Reads the size and color space of a JPEG. Null if the image can't be put into a PDF unchanged. */
export function jpegInfo(jpeg: Uint8Array): JpegFrame | null {
  if (jpeg[0] !== FILL || jpeg[1] !== START_OF_IMAGE) return null;
  const view = viewOf(jpeg);
  for (let place = 2; place + 4 <= jpeg.length; ) {
    const marker = view.getUint8(place + 1);
    if (jpeg[place] !== FILL || marker === END_OF_IMAGE || marker === START_OF_SCAN) return null;
    if (FRAMES.has(marker)) return frame(viewOf(jpeg.subarray(place + 4)));
    place += marker === FILL ? 1 : LONE_MARKERS.has(marker) ? 2 : 2 + view.getUint16(place + 2);
  }
  return null;
}

function frame(header: DataView): JpegFrame | null {
  if (header.byteLength < 6) return null;
  const [bits, height, width, colors] = [
    header.getUint8(0),
    header.getUint16(1),
    header.getUint16(3),
    header.getUint8(5),
  ];
  if (bits !== 8 || height === 0 || width === 0 || (colors !== 1 && colors !== 3)) return null;
  return { width, height, colorSpace: colors === 1 ? "DeviceGray" : "DeviceRGB" };
}
