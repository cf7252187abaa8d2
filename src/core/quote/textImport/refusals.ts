import { TessanError } from "../../values/errors";
import { excerpt } from "../../values/text";

const LONGEST_SHOWN = 120;

export const NOT_A_QUOTE = "Paste the complete text produced by Copy text, starting with Quote.";
export const TOO_LONG = "This text is too long to be a quote.";

export function refusal(detail: string): TessanError {
  return TessanError.message(`Unable to import quote. ${detail}`);
}

/** Shortens a piece of the imported text for an error message. */
export function shortened(piece: string): string {
  return excerpt(piece, LONGEST_SHOWN);
}
