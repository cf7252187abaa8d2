import type { DocumentRecord } from "../../core/documents/document";
import type { AppModel } from "../appModel";

/**
 * Number of the quote for which an invoice was made. The invoice names it, or names the sales order that was made from
 * it. May be another text, such as the customer's own order number.
 */
export function invoicedNumber(
  { salesOrders }: Pick<AppModel["documents"], "salesOrders">,
  { reference }: DocumentRecord,
): string {
  return reference && (salesOrders.numbered(reference)?.reference ?? reference);
}
