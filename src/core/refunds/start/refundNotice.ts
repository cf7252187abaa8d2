import { KnownRefunds } from "../knownRefunds";
import { REFUNDS_PAUSED } from "../record/refundRefusal";

/** What the person is told under an invoice's refunds. */
export type RefundNotice = {
  readonly text: string;
} /** The refunds couldn't be read, by the request of this number. */ & (
  | { readonly kind: "read"; readonly request: number }
  /** About something that the person did, with the invoice's refunds as they were then. */
  | { readonly kind: "action"; readonly mark: string }
);

export const RefundNotice = {
  ofAction: (known: KnownRefunds, invoiceID: string, text: string): RefundNotice => ({
    ...{ kind: "action", text, mark: KnownRefunds.mark(known, invoiceID) },
  }),

  /** False once the service has answered what the notice is about. It is then to be dropped, lest it come back. */
  stands(notice: RefundNotice, known: KnownRefunds, invoiceID: string): boolean {
    if (notice.text === REFUNDS_PAUSED && !known.isPaused) return false;
    return notice.kind === "read"
      ? notice.request > (known.answered.get(invoiceID) ?? 0)
      : notice.mark === KnownRefunds.mark(known, invoiceID);
  },

  /**
   * The one of two that is shown, of which `next` came later. What an action has led to is never covered by a failed read: it
   * may say that cash mustn't be handed back.
   */
  latest(shown: RefundNotice | null, next: RefundNotice): RefundNotice {
    if (next.kind === "action" || !shown) return next;
    return shown.kind === "action" || shown.request > next.request ? shown : next;
  },
};
