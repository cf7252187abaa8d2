import type { DocumentRecord } from "../../documents/document";
import { readDocumentDetail } from "../../documents/documentReads";
import { readDeposits } from "../../owed/deposits";
import type { OwedSource } from "../../owed/owedReads";
import { quoteOwed, readAsked } from "../../owed/quoteOwed";
import { TessanError } from "../../values/errors";
import { withID } from "../../values/lists";
import { SquareHold } from "../hold/squareHold";
import { ReviewItem } from "../review/reviewItem";
import { money, smallestUnits } from "../sale/squareMoney";
import type { SquareSale } from "../sale/squareSale";
import { readPages, readSquareReview, readSquareSales } from "../squareRoutes";
import { type ClaimTarget, isSameTarget, targetText } from "./claimTarget";

/** What a document can still take of a sale, as the service and Books have it now. */
export interface ClaimRoom {
  readonly target: ClaimTarget;
  readonly currency: string;
  /** Null where the sale isn't listed any more. */
  readonly saleCurrency: string | null;
  /** Of the sale, as Square has amounts. Null when that can't be told. */
  readonly amount: number | null;
  /** What the document owes, less what other sales are being claimed for it. Null when that can't be told. */
  readonly left: number | null;
  /** Other sales are being claimed for it. */
  readonly isTaken: boolean;
  /** Why no sale can be claimed for it at all. */
  readonly settled: string | null;
}

/** Null for what brings no document a payment, or for a claim that only the service knows. */
export async function readRoom(source: OwedSource, hold: SquareHold): Promise<ClaimRoom | null> {
  if (!SquareHold.pays(hold)) return null;
  const { client, books } = source;
  const [sales, review] = await Promise.all([
    readPages(before => readSquareSales(client, books.organizationID, before)),
    readPages(before => readSquareReview(client, books.organizationID, { resolved: false, before })),
  ]);
  const claim = withID(review.rows, hold.key)?.subject;
  const target = SquareHold.target(hold) ?? (claim?.kind === "payment" ? (claim.claim?.target ?? null) : null);
  if (!target) return null;
  const taken = otherClaims(sales.rows, review.rows, hold, target);
  // Last: a claim that has ended since is in its balance, and one that is counted twice only asks the person to look.
  const record = await readDocumentDetail(books, target.kind === "invoice" ? "invoices" : "quotes", target.id);
  const { left, settled } = await readOwed(source, record);
  const sale = withID(sales.rows, SquareHold.sale(hold) ?? "");
  return {
    ...{ target, currency: record.currency, isTaken: taken > 0 },
    saleCurrency: sale?.currency ?? null,
    amount: sale?.amount ?? hold.seen?.amount ?? claim?.amount ?? null,
    left: left === null ? null : left - taken,
    settled,
  };
}

/**
 * Why the sale can't be claimed, or null. It may come to more than its document owes, as long as the person knows what that
 * is: a customer can pay for several at once. What owes nothing gets nothing.
 */
export function roomProblem({ seen, action }: SquareHold, room: ClaimRoom): string | null {
  const { target, currency, saleCurrency, amount, left, isTaken, settled } = room;
  const document = targetText(target);
  if (settled !== null) return settled;
  if (saleCurrency && currency && saleCurrency !== currency) {
    return `This sale was paid in ${saleCurrency}, and ${document} is in ${currency}, so it wasn't claimed for it.`;
  }
  if (left === null || (amount !== null && amount <= left)) return null;
  if (left > 0 && left === seen?.owed && !isTaken) return null;
  const rest = left > 0 ? `only ${money(left, currency)}` : "nothing";
  const [owes, where] =
    target.kind === "quote"
      ? [`For ${document} ${rest} is left to pay`, "its payment links and deposits"]
      : [`In Zoho Books ${document} owes ${rest}`, "the invoice again"];
  if (action === "finish_claim") {
    return `${owes}. Finish the claim once more if that is this sale's own payment, or else undo the claim.`;
  }
  return isTaken
    ? `Another Square sale is being claimed for ${document}. See how that ends before you claim this one.`
    : `${owes}, so this sale wasn't claimed for it. Look at ${where}.`;
}

/** What other sales will bring the document, as far as the service shows it. */
function otherClaims(
  sales: readonly SquareSale[],
  items: readonly ReviewItem[],
  hold: SquareHold,
  target: ClaimTarget,
): number {
  const amounts = new Map<string, number>();
  for (const { id, claim, amount } of sales) {
    if (claim && isSameTarget(claim.target, target)) amounts.set(id, amount);
  }
  for (const item of items) {
    const claim = ReviewItem.runningClaim(item);
    if (claim && isSameTarget(claim.target, target)) amounts.set(item.subjectID, item.subject?.amount ?? 0);
  }
  amounts.delete(SquareHold.sale(hold) ?? "");
  return [...amounts.values()].reduce((sum, amount) => sum + amount, 0);
}

/** What an invoice owes, or a quote for which nobody has been asked for the money another way. */
async function readOwed(source: OwedSource, record: DocumentRecord): Promise<Pick<ClaimRoom, "left" | "settled">> {
  const { kind, id, balance, currency, customerID } = record;
  if (kind === "invoices") {
    if (!balance) throw TessanError.message("Zoho Books did not return what this invoice owes. Nothing was claimed.");
    return { left: smallestUnits(balance, currency), settled: null };
  }
  const { client, books } = source;
  const [asked, deposits] = await Promise.all([
    readAsked(client, { organizationID: books.organizationID, estimateID: id }),
    readDeposits(books, customerID),
  ]);
  const { left, settled } = quoteOwed(record, { ...asked, deposits });
  return { left: left && smallestUnits(left, currency), settled };
}
