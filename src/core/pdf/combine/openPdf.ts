import { type FoundObjects, listedObjects } from "./listedObjects";
import { type FoundPage, PageTree } from "./pageTree";
import { PdfLexer } from "./pdfLexer";
import { PdfObjects } from "./pdfObjects";
import { unreadable } from "./pdfValue";
import { scannedObjects } from "./scannedObjects";
import { type Inflate, streamDecoder } from "./streamDecoder";

/** Parsed PDF whose pages can be counted and copied. */
export interface OpenPdf {
  readonly pages: readonly FoundPage[];
  /** Object numbers of the page tree's inner nodes, which aren't copied. */
  readonly branches: ReadonlySet<number>;
  readonly objects: PdfObjects;
}

const LATEST_START = 1024;

/**
 * Parses a PDF, even if its cross-reference tables are damaged. Throws a message for the user if the PDF is protected
 * or unreadable.
 */
export function openPdf(data: Uint8Array, inflate: Inflate): OpenPdf {
  const file = new PdfLexer(data);
  const start = file.find("%PDF-", 0);
  if (start < 0 || start > LATEST_START) throw unreadable();
  try {
    return opened(listedObjects(file, streamDecoder(inflate)));
  } catch {
    return opened(scannedObjects(file, streamDecoder(inflate)));
  }
}

function opened({ places, trailer }: FoundObjects): OpenPdf {
  const objects = new PdfObjects(places);
  const catalog = objects.resolve(trailer.get("/Root"));
  if (!(catalog instanceof Map)) throw unreadable();
  const { pages, branches } = new PageTree(objects, catalog.get("/Pages"));
  return { pages, branches, objects };
}
