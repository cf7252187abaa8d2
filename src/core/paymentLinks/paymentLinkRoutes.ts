import type { PlandrelClient } from "../plandrel/plandrelClient";
import { PlandrelError } from "../plandrel/plandrelError";
import type { Decimal } from "../values/decimal";
import { type JSONObject, JSONValue, objectValue } from "../values/json";
import { fieldText } from "../zoho/fields";
import { type PaymentLink, paymentLink } from "./paymentLink";
import { type AskedQuote, type QuoteLinks, quoteLinks } from "./quoteLinks";
import { squarePage } from "./squarePage";

const LINKS = "/api/tessan/payment-links";
const ACTIONS = `${LINKS}/actions`;

export interface LinkRequest extends AskedQuote {
  readonly customerID: string;
  readonly amount: Decimal;
}

/** What the customer can pay on an open link, as just confirmed by Square and Books. */
export interface PayableLink {
  readonly link: PaymentLink;
  /** Current address of the payment page. `link` may still have an older one. */
  readonly url: string;
  readonly amountDue: Decimal;
  readonly currency: string;
}

export async function readQuoteLinks(client: PlandrelClient, quote: AskedQuote): Promise<QuoteLinks> {
  const query = [
    ["organizationId", quote.organizationID],
    ["estimateId", quote.estimateID],
  ] as const;
  return quoteLinks(await client.send({ method: "GET", path: LINKS, query }), quote, serviceOf(client));
}

/** Requests a new payment link. Safe to repeat, because the service returns an existing unpaid link for an equal amount. */
export async function createLink(
  client: PlandrelClient,
  request: LinkRequest,
  dispatch = { sent: false },
): Promise<PaymentLink> {
  const { organizationID, estimateID, customerID, amount } = request;
  const body = { organizationId: organizationID, estimateId: estimateID, customerId: customerID, amount };
  const link = answeredLink(await client.send({ method: "POST", path: LINKS, body, dispatch }), client);
  const isForQuote =
    link.organizationID === organizationID && link.estimateID === estimateID && link.customerID === customerID;
  if (isForQuote && link.amount.eq(amount)) return link;
  const other = isForQuote ? "amount" : "quote";
  throw unusable(
    `The Plandrel answered with a link for another ${other}. Nothing was copied; choose Refresh to see this quote's links.`,
  );
}

/**
 * Changes a payment link. "check" looks for new payments in Square. "close" cancels the link only in Square, and
 * requires a reason as `note`.
 */
export async function changeLink(
  client: PlandrelClient,
  id: string,
  action: "check" | "cancel" | "close",
  note?: string,
): Promise<PaymentLink> {
  const link = answeredLink(await client.send({ method: "POST", path: ACTIONS, body: { id, action, note } }), client);
  if (link.id !== id) throw unusable("The Plandrel answered about another payment link. Try again.");
  return link;
}

/** Checks a link before it is given to the customer. Throws if it can no longer be paid. */
export async function readPayable(client: PlandrelClient, id: string): Promise<PayableLink> {
  const answer = await client.send({ method: "POST", path: ACTIONS, body: { id, action: "payable" } });
  const [row, payable] = [objectValue(answer.link), objectValue(answer.payable)];
  const [url, amountDue] = [squarePage(payable?.url, serviceOf(client)), JSONValue.number(payable?.amountDue)];
  if (!row || !payable || !url || !amountDue) {
    throw unusable("The Plandrel did not say what can be paid on this link. Nothing was sent; try again.");
  }
  const link = paymentLink(row, serviceOf(client));
  if (link.id !== id) {
    throw unusable("The Plandrel answered about another payment link. Nothing was sent; try again.");
  }
  if (!link.retainerID || fieldText(payable.retainerId) !== link.retainerID) {
    throw unusable("The Plandrel answered with another retainer invoice for this link. Nothing was sent; try again.");
  }
  return { link, url, amountDue, currency: fieldText(payable.currency).toUpperCase() || link.currency };
}

export function answeredLink(answer: JSONObject, client: PlandrelClient): PaymentLink {
  const row = objectValue(answer.link);
  if (!row) throw unusable("The Plandrel did not return the payment link. Try again.");
  return paymentLink(row, serviceOf(client));
}

function serviceOf(client: PlandrelClient): string {
  return client.session.current.baseURL;
}

function unusable(message: string): PlandrelError {
  return new PlandrelError("unavailable", message);
}
