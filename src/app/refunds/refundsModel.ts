import type { DocumentRecord } from "../../core/documents/document";
import { KnownRefunds } from "../../core/refunds/knownRefunds";
import type { RefundScreen } from "../../core/refunds/refundScreen";
import type { SectionFacts } from "../../core/refunds/refundSection";
import type { AppModel } from "../appModel";
import type { DemoRefundStore } from "./demoRefundStore";
import type { RefundNoteStore } from "./refundNoteStore";

/** Refunds and exchanges of invoices, from the plan until the customer has their money and Books has it all. */
export class RefundsModel {
  /** Where one is put together. */
  screen: RefundScreen | null = null;

  constructor(
    private readonly app: AppModel,
    readonly demoStore: DemoRefundStore,
    readonly notes: RefundNoteStore,
  ) {}

  facts(invoice: DocumentRecord): SectionFacts {
    return {
      invoice,
      message: this.app.serviceAccess.checkoutMessage,
      cash: { known: KnownRefunds.none, handBacks: new Map(), noteOf: () => null },
      screen: this.screen,
      notice: null,
      isBusy: false,
      isStartOut: false,
      isDemo: this.app.connection.isDemo,
    };
  }

  /** For the invoice that the panel shows. */
  open(): void {}

  hidden(): void {}

  /** After every change of any model. */
  follow(): void {}

  reset(): void {}
}
