import type { ImportedQuote } from "../quote/textImport/importedQuote";
import type { QuoteHandOffRequest } from "./quoteHandOff";

/** Quote from an AI assistant that waits for the user's review. */
export interface PendingHandOff {
  /** Sent back with the user's answer, so that an outdated prompt can't open a newer quote. */
  readonly id: number;
  readonly request: QuoteHandOffRequest;
  /** Result of parsing the request's `quoteText`. */
  readonly quote: ImportedQuote;
}

/** Quote from an AI assistant that the user has opened in Import or Paste a list. */
export interface HandOffReview {
  /** Counts the reviews since the app started, from 1. */
  readonly serial: number;
  readonly kind: "import" | "list";
  /** Initial text of the sheet. */
  readonly text: string;
}

export function handOffTitle({ request, quote: { customerName } }: PendingHandOff): string {
  const { length } = request.lines;
  const customer = customerName === null ? "" : ` for ${customerName}`;
  return `An AI assistant sent a quote with ${length} line${length === 1 ? "" : "s"}${customer}.`;
}

/** True if a sheet may still make changes. Always true if the user opened the sheet by hand, which has no serial. */
export function handOffReviewCurrent(serial: number | null, review: HandOffReview | null): boolean {
  return serial === null || serial === review?.serial;
}
