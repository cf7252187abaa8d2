import { ascii, beginsWith, concat, viewOf } from "../values/bytes";
import { TessanError } from "../values/errors";

export const UNREADABLE_PICTURE = "The quote picture could not be read.";

const SIGNATURE = Uint8Array.of(137, 80, 78, 71, 13, 10, 26, 10);
/** Bytes of a chunk besides its data: length, type and checksum. */
const FRAME = 12;
/** Limit for damaged or malicious files: millions of empty chunks would block the app. Normal pictures have far fewer. */
const MOST_CHUNKS = 20_000;
const UNIT_METER = 1;
const CRC_TABLE = new Uint32Array(256).map((_, byte) => {
  let remainder = byte;
  for (let bit = 0; bit < 8; bit += 1) remainder = remainder & 1 ? 0xedb88320 ^ (remainder >>> 1) : remainder >>> 1;
  return remainder;
});

/** Section of a PNG file. Its arrays share the file's memory. */
export interface PngChunk {
  readonly type: string;
  readonly data: Uint8Array;
  /** All bytes of the chunk, including length, type and checksum. */
  readonly whole: Uint8Array;
}

/**
 * Splits a PNG into its chunks. Null if the file is no PNG, is truncated, or has too many chunks. Doesn't verify
 * checksums.
 */
export function pngChunks(bytes: Uint8Array): readonly PngChunk[] | null {
  if (!beginsWith(bytes, SIGNATURE)) return null;
  const view = viewOf(bytes);
  const chunks: PngChunk[] = [];
  let start = SIGNATURE.length;
  while (start + FRAME <= bytes.length && chunks.length < MOST_CHUNKS) {
    const end = start + FRAME + view.getUint32(start);
    if (end > bytes.length) return null;
    const type = String.fromCharCode(...bytes.subarray(start + 4, start + 8));
    chunks.push({ type, data: bytes.subarray(start + 8, end - 4), whole: bytes.subarray(start, end) });
    if (type === "IEND") return chunks;
    start = end;
  }
  return null;
}

export function isIntact({ whole }: PngChunk): boolean {
  return viewOf(whole).getUint32(whole.length - 4) === crc(whole.subarray(4, -4));
}

export function makeChunk(type: string, data: Uint8Array): Uint8Array {
  const typed = concat([ascii(type), data]);
  return concat([word(data.length), typed, word(crc(typed))]);
}

/** Inserts a chunk before the image data and removes all chunks for which `replaces` returns true. */
export function withChunk(png: Uint8Array, chunk: Uint8Array, replaces: (chunk: PngChunk) => boolean): Uint8Array {
  const kept = pngChunks(png)?.filter(each => !replaces(each)) ?? [];
  const imageStart = kept.findIndex(({ type }) => type === "IDAT");
  if (kept[0]?.type !== "IHDR" || imageStart < 0) throw TessanError.message(UNREADABLE_PICTURE);
  return concat([SIGNATURE, ...kept.map(({ whole }) => whole).toSpliced(imageStart, 0, chunk)]);
}

/** Sets the print resolution of a PNG, replacing any earlier value. */
export function printSized(png: Uint8Array, pixelsPerMeter: number): Uint8Array {
  const resolution = concat([word(pixelsPerMeter), word(pixelsPerMeter), Uint8Array.of(UNIT_METER)]);
  return withChunk(png, makeChunk("pHYs", resolution), ({ type }) => type === "pHYs");
}

function crc(bytes: Uint8Array): number {
  return ~bytes.reduce((sum, byte) => (CRC_TABLE[(sum ^ byte) & 0xff] ?? 0) ^ (sum >>> 8), -1) >>> 0;
}

function word(value: number): Uint8Array {
  return Uint8Array.of(value >>> 24, value >>> 16, value >>> 8, value);
}
