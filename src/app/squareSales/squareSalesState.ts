import type { DocumentRecord } from "../../core/documents/document";
import { ClaimDocument, claimDocument } from "../../core/squareSales/claimDocument";
import { SquareHealth } from "../../core/squareSales/squareHealth";
import type { SquareSaleSection, SquareSalesState } from "../../core/squareSales/squareSalesView";
import type { AppModel } from "../appModel";

/** Null while Square sales can't be used, and for documents that nobody pays. */
export function squareSaleSection(app: AppModel, record: DocumentRecord): SquareSaleSection | null {
  const isPaid = record.kind === "quotes" || record.kind === "invoices";
  if (!isPaid || app.serviceAccess.squareSalesMessage !== null) return null;
  const document = claimDocument(record, app.connection.isDemo);
  return { canClaim: document !== null, hint: ClaimDocument.hint(document) };
}

/** For the document that the panel shows. */
export function canClaimSquareSale(app: AppModel): boolean {
  const { shownDocument } = app;
  return shownDocument !== null && squareSaleSection(app, shownDocument)?.canClaim === true;
}

/** What the panel warns of. */
export function squareWarning({ squareSales, connection }: AppModel): string | null {
  return connection.canSearch ? SquareHealth.warning(squareSales.health) : null;
}

/** Null while the sheet is closed. */
export function squareSalesState(app: AppModel): SquareSalesState | null {
  const { squareSales, connection, serviceAccess } = app;
  if (!squareSales.isOpen && !squareSales.claimFor) return null;
  const message = serviceAccess.squareSalesMessage;
  const empty = { rows: [], more: false, empty: null };
  return {
    isDemo: connection.isDemo,
    message,
    showSettings: message !== null,
    loading: false,
    notice: null,
    health: null,
    claim: null,
    tab: squareSales.tab,
    sales: empty,
    review: { ...empty, showsResolved: false, count: null },
  };
}
