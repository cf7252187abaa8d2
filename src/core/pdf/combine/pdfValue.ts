import { TessanError } from "../../values/errors";

/**
 * A simple value is its text, as the file has it: "12.5", "true", "(text)", "<74657874>", "/Name".
 * What is missing is "null", as in a PDF itself.
 */
export type PdfValue = string | PdfValue[] | PdfDictionary | PdfReference | PdfStream;

/** Its keys are names with their slashes. */
export type PdfDictionary = Map<string, PdfValue>;

export class PdfReference {
  constructor(readonly number: number) {}
}

export class PdfStream {
  constructor(
    readonly dictionary: PdfDictionary,
    /** As the file has it, mostly compressed. */
    readonly data: Uint8Array,
  ) {}
}

/** Null for all that can't be a count or a place. */
export function wholeNumber(value: PdfValue | undefined): number | null {
  const number = typeof value === "string" ? Number(value) : -1;
  return Number.isSafeInteger(number) && number >= 0 ? number : null;
}

export function unreadable(): TessanError {
  return TessanError.message("The PDF could not be read.");
}
