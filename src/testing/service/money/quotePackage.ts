/*
 * Plays the service's side of one payment link for several quotes of a customer. Reading a package
 * shows what is left to ask on each quote, which deposits and credits can be used, and whether a
 * link already exists; making one tests the request against the same figures. Those figures are
 * worked out anew from `SquareLinks` and `customerFunds` at each request, so nothing is kept here.
 * The rows of the links themselves come from the single-quote module.
 */
import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import { Decimal } from "../../../core/values/decimal";
import { type JSONObject, objectArray } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import { type Answer, Refusal, type RouteRequest, type Routes } from "../routes";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents } from "../zoho/zohoDocuments";
import { customerFunds, GiftCards } from "./customerFunds";
import { isSomebodyElses, linkRow } from "./paymentLinks";
import { askedOf, deductionsOf, isUnfinished, type LinkShare, type SquareLink, SquareLinks } from "./squareLinks";

export const QUOTE_PACKAGE = "GET /api/tessan/payment-links/combined";
export const CREATE_COMBINED_LINK = "POST /api/tessan/payment-links/combined";
export const FIND_GIFT_CARD = "POST /api/tessan/payment-links/combined/gift-card";

const NO_QUOTES = new Refusal(404, { error: "Zoho Books has no such quotes of this customer.", code: "not_found" });
const NO_CARD = new Refusal(404, { error: "Square has no gift card with that number.", code: "not_found" });
const IMPOSSIBLE = new Refusal(409, { error: "That can't be asked of these quotes any more.", code: "conflict" });

export const quotePackageRoutes: Routes = {
  [QUOTE_PACKAGE]: { scope: "payments", answer: read },
  [CREATE_COMBINED_LINK]: { scope: "payments", answer: make },
  [FIND_GIFT_CARD]: { scope: "payments", answer: findGiftCard },
};

function read(request: RouteRequest): Answer {
  const { zoho, query, person } = request;
  const [links, ids] = [zoho.of(SquareLinks), fieldText(query.estimateIds).split(",")];
  // The whole package fails if one ID is wrong, so the client never gets a partial list.
  const quotes = quotesOf(zoho, query.customerId, ids);
  if (!quotes) return NO_QUOTES;
  // The joined IDs must be equal, so a link matches only with the same quotes in the same order:
  // "501,502" doesn't find a link made for "502,501".
  const own = links.all.find(
    link =>
      !link.owner && isUnfinished(link) && link.shares.map(({ quote }) => quote.estimate_id).join() === ids.join(),
  );
  // The user's own link is left out of the sums. Otherwise the quotes would seem to have less left
  // to ask, only because of the link that is being shown.
  const others = links.all.filter(link => link !== own);
  // Leaves out only colleagues' links, because the app recognises the user's own.
  const colleagues = links.all.filter(({ owner }) => owner !== null).map(({ retainerID }) => retainerID);
  // Includes used funds, with what is still available of each. Below, only credits have a `kind`,
  // which separates them from deposits; gift cards are left out because the client finds those by
  // number.
  const funds = customerFunds(zoho, query.customerId);
  return {
    configured: person.configured,
    currency: quotes[0]?.currency_code,
    quotes: quotes.map(quote => quoteRow(quote, others)),
    deposits: funds.filter(({ retainerId }) => retainerId && !colleagues.includes(String(retainerId))),
    credits: funds.filter(({ kind }) => kind && kind !== "giftcard"),
    link: own && linkRow(own, request),
    other: quotes
      .filter(({ estimate_id }) => links.ofQuote(estimate_id).some(isSomebodyElses))
      .map(({ estimate_id, estimate_number }) => ({ estimateId: estimate_id, number: estimate_number })),
    creditsProblem: links.squareAnswers ? null : "Square didn't answer, so some credits may be missing.",
  };
}

function make(request: RouteRequest): Answer {
  const { zoho, body } = request;
  const [links, asked] = [zoho.of(SquareLinks), objectArray(body.quotes) ?? []];
  const ids = asked.map(({ estimateId }) => fieldText(estimateId));
  const quotes = quotesOf(zoho, body.customerId, ids);
  if (!quotes) return NO_QUOTES;
  const funds = customerFunds(zoho, body.customerId);
  // Joins both lists into one, and takes each number from the customer's funds, not from the
  // request. A row that matches no fund gets no number and has nothing available.
  const deductions: readonly JSONObject[] = [body.deposits, body.credits]
    .flatMap(list => objectArray(list) ?? [])
    .map(row => ({ ...row, number: fundOf(row, funds)?.number, amount: fieldAmount(row.amount) }));
  // Pairs quotes with the requested amounts by position. This holds because `quotesOf` keeps the
  // order of the IDs and gives null when one is missing.
  const shares = quotes.map((quote, place) => ({
    quote,
    amount: fieldAmount(asked[place]?.amount),
    deductions: deductions.filter(({ estimateId }) => estimateId === quote.estimate_id),
  }));
  // A combined link needs at least two quotes, room on each of them, and enough left in the fund
  // behind each deduction.
  const isPossible =
    shares.length > 1 &&
    shares.every(share => canAsk(share, links)) &&
    deductions.every(row => fieldAmount(row.amount).lte(fieldAmount(fundOf(row, funds)?.available)));
  // The test is skipped for shares already under way. A repeated request would otherwise fail on
  // the amounts and funds its own first attempt has taken.
  if (links.isCareful && !links.underWay(shares) && !isPossible) return IMPOSSIBLE;
  return { link: linkRow(links.makeFor(shares), request) };
}

function findGiftCard({ zoho, body }: RouteRequest): Answer {
  const card = zoho.of(GiftCards).all.find(({ gan }) => gan === body.gan);
  // Looks the card up again among the customer's funds, because only that row has the available
  // amount after deductions. Without a card nothing matches, and the answer is the refusal.
  const credit = customerFunds(zoho, body.customerId).find(({ creditId }) => card && creditId === card.id);
  return credit ? { credit } : NO_CARD;
}

/** Quotes in the order of `ids`. Null if a quote is missing or belongs to another customer. */
function quotesOf(zoho: ZohoRecords, customerID: unknown, ids: readonly string[]): readonly JSONObject[] | null {
  // A missing quote adds nothing to the list, so the length below no longer equals that of `ids`.
  // An ID given twice is found twice and keeps its place.
  const quotes = ids.flatMap<JSONObject>(id => zoho.of(Documents).find("quotes", id) ?? []);
  const areTheirs = quotes.length === ids.length && quotes.every(({ customer_id }) => customer_id === customerID);
  return areTheirs ? quotes : null;
}

function fundOf({ retainerId, creditId }: JSONObject, funds: readonly JSONObject[]): JSONObject | undefined {
  // Deposits and credits have separate ID fields, so a row is matched by `retainerId` if it has
  // one and by `creditId` otherwise.
  return funds.find(fund => (retainerId ? fund.retainerId === retainerId : fund.creditId === creditId));
}

function canAsk({ quote, amount, deductions }: LinkShare, links: SquareLinks): boolean {
  // Deductions use up the quote as much as the charge does. With 119 left, a charge of 100 and a
  // deposit of 19 just fit; a cent more is refused.
  const wanted = sumOf(deductions).plus(amount);
  const isFree = !links.ofQuote(quote.estimate_id).some(isSomebodyElses);
  return isFree && amount.gt(Decimal.zero) && wanted.lte(quoteRow(quote, links.all).left);
}

/**
 * Works out what can still be asked of a quote, given the links to count: a total of 189 with 50
 * asked and 20 deducted leaves 119. The caller chooses the links: `read` leaves out the user's
 * own, `canAsk` counts all.
 */
function quoteRow({ estimate_id, estimate_number, total }: JSONObject, links: readonly SquareLink[]) {
  const asked = Decimal.sum(links.map(link => askedOf(link, estimate_id)));
  const deducted = sumOf(links.flatMap(deductionsOf).filter(({ estimateId }) => estimateId === estimate_id));
  const left = fieldAmount(total).minus(asked).minus(deducted);
  return { estimateId: estimate_id, number: estimate_number, total, asked, left };
}

function sumOf(deductions: readonly JSONObject[]): Decimal {
  // Amounts may arrive as raw fields or as decimals, so each one is converted before adding.
  return Decimal.sum(deductions.map(({ amount }) => fieldAmount(amount)));
}
