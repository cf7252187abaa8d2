/*
 * Plays the service's payment links: the client lists, creates, checks, cancels and closes them,
 * and a customer pays them on a plain web page. `SquareLinks` keeps the links, and the handlers
 * find one, test whether the step is allowed and answer with `linkRow`. Links with an `owner`
 * belong to colleagues; the client learns of them only as an obstacle, by name and amount. The
 * combined links of several quotes use the same rows and the same ownership test.
 */
import { typedCharge } from "../../../core/paymentLinks/typedCharge";
import { Decimal } from "../../../core/values/decimal";
import { Format } from "../../../core/values/format";
import { type JSONObject, JSONValue } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import { nth } from "../company/companyContacts";
import { type Answer, Refusal, type RouteRequest, type Routes, webPage } from "../routes";
import { Documents } from "../zoho/zohoDocuments";
import {
  amountDue,
  askedOf,
  collected,
  isUnfinished,
  type LinkShare,
  linkState,
  type SquareLink,
  SquareLinks,
  shareOf,
} from "./squareLinks";

export const PAYMENT_LINKS = "GET /api/tessan/payment-links";
export const CREATE_LINK = "POST /api/tessan/payment-links";
/** Tests add a query such as "?action=check" to match only one action. */
export const LINK_ACTION = "POST /api/tessan/payment-links/actions";

const PAY_PAGE = "/pay-invoice";
const SQUARE_SANDBOX = "https://squareupsandbox.com";
const NO_NOTE = new Refusal(400, { error: "Say why the link is closed by hand.", code: "invalid_request" });
const OVER = new Refusal(409, { error: "This payment link can't be paid or cancelled any more.", code: "conflict" });

/**
 * The pay page needs no scope, since a customer opens it from the link alone.
 */
export const paymentLinkRoutes: Routes = {
  [PAYMENT_LINKS]: { scope: "payments", answer: linksOfQuote },
  [CREATE_LINK]: { scope: "payments", answer: make },
  [LINK_ACTION]: { scope: "payments", answer: act },
  [`GET ${PAY_PAGE}`]: { scope: null, answer: payPage },
  [`POST ${PAY_PAGE}`]: { scope: null, answer: pay },
};

/**
 * Only the user's own links are returned as rows, but `asked` adds up those of colleagues too, so
 * the client can tell how much of the quote is already requested.
 */
function linksOfQuote(request: RouteRequest): Answer {
  const { estimateId } = request.query;
  const links = request.zoho.of(SquareLinks).ofQuote(estimateId);
  // A colleague's finished links don't count here, only one still under way.
  const other = links.find(isSomebodyElses);
  return {
    links: links.filter(({ owner }) => owner === null).map(link => linkRow(link, request, estimateId)),
    asked: Decimal.sum(links.map(link => askedOf(link, estimateId))),
    other: other && {
      ownerName: other.owner,
      amount: askedOf(other, estimateId),
      currency: other.quote.currency_code,
    },
  };
}

function make(request: RouteRequest): Answer {
  const { zoho, body } = request;
  const [links, quote] = [zoho.of(SquareLinks), zoho.of(Documents).find("quotes", fieldText(body.estimateId))];
  // The customer must match as well, so a quote ID paired with the wrong customer is answered like
  // a missing quote.
  if (!quote || quote.customer_id !== body.customerId) {
    return new Refusal(404, { error: "Zoho Books has no such quote of this customer.", code: "not_found" });
  }
  const other = links.ofQuote(quote.estimate_id).find(isSomebodyElses);
  if (other) return new Refusal(409, { error: `${other.owner} has a payment link for this quote.`, code: "conflict" });
  const amount = JSONValue.number(body.amount);
  // The amount must be a number above zero in whole cents. 10.50 passes; 10.005 differs from its
  // rounded value and is refused, as are zero and a missing amount.
  if (!amount?.gt(Decimal.zero) || !amount.eq(amount.rounded(2))) {
    return new Refusal(400, { error: "That amount can't be charged.", code: "invalid_request" });
  }
  return { link: linkRow(links.make(quote, amount), request) };
}

function act(request: RouteRequest): Answer {
  const { person, zoho, body } = request;
  const [links, note] = [zoho.of(SquareLinks), fieldText(body.note)];
  const found = links.find(body.id);
  // A colleague's link is reported as missing, so none of the actions below can touch it.
  if (!found || found.owner) return new Refusal(404, { error: "There is no such payment link.", code: "not_found" });
  switch (body.action) {
    case "check":
      return { link: linkRow(links.check(found), request) };
    case "cancel":
      return canCancel(found) ? { link: linkRow(links.cancel(found), request) } : OVER;
    case "close":
      // The note is required, because the closed link keeps it together with the name of the
      // person who closed it.
      return note ? { link: linkRow(links.closeByHand(found, person.rep?.name ?? "", note), request) } : NO_NOTE;
    case "payable":
      // The link is checked before the amount due is worked out, so payments noticed by the check
      // are already considered.
      return payable(linkRow(links.check(found), request), found);
    default:
      // An unknown action is a mistake in the test or the app, so it throws instead of giving a
      // refusal the app might handle.
      throw new Error(`The stand-in can't ${body.action} a payment link.`);
  }
}

function payable(link: JSONObject, found: SquareLink): Answer {
  const { url, currency, retainerId } = link;
  // Paid, cancelled and unfinished links all get the same conflict; only an open one has an amount
  // to pay.
  return link.state === "open" ? { link, payable: { url, amountDue: amountDue(found), currency, retainerId } } : OVER;
}

function payPage({ zoho, query }: RouteRequest): Answer {
  const links = zoho.of(SquareLinks);
  const link = links.find(query.link);
  if (!link) return new Refusal(404);
  const title = `Invoice ${links.retainerNumber(link)}`;
  // Without a form, a customer who returns to a finished link can't send another payment from the
  // page.
  if (linkState(link) !== "open") return webPage(`${title} can't be paid, or has been.`);
  const field = `<input name="amount" aria-label="Amount" value="${Format.amountText(amountDue(link))}">`;
  // The form has no action, so it posts to the page's own address and keeps `?link=…`, from which
  // `pay` finds the link.
  return webPage(`${title}, for play money<form method="post">${field} <button>Pay</button></form>`);
}

function pay(request: RouteRequest): Answer {
  const { zoho, query, body } = request;
  const [links, amount] = [zoho.of(SquareLinks), typedCharge(fieldText(body.amount))];
  const link = links.find(query.link);
  // An amount that can't be read, or isn't above zero, is ignored, and the page simply appears
  // again. The state is tested here too, because the form may have been open since before the link
  // was paid.
  if (link && linkState(link) === "open" && amount?.gt(Decimal.zero)) links.pay(link.id, amount);
  return payPage(request);
}

/**
 * Payment link in the service's format, for one of the link's quotes. A service on this computer has its own payment
 * page.
 */
export function linkRow(link: SquareLink, { origin, person, zoho }: RouteRequest, estimateID?: unknown): JSONObject {
  const { id, shares, retainerID, step, payments, problem, closedByHand } = link;
  // A link can cover several quotes. The row describes the share of the quote asked about, or the
  // first share if none is named or it isn't part of the link; `combined` carries the total.
  const { quote, amount } = shareOf(link, estimateID) ?? nth(shares, 0);
  // The number is known from the start, but the row gives no address or invoice number while the
  // link is still being created. Payments outside the books are listed only after the link was
  // closed by hand.
  const [state, number] = [linkState(link), zoho.of(SquareLinks).retainerNumber(link)];
  // Only a service on plain HTTP has a pay page to open. Otherwise the address points to Square's
  // sandbox.
  const page = `${origin.startsWith("http://") ? origin : SQUARE_SANDBOX}${PAY_PAGE}?link=${id}`;
  return {
    id,
    organizationId: person.booksOrganizationId,
    estimateId: quote.estimate_id,
    estimateNumber: quote.estimate_number,
    customerId: quote.customer_id,
    currency: quote.currency_code,
    quoteTotal: quote.total,
    ...{ amount, state, problem, closedByHand },
    url: step === "creating" ? null : page,
    invoiceNumber: step === "creating" ? null : number,
    retainerId: retainerID,
    retainerNumber: number,
    payments: payments.filter(({ isInBooks }) => isInBooks),
    notInBooks: closedByHand
      ? payments
          .filter(({ isInBooks }) => !isInBooks)
          .map(({ amount }) => ({ amount, why: "The link was closed by hand." }))
      : [],
    collected: collected(link),
    waiting: state === "paid" ? "The Plandrel will record this payment in Zoho Books." : null,
    checkable: state === "open" || state === "paid",
    canCancel: canCancel(link),
    combined: shares.length > 1 ? { amount: link.amount, quotes: shares.map(shareRow) } : null,
  };
}

function shareRow({ quote, amount, deductions }: LinkShare): JSONObject {
  // Each deduction names either a deposit or a credit, and that field decides which list it goes
  // to.
  return {
    estimateId: quote.estimate_id,
    estimateNumber: quote.estimate_number,
    amount,
    deposits: deductions.filter(({ retainerId }) => retainerId),
    credits: deductions.filter(({ creditId }) => creditId),
  };
}

function canCancel(link: SquareLink): boolean {
  // A single payment, even a partial one, rules out cancelling, since money has then been taken.
  return isUnfinished(link) && link.payments.length === 0;
}

export function isSomebodyElses(link: SquareLink): boolean {
  // Finished links of colleagues don't block a quote. Both this module and the combined links rely
  // on this test before making a new link.
  return link.owner !== null && isUnfinished(link);
}
