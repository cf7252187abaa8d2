import { expect, test } from "vitest";
import { imageType } from "./photoBytes";

test.each([
  ["\x89PNG\r\n\x1a\nmore", "image/png"],
  ["\xff\xd8\xff\xe0", "image/jpeg"],
  ["RIFF\x01\x02\x03\x04WEBPVP8 ", "image/webp"],
  ["RIFF\x01\x02\x03\x04WAVEfmt ", null],
  ["\x89PNG", null],
  ["<svg></svg>", null],
  ["", null],
])("bytes that begin with %j are of the type %s", (start, type) => {
  expect(imageType(Buffer.from(start, "latin1"))).toBe(type);
});
