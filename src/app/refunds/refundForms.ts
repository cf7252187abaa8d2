import { RefundDraft } from "../../core/refunds/form/refundDraft";
import type { RefundScreen } from "../../core/refunds/form/refundScreen";
import type { AppModel } from "../appModel";
import type { Comeback } from "../feature";
import { RefundEditing } from "./refundEditing";
import type { RefundRecords } from "./refundRecords";

/** Forms in which the user prepares refunds, one for each invoice. They are kept while the user looks at other invoices. */
export class RefundForms {
  private readonly byInvoice = new Map<string, RefundEditing>();

  constructor(
    private readonly app: Pick<AppModel, "connection" | "documents" | "notify" | "serviceAccess">,
    private readonly records: RefundRecords,
  ) {}

  /** Refunds that would be lost, listed in the warning before the user quits or signs out. */
  get heldWork(): readonly string[] {
    return this.begun.map(({ invoice }) => `the refund of ${invoice.number}`);
  }

  of(invoiceID: string): RefundEditing {
    const editing = this.byInvoice.get(invoiceID) ?? new RefundEditing(this.app, this.records);
    this.byInvoice.set(invoiceID, editing);
    return editing;
  }

  putAside(): Comeback | null {
    const { begun } = this;
    const bring = () => {
      for (const screen of begun) this.of(screen.invoice.id).bringBack(screen);
    };
    return begun.length > 0 ? { overPanel: false, bring } : null;
  }

  reset(): void {
    for (const editing of this.byInvoice.values()) editing.close();
    this.byInvoice.clear();
  }

  private get begun(): readonly RefundScreen[] {
    const screens = Array.from(this.byInvoice.values(), ({ screen }) => screen).filter(screen => screen !== null);
    return screens.filter(({ draft }) => RefundDraft.isBegun(draft));
  }
}
