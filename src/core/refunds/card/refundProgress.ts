import type { CheckoutProgressRow } from "../../checkout/checkoutSteps";
import { Refund } from "../record/refund";
import { providerName } from "../record/refundProvider";
import type { RefundTender } from "../record/refundTender";

/** Steps of a refund, each done or not. Empty if the refund has values that this version doesn't know. */
export function refundProgress(refund: Refund): readonly CheckoutProgressRow[] {
  if (!Refund.isUnderstood(refund)) return [];
  const { state, mode, tenders, lines, exchangeInvoiceNumber, checkoutID } = refund;
  const done = state === "completed" || state === "collecting";
  const isFreed = lines.some(({ uncollected }) => !uncollected.isZero());
  const invoiced = `Replacement invoiced${inBrackets(exchangeInvoiceNumber)}`;
  return [
    ...(tenders.length > 0 ? [moneyRow(refund, done || state === "recording")] : []),
    ...(isFreed ? [{ title: "Uncollected units taken off the sales order and invoice", done }] : []),
    ...(mode === "retainer" || mode === "before_pickup" ? [] : goodsRows(refund, done)),
    ...(mode === "exchange"
      ? [
          { title: invoiced, done: done || exchangeInvoiceNumber !== null },
          { title: "Credit applied to the replacement invoice", done },
        ]
      : []),
    ...(tenders.length > 0 ? [{ title: "Refund recorded in Zoho Books", done }] : []),
    ...(state === "collecting" || checkoutID !== null
      ? [{ title: "Difference collected on Square Register", done: state === "completed" }]
      : []),
  ];
}

/** False if the whole refund is for goods that the customer never collected. Such goods are only taken off the invoice. */
export function needsCreditNote({ freed, credit, lines }: Pick<Refund, "freed" | "credit" | "lines">): boolean {
  if (freed) return credit.gt(freed);
  return lines.length === 0 || lines.some(({ quantity, uncollected }) => quantity.gt(uncollected));
}

function moneyRow({ tenders, provider }: Refund, isOver: boolean): CheckoutProgressRow {
  const done = (isOver || tenders.every(isPaid)) && !tenders.some(({ isOutOfBooks }) => isOutOfBooks);
  if (tenders.every(({ manual }) => manual)) return { title: "Reimbursed by hand", done };
  const title = tenders.some(isUnrecordedCash)
    ? "Money back with the customer"
    : `Refunded in ${providerName(provider)}`;
  return { title, done };
}

function goodsRows(refund: Refund, done: boolean): readonly CheckoutProgressRow[] {
  const { lines, salesReturnNumber, creditNoteNumber } = refund;
  const isReceived = lines.some(({ received }) => !received.isZero());
  // Goods count as received once there is a credit note, which is made afterwards.
  const isReturned = salesReturnNumber !== null && (!isReceived || creditNoteNumber !== null);
  const returned = `Sales return${inBrackets(salesReturnNumber)}${isReceived ? " and receive" : ""}`;
  const credited = `Credit note${inBrackets(creditNoteNumber)}`;
  return [
    ...(lines.some(line => !line.returned.isZero()) ? [{ title: returned, done: done || isReturned }] : []),
    ...(needsCreditNote(refund) || creditNoteNumber !== null
      ? [{ title: credited, done: done || creditNoteNumber !== null }]
      : []),
  ];
}

function isPaid(tender: RefundTender): boolean {
  return tender.manual ? tender.confirmed : tender.status === "COMPLETED" || isUnrecordedCash(tender);
}

/** True if the customer has the cash, but Square or Shopify refused to record the refund. */
function isUnrecordedCash({ status, handoff, confirmed }: RefundTender): boolean {
  return status === "UNRECORDED" && handoff && confirmed;
}

function inBrackets(number: string | null): string {
  return number === null ? "" : ` (${number})`;
}
