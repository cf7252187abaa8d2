import type { ImportedQuote } from "../quote/textImport/importedQuote";
import type { QuoteHandOffRequest } from "./quoteHandOff";

/** Quote from an AI assistant that waits for the user's review. */
export interface PendingHandOff {
  /**
   * Number of this quote. The page sends it back with the user's answer, so that the answer isn't applied to a newer
   * quote.
   */
  readonly id: number;
  readonly request: QuoteHandOffRequest;
  /** Result of parsing the request's `quoteText`. */
  readonly quote: ImportedQuote;
}

/** Quote from an AI assistant that the user has opened in the "Import" or "Paste a list" sheet. */
export interface HandOffReview {
  /** Number of this review, counted from 1 since the app started. */
  readonly serial: number;
  readonly kind: "import" | "list";
  /** Text that the "Import" or "Paste a list" sheet contains when it opens. */
  readonly text: string;
}

export function handOffTitle({ request, quote: { customerName } }: PendingHandOff): string {
  const { length } = request.lines;
  const customer = customerName === null ? "" : ` for ${customerName}`;
  return `An AI assistant sent a quote with ${length} line${length === 1 ? "" : "s"}${customer}.`;
}

/**
 * False if an "Import" sheet is outdated. `serial` identifies the AI assistant's quote in it. Null if the user opened
 * the sheet.
 */
export function handOffReviewCurrent(serial: number | null, review: HandOffReview | null): boolean {
  return serial === null || serial === review?.serial;
}
