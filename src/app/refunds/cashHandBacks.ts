import { cashNote } from "../../core/owed/moneyNotes";
import { type CashActions, cashActions } from "../../core/refunds/cash/cashStep";
import { confirmation, HAND_BACK_NOTICES, HandBackEnd, howToCancel } from "../../core/refunds/cash/handBackEnd";
import { BEGUN, CONFIRMING, type HandBack, RELEASING } from "../../core/refunds/cash/handBacks";
import { newRequestID } from "../../core/refunds/form/refundDraft";
import type { Refund } from "../../core/refunds/record/refund";
import { RefundTender } from "../../core/refunds/record/refundTender";
import { generation } from "../http/runtime";
import type { RefundChanges } from "./refundChanges";
import type { RefundRecords } from "./refundRecords";

/**
 * Settings for each request about handing cash back. `meanwhile`: state until the response. `notKept`: error if no note
 * could be saved.
 */
const WAYS = {
  handback: { meanwhile: BEGUN, end: HandBackEnd.ofClaim, notKept: HAND_BACK_NOTICES.notKept },
  confirm: { meanwhile: CONFIRMING, end: HandBackEnd.ofConfirmation, notKept: HAND_BACK_NOTICES.confirmNotKept },
  handback_cancel: { meanwhile: RELEASING, end: HandBackEnd.ofRelease, notKept: HAND_BACK_NOTICES.notForgotten },
};

/** Data of a request about handing a payment's cash back to the customer. */
interface CashNews {
  readonly action: keyof typeof WAYS;
  /**
   * ID with which the service recognizes this attempt to hand the cash back. Null if the service doesn't support such
   * IDs.
   */
  readonly operationKey: string | null;
  /**
   * Note saved on this computer before the request is sent to the service. While it exists, the customer may already
   * have the cash.
   */
  readonly note: string;
}

/** Handles refunds in cash, and prevents staff from paying a customer twice. */
export class CashHandBacks {
  constructor(
    private readonly records: RefundRecords,
    private readonly changes: RefundChanges,
    /** Name of this computer, shown to colleagues. */
    private readonly device: string,
  ) {}

  /** Handles the buttons for a payment's cash, such as the button to begin handing it back. */
  act(refund: Refund, paymentID: string, action: keyof CashActions): void {
    const { records } = this;
    const isNews = !records.notes.notes && records.notes.read() !== null; // The notes were unreadable until now.
    const { cash } = records;
    const tender = refund.tenders.find(each => each.paymentID === paymentID);
    if (!tender || !RefundTender.isCash(tender)) return;
    const note = cash.noteOf(refund.id, paymentID);
    if (isNews && note !== null && action === "begin") records.say(refund.invoiceID, HAND_BACK_NOTICES.noted);
    if (!cashActions(cash, refund, tender)[action]) return;
    if (action === "abandon") this.abandon(refund, tender, note);
    else if (action === "confirm") {
      this.tell(refund, paymentID, { action: "confirm", ...confirmation(tender, note) });
    } else {
      const operationKey = newRequestID();
      this.tell(refund, paymentID, { action: "handback", operationKey, note: operationKey });
    }
  }

  private abandon(refund: Refund, tender: RefundTender, note: string | null): void {
    const { records } = this;
    const { paymentID } = tender;
    const way = howToCancel(tender, note);
    if (way === "none") records.say(refund.invoiceID, HAND_BACK_NOTICES.unshared);
    else if (way === "forget" || note === null) this.forget(refund, paymentID);
    else this.tell(refund, paymentID, { action: "handback_cancel", operationKey: note, note });
  }

  private tell(refund: Refund, paymentID: string, { action, operationKey, note }: CashNews): void {
    const { records, changes, device } = this;
    const { notes } = records;
    const { meanwhile, end, notKept } = WAYS[action];
    changes.run(refund, async ({ ask, organizationID, isHere }) => {
      const show = (next: HandBack | null) => isHere() && records.setHandBack(refund.id, paymentID, next);
      show(meanwhile);
      const name = cashNote(organizationID, refund.id, paymentID);
      const isKept = await records.keepNotes([name], note);
      const sent = isKept
        ? await ask({ action, paymentID, operationKey, device })
        : ({ kind: "unsent", message: notKept } as const);
      const before = { handBack: isHere() ? records.handBack(refund.id, paymentID) : null, note };
      const ended = end(sent, paymentID, before, generation());
      show(ended.handBack);
      if (ended.note === note) return ended.notice;
      const isNoted = await (ended.note === null ? notes.forget(name, note) : notes.keep(name, ended.note));
      return ended.notice ?? (isNoted ? null : HAND_BACK_NOTICES.notForgotten);
    });
  }

  /** Deletes this computer's note that the cash is being handed back. Doesn't tell the service. */
  private forget(refund: Refund, paymentID: string): void {
    const { records, changes } = this;
    changes.run(refund, async ({ organizationID, isHere }) => {
      const isForgotten = await records.notes.forget(cashNote(organizationID, refund.id, paymentID));
      if (isForgotten && isHere()) records.setHandBack(refund.id, paymentID, null);
      return isForgotten ? null : HAND_BACK_NOTICES.notForgotten;
    });
  }
}
