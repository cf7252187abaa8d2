/*
 * Checks that a quote written into a PNG comes back unchanged, and that unusable files are refused
 * with the right sentence and without long computation. `page` holds the sample picture and quote
 * as the real writer stores them, while two helpers build pictures whose quote chunk is written by
 * hand and may be malformed. The cases follow the reader's path from splitting the file into
 * chunks, through the checksum, to decoding the JSON.
 */
import { readFileSync } from "node:fs";
import { decode } from "fast-png";
import { expect, test } from "vitest";
import { processorTime } from "../../testing/computer/processorTime";
import { discount } from "../../testing/records/quotes";
import { cabinetPicture } from "../../testing/service/shop/cabinetPicture";
import { parseQuoteText } from "../quote/textImport/parseQuoteText";
import { ascii, concat } from "../values/bytes";
import { dec } from "../values/decimal";
import { TessanError } from "../values/errors";
import type { PictureQuote } from "./pictureQuote";
import { makeChunk, pngChunks, printSized, withChunk } from "./pngChunks";
import { embedPictureQuote, MAX_PICTURE_BYTES, readPictureQuote } from "./quoteChunk";
import { emptySheet } from "./quoteSheet";

const NO_PNG = "This file isn't a complete quote picture. Use the original PNG file that Tessan made.";
const NO_QUOTE = "This picture has no quote in it. Use the original file, not a screenshot or a resized copy.";
const DAMAGED = "The quote in this picture is damaged. Use another page or copy of the picture.";
const UNREADABLE = "The picture's quote could not be read.";

const png = cabinetPicture("B30");
/**
 * The text holds a NUL and half of a surrogate pair, which survive because `JSON.stringify`
 * escapes both before the UTF-8 encoding. The number appears twice because decoding drops a
 * filled-in number that differs from the sheet's.
 */
const quote: PictureQuote = {
  text: "Quote\nCustomer: Zoë 🏠 \0 \ud83d",
  sheet: emptySheet({ number: "QT-7", customTax: { name: "RI", percentageText: "7" } }),
  filledInNumber: "QT-7",
};
const page = embedPictureQuote(printSized(png, 5743), quote);

/**
 * `makeChunk` adds a matching checksum, so a malformed text gets past that check and reaches the
 * later ones.
 */
const withText = (data: string) => withChunk(png, makeChunk("iTXt", ascii(data)), () => false);
/**
 * The first zero ends the keyword. The other four are the compression flag, the compression
 * method, an empty language and an empty translated keyword.
 */
const withPayload = (payload: string) => withText(`Quorvel Quote\0\0\0\0\0${payload}`);

test("a page marked twice is the same picture to another reader, with the last resolution and quote", () => {
  const earlier = embedPictureQuote(printSized(png, 5905), { ...quote, text: "Earlier" });
  // Marking again removes the old pHYs and iTXt chunks. Each new one goes directly before IDAT, so
  // the resolution, written first, ends up ahead of the quote.
  const marked = embedPictureQuote(printSized(earlier, 5743), quote);
  expect(decode(marked, { checkCrc: true })).toEqual({ ...decode(png), resolution: { x: 5743, y: 5743, unit: 1 } });
  expect(pngChunks(marked)?.map(({ type }) => type)).toEqual(["IHDR", "pHYs", "iTXt", "IDAT", "IEND"]);
  expect(readPictureQuote(marked)).toEqual(quote);
});

// Customers have pictures like this one. Never replace the file: if it can't be read, the reader is wrong.
test("a picture of version 1 reads", () => {
  const { text, sheet, filledInNumber } = readPictureQuote(readFileSync(new URL("version1.png", import.meta.url)));
  expect(filledInNumber).toBe("QT-000123");
  expect(sheet).toMatchObject({
    prospectName: "",
    phone: "(617) 555-0142",
    project: "Lake house",
    number: "QT-000123",
    assemblyFeeText: "150",
    customTax: null,
  });
  expect(parseQuoteText(text)).toMatchObject({
    customerName: "Zoë’s Kitchens",
    currencyCode: "USD",
    taxName: "MA Sales Tax",
    taxPercentage: dec("6.25"),
    discount: discount("10%"),
    shippingCharge: dec("25"),
    lines: [
      { sku: "B30_WS", name: 'Base 30"', description: "Maple\n\n2. Ask | Rate it", unit: "pcs", quantity: dec("6") },
      { sku: "", name: "Filler — oak", description: "", unit: "", quantity: dec("2.5"), rate: dec("26.4") },
    ],
  });
});

// The first array starts at offset 3 of its buffer, so a reader that ignored the offset would miss
// the signature. The bytes after the picture don't matter because splitting stops at IEND.
test.each([
  ["within a larger buffer, and before other bytes", concat([ascii("abc"), page, ascii("more")]).subarray(3)],
  ["with a language", withText(`Quorvel Quote\0\0\0en\0Angebot\0${JSON.stringify({ version: 1, text: "Quote" })}`)],
])("a quote is read %s", (_, bytes) => expect(readPictureQuote(bytes).text).toMatch(/^Quote/));

// Turning QT-7 into RT-7 leaves valid JSON, so it takes the checksum to notice the change. The
// 60,000,000 zeros would form 5,000,000 chunks of 12 bytes, but splitting gives up after 20,000.
test.each<[what: string, bytes: () => Uint8Array, sentence: string]>([
  ["a JPEG", () => ascii("\xff\xd8\xff\xe0\0\x10JFIF\0".padEnd(40)), NO_PNG],
  ["a picture of somebody else's", () => png, NO_QUOTE],
  ["a longer keyword", () => withText("Quorvel Quotes\0\0\0\0\0{}"), NO_QUOTE],
  ["a changed byte", () => page.with(Buffer.from(page).indexOf("QT-7"), 0x52), DAMAGED],
  ["a compressed quote", () => withText("Quorvel Quote\0\x01\0\0\0{}"), DAMAGED],
  ["a chunk that ends early", () => withText("Quorvel Quote\0\0\0en\0"), DAMAGED],
  ["no JSON", () => withPayload(""), UNREADABLE],
  ["no UTF-8", () => withPayload('{"version":1,"text":"\xe9"}'), UNREADABLE],
  ["no version", () => withPayload('{"text":"Quote"}'), UNREADABLE],
  ["no text", () => withPayload('{"version":1}'), UNREADABLE],
  [
    "a later version",
    () => withPayload('{"version":2,"text":"Quote"}'),
    "This picture was made by a newer Tessan. Update Tessan to import it.",
  ],
  ["a payload over 4 MiB", () => withPayload('{"version":1,"text":"Quote"}'.padEnd(4 * 1024 * 1024 + 1)), UNREADABLE],
  ["lists in lists", () => withPayload("[".repeat(500_000)), UNREADABLE],
  ["a length beyond the file", () => page.with(8, 0xff), NO_PNG],
  ["millions of empty chunks", () => concat([page.subarray(0, 8), new Uint8Array(60_000_000)]), NO_PNG],
  ["over 64 MiB", () => new Uint8Array(MAX_PICTURE_BYTES + 1), "This picture is too large to be a quote picture."],
])("%s is refused at once", (_, make, sentence) => {
  const bytes = make();
  // The clock starts after the input is made, so building the huge arrays doesn't count.
  const start = processorTime();
  expect(() => readPictureQuote(bytes)).toThrow(TessanError.message(sentence));
  expect(processorTime() - start).toBeLessThan(1_000);
});

test("a project as long as a book is cut, as one that is typed is", () => {
  const start = processorTime();
  // 11 characters times 350,000 make 3,850,000 bytes, which still fits into the payload limit of
  // 4,194,304. Embedding stores the project uncut, and `decodeSheet` cuts it to 500 on reading.
  const sheet = emptySheet({ project: "Lake house ".repeat(350_000) });
  const marked = embedPictureQuote(png, { ...quote, sheet });
  expect(readPictureQuote(marked).sheet.project).toHaveLength(500);
  expect(processorTime() - start).toBeLessThan(1_000);
});

test("a file that is cut anywhere is refused", () => {
  // Runs from an empty file to one that is a single byte short. Without a complete IEND chunk,
  // splitting returns null.
  for (let end = 0; end < page.length; end += 1) expect(() => readPictureQuote(page.subarray(0, end))).toThrow(NO_PNG);
});

test("nothing is written that wouldn't read", () => {
  expect(() => printSized(png.subarray(0, -1), 5743)).toThrow("The quote picture could not be read.");
  // The limit counts UTF-8 bytes, not characters: 2,100,000 times two bytes is 4,200,000, just
  // over 4,194,304.
  expect(() => embedPictureQuote(png, { ...quote, text: "é".repeat(2_100_000) })).toThrow(
    "The quote is too long to be kept inside a picture. Shorten its descriptions.",
  );
});
