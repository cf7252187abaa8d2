import type { PdfLexer } from "./pdfLexer";
import { readHeader, readObject } from "./pdfObjects";
import { type PdfDictionary, PdfStream, type PdfValue, unreadable, wholeNumber } from "./pdfValue";
import type { Decode } from "./streamDecoder";

/**
 * Entry of a PDF's cross-reference table. Contains the object's offset in the file, or the stream that contains the
 * object.
 */
export type TableEntry =
  | { readonly kind: "inFile"; readonly at: number }
  | { readonly kind: "packed"; readonly stream: number }
  | { readonly kind: "deleted" };

const DELETED: TableEntry = { kind: "deleted" };

/** Reads the cross-reference tables of a PDF, newest first. If several tables list an object, the newest entry is used. */
export class ObjectTables {
  readonly entries = new Map<number, TableEntry>();

  constructor(
    private readonly file: PdfLexer,
    private readonly decode: Decode,
  ) {}

  /** Reads all tables and returns the trailer of the newest one. */
  read(): PdfDictionary {
    const start = this.start();
    const newest = this.table(start);
    const seen = new Set([start]);
    for (let at = previous(newest); at !== null && !seen.has(at); at = previous(this.table(at))) seen.add(at);
    return newest;
  }

  private start(): number {
    const at = this.file.findLast("startxref");
    if (at < 0) throw unreadable();
    this.file.goTo(at + "startxref".length);
    return this.file.wholeNumber();
  }

  private table(at: number): PdfDictionary {
    this.file.goTo(at);
    if (!this.file.takes("xref")) return this.stream(at);
    while (!this.file.takes("trailer")) this.section();
    const trailer = this.file.value();
    if (!(trailer instanceof Map)) throw unreadable();
    const hidden = wholeNumber(trailer.get("/XRefStm"));
    if (hidden !== null) this.stream(hidden);
    return trailer;
  }

  private section(): void {
    const { file } = this;
    const first = file.wholeNumber();
    const end = first + file.wholeNumber();
    for (let number = first; number < end; number += 1) {
      const at = file.wholeNumber();
      file.wholeNumber();
      if (file.takes("n")) this.add(number, { kind: "inFile", at });
      else if (file.takes("f")) this.add(number, DELETED);
      else throw unreadable();
    }
  }

  /** Reads a cross-reference table stored as a stream. Each row has three numbers, whose widths in bytes are in "/W". */
  private stream(at: number): PdfDictionary {
    this.file.goTo(at);
    readHeader(this.file);
    const stream = readObject(this.file, wholeNumber);
    if (!(stream instanceof PdfStream)) throw unreadable();
    const { dictionary } = stream;
    const data = this.decode(stream);
    const [kind = 0, second = 0, third = 0] = wholeNumbers(dictionary.get("/W"));
    const width = kind + second + third;
    if (width === 0) throw unreadable();
    let row = 0;
    for (const number of rowNumbers(dictionary)) {
      if (row + width > data.length) break;
      const entry = entryOf(kind === 0 ? 1 : field(data, row, kind), field(data, row + kind, second));
      if (entry) this.add(number, entry);
      row += width;
    }
    return dictionary;
  }

  private add(number: number, entry: TableEntry): void {
    if (number > 0 && !this.entries.has(number)) this.entries.set(number, entry);
  }
}

function previous(trailer: PdfDictionary): number | null {
  return wholeNumber(trailer.get("/Prev"));
}

/**
 * Yields the object number of each table row. "/Index" lists ranges of object numbers, each as its first number and its
 * length.
 */
function* rowNumbers(dictionary: PdfDictionary): Generator<number> {
  const pairs = wholeNumbers(dictionary.get("/Index") ?? ["0", dictionary.get("/Size") ?? "0"]);
  for (let place = 0; place < pairs.length; place += 2) {
    const [first = 0, count = 0] = pairs.slice(place, place + 2);
    for (let number = first; number < first + count; number += 1) yield number;
  }
}

function wholeNumbers(value: PdfValue | undefined): readonly number[] {
  return Array.isArray(value) ? value.map(item => wholeNumber(item) ?? 0) : [];
}

function field(data: Uint8Array, start: number, width: number): number {
  return data.subarray(start, start + width).reduce((number, byte) => number * 256 + byte, 0);
}

function entryOf(kind: number, where: number): TableEntry | null {
  switch (kind) {
    case 0:
      return DELETED;
    case 1:
      return { kind: "inFile", at: where };
    case 2:
      return { kind: "packed", stream: where };
    default:
      return null;
  }
}
