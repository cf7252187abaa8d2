import type { DocumentRecord } from "../../core/documents/document";
import { ClaimDocument, claimDocument } from "../../core/squareSales/claim/claimDocument";
import { targetText } from "../../core/squareSales/claim/claimTarget";
import { SquareHealth } from "../../core/squareSales/sale/squareHealth";
import { ShownList } from "../../core/squareSales/shownList";
import type {
  ClaimPicker,
  HealthCard,
  ReviewList,
  SaleList,
  SquareSaleSection,
  SquareSalesState,
} from "../../core/squareSales/squareSalesView";
import type { AppModel } from "../appModel";
import { emptyText, listFrame } from "../shop/listFrame";
import { reviewRows, saleRow, unlistedRows } from "./squareRows";
import type { SquareSalesModel } from "./squareSalesModel";

/**
 * Section of a quote or invoice for claiming a Square sale as its payment. Null for other records, and while Square
 * sales are unavailable.
 */
export function squareSaleSection(app: AppModel, record: DocumentRecord): SquareSaleSection | null {
  const isPaid = record.kind === "quotes" || record.kind === "invoices";
  if (!isPaid || app.serviceAccess.squareSalesMessage !== null) return null;
  const document = claimDocument(record, app.connection.isDemo);
  return { canClaim: document !== null, hint: ClaimDocument.hint(document, record) };
}

/** True if a Square sale can be recorded as the payment of the invoice or quote that the panel shows. */
export function canClaimSquareSale(app: AppModel): boolean {
  const { shownDocument } = app;
  return shownDocument !== null && squareSaleSection(app, shownDocument)?.canClaim === true;
}

/** Warning that Square sales aren't being recorded in Books. Null if there is no warning. */
export function squareWarning({ squareSales, serviceAccess }: AppModel): string | null {
  return serviceAccess.squareSalesMessage === null ? SquareHealth.warning(squareSales.health) : null;
}

/**
 * Content of the sheet with all Square sales, or of the sheet for choosing the sale that pays a document. Null while
 * both are closed.
 */
export function squareSalesState(app: AppModel): SquareSalesState | null {
  const { squareSales, connection, serviceAccess } = app;
  const { isOpen, claimFor, reads, health, tab } = squareSales;
  if (!isOpen && !claimFor) return null;
  const message = serviceAccess.squareSalesMessage;
  const claim = claimFor && claimPicker(squareSales, claimFor);
  const [sales, review] = [saleList(squareSales), reviewList(squareSales)];
  const shown = claim ? claim.sales : tab === "sales" ? sales.rows : review.rows;
  return {
    isDemo: connection.isDemo,
    ...listFrame(app, reads, message, shown.length, claim || tab === "sales" ? "sale" : "item"),
    notice: message === null ? (serviceAccess.squareAccessMessage ?? reads.notice) : null,
    health: health && healthCard(health),
    claim,
    unlisted: message === null ? unlistedRows(squareSales) : [],
    tab,
    sales,
    review,
  };
}

function saleList(model: SquareSalesModel): SaleList {
  const { sales } = model.reads.lists;
  return {
    rows: sales.rows.map(sale => saleRow(model, sale, null)),
    more: sales.next !== null,
    empty: emptySentence(model, sales, "No Square sales are waiting for a claim."),
  };
}

function reviewList(model: SquareSalesModel): ReviewList {
  const { review, showsResolved } = model.reads.lists;
  const { rows, next } = review;
  const items = model.reviewItems;
  const open = next === null ? rows.length : (model.health?.openReviews ?? null);
  return {
    rows: reviewRows(model, items),
    more: next !== null,
    empty: emptySentence(
      model,
      { ...review, rows: items },
      showsResolved ? "Nothing resolved yet." : "Nothing is waiting for review.",
    ),
    showsResolved,
    count: showsResolved || !ShownList.isRead(review) ? null : open,
  };
}

function claimPicker(model: SquareSalesModel, document: ClaimDocument): ClaimPicker {
  const sales = model.claimableSales;
  return {
    title: `Claim a Square sale for ${targetText(document)}`,
    customer: document.customerName,
    owed: ClaimDocument.owedText(document, model.claimedSales),
    sales: sales.map(sale => saleRow(model, sale, document)),
    items: reviewRows(model, model.claimableItems),
    empty: emptySentence(model, { ...model.reads.lists.sales, rows: sales }, "No Square sale is waiting for a claim."),
  };
}

/** Message for an empty list. Null if the list has rows, is loading or couldn't be loaded. */
function emptySentence({ reads }: SquareSalesModel, list: ShownList<unknown>, text: string): string | null {
  return list.rows.length === 0 && ShownList.isRead(list) && !reads.isReading
    ? emptyText(list.next !== null, text)
    : null;
}

function healthCard(health: SquareHealth): HealthCard {
  return {
    level: health.level,
    title: SquareHealth.title(health),
    note: SquareHealth.note(health),
    lines: SquareHealth.lines(health),
    payouts: health.payouts.map(payout => ({
      id: payout.id,
      label: SquareHealth.payoutLabel(payout),
      status: SquareHealth.payoutStatus(payout),
      isSettled: SquareHealth.isSettled(payout),
    })),
  };
}
