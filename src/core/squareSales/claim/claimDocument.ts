import { type DocumentRecord, OWNER_UNREAD } from "../../documents/document";
import type { Decimal } from "../../values/decimal";
import { isBooksID } from "../sale/squareFields";
import { money, smallestUnits } from "../sale/squareMoney";
import type { SquareSale } from "../sale/squareSale";
import type { ClaimTarget } from "./claimTarget";

/** The invoice or the quote for which a Square sale is being claimed. */
export interface ClaimDocument extends ClaimTarget {
  readonly customerID: string;
  readonly customerName: string;
  readonly currency: string;
  /** An invoice's balance or a quote's total, as Square has amounts. Null when that can't be said. */
  readonly owed: number | null;
  /** What the sale should come to: a quote may have its deposit. Null when that can't be said. */
  readonly left: number | null;
}

/** Null for a record that no sale can be claimed for. The demo's records need no customer. `left` is a quote's, if known. */
export function claimDocument(
  record: DocumentRecord | null,
  isDemo: boolean,
  left: Decimal | null = null,
): ClaimDocument | null {
  const customerID = record?.customerID || (isDemo ? "0" : "");
  const isInvoice = record?.kind === "invoices";
  if (!record || !(isInvoice || record.kind === "quotes") || !isBooksID(record.id) || !customerID) return null;
  const { id, number, customer: customerName, currency, balance, total } = record;
  const units = (amount: Decimal | null) => amount && smallestUnits(amount, currency);
  const owed = units(isInvoice ? balance : total);
  const document = { kind: isInvoice ? "invoice" : "quote", id, number, customerID, customerName, currency } as const;
  return { ...document, owed, left: isInvoice ? owed : (units(left) ?? owed) };
}

export const ClaimDocument = {
  /** What the button that opens the claim says of itself. */
  hint(document: ClaimDocument | null, { isDetail }: DocumentRecord): string {
    if (document) return `Record a sale rung up in Square Register as this ${document.kind}'s payment`;
    return isDetail ? "This record names no Books customer, so a Square sale can't be claimed for it." : OWNER_UNREAD;
  },

  /** No sale can be claimed for it: Books would have nothing to apply the payment to. */
  isPaid: ({ kind, owed }: ClaimDocument): boolean => kind === "invoice" && owed === 0,

  /** "Still owed: $106.25 · $50.00 being claimed". Null when that can't be said. */
  owedText(document: ClaimDocument, claimed: readonly SquareSale[] = []): string | null {
    const { kind, owed, currency } = document;
    if (owed === null) return null;
    if (ClaimDocument.isPaid(document)) return "Nothing is owed, so there is nothing to claim a sale for.";
    const text = `${kind === "invoice" ? "Still owed" : "Quote total"}: ${money(owed, currency)}`;
    const amount = claimed.reduce((sum, sale) => sum + sale.amount, 0);
    return claimed.length > 0 ? `${text} · ${money(amount, currency)} being claimed` : text;
  },

  isSettledBy: ({ left, currency }: ClaimDocument, sale: SquareSale): boolean =>
    sale.amount === left && sale.currency === currency,

  /** First those that settle it exactly. */
  inOrder(document: ClaimDocument, sales: readonly SquareSale[]): readonly SquareSale[] {
    const isExact = (sale: SquareSale) => ClaimDocument.isSettledBy(document, sale);
    return [...sales.filter(isExact), ...sales.filter(sale => !isExact(sale))];
  },
};
