import { ascii, beginsWith, concat } from "../values/bytes";
import { TessanError } from "../values/errors";
import { type JSONObject, objectValue } from "../values/json";
import { decodePictureQuote, type PictureQuote } from "./pictureQuote";
import { isIntact, makeChunk, type PngChunk, pngChunks, withChunk } from "./pngChunks";

// Customers keep pictures for years, so version 1 of this format must never change. Each picture has one "iTXt" chunk
// with UTF-8 JSON: { version, text, sheet, filledInNumber }.

export const MAX_PICTURE_BYTES = 64 * 1024 * 1024;
export const PICTURE_TOO_LARGE = "This picture is too large to be a quote picture.";
export const UNREADABLE_QUOTE = "The picture's quote could not be read.";

const MAX_QUOTE_BYTES = 4 * 1024 * 1024;
const VERSION = 1;
const KEYWORD = ascii("Quorvel Quote\0");
/** Bytes between the chunk's keyword and its text. The zeros mean: not compressed, no language, no translated keyword. */
const PLAIN_TEXT = Uint8Array.of(0, 0, 0, 0);
const MAX_CHUNK_BYTES = KEYWORD.length + PLAIN_TEXT.length + MAX_QUOTE_BYTES;

const NO_PNG = "This file isn't a complete quote picture. Use the original PNG file that Tessan made.";
const NO_QUOTE = "This picture has no quote in it. Use the original file, not a screenshot or a resized copy.";
const DAMAGED = "The quote in this picture is damaged. Use another page or copy of the picture.";
const NEWER = "This picture was made by a newer Tessan. Update Tessan to import it.";
const TOO_LONG = "The quote is too long to be kept inside a picture. Shorten its descriptions.";

/** Adds the quote to a PNG, replacing any quote already in it. */
export function embedPictureQuote(png: Uint8Array, { text, sheet, filledInNumber }: PictureQuote): Uint8Array {
  const payload = new TextEncoder().encode(JSON.stringify({ version: VERSION, text, sheet, filledInNumber }));
  if (payload.length > MAX_QUOTE_BYTES) throw TessanError.message(TOO_LONG);
  return withChunk(png, makeChunk("iTXt", concat([KEYWORD, PLAIN_TEXT, payload])), isQuote);
}

/** Reads the quote from a picture file. Throws a message for the user if there is no quote or it can't be read. */
export function readPictureQuote(bytes: Uint8Array): PictureQuote {
  if (bytes.length > MAX_PICTURE_BYTES) throw TessanError.message(PICTURE_TOO_LARGE);
  const chunks = pngChunks(bytes);
  if (!chunks) throw TessanError.message(NO_PNG);
  const chunk = chunks.find(isQuote);
  if (!chunk) throw TessanError.message(NO_QUOTE);
  if (chunk.data.length > MAX_CHUNK_BYTES) throw TessanError.message(UNREADABLE_QUOTE);
  const payload = isIntact(chunk) ? quoteText(chunk) : null;
  if (!payload) throw TessanError.message(DAMAGED);
  return decodePayload(payload);
}

function isQuote({ type, data }: PngChunk): boolean {
  return type === "iTXt" && beginsWith(data, KEYWORD);
}

/**
 * Returns the quote's text, which follows a keyword and a language in the chunk. Null if the text is compressed or the
 * chunk is incomplete.
 */
function quoteText({ data }: PngChunk): Uint8Array | null {
  if (data[KEYWORD.length] !== 0) return null;
  const languageEnd = data.indexOf(0, KEYWORD.length + 2);
  const translationEnd = languageEnd < 0 ? -1 : data.indexOf(0, languageEnd + 1);
  return translationEnd < 0 ? null : data.subarray(translationEnd + 1);
}

function decodePayload(payload: Uint8Array): PictureQuote {
  const stored = storedObject(payload);
  if (typeof stored?.version === "number" && stored.version > VERSION) throw TessanError.message(NEWER);
  const quote = stored?.version === VERSION ? decodePictureQuote(stored) : null;
  if (!quote) throw TessanError.message(UNREADABLE_QUOTE);
  return quote;
}

function storedObject(payload: Uint8Array): JSONObject | null {
  try {
    return objectValue(JSON.parse(new TextDecoder("utf-8", { fatal: true }).decode(payload)));
  } catch {
    return null;
  }
}
