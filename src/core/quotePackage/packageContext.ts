import { fieldAmount, PaymentLink, paymentLink } from "../paymentLinks/paymentLink";
import { PlandrelError } from "../plandrel/plandrelError";
import { Decimal } from "../values/decimal";
import { deepEqual } from "../values/equal";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../values/json";
import { withID } from "../values/lists";
import { fieldText } from "../zoho/fields";
import { atLeastZero, type Deductible, type Deduction, deductibleName, lesser } from "./deductible";
import { deducted } from "./packagePlan";
import { areSameTerms, type PackageTerms } from "./packageTerms";

/** Quotes of one customer, in the order of the package. */
export interface AskedPackage {
  readonly organizationID: string;
  readonly customerID: string;
  readonly estimateIDs: readonly string[];
}

export interface PackageQuote {
  readonly estimateID: string;
  /** May be empty. */
  readonly number: string;
  readonly total: Decimal;
  /** Amount that can still be collected, before any deduction. */
  readonly left: Decimal;
  /**
   * Deposits that were paid for this quote. `left` still includes them. They count toward the quote even if the plan
   * doesn't deduct them.
   */
  readonly ownDeposits: readonly Deductible[];
  /** Why no more money can be requested for the quote. Null if some can. */
  readonly settled: string | null;
}

/**
 * What the service says about a package: its quotes, and the deposits and credits to deduct. Amounts that the package's
 * own link uses count as free, because the link can be finished. For any other request, use `contextFor`.
 */
export interface PackageContext {
  /** False if the service isn't set up for Square. It then makes no link, but the package can be planned. */
  readonly isConfigured: boolean;
  readonly currency: string;
  readonly quotes: readonly PackageQuote[];
  /** Deposits and credits that can be deducted, deposits first. */
  readonly deductibles: readonly Deductible[];
  /** The user's link for exactly this package, if it can still be paid. Charges only what isn't paid yet. */
  readonly link: PaymentLink | null;
  /** Quotes with a link that was made elsewhere, which prevents a new link. */
  readonly blocks: readonly PackageBlock[];
  /** Why credits are missing, in the service's words. Null if none are. */
  readonly creditsProblem: string | null;
}

interface PackageBlock {
  readonly estimateID: string;
  readonly number: string;
  readonly message: string;
}

/** Reads a package from a response. Throws if the response is about other quotes. */
export function packageContext(answer: JSONObject, asked: AskedPackage, service: string): PackageContext {
  const quotes = rows(answer.quotes).map(packageQuote);
  if (!isAbout(quotes, asked)) throw otherQuotes();
  const context: PackageContext = {
    isConfigured: JSONValue.bool(answer.configured) ?? false,
    currency: fieldText(answer.currency).toUpperCase(),
    quotes,
    deductibles: [...rows(answer.deposits), ...rows(answer.credits)].flatMap(row => deductible(row) ?? []),
    link: null,
    blocks: rows(answer.other)
      .map(block)
      .filter(({ estimateID }) => asked.estimateIDs.includes(estimateID)),
    creditsProblem: fieldText(answer.creditsProblem) || null,
  };
  const link = ownLink(answer.link, asked, service);
  const terms = link?.combined;
  if (!terms || link.state === "cancelled") return context;
  if (!PaymentLink.isPayable(link)) return { ...context, quotes: quotes.map(quote => lessAsked(quote, terms)) };
  const held = terms.deductions;
  return withLink({ ...context, deductibles: context.deductibles.map(each => withHeld(each, held)) }, link);
}

/** Adds a link that the service has just made. `context` has to be for the terms of this link. */
export function withLink(context: PackageContext, link: PaymentLink): PackageContext {
  const held = link.combined?.deductions ?? [];
  const unlisted = held.filter(({ id }) => !withID(context.deductibles, id));
  return { ...context, deductibles: [...context.deductibles, ...unlisted.map(usedUp)], link };
}

/**
 * Amounts available to a request with these terms. If they are the terms of the package's own link, the request
 * finishes that link. If not, it makes another link, and the first one's amounts are no longer free.
 */
export function contextFor(context: PackageContext, terms: PackageTerms): PackageContext {
  const own = context.link?.combined;
  return own && !areSameTerms(own, terms) ? besideLink(context) : context;
}

export function besideLink(context: PackageContext): PackageContext {
  const { quotes, deductibles, link } = context;
  if (!link?.combined) return context;
  const { combined } = link;
  const free = (all: readonly Deductible[]) =>
    all.map(each => {
      const available = each.available.minus(withID(combined.deductions, each.id)?.amount ?? Decimal.zero);
      return { ...each, available: atLeastZero(available) };
    });
  const others = quotes.map(quote => ({ ...lessAsked(quote, combined), ownDeposits: free(quote.ownDeposits) }));
  return { ...context, quotes: others, deductibles: free(deductibles), link: null };
}

/** Subtracts what the customer has already paid by the package's link, from its quotes in order. */
export function withoutPaid(context: PackageContext): PackageContext {
  const { link, quotes } = context;
  if (!link?.combined) return context;
  const { combined } = link;
  let paid = link.collected;
  const shares = combined.quotes.map(({ charge }) => {
    const share = lesser(paid, charge);
    paid = paid.minus(share);
    return share;
  });
  const rest = (amount: Decimal, place: number) => atLeastZero(amount.minus(shares[place] ?? Decimal.zero));
  const charged = combined.quotes.map((quote, place) => ({ ...quote, charge: rest(quote.charge, place) }));
  return {
    ...context,
    quotes: quotes.map((quote, place) => ({ ...quote, left: rest(quote.left, place) })),
    link: { ...link, combined: { ...combined, quotes: charged } },
  };
}

/** Reads a deposit or credit from a row of a response. Null if its ID is missing or nothing is left of it. */
export function deductible(row: JSONObject): Deductible | null {
  const [name, total, free] = [deductibleName(row), JSONValue.number(row.total), JSONValue.number(row.available)];
  if (!name || !total || !free) return null;
  const available = name.kind === "deposit" || total.gt(Decimal.zero) ? lesser(free, total) : free;
  return available.gt(Decimal.zero) ? { ...name, date: fieldText(row.date), total, available } : null;
}

function packageQuote(row: JSONObject): PackageQuote {
  const [estimateID, total] = [fieldText(row.estimateId), JSONValue.number(row.total)];
  if (!total) throw otherQuotes();
  const left = atLeastZero(JSONValue.number(row.left) ?? total.minus(fieldAmount(row.asked)));
  return { estimateID, number: fieldText(row.number), total, left, ownDeposits: [], settled: null };
}

function lessAsked(quote: PackageQuote, terms: PackageTerms): PackageQuote {
  const { estimateID, left } = quote;
  const charge = terms.quotes.find(each => each.estimateID === estimateID)?.charge ?? Decimal.zero;
  return { ...quote, left: atLeastZero(left.minus(charge).minus(deducted(terms, estimateID))) };
}

function ownLink(value: unknown, asked: AskedPackage, service: string): PaymentLink | null {
  const row = objectValue(value);
  const link = row && paymentLink(row, service);
  const isOwn = link?.organizationID === asked.organizationID && link.customerID === asked.customerID;
  return isOwn && isAbout(link.combined?.quotes ?? [], asked) ? link : null;
}

/** Makes the amount that the package's own link deducts available again, because the link can still be finished with it. */
function withHeld(deductible: Deductible, held: readonly Deduction[]): Deductible {
  const amount = withID(held, deductible.id)?.amount;
  if (!amount) return deductible;
  const { total, available } = deductible;
  const together = available.plus(amount);
  return { ...deductible, available: total.gt(Decimal.zero) ? lesser(together, total) : together };
}

/** Deposit or credit that the package's own link uses up. The service no longer lists it. */
function usedUp({ kind, id, number, amount }: Deduction): Deductible {
  return { kind, id, number, date: "", total: amount, available: amount };
}

function block({ estimateId, number, message }: JSONObject): PackageBlock {
  return {
    estimateID: fieldText(estimateId),
    number: fieldText(number),
    message: fieldText(message) || "This quote has an unfinished payment link made elsewhere.",
  };
}

function isAbout(quotes: readonly { readonly estimateID: string }[], { estimateIDs }: AskedPackage): boolean {
  return deepEqual(
    quotes.map(({ estimateID }) => estimateID),
    estimateIDs,
  );
}

function otherQuotes(): PlandrelError {
  return new PlandrelError("unavailable", "The Plandrel answered about other quotes. Try again.");
}

function rows(value: unknown): readonly JSONObject[] {
  return objectArray(value) ?? [];
}
