import { readDocumentDetail } from "../../documents/documentReads";
import { howToEnd, type OwedSource, quoteOwed, readMoney, readOfAllQuotes } from "../../owed/quoteOwed";
import { Exchange } from "../../refunds/exchange";
import { TessanError } from "../../values/errors";
import { Format } from "../../values/format";
import { joinPresent } from "../../values/text";
import { SquareHold } from "../hold/squareHold";
import { money, smallestUnits } from "../sale/squareMoney";
import { type ClaimTarget, targetText } from "./claimTarget";
import { RunningClaim } from "./runningClaims";

/**
 * Unpaid amount of an invoice or quote, and other payments in progress. Loaded right before a Square sale is recorded
 * as its payment.
 */
export interface ClaimRoom {
  readonly target: ClaimTarget;
  readonly currency: string;
  /** Amount that is neither paid nor requested by payment link, in the currency's smallest unit. Null if unknown. */
  readonly left: number | null;
  /**
   * Payment links that the customer can still use: the amount they ask for, and advice on how to cancel them. Null if
   * there are none.
   */
  readonly links: { readonly asked: string; readonly howToEnd: string } | null;
  /**
   * Reason why the invoice or quote can't be paid with a Square sale, such as another payment in progress. Null if it
   * can.
   */
  readonly settled: string | null;
  /** Warning that the document may also be paid in another way. The user may continue after reading it. */
  readonly warning: string | null;
}

/**
 * Loads the unpaid amount of an invoice or quote. `hold` is the request to record a Square sale as its payment. Null if
 * the document is unknown.
 */
export async function readRoom(source: OwedSource, hold: SquareHold): Promise<ClaimRoom | null> {
  if (!SquareHold.pays(hold)) return null;
  const { books } = source;
  const ofAll = await readOfAllQuotes(source);
  const own = ofAll.claims.find(({ itemID }) => itemID === hold.key);
  const target = SquareHold.target(hold) ?? own?.target;
  const customerID = hold.request?.customerID ?? own?.customerID;
  if (!target || !customerID) return null;
  // Other claims don't block finishing a stopped claim: of several stopped claims, one has to be finished first.
  const isInTheWay = ({ saleID }: RunningClaim) => SquareHold.isClaim(hold) && saleID !== SquareHold.sale(hold);
  const claims = ofAll.claims.filter(isInTheWay);
  // Load the balance last, so that it includes claims that have just ended.
  if (target.kind === "quote") {
    const [quote, paid] = await Promise.all([
      readDocumentDetail(books, "quotes", target.id),
      readMoney(source, { estimateID: target.id, customerID }, Promise.resolve({ ...ofAll, claims })),
    ]);
    const { currency } = quote;
    const { left, asked, settled } = quoteOwed(quote, paid);
    const end = howToEnd(paid.links, "claim this sale");
    return {
      ...{ target, currency, settled, warning: null },
      left: left && smallestUnits(left, currency),
      links: asked.isZero() || end === null ? null : { asked: Format.price(asked, currency), howToEnd: end },
    };
  }
  const { balance, currency } = await readDocumentDetail(books, "invoices", target.id);
  if (!balance) throw TessanError.message("Zoho Books did not return what this invoice owes. Nothing was claimed.");
  const settled = RunningClaim.whyBlocked(claims, target);
  const warning = Exchange.collecting(ofAll.exchanges, target.number);
  return { target, currency, left: smallestUnits(balance, currency), links: null, settled, warning };
}

/**
 * Why a Square sale can't be recorded as a payment, or a warning to read first. Null if there is no problem, or if the
 * user has read the warning.
 */
export function roomProblem({ seen, action, shownWarnings }: SquareHold, room: ClaimRoom): string | null {
  const { target, currency, left, settled, warning } = room;
  if (settled !== null) return settled;
  if (seen?.currency && currency && seen.currency !== currency) {
    return `This sale was paid in ${seen.currency}, and ${targetText(target)} is in ${currency}, so it wasn't claimed for it.`;
  }
  const amount = seen?.amount ?? null;
  const fits = left === null || (amount === null ? left > 0 && left === seen?.owed : amount <= left);
  const isFinished = action === "finish_claim";
  const problem = joinPresent([fits ? "" : tooMuch(amount, left, room, isFinished), warning ?? ""], " ");
  const mayGo = fits || isFinished || left > 0;
  return problem === "" || (mayGo && shownWarnings.includes(problem)) ? null : problem;
}

/** Warning for a sale that exceeds the document's balance, with advice on what to do. */
function tooMuch(
  amount: number | null,
  left: number,
  { target, currency, links }: ClaimRoom,
  isFinished: boolean,
): string {
  const document = targetText(target);
  const rest = left > 0 ? `only ${money(left, currency)}` : "nothing";
  const beside = links ? ` beside the ${links.asked} that the customer can still pay by link` : "";
  const owes =
    target.kind === "quote"
      ? `For ${document} ${rest} is left to pay${beside}`
      : `In Zoho Books ${document} owes ${rest}`;
  if (isFinished) {
    return `${owes}. Finish the claim once more if that is this sale's own payment, or else undo the claim.`;
  }
  const sale = amount === null ? "this sale" : `this sale of ${money(amount, currency)}`;
  const again = left > 0 ? "Claim it once more only if it paid for something else too." : "";
  return joinPresent([`${owes}, so ${sale} wasn't claimed for it.`, links?.howToEnd ?? "", again], " ");
}
