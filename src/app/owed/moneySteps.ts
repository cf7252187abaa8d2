import { Document, type DocumentRecord } from "../../core/documents/document";
import type { MoneySection, MoneyStep } from "../../core/documents/documentsView";
import { paidAt } from "../../core/owed/quoteOwed";
import type { AppModel } from "../appModel";
import { canRefund } from "../refunds/refundsState";

/** Ms after which the customer's deposits are read again before the user takes their money. */
const FIGURES_LAST = 10 * 60_000;

/** Finds the section of a quote or invoice where its next payment or refund is made. */
export class MoneySteps {
  private turn = 0;

  constructor(private readonly app: AppModel) {}

  /** Section where the next payment or refund is made. Null if the record has nothing to pay or refund. */
  of(record: DocumentRecord): MoneyStep | null {
    const section = this.sectionOf(record);
    return section && { section, turn: this.turn };
  }

  /** True if a payment is still expected for the shown document. */
  get isOwed(): boolean {
    const { shownDocument } = this.app;
    const section = shownDocument && this.sectionOf(shownDocument);
    return section !== null && section !== "refund";
  }

  /**
   * Opens the refund form, or focuses the document's section for payments or refunds. `pressed` is the section of the
   * clicked button, so that a payment button never opens a refund.
   */
  take(pressed?: string): void {
    const { shownDocument, refunds } = this.app;
    const section = shownDocument && this.sectionOf(shownDocument);
    if (section === "refund" && pressed && pressed !== section) return;
    if (section === "refund" && refunds.isEditing) return; // Pressed twice: the form is open and has the focus.
    if (section === "refund" && canRefund(this.app)) refunds.open();
    else {
      this.turn += 1;
      if (shownDocument?.kind === "quotes")
        this.app.paymentLinks.known.readDepositsIfOld(shownDocument.id, FIGURES_LAST);
    }
    this.app.notify();
  }

  private sectionOf(record: DocumentRecord): MoneySection | null {
    if (record.kind === "quotes") return paidAt(record, this.app.quoteRequests.moneyOf(record.id));
    if (record.kind !== "invoices" || record.status === "void") return null;
    return Document.amountDue(record)?.isZero() ? "refund" : "payments";
  }
}
