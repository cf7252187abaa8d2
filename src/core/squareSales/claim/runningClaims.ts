import type { PlandrelClient } from "../../plandrel/plandrelClient";
import { ReviewItem } from "../review/reviewItem";
import { money } from "../sale/squareMoney";
import { readPages, readSquareReview, readSquareSales } from "../squareRoutes";
import { isSameTarget, type SaleClaim, type TargetID } from "./claimTarget";

/** A sale of which nobody can say yet whether Books has its payment, whoever claims it. */
export interface RunningClaim extends SaleClaim {
  readonly saleID: string;
  /** Of the review queue. Null for one that is being made. */
  readonly itemID: string | null;
  readonly amount: number;
  readonly currency: string;
}

export const RunningClaim = {
  /** "A Square sale of $2,000.00". Null when none is for the document. */
  nameFor(claims: readonly RunningClaim[], target: TargetID): string | null {
    const claim = claims.find(each => isSameTarget(each.target, target));
    return claim ? `A Square sale of ${money(claim.amount, claim.currency)}` : null;
  },

  /** Why nothing else is asked for the document, or claimed for it. `sale` is "Sale R1002" or the like. */
  inTheWay: (sale: string, document: string): string =>
    `${sale} was claimed for ${document}, and its payment may not be in Zoho Books yet. See in Square sales how that ends first.`,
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
