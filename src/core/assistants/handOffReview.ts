import type { ImportedQuote } from "../quote/textImport/importedQuote";
import type { QuoteHandOffRequest } from "./quoteHandOff";

/** An assistant's quote that waits for the person. */
export interface PendingHandOff {
  /** The panel names it by this, so that a prompt that was drawn for another quote opens nothing. */
  readonly id: number;
  readonly request: QuoteHandOffRequest;
  /** What its text says. */
  readonly quote: ImportedQuote;
}

/** An assistant's quote that the person has opened in Import or in Paste a list. */
export interface HandOffReview {
  /** 1 for the first review since the start. */
  readonly serial: number;
  readonly kind: "import" | "list";
  /** What the sheet opens with. */
  readonly text: string;
}

export function handOffTitle({ request, quote: { customerName } }: PendingHandOff): string {
  const { length } = request.lines;
  const customer = customerName === null ? "" : ` for ${customerName}`;
  return `An AI assistant sent a quote with ${length} line${length === 1 ? "" : "s"}${customer}.`;
}

/** Whether a sheet may still change something. One that the person opened by hand has no serial, and always may. */
export function handOffReviewCurrent(serial: number | null, review: HandOffReview | null): boolean {
  return serial === null || serial === review?.serial;
}
