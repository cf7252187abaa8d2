import { KnownRefunds } from "../knownRefunds";
import { REFUNDS_PAUSED } from "../record/refundRefusal";

/** Message shown below an invoice's refunds. */
export type RefundNotice = {
  readonly text: string;
} /** The refunds couldn't be read. `request` is the number of the failed read. */ & (
  | { readonly kind: "read"; readonly request: number }
  /** Outcome of a user's action. `mark` is the fingerprint of the invoice's refunds at that time. */
  | { readonly kind: "action"; readonly mark: string }
);

export const RefundNotice = {
  ofAction: (known: KnownRefunds, invoiceID: string, text: string): RefundNotice => ({
    ...{ kind: "action", text, mark: KnownRefunds.mark(known, invoiceID) },
  }),

  /**
   * False once the service has given a newer answer. The caller must then delete the notice, as it could match again
   * later.
   */
  isCurrent(notice: RefundNotice, known: KnownRefunds, invoiceID: string): boolean {
    if (notice.text === REFUNDS_PAUSED && !known.isPaused) return false;
    return notice.kind === "read"
      ? notice.request > (known.answered.get(invoiceID) ?? 0)
      : notice.mark === KnownRefunds.mark(known, invoiceID);
  },

  /**
   * Chooses between the shown notice and a newer one. A failed read never hides the outcome of an action, which may
   * warn against handing back cash.
   */
  latest(shown: RefundNotice | null, next: RefundNotice): RefundNotice {
    if (next.kind === "action" || !shown) return next;
    return shown.kind === "action" || shown.request > next.request ? shown : next;
  },
};
