import { groupedBy } from "../../values/lists";
import { checkUnlocked, type FoundObjects } from "./listedObjects";
import { type PdfLexer, textOf } from "./pdfLexer";
import { PdfObjects, type PdfPlace, packedObjects } from "./pdfObjects";
import { type PdfDictionary, PdfReference, PdfStream, type PdfValue, unreadable } from "./pdfValue";
import type { Decode } from "./streamDecoder";

/** Finds a PDF's objects by searching the whole file. Used if the PDF can't be read through its cross-reference tables. */
export function scannedObjects(file: PdfLexer, decode: Decode): FoundObjects {
  const inFile = placesInFile(file);
  const objects = new PdfObjects(inFile);
  const entriesOf = (number: number) => entries(objects.object(number));
  const byType = groupedBy(inFile.keys(), number => entriesOf(number)?.get("/Type"));
  const trailer = lastTrailer(file) ?? byType.get("/XRef")?.map(entriesOf).findLast(hasRoot);
  if (trailer) checkUnlocked(trailer);
  const streams = byType.get("/ObjStm") ?? [];
  const packed = new Map(streams.flatMap(number => [...packedObjects(objects.object(number), decode)]));
  const places = new Map([...packed, ...inFile]);
  return { places, trailer: trailer ?? trailerFor([...inFile.keys(), ...packed.keys()], new PdfObjects(places)) };
}

function placesInFile(file: PdfLexer): ReadonlyMap<number, PdfPlace> {
  const places = new Map<number, PdfPlace>();
  for (let word = file.find("obj", 0); word >= 0; word = file.find("obj", word + 1)) {
    const at = word + "obj".length;
    const number = file.endsWordAt(at) ? numberBefore(file.data, word) : undefined;
    if (number) places.set(Number(number), { lexer: file, at });
  }
  return places;
}

/**
 * Returns the object number before "obj". Looks at the last 64 bytes only, since searching long runs of digits would
 * take very long.
 */
function numberBefore(data: Uint8Array, word: number): string | undefined {
  return /[\s()<>[\]{}/%](\d+)\s+\d+\s+$/.exec(textOf(data.subarray(Math.max(0, word - 64), word)))?.[1];
}

function lastTrailer(file: PdfLexer): PdfDictionary | null {
  for (let at = file.findLast("trailer"); at >= 0; at = file.findLast("trailer", at - 1)) {
    const trailer = file.valueAt(at + "trailer".length);
    if (trailer instanceof Map && hasRoot(trailer)) return trailer;
  }
  return null;
}

function trailerFor(numbers: readonly number[], objects: PdfObjects): PdfDictionary {
  const root = numbers.findLast(number => entries(objects.object(number))?.get("/Type") === "/Catalog");
  if (root === undefined) throw unreadable();
  return new Map([["/Root", new PdfReference(root)]]);
}

function entries(value: PdfValue): PdfDictionary | undefined {
  if (value instanceof PdfStream) return value.dictionary;
  return value instanceof Map ? value : undefined;
}

function hasRoot(trailer: PdfDictionary | undefined): boolean {
  return trailer?.get("/Root") instanceof PdfReference;
}
