import { objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { type SaleClaim, saleClaim } from "../claim/claimTarget";
import { fieldCurrency, fieldVersion, fieldWhole, isSquareID, listOf } from "./squareFields";

/**
 * A sale that staff rang up on Square Register, outside any quote. The service posts it to Books at the end of its day,
 * unless somebody claims it for an invoice or a quote.
 */
export interface SquareSale {
  /** The Square payment's. */
  readonly id: string;
  /** In the currency's smallest unit, like all amounts of Square's. */
  readonly amount: number;
  readonly currency: string;
  readonly paidAt: number;
  /** The number that Square prints. Null when there is none. */
  readonly receipt: string | null;
  /** Square's word for how it was paid, such as "CARD", or "SPLIT" for several tenders. */
  readonly sourceType: string;
  readonly tenders: readonly SquareTender[];
  /** The service's word. Those that matter are "unclaimed", "claiming", "claimed", and "manual" for one recorded by hand. */
  readonly state: string;
  /** Books has it as a sale to nobody in particular. */
  readonly isPosted: boolean;
  readonly claim: SaleClaim | null;
  /** Why it waits in the review queue. Null when it doesn't. */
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
  /** Anybody can claim it. */
  isOpen: ({ claim, review }: SquareSale): boolean => !claim && review === null,

  /** It is in Books for good, and on no list of those that wait for a claim. */
  isSettled: ({ state }: SquareSale): boolean => state === "claimed" || state === "manual",

  /** A split sale has several payments. */
  hasPayment: ({ id, tenders }: SquareSale, paymentID: string): boolean =>
    id === paymentID || tenders.some(tender => tender.id === paymentID),
};

/** Null when it can't be told which one it is, or what was paid. */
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
