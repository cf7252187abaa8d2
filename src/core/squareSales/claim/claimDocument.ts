import { type DocumentRecord, OWNER_UNREAD } from "../../documents/document";
import type { Decimal } from "../../values/decimal";
import { joinPresent } from "../../values/text";
import { isBooksID } from "../sale/squareFields";
import { money, smallestUnits } from "../sale/squareMoney";
import type { SquareSale } from "../sale/squareSale";
import type { ClaimTarget } from "./claimTarget";

/**
 * Invoice or quote, with the data needed to claim a Square sale for it. To claim a sale means to record it as the
 * document's payment.
 */
export interface ClaimDocument extends ClaimTarget {
  readonly customerID: string;
  readonly customerName: string;
  readonly currency: string;
  /** Balance of an invoice or total of a quote, in the currency's smallest unit. Null if unknown. */
  readonly owed: number | null;
  /**
   * Amount still to be paid, in the currency's smallest unit. Less than `owed` if part of a quote has been paid or
   * requested, or if a deposit hasn't been taken off an invoice yet. Null if unknown.
   */
  readonly left: number | null;
}

/**
 * Prepares an invoice or quote for recording a Square sale as its payment. Null if that isn't possible. `left`: amount
 * still to be paid. Null if it isn't known yet.
 */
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
  return { ...document, owed, left: units(left) };
}

export const ClaimDocument = {
  /** Tooltip of the button for choosing a Square sale as the payment. */
  hint(document: ClaimDocument | null, { isDetail }: DocumentRecord): string {
    if (document) return `Record a sale rung up in Square Register as this ${document.kind}'s payment`;
    return isDetail ? "This record names no Books customer, so a Square sale can't be claimed for it." : OWNER_UNREAD;
  },

  /**
   * True for an invoice that is already paid. No Square sale can be recorded as its payment, because Books couldn't
   * apply the money.
   */
  isPaid: ({ kind, owed }: ClaimDocument): boolean => kind === "invoice" && owed === 0,

  /**
   * Text about the amount of an invoice or quote, such as "Still owed: $106.25 · $50.00 being claimed". Null if the
   * amount is unknown.
   */
  owedText(document: ClaimDocument, claimed: readonly SquareSale[] = []): string | null {
    const { kind, owed, left, currency } = document;
    if (owed === null) return null;
    if (ClaimDocument.isPaid(document)) return "Nothing is owed, so there is nothing to claim a sale for.";
    const unused = kind === "invoice" && left !== null ? owed - left : 0;
    const amount = claimed.reduce((sum, sale) => sum + sale.amount, 0);
    const texts = [
      `${kind === "invoice" ? "Still owed" : "Quote total"}: ${money(owed, currency)}`,
      unused > 0 ? `${money(unused, currency)} of it paid as a deposit` : "",
      claimed.length > 0 ? `${money(amount, currency)} being claimed` : "",
    ];
    return joinPresent(texts, " · ");
  },

  isSettledBy: ({ left, currency }: ClaimDocument, sale: SquareSale): boolean =>
    sale.amount === left && sale.currency === currency,

  /** Sorts the sales, so that those with exactly the amount that the document owes come first. */
  inOrder(document: ClaimDocument, sales: readonly SquareSale[]): readonly SquareSale[] {
    const isExact = (sale: SquareSale) => ClaimDocument.isSettledBy(document, sale);
    return [...sales.filter(isExact), ...sales.filter(sale => !isExact(sale))];
  },
};
