import type { PlandrelClient } from "../../plandrel/plandrelClient";
import { ReviewItem } from "../review/reviewItem";
import { money } from "../sale/squareMoney";
import { readPages, readSquareReview, readSquareSales } from "../squareRoutes";
import { isSameTarget, type SaleClaim, type TargetID, targetText } from "./claimTarget";

/** Square sale that is being recorded as the payment of an invoice or quote. The payment may not be in Books yet. */
export interface RunningClaim extends SaleClaim {
  readonly saleID: string;
  /**
   * ID of the sale's entry in the list of transactions that staff must check by hand. Null unless recording the sale
   * has stopped part way.
   */
  readonly itemID: string | null;
  readonly amount: number;
  readonly currency: string;
}

const WAIT = "Wait until Zoho Books has its payment.";
const END_IT = "Finish or undo its claim under Review in Square sales first.";
const SEE = "See how its claim ends first.";

export const RunningClaim = {
  /** Message that the invoice or quote is already being paid with a Square sale. Null if it isn't. */
  whyBlocked(claims: readonly RunningClaim[], target: TargetID): string | null {
    const claim = claims.find(each => isSameTarget(each.target, target));
    if (!claim) return null;
    const sale = `A Square sale of ${money(claim.amount, claim.currency)}`;
    const document = targetText(claim.target);
    return claim.itemID === null
      ? RunningClaim.underWay(sale, document)
      : `${sale} was claimed for ${document}, and that stopped part way. ${END_IT}`;
  },

  underWay: (sale: string, document: string): string => `${sale} is being claimed for ${document}. ${WAIT}`,

  /** Message about a Square sale that may already be recorded as the payment of an invoice or quote. */
  inDoubt: (sale: string, document: string): string => `${sale} may be the payment of ${document} by now. ${SEE}`,

  /** True if `text` is a message from `whyBlocked`, `underWay` or `inDoubt`. */
  isReason: (text: string): boolean => [WAIT, END_IT, SEE].some(end => text.endsWith(end)),
};

/**
 * Loads Square sales whose recording as a payment isn't finished. Older sales may be missing, because there can be
 * thousands.
 */
export async function readRunningClaims(
  client: PlandrelClient,
  organizationID: string,
): Promise<readonly RunningClaim[]> {
  const [sales, review] = await Promise.all([
    readSquareSales(client, organizationID),
    readPages(before => readSquareReview(client, organizationID, { resolved: false, before })),
  ]);
  const stopped = review.rows.flatMap(item => {
    const [claim, { amount = 0, currency = "" }] = [ReviewItem.runningClaim(item), item.subject ?? {}];
    return claim ? { ...claim, saleID: item.subjectID, itemID: item.id, amount, currency } : [];
  });
  const isStopped = (id: string) => stopped.some(({ saleID }) => saleID === id);
  const beingMade = sales.rows.flatMap(({ id, claim, amount, currency }) =>
    claim && !isStopped(id) ? { ...claim, saleID: id, itemID: null, amount, currency } : [],
  );
  return [...stopped, ...beingMade];
}
