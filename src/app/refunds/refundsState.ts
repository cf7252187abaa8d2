import type { DocumentRecord } from "../../core/documents/document";
import { refundSection } from "../../core/refunds/refundSection";
import type { RefundSection } from "../../core/refunds/refundView";
import type { AppModel } from "../appModel";

/** Null for all documents but invoices. */
export function refundsOf(app: AppModel, record: DocumentRecord): RefundSection | null {
  return record.kind === "invoices" ? refundSection(app.refunds.facts(record)) : null;
}

/** A refund of the invoice that the panel shows can be put together now. */
export function canRefund(app: AppModel): boolean {
  const { shownDocument } = app;
  return shownDocument !== null && refundsOf(app, shownDocument)?.start?.disabled === false;
}
