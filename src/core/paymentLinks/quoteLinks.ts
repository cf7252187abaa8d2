import { PlandrelError } from "../plandrel/plandrelError";
import { atLeastZero, lesser } from "../quotePackage/deductible";
import { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { type JSONObject, JSONValue, objectValue } from "../values/json";
import { joinPresent } from "../values/text";
import { fieldText } from "../zoho/fields";
import { fieldAmount, PaymentLink, paymentLink } from "./paymentLink";

const UNREADABLE_LINK =
  "This quote has a payment link that Tessan can't read, so no new one can be requested here. Look at it in the Plandrel.";

/** Identifies a quote in Books. */
export interface AskedQuote {
  readonly organizationID: string;
  readonly estimateID: string;
}

export interface QuoteLinks {
  readonly links: readonly PaymentLink[];
  /** Amount requested by all payment links of the quote, including links that weren't made with this app. */
  readonly asked: Decimal;
  /**
   * Message that no new payment link can be requested, because the quote has one that this app can't manage. Null if it
   * has none.
   */
  readonly other: string | null;
}

/** Reads a quote's payment links from a response. Throws if the response is about another quote. */
export function quoteLinks(answer: JSONObject, quote: AskedQuote, service: string): QuoteLinks {
  const rows = Array.isArray(answer.links) ? answer.links : [];
  const read = rows.map(row => readableLink(objectValue(row) ?? {}, quote, service));
  const links = read.filter(link => link !== null);
  if (!links.every(link => link.organizationID === quote.organizationID && link.estimateID === quote.estimateID)) {
    throw new PlandrelError("unavailable", "The Plandrel answered about another quote. Try again.");
  }
  const other = objectValue(answer.other);
  const asked =
    stillAsked(JSONValue.number(answer.asked), links) ??
    Decimal.sum([...links.map(askedBy), fieldAmount(other?.amount)]);
  // If an amount was requested but no list came, some link can't be read.
  const isUnreadable = links.length < rows.length || (rows !== answer.links && !asked.isZero());
  return { links, asked, other: other ? otherLink(other) : isUnreadable ? UNREADABLE_LINK : null };
}

/**
 * Amount that a payment link requests, less refunds. For a cancelled link, only what the customer had already paid
 * counts.
 */
export function askedBy(link: PaymentLink): Decimal {
  return atLeastZero(everAskedBy(link).minus(wentBack(link)));
}

/**
 * Amount requested by payment links that are missing in `links`, because the app can't read or manage them. `asked`
 * includes their amounts.
 */
export function askedElsewhere({ asked, links }: QuoteLinks): Decimal {
  return atLeastZero(asked.minus(Decimal.sum(links.map(askedBy))));
}

/** Subtracts refunds from the requested amount, unless the service has already done so. */
function stillAsked(asked: Decimal | null, links: readonly PaymentLink[]): Decimal | null {
  const isCounted = asked?.gte(Decimal.sum(links.map(everAskedBy)));
  return asked && isCounted ? asked.minus(Decimal.sum(links.map(wentBack))) : asked;
}

function everAskedBy({ state, amount, collected }: PaymentLink): Decimal {
  return state === "cancelled" ? lesser(amount, collected) : amount;
}

/**
 * Refunded amount of a payment link. If the link is for several quotes, partial refunds are ignored, because their
 * quote is unknown.
 */
function wentBack(link: PaymentLink): Decimal {
  const { refunded, collected, combined } = link;
  if (PaymentLink.isPayable(link) || (combined && refunded.lt(collected))) return Decimal.zero;
  return lesser(refunded, everAskedBy(link));
}

/**
 * Reads a payment link from a response. Null if a link of this quote is unreadable, so that its other links are still
 * shown. Throws for another quote's link, because the response is wrong.
 */
function readableLink(row: JSONObject, { organizationID, estimateID }: AskedQuote, service: string) {
  try {
    return paymentLink(row, service);
  } catch (error) {
    const isOfQuote =
      JSONValue.string(row.organizationId) === organizationID && JSONValue.string(row.estimateId) === estimateID;
    if (isOfQuote) return null;
    throw error;
  }
}

/**
 * Message about a link made elsewhere: "This quote has an unfinished payment link for $500.00 made in the Plandrel by
 * Dana Whitfield. …"
 */
function otherLink({ source, ownerName, amount, currency }: JSONObject): string {
  const [place, owner, asked] = [fieldText(source) || "plandrel", fieldText(ownerName), fieldAmount(amount)];
  const parts = [
    "This quote has an unfinished payment link",
    asked.isZero() ? "" : `for ${Format.price(asked, fieldText(currency).toUpperCase())}`,
    place === "plandrel" ? "made in the Plandrel" : "made elsewhere",
    owner && `by ${owner}`,
  ];
  return `${joinPresent(parts, " ")}. Finish or cancel it there to request another here.`;
}
