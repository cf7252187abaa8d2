import type { DocumentRecord } from "../../core/documents/document";
import { refundSection } from "../../core/refunds/refundSection";
import type { RefundSection } from "../../core/refunds/refundView";
import type { AppModel } from "../appModel";

/** Content of the document's refund section. Null if the document isn't an invoice. */
export function refundsOf(app: AppModel, record: DocumentRecord): RefundSection | null {
  return record.kind === "invoices" ? refundSection(app.refunds.facts(record)) : null;
}

/** True if the user can open the refund form for the invoice shown in the panel. */
export function canRefund(app: AppModel): boolean {
  const { shownDocument } = app;
  return shownDocument !== null && refundsOf(app, shownDocument)?.start?.disabled === false;
}
