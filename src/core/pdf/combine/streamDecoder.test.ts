import { deflateSync } from "node:zlib";
import { decode } from "fast-png";
import { expect, test } from "vitest";
import { inflate } from "../../../main/pdf/inflate";
import { makeChunk } from "../../quotePicture/pngChunks";
import { ascii, concat } from "../../values/bytes";
import { type PdfDictionary, PdfStream, type PdfValue } from "./pdfValue";
import { streamDecoder } from "./streamDecoder";

test("rows are unfiltered as a PNG's are", () => {
  const [columns, colors, rows] = [5, 3, 10];
  const width = columns * colors + 1;
  const filtered = Uint8Array.from({ length: width * rows }, (_, place) =>
    place % width === 0 ? (place / width) % 5 : (place * 89) % 256,
  );
  const data = deflateSync(filtered);
  const header = Uint8Array.of(0, 0, 0, columns, 0, 0, 0, rows, 8, 2, 0, 0, 0);
  const png = [makeChunk("IHDR", header), makeChunk("IDAT", data), makeChunk("IEND", new Uint8Array())];
  const parameters: PdfDictionary = new Map([
    ["/Predictor", "15"],
    ["/Colors", `${colors}`],
    ["/Columns", `${columns}`],
  ]);
  const entries = new Map<string, PdfValue>([
    ["/Filter", "/FlateDecode"],
    ["/DecodeParms", parameters],
  ]);
  const stream = new PdfStream(entries, data);
  expect(streamDecoder(inflate)(stream)).toEqual(decode(concat([ascii("\x89PNG\r\n\x1a\n"), ...png])).data);
});
