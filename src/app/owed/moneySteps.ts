import { Document, type DocumentRecord } from "../../core/documents/document";
import type { MoneySection, MoneyStep } from "../../core/documents/documentsView";
import { paidAt } from "../../core/owed/quoteOwed";
import type { AppModel } from "../appModel";
import { canRefund } from "../refunds/refundsState";

/** What comes next for a record's money, wherever its section begins. */
export class MoneySteps {
  private turn = 0;

  constructor(private readonly app: AppModel) {}

  /** Null for a record that owes nothing, and of which nothing can go back. */
  of(record: DocumentRecord): MoneyStep | null {
    const section = this.sectionOf(record);
    return section && { section, turn: this.turn };
  }

  /** Money is still to come for the document that the panel shows. */
  get isOwed(): boolean {
    const { shownDocument } = this.app;
    const section = shownDocument && this.sectionOf(shownDocument);
    return section !== null && section !== "refund";
  }

  /**
   * For the document that the panel shows: its refund begins, or the person is led to where money is dealt with. Whoever
   * pressed "Payment" just as a colleague took it doesn't want a refund.
   */
  take(pressed?: string): void {
    const { shownDocument, refunds } = this.app;
    const section = shownDocument && this.sectionOf(shownDocument);
    if (section === "refund" && pressed && pressed !== section) return;
    if (section === "refund" && refunds.isEditing) return; // Pressed twice: its first field has the focus by now.
    if (section === "refund" && canRefund(this.app)) refunds.open();
    else this.turn += 1;
    this.app.notify();
  }

  private sectionOf(record: DocumentRecord): MoneySection | null {
    if (record.kind === "quotes") return paidAt(record, this.app.quoteRequests.moneyOf(record.id));
    if (record.kind !== "invoices" || record.status === "void") return null;
    return Document.amountDue(record)?.isZero() ? "refund" : "payments";
  }
}
