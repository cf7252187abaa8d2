/*
 * Builds small JPEGs by hand, puts them into PDFs and reads the result back with pdf-lib, so the
 * file is judged by a reader independent of the code that writes it. The tests at the end call
 * jpegInfo directly, for images whose frame is hard to find or must be refused.
 */
import { PDFDict, PDFDocument, PDFName, type PDFPage, PDFRawStream } from "pdf-lib";
import { expect, test } from "vitest";
import { ascii } from "../values/bytes";
import { jpegInfo } from "./jpegInfo";
import type { PicturePaper } from "./picture";
import { picturePdf } from "./picturePdf";

/** JPEG with valid headers only. Its other bytes could mislead a PDF reader. */
function jpeg({ before = "", marker = 0xc0, bits = 8, height = 1605, colors = 3 } = {}): Uint8Array {
  // Height and width are big-endian pairs of bytes. The width is fixed: 0x04d8 is 1240.
  const frame = String.fromCharCode(0xff, marker, 0, 8, bits, height >> 8, height & 0xff, 0x04, 0xd8, colors);
  // The text "endobj" stands inside the image data, where a reader that searches for it instead of
  // using the stream's length would stop too early.
  return ascii(`\xff\xd8\xff\xe0\0\x07JFIF\0${before}${frame}\xff\xda\0\x02\r\nendobj\x80\xff\xd9`);
}

/**
 * The name "Page" must match the one that picturePdf gives the image in the page's resources.
 */
function pictureOf({ node }: PDFPage): PDFRawStream {
  const picture = node.Resources()?.lookup(PDFName.of("XObject"), PDFDict).lookup(PDFName.of("Page"));
  if (!(picture instanceof PDFRawStream)) throw new Error("The page has no picture.");
  return picture;
}

test.each<[PicturePaper, pixels: number, width: number, height: number]>([
  ["letter", 1605, 612, 792],
  ["a4", 1754, 595.2756, 841.8898],
  ["long", 3000, 612, 1481],
])("on %s a picture %i high covers a page of %d × %d", async (paper, pixels, width, height) => {
  const pdf = picturePdf([jpeg({ height: pixels })], paper);
  expect((await PDFDocument.load(pdf)).getPages().map(page => page.getSize())).toEqual([{ width, height }]);
  expect(Buffer.from(pdf).toString("latin1")).toContain(`stream\nq ${width} 0 0 ${height} 0 0 cm /Page Do Q\n`);
});

// Parentheses, angle brackets and the backslash have a meaning in PDF syntax, and the emoji lies
// outside Latin text, so the title must be encoded to survive.
test("another reader finds the title, and the pictures unchanged and in order", async () => {
  const jpegs = [jpeg(), jpeg({ colors: 1, height: 900 })];
  const title = "Quorvel Quote - Zoë (🏠) >> \\";
  const read = await PDFDocument.load(picturePdf(jpegs, "letter", title), { throwOnInvalidObject: true });
  const pictures = read.getPages().map(pictureOf);
  const told = ({ dict }: PDFRawStream) => ["Width", "Height", "ColorSpace"].map(key => dict.get(PDFName.of(key)));
  expect(read.getTitle()).toBe(title);
  expect(pictures.map(({ contents }) => contents)).toEqual(jpegs);
  expect(pictures.map(picture => told(picture).join(" "))).toEqual(["1240 1605 /DeviceRGB", "1240 900 /DeviceGray"]);
});

// One unusable image stops the whole PDF, even after a good page, so no page goes missing
// unnoticed.
test("without pages, or with one that can't be placed, there is no PDF", () => {
  expect(() => picturePdf([], "letter")).toThrow("There are no pages to put in the PDF.");
  expect(() => picturePdf([jpeg(), jpeg({ colors: 4 })], "letter")).toThrow(
    "A page of the quote picture could not be put in the PDF.",
  );
});

// The thumbnail's frame claims 1 × 1 pixels. It is passed over because the segment's length, 12,
// covers it.
test.each([
  ["a progressive one", jpeg({ marker: 0xc2 })],
  ["one with fill bytes and a restart marker", jpeg({ before: "\xff\xff\xff\xd0" })],
  [
    "one with a thumbnail's frame inside a segment",
    jpeg({ before: "\xff\xe1\0\x0c\xff\xc0\0\x08\x08\0\x01\0\x01\x01" }),
  ],
])("the frame is found in %s", (_, bytes) => {
  expect(jpegInfo(bytes)).toEqual({ width: 1240, height: 1605, colorSpace: "DeviceRGB" });
});

// Cut to 20 bytes, the JPEG keeps five of the six bytes that the frame needs.
test.each([
  ["a PNG", ascii("\x89PNG\r\n\x1a\n")],
  ["12 bits", jpeg({ bits: 12 })],
  ["a lossless JPEG", jpeg({ marker: 0xc3 })],
  ["no height", jpeg({ height: 0 })],
  ["a stray byte", jpeg({ before: "x" })],
  ["a cut frame", jpeg().subarray(0, 20)],
])("%s can't be placed", (_, bytes) => expect(jpegInfo(bytes)).toBeNull());
