import { byteAt, byteCount } from "../values/base64";

/** Maximum length of a theme's picture as a data URL, in characters. */
export const MAX_PICTURE = 160 * 1024;
const MAX_PICTURE_SIDE = 4096;
const PICTURE =
  /^data:image\/(?:png|jpeg|webp);base64,(?:[A-Za-z\d+/]{4})*(?:[A-Za-z\d+/]{2}(?:==)?|[A-Za-z\d+/]{3}=?)?$/;

export interface PictureSize {
  readonly width: number;
  readonly height: number;
}

/**
 * Returns the picture unchanged, as a data URL. Returns an empty text if the picture is too large or has an unsupported
 * format.
 */
export function normalizePicture(value: unknown): string {
  if (typeof value !== "string" || value.length > MAX_PICTURE) return "";
  const size = pictureSize(value);
  return size && Math.max(size.width, size.height) <= MAX_PICTURE_SIDE ? value : "";
}

/** Size from the header of a PNG, JPEG or WebP picture, given as a data URL. Null if it can't be read. */
export function pictureSize(url: string): PictureSize | null {
  if (!PICTURE.test(url)) return null;
  const bytes = new PictureBytes(url);
  const size = isPNG(url) ? pngSize(bytes) : url.startsWith("data:image/jpeg;") ? jpegSize(bytes) : webpSize(bytes);
  return size && size.width > 0 && size.height > 0 ? size : null;
}

/** Whether a picture is animated. `url` must have passed `normalizePicture`. */
export function isMovingPicture(url: string): boolean {
  const bytes = new PictureBytes(url);
  if (!isPNG(url)) return bytes.tag(12) === "VP8X" && (bytes.at(20) & 0x02) !== 0;
  let chunk = 8;
  while (chunk < bytes.length && !["acTL", "IDAT"].includes(bytes.tag(chunk + 4))) chunk += 12 + bytes.big(chunk, 4);
  return bytes.tag(chunk + 4) === "acTL";
}

function isPNG(url: string): boolean {
  return url.startsWith("data:image/png;");
}

/** Decodes single bytes of a picture, because decoding all of it just to learn its size would be slow. */
class PictureBytes {
  readonly length: number;
  private readonly data: string;

  constructor(url: string) {
    this.data = url.slice(url.indexOf(",") + 1).replace(/=+$/, "");
    this.length = byteCount(this.data);
  }

  at(position: number): number {
    return byteAt(this.data, position);
  }

  tag(position: number): string {
    return String.fromCharCode(...[0, 1, 2, 3].map(offset => this.at(position + offset)));
  }

  /** Reads a big-endian number of `count` bytes. */
  big(position: number, count: number): number {
    let value = 0;
    for (let offset = 0; offset < count; offset += 1) value = value * 256 + this.at(position + offset);
    return value;
  }

  /** Reads a little-endian number of `count` bytes. */
  little(position: number, count: number): number {
    let value = 0;
    for (let offset = count - 1; offset >= 0; offset -= 1) value = value * 256 + this.at(position + offset);
    return value;
  }
}

function pngSize(bytes: PictureBytes): PictureSize | null {
  if (bytes.length < 24 || bytes.tag(0) !== "\x89PNG" || bytes.tag(12) !== "IHDR") return null;
  return { width: bytes.big(16, 4), height: bytes.big(20, 4) };
}

function jpegSize(bytes: PictureBytes): PictureSize | null {
  if (bytes.big(0, 2) !== 0xffd8) return null;
  let position = 2;
  while (position + 8 < bytes.length && bytes.at(position) === 0xff) {
    const marker = bytes.at(position + 1);
    const length = bytes.big(position + 2, 2);
    if (isFrameHeader(marker)) return { height: bytes.big(position + 5, 2), width: bytes.big(position + 7, 2) };
    if (marker === 0xff) position += 1;
    else if (marker === 0x01 || (marker >= 0xd0 && marker <= 0xd8)) position += 2;
    else if (marker === 0xd9 || marker === 0xda || length < 2) return null;
    else position += 2 + length;
  }
  return null;
}

/** True for JPEG markers that begin a header with the picture's size. 0xC4, 0xC8 and 0xCC have other purposes. */
function isFrameHeader(marker: number): boolean {
  return marker === 0xc0 || (marker > 0xc0 && marker <= 0xcf && marker % 4 !== 0);
}

function webpSize(bytes: PictureBytes): PictureSize | null {
  if (bytes.length < 30 || bytes.tag(0) !== "RIFF" || bytes.tag(8) !== "WEBP") return null;
  switch (bytes.tag(12)) {
    case "VP8 ":
      return { width: bytes.little(26, 2) & 0x3fff, height: bytes.little(28, 2) & 0x3fff };
    case "VP8L": {
      const sides = bytes.little(21, 4);
      return bytes.at(20) === 0x2f ? { width: (sides & 0x3fff) + 1, height: ((sides >> 14) & 0x3fff) + 1 } : null;
    }
    case "VP8X":
      return { width: bytes.little(24, 3) + 1, height: bytes.little(27, 3) + 1 };
    default:
      return null;
  }
}
