import { TessanError } from "../../values/errors";
import { ObjectTables } from "./objectTables";
import type { PdfLexer } from "./pdfLexer";
import { PdfObjects, type PdfPlace, packedObjects, readHeader } from "./pdfObjects";
import { type PdfDictionary, unreadable } from "./pdfValue";
import type { Decode } from "./streamDecoder";

/** Locations of a PDF's objects by object number, and the PDF's trailer. */
export interface FoundObjects {
  readonly places: ReadonlyMap<number, PdfPlace>;
  /** Dictionary that refers to the PDF's root object. */
  readonly trailer: PdfDictionary;
}

export function checkUnlocked(trailer: PdfDictionary): void {
  if (trailer.has("/Encrypt")) throw TessanError.message("The PDF is protected, so its pages can't be copied.");
}

/** Finds objects through the PDF's own cross-reference tables. Throws if these are wrong. */
export function listedObjects(file: PdfLexer, decode: Decode): FoundObjects {
  const tables = new ObjectTables(file, decode);
  const trailer = tables.read();
  checkUnlocked(trailer);
  const places = new Map<number, PdfPlace>();
  const streams = new Set<number>();
  for (const [number, entry] of tables.entries) {
    if (entry.kind === "inFile") places.set(number, { lexer: file, at: checkedPlace(file, number, entry.at) });
    if (entry.kind === "packed") streams.add(entry.stream);
  }
  const objects = new PdfObjects(places);
  for (const stream of streams) {
    for (const [number, place] of packedObjects(objects.object(stream), decode)) {
      const entry = tables.entries.get(number);
      if (entry?.kind === "packed" && entry.stream === stream) places.set(number, place);
    }
  }
  return { places, trailer };
}

function checkedPlace(file: PdfLexer, number: number, at: number): number {
  file.goTo(at);
  if (readHeader(file) !== number) throw unreadable();
  return file.at;
}
