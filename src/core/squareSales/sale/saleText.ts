import { claimText } from "../claim/claimTarget";
import { money } from "./squareMoney";
import type { SquareSale } from "./squareSale";

const TENDERS: ReadonlyMap<string, string> = new Map([
  ["", "Square"],
  ["BANK_ACCOUNT", "Bank"],
  ["BUY_NOW_PAY_LATER", "Afterpay"],
  ["EXTERNAL", "Other tender"],
]);
const POSTED = "Posted to the Square sales customer at the end of its day. A claim replaces that posting.";

export const SaleText = {
  /** "Sale D3MO" */
  title: ({ tenders, receipt, id }: SquareSale): string =>
    `${tenders.length > 1 ? "Split sale" : "Sale"} ${receipt ?? id}`,

  /** "Card", or "Card $50.00 + Cash $20.00" for a split sale. */
  tenders({ tenders, sourceType, currency }: SquareSale): string {
    if (tenders.length < 2) return tenderText(sourceType, tenders[0]?.isGiftCard ?? false);
    return tenders
      .map(tender => `${tenderText(tender.sourceType, tender.isGiftCard)} ${money(tender.amount, currency)}`)
      .join(" + ");
  },

  /** Hint about the sale, such as who is recording it as the payment of an invoice. Null if there is none. */
  note({ claim, review, isPosted }: SquareSale): string | null {
    if (claim) return `Being ${claimText(claim)}`;
    return review ?? (isPosted ? POSTED : null);
  },
};

/** "SQUARE_ACCOUNT" becomes "Square account". */
function tenderText(sourceType: string, isGiftCard: boolean): string {
  if (isGiftCard) return "Gift card";
  const words = sourceType.charAt(0) + sourceType.slice(1).toLowerCase().replaceAll("_", " ");
  return TENDERS.get(sourceType) ?? words;
}
