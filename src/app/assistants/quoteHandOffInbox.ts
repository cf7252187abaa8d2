import type { PendingHandOff } from "../../core/assistants/handOffReview";
import type { HandOffDelivery, QuoteHandOffRequest } from "../../core/assistants/quoteHandOff";
import { parseQuoteText } from "../../core/quote/textImport/parseQuoteText";
import { TessanError } from "../../core/values/errors";
import { isWithin } from "../http/runtime";

/** Minimum ms between two quotes from AI assistants, so that none replaces another while the user is clicking on it. */
const MIN_INTERVAL = 5_000;
const REPLACED = "It took the place of an earlier one that was still waiting.";

/** Holds the latest quote from an AI assistant until the user reviews or dismisses it. */
export class QuoteHandOffInbox {
  pending: PendingHandOff | null = null;
  /** Message that the new quote has replaced an earlier one, which the user hadn't reviewed. Null if it replaced none. */
  note: string | null = null;
  private takenAt = Number.NEGATIVE_INFINITY;
  private latestID = 0;

  /** Stores a quote for review. Refuses it if its text is invalid, or if it arrives too soon after the previous quote. */
  receive(request: QuoteHandOffRequest, now: number): HandOffDelivery {
    if (isWithin(this.takenAt, MIN_INTERVAL, now)) return { status: "throttled" };
    try {
      const quote = parseQuoteText(request.quoteText);
      const isReplaced = this.pending !== null;
      this.latestID += 1;
      this.pending = { id: this.latestID, request, quote };
      this.note = isReplaced ? REPLACED : null;
      this.takenAt = now;
      return { status: isReplaced ? "replaced" : "shown" };
    } catch (error) {
      if (error instanceof TessanError) return { status: "refused", reason: error.message };
      throw error;
    }
  }

  /** Removes the waiting quote and returns it. Null if no quote with this ID is waiting. */
  take(id: number): PendingHandOff | null {
    const { pending } = this;
    if (pending?.id !== id) return null;
    this.dismiss();
    return pending;
  }

  dismiss(): void {
    this.pending = null;
    this.note = null;
  }
}
