import { readDocumentDetail } from "../../documents/documentReads";
import { type OwedSource, quoteOwed, readMoney, readOfAllQuotes } from "../../owed/quoteOwed";
import { Exchange } from "../../refunds/exchange";
import { TessanError } from "../../values/errors";
import { SquareHold } from "../hold/squareHold";
import { money, smallestUnits } from "../sale/squareMoney";
import { type ClaimTarget, targetText } from "./claimTarget";
import { RunningClaim } from "./runningClaims";

/** What a document can still take of a sale, as the service and Books have it now. */
export interface ClaimRoom {
  readonly target: ClaimTarget;
  readonly currency: string;
  /** What the document owes, as Square has amounts. Null when that can't be told. */
  readonly left: number | null;
  /** Why no sale can be claimed for it at all. */
  readonly settled: string | null;
  /** Its money may come in another way, too. Whoever has read that decides. */
  readonly warning: string | null;
}

/** Null for what brings no document a payment, or for a claim that only the service knows. */
export async function readRoom(source: OwedSource, hold: SquareHold): Promise<ClaimRoom | null> {
  if (!SquareHold.pays(hold)) return null;
  const { books } = source;
  const ofAll = await readOfAllQuotes(source);
  const own = ofAll.claims.find(({ itemID }) => itemID === hold.key);
  const target = SquareHold.target(hold) ?? own?.target;
  const customerID = hold.request?.customerID ?? own?.customerID;
  if (!target || !customerID) return null;
  // Of several that have stopped, one has to be finished first.
  const isInTheWay = ({ saleID }: RunningClaim) => SquareHold.isClaim(hold) && saleID !== SquareHold.sale(hold);
  const claims = ofAll.claims.filter(isInTheWay);
  // What is owed is read last: a claim that has ended meanwhile is in that.
  if (target.kind === "quote") {
    const [quote, paid] = await Promise.all([
      readDocumentDetail(books, "quotes", target.id),
      readMoney(source, { estimateID: target.id, customerID }, Promise.resolve({ ...ofAll, claims })),
    ]);
    const { left, settled } = quoteOwed(quote, paid);
    return {
      target,
      currency: quote.currency,
      left: left && smallestUnits(left, quote.currency),
      settled,
      warning: null,
    };
  }
  const { balance, currency } = await readDocumentDetail(books, "invoices", target.id);
  if (!balance) throw TessanError.message("Zoho Books did not return what this invoice owes. Nothing was claimed.");
  const settled = RunningClaim.inTheWay(claims, target);
  const warning = Exchange.collecting(ofAll.exchanges, target.number);
  return { target, currency, left: smallestUnits(balance, currency), settled, warning };
}

/**
 * Why the sale can't be claimed, or null. It may come to more than its document owes, as long as the person knows what that
 * is: a customer can pay for several at once. `told` is what they have read of it. What owes nothing gets nothing, except what
 * a claim that has stopped may have brought it already.
 */
export function roomProblem(hold: SquareHold, room: ClaimRoom, told: string | null = null): string | null {
  const { seen, action } = hold;
  const { target, currency, left, settled, warning } = room;
  const document = targetText(target);
  if (settled !== null) return settled;
  if (seen?.currency && currency && seen.currency !== currency) {
    return `This sale was paid in ${seen.currency}, and ${document} is in ${currency}, so it wasn't claimed for it.`;
  }
  const fits = left === null || (seen !== null && seen.amount !== null && seen.amount <= left);
  if (fits || (left > 0 && left === seen?.owed)) return warning === told ? null : warning;
  const rest = left > 0 ? `only ${money(left, currency)}` : "nothing";
  const [owes, where] =
    target.kind === "quote"
      ? [`For ${document} ${rest} is left to pay`, "its payment links and deposits"]
      : [`In Zoho Books ${document} owes ${rest}`, "the invoice again"];
  const isFinished = action === "finish_claim";
  const orAgain = left > 0 ? ", or claim it once more if it paid for something else too" : "";
  const problem = isFinished
    ? `${owes}. Finish the claim once more if that is this sale's own payment, or else undo the claim.`
    : `${owes}, so this sale wasn't claimed for it. Look at ${where}${orAgain}.`;
  return problem === told && (isFinished || left > 0) ? null : problem;
}
