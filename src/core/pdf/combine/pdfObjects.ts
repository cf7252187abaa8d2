import { PdfLexer } from "./pdfLexer";
import { PdfReference, PdfStream, type PdfValue, unreadable, wholeNumber } from "./pdfValue";
import type { Decode } from "./streamDecoder";

const MOST_STEPS = 32;

/** Position of an object's value, either in the file or in the unpacked data of an object stream. */
export interface PdfPlace {
  readonly lexer: PdfLexer;
  readonly at: number;
}

/** Objects of a PDF by number, each parsed on first use. */
export class PdfObjects {
  private readonly values = new Map<number, PdfValue>();

  constructor(private readonly places: ReadonlyMap<number, PdfPlace>) {}

  /**
   * Returns the PDF object with this number. If it is missing or damaged, returns the text "null", which means a
   * missing value in a PDF.
   */
  object(number: number): PdfValue {
    const known = this.values.get(number);
    if (known !== undefined) return known;
    const value = this.read(number);
    this.values.set(number, value);
    return value;
  }

  /**
   * Follows references until it finds a value that is no reference. Limited to `MOST_STEPS`, because references can
   * form a cycle.
   */
  resolve(value: PdfValue = "null"): PdfValue {
    let found = value;
    for (let step = 0; found instanceof PdfReference && step < MOST_STEPS; step += 1) found = this.object(found.number);
    return found;
  }

  private read(number: number): PdfValue {
    const place = this.places.get(number);
    if (!place) return "null";
    try {
      place.lexer.goTo(place.at);
      return readObject(place.lexer, length => this.length(length));
    } catch {
      return "null";
    }
  }

  /**
   * Returns the length of a stream. In a damaged file, the length could refer to the stream itself, so only a number is
   * accepted.
   */
  private length(value: PdfValue | undefined): number | null {
    if (!(value instanceof PdfReference)) return wholeNumber(value);
    const place = this.places.get(value.number);
    return place ? wholeNumber(place.lexer.valueAt(place.at)) : null;
  }
}

/** Skips the header of an object, such as "12 0 obj", and returns the object's number. */
export function readHeader(file: PdfLexer): number {
  const number = file.wholeNumber();
  file.wholeNumber();
  if (!file.takes("obj")) throw unreadable();
  return number;
}

export function readObject(lexer: PdfLexer, lengthOf: (value: PdfValue | undefined) => number | null): PdfValue {
  const value = lexer.value();
  if (!(value instanceof Map) || !lexer.takes("stream")) return value;
  const start = lexer.at;
  const length = lengthOf(value.get("/Length"));
  lexer.goTo(start);
  return new PdfStream(value, lexer.streamData(length));
}

/** Positions of the objects inside an object stream, by object number. */
export function packedObjects(stream: PdfValue, decode: Decode): ReadonlyMap<number, PdfPlace> {
  const places = new Map<number, PdfPlace>();
  if (!(stream instanceof PdfStream)) return places;
  const lexer = new PdfLexer(decode(stream));
  const first = wholeNumber(stream.dictionary.get("/First")) ?? 0;
  for (let left = wholeNumber(stream.dictionary.get("/N")) ?? 0; left > 0; left -= 1) {
    const number = lexer.wholeNumber();
    places.set(number, { lexer, at: first + lexer.wholeNumber() });
  }
  return places;
}
