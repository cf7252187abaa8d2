/*
 * Checks the header parsing that decides which pictures a theme accepts, their size and whether
 * they are animated. Two complete pictures serve as samples, and the helpers assemble other data
 * URLs from just the bytes that the parser reads. Most of those aren't pictures that a browser
 * could show.
 */
import { expect, test } from "vitest";
import { isMovingPicture, MAX_PICTURE, normalizePicture, pictureSize } from "./themePicture";

/** Pictures of 300 × 7 pixels, as Chromium encodes them. */
const PNG =
  "data:image/png;base64,iVBORw0KGgoAAAANSUhEUgAAASwAAAAHCAYAAACyYXA0AAAAWElEQVR4AezUsREAIAgDQI79d9YFXCDmKa3g42WPIUCAQIjAjiFAgECIgMIKCcqaBAjMKKyiX+BUAukCCis9QfsTKBJQWEVhO5VAuoDCSk/Q/gReAp++XQAAAP//rx3o3QAAAAZJREFUAwCG3Kub0O1hMwAAAABJRU5ErkJggg==";
const WEBP =
  "data:image/webp;base64,UklGRmQAAABXRUJQVlA4WAoAAAAQAAAAKwEABgAAQUxQSA8AAAABBxAREQASwv/1YkT/UwQAVlA4IC4AAACwAwCdASosAQcAP3G412Q0ryumoagCkC4JaQAADHThw4cOHDhugAD+7jwAAAAA";
/**
 * The start marker is followed by one segment of length 4, which counts its two length bytes, so
 * the next marker is expected at byte 8.
 */
const JPEG_START = [0xff, 0xd8, 0xff, 0xe0, 0, 4, 0, 0];
/**
 * What follows a frame marker: length 11, precision 8, height 0 * 256 + 7 = 7, and width 1 * 256 +
 * 44 = 300.
 */
const JPEG_SIZE = [0, 11, 8, 0, 7, 1, 44, 1, 1, 17, 0];

function picture(type: string, ...parts: readonly (Uint8Array | readonly number[])[]): string {
  return `data:image/${type};base64,${Buffer.concat(parts.map(part => Uint8Array.from(part))).toString("base64")}`;
}

/**
 * The underscores fill the two size fields, which the parser skips, so `data` starts at byte 20.
 * The zeros at the end lift the file above the 30 bytes that webpSize demands.
 */
function webp(chunk: string, ...data: readonly number[]): string {
  return picture("webp", Buffer.from(`RIFF____WEBP${chunk}____`), data, new Uint8Array(20));
}

function bytes(url: string): Buffer {
  // The slice still begins with the comma, which Node's Base64 decoder skips.
  return Buffer.from(url.slice(url.indexOf(",")), "base64");
}

/**
 * Overwrites the two numbers that pngSize reads. The header's checksum no longer matches then,
 * which doesn't matter because the parser ignores it.
 */
function pngOf(width: number, height: number): string {
  const header = bytes(PNG);
  header.writeUInt32BE(width, 16);
  header.writeUInt32BE(height, 20);
  return picture("png", header);
}

test.each([
  ["PNG", PNG],
  ["WebP with transparency", WEBP],
  ["lossy WebP", webp("VP8 ", 0, 0, 0, 0x9d, 0x01, 0x2a, 0x2c, 0x41, 0x07, 0x80)],
  ["lossless WebP", webp("VP8L", 0x2f, 0x2b, 0x81, 0x01, 0x10)],
  ["JPEG", picture("jpeg", JPEG_START, [0xff, 0xc0], JPEG_SIZE)],
  ["progressive JPEG", picture("jpeg", JPEG_START, [0xff, 0xc4, 0, 3, 9, 0xff, 0xff, 0xc2], JPEG_SIZE)],
])("the size of a %s", (_, url) => {
  expect(pictureSize(url)).toEqual({ width: 300, height: 7 });
  expect(normalizePicture(url)).toBe(url);
});

/**
 * Padding may stand only at the end, so it is removed before the text is filled up. One more
 * character still gives well-formed Base64, so the next row is refused for its length alone.
 */
const longest = PNG.replaceAll("=", "").padEnd(MAX_PICTURE, "A");

test.each([
  ["the longest", true, longest],
  ["too long a one", false, `${longest}A`],
  ["the largest", true, pngOf(4096, 4096)],
  ["too wide a one", false, pngOf(4097, 10)],
  ["one without a width", false, pngOf(0, 10)],
  ["one of another type than it says", false, PNG.replace("png", "webp")],
  ["a type that themes don't have", false, PNG.replace("png", "gif")],
  ["a web address", false, "https://example.com/a.png"],
  ["more behind it", false, `${PNG}\n`],
  ["Base64 that no browser reads", false, `${PNG}=`],
  ["a JPEG whose scan comes before its size", false, picture("jpeg", JPEG_START, [0xff, 0xda], JPEG_SIZE)],
  ["a JPEG that ends before its size", false, picture("jpeg", JPEG_START, [0xff, 0xe1, 0xff, 0xff])],
  ["a lossless WebP without its mark", false, webp("VP8L", 0x2e, 0x2b, 0x81, 0x01)],
  ["no text", false, [PNG]],
])("%s is accepted: %s", (_, isAccepted, value) => {
  expect(normalizePicture(value)).toBe(isAccepted ? value : "");
});

test("an animation is told from a still picture", () => {
  const png = bytes(PNG);
  const animation = [0, 0, 0, 8, ...Buffer.from("acTL"), 0, 0, 0, 2, 0, 0, 0, 0, 1, 2, 3, 4];
  // 8 bytes of signature, then the IHDR chunk: 4 for the length, 4 for the tag, 13 of data and 4
  // for the checksum.
  const headerEnd = 33;
  const movingPNG = picture("png", png.subarray(0, headerEnd), animation, png.subarray(headerEnd));
  // Replaces only the flags at byte 20. Of 0x12, isMovingPicture looks at the bit 0x02.
  const movingWebP = bytes(WEBP).fill(0x12, 20, 21);
  expect([movingPNG, picture("webp", movingWebP)].map(isMovingPicture)).toEqual([true, true]);

  // Here the animation chunk comes after the image data, where the search has already stopped at
  // IDAT.
  const afterwards = picture("png", png, animation);
  expect([PNG, WEBP, afterwards, picture("jpeg", JPEG_START), ""].filter(isMovingPicture)).toEqual([]);
});
