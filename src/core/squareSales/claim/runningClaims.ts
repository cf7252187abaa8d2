import type { PlandrelClient } from "../../plandrel/plandrelClient";
import { ReviewItem } from "../review/reviewItem";
import { money } from "../sale/squareMoney";
import { readPages, readSquareReview, readSquareSales } from "../squareRoutes";
import { isSameTarget, type SaleClaim, type TargetID, targetText } from "./claimTarget";

/** A sale of which nobody can say yet whether Books has its payment, whoever claims it. */
export interface RunningClaim extends SaleClaim {
  readonly saleID: string;
  /** Of the review queue. Null for one that is being made. */
  readonly itemID: string | null;
  readonly amount: number;
  readonly currency: string;
}

const WAIT = "Wait until Zoho Books has its payment.";
const END_IT = "Finish or undo its claim under Review in Square sales first.";
const SEE = "See how its claim ends first.";

export const RunningClaim = {
  /** Why nothing else is asked for the document, or claimed for it. Null when none of them is for it. */
  inTheWay(claims: readonly RunningClaim[], target: TargetID): string | null {
    const claim = claims.find(each => isSameTarget(each.target, target));
    if (!claim) return null;
    const sale = `A Square sale of ${money(claim.amount, claim.currency)}`;
    const document = targetText(claim.target);
    return claim.itemID === null
      ? RunningClaim.underWay(sale, document)
      : `${sale} was claimed for ${document}, and that stopped part way. ${END_IT}`;
  },

  underWay: (sale: string, document: string): string => `${sale} is being claimed for ${document}. ${WAIT}`,

  /** The service can't say how it ended, or hasn't yet. */
  inDoubt: (sale: string, document: string): string => `${sale} may be the payment of ${document} by now. ${SEE}`,

  /** Whether that is what a sentence says. */
  isReason: (text: string): boolean => [WAIT, END_IT, SEE].some(end => text.endsWith(end)),
};

/**
 * Those that have stopped, and those that are being made of the newest sales: a company may have thousands that wait, and a
 * claim takes seconds.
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
