import { TessanError } from "../../values/errors";

/** Simple values are strings in PDF syntax: "12.5", "true", "(text)", "<74657874>", "/Name". A missing value is "null". */
export type PdfValue = string | PdfValue[] | PdfDictionary | PdfReference | PdfStream;

/** Keys begin with a slash, such as "/Type". */
export type PdfDictionary = Map<string, PdfValue>;

export class PdfReference {
  constructor(readonly number: number) {}
}

export class PdfStream {
  constructor(
    readonly dictionary: PdfDictionary,
    /** Raw bytes from the file, usually compressed. */
    readonly data: Uint8Array,
  ) {}
}

/** Converts a value to a whole number. Null if it isn't a whole number, or is negative. */
export function wholeNumber(value: PdfValue | undefined): number | null {
  const number = typeof value === "string" ? Number(value) : -1;
  return Number.isSafeInteger(number) && number >= 0 ? number : null;
}

export function unreadable(): TessanError {
  return TessanError.message("The PDF could not be read.");
}
