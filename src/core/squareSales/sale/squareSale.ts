import { objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { type SaleClaim, saleClaim } from "../claim/claimTarget";
import { fieldCurrency, fieldVersion, fieldWhole, isSquareID, listOf } from "./squareFields";

/** Sale made on Square Register without a quote. A user can record it as the payment of an invoice or quote. */
export interface SquareSale {
  /** ID of the Square payment. */
  readonly id: string;
  /** Amount in the currency's smallest unit, such as cents. */
  readonly amount: number;
  readonly currency: string;
  readonly paidAt: number;
  /** Receipt number printed by Square. Null if there is none. */
  readonly receipt: string | null;
  /** Square's name for the payment method, such as "CARD", or "SPLIT" for several. */
  readonly sourceType: string;
  readonly tenders: readonly SquareTender[];
  /** State as named by the service, such as "unclaimed", "claiming", "claimed", or "manual" if recorded by hand. */
  readonly state: string;
  /** True if Books has the sale under the general "Square sales" customer. */
  readonly isPosted: boolean;
  readonly claim: SaleClaim | null;
  /** Reason why staff must check the sale by hand. Null if they needn't. */
  readonly review: string | null;
  readonly version: string | null;
}

export interface SquareTender {
  readonly id: string;
  readonly amount: number;
  readonly sourceType: string;
  readonly isGiftCard: boolean;
}

export const SquareSale = {
  /** True if the user can record the sale as the payment of an invoice or quote. */
  isOpen: ({ claim, review }: SquareSale): boolean => !claim && review === null,

  /**
   * True if the sale has been recorded as the payment of an invoice or quote, or entered in Zoho Books by hand. It
   * can't pay another document.
   */
  isSettled: ({ state }: SquareSale): boolean => state === "claimed" || state === "manual",

  /** True if the payment belongs to the sale. A split sale has several payments. */
  hasPayment: ({ id, tenders }: SquareSale, paymentID: string): boolean =>
    id === paymentID || tenders.some(tender => tender.id === paymentID),
};

/** Reads a sale from the service's response. Null if the payment ID, amount or time is missing or invalid. */
export function squareSale(value: unknown): SquareSale | null {
  const row = objectValue(value);
  const [id, amount, paidAt] = [fieldText(row?.paymentId), fieldWhole(row?.amount), fieldWhole(row?.paidAt)];
  if (!row || !isSquareID(id) || amount === null || paidAt === null) return null;
  const review = objectValue(row.review);
  return {
    id,
    amount,
    currency: fieldCurrency(row.currency),
    paidAt,
    receipt: fieldText(row.receipt) || null,
    sourceType: fieldText(row.sourceType),
    tenders: listOf(row.tenders, squareTender),
    state: fieldText(row.state),
    isPosted: row.postedToGeneric === true,
    claim: saleClaim(row.claim),
    review: review && fieldText(review.message),
    version: fieldVersion(row.version),
  };
}

function squareTender(value: unknown): SquareTender | null {
  const row = objectValue(value);
  const [id, amount] = [fieldText(row?.paymentId), fieldWhole(row?.amount)];
  if (!row || !isSquareID(id) || amount === null) return null;
  return { id, amount, sourceType: fieldText(row.sourceType), isGiftCard: row.giftCard === true };
}
