import type { PendingHandOff } from "../../core/assistants/handOffReview";
import type { HandOffDelivery, QuoteHandOffRequest } from "../../core/assistants/quoteHandOff";
import { parseQuoteText } from "../../core/quote/textImport/parseQuoteText";
import { TessanError } from "../../core/values/errors";
import { isWithin } from "../http/runtime";

/** An assistant that sends quote after quote would change the prompt under the person's hand. */
const REST = 5_000;
const REPLACED = "It took the place of an earlier one that was still waiting.";

/** Holds the latest quote that an AI assistant has offered, until the person reviews it or lets it go. */
export class QuoteHandOffInbox {
  pending: PendingHandOff | null = null;
  /** What the person should know of the pending one. */
  note: string | null = null;
  private takenAt = Number.NEGATIVE_INFINITY;
  private latestID = 0;

  /** Takes only a quote that Import can read. */
  receive(request: QuoteHandOffRequest, now: number): HandOffDelivery {
    if (isWithin(this.takenAt, REST, now)) return { status: "throttled" };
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

  /** Null, and no change, when another one waits by now. */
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
