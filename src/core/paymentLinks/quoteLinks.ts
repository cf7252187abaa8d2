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

/** A quote in Books. */
export interface AskedQuote {
  readonly organizationID: string;
  readonly estimateID: string;
}

/** What the service says of a quote's payment links. */
export interface QuoteLinks {
  readonly links: readonly PaymentLink[];
  /** What they and those made elsewhere ask of the quote. */
  readonly asked: Decimal;
  /** Why no new one can be requested here: there is one that was made elsewhere, or that can't be read. */
  readonly other: string | null;
}

/** Throws for an answer about another quote. */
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
  // Without a list, nobody knows which links ask for that.
  const isUnreadable = links.length < rows.length || (rows !== answer.links && !asked.isZero());
  return { links, asked, other: other ? otherLink(other) : isUnreadable ? UNREADABLE_LINK : null };
}

/** Of a cancelled link it is what the customer had paid. What went back to them is owed again. */
export function askedBy(link: PaymentLink): Decimal {
  return atLeastZero(everAskedBy(link).minus(wentBack(link)));
}

/** By links that the answer doesn't list. */
export function askedElsewhere({ asked, links }: QuoteLinks): Decimal {
  return atLeastZero(asked.minus(Decimal.sum(links.map(askedBy))));
}

/** The service may count what went back, or not. */
function stillAsked(asked: Decimal | null, links: readonly PaymentLink[]): Decimal | null {
  const isCounted = asked?.gte(Decimal.sum(links.map(everAskedBy)));
  return asked && isCounted ? asked.minus(Decimal.sum(links.map(wentBack))) : asked;
}

function everAskedBy({ state, amount, collected }: PaymentLink): Decimal {
  return state === "cancelled" ? lesser(amount, collected) : amount;
}

/** Of a link for several quotes nobody says which of them a part was for. */
function wentBack(link: PaymentLink): Decimal {
  const { refunded, collected, combined } = link;
  if (PaymentLink.isPayable(link) || (combined && refunded.lt(collected))) return Decimal.zero;
  return lesser(refunded, everAskedBy(link));
}

/** Null for an unreadable one of this quote: it must not hide the others. */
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

/** "This quote has an unfinished payment link for $500.00 made in the Plandrel by Dana Whitfield. …" */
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
