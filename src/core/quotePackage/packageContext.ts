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

/**
 * Several quotes of one customer that are combined into one PDF and one payment link. `estimateIDs` has the order of
 * the quotes in both.
 */
export interface AskedPackage {
  readonly organizationID: string;
  readonly customerID: string;
  readonly estimateIDs: readonly string[];
}

export interface PackageQuote {
  readonly estimateID: string;
  /** Number of the quote, such as "QT-501". May be empty. */
  readonly number: string;
  readonly total: Decimal;
  /** Amount that can still be requested for the quote. The deposits and credits in `deductibles` aren't subtracted yet. */
  readonly left: Decimal;
  /** Deposits that the customer has already paid for this quote. They aren't subtracted from `left` yet. */
  readonly ownDeposits: readonly Deductible[];
  /** Why no more money can be requested for the quote. Null if more can. */
  readonly settled: string | null;
}

/**
 * Quotes that are paid together, with their deposits and credits. Amounts that an existing payment link uses still
 * count as available.
 */
export interface PackageContext {
  /**
   * False if the company's service isn't set up for Square. It can't make payment links then, but the quotes can be
   * saved as a PDF.
   */
  readonly isConfigured: boolean;
  readonly currency: string;
  readonly quotes: readonly PackageQuote[];
  /** Deposits and credits that can be deducted, deposits first. */
  readonly deductibles: readonly Deductible[];
  /**
   * Payment link for exactly these quotes, with the amounts that are still unpaid. Null if there is none that can be
   * paid.
   */
  readonly link: PaymentLink | null;
  /** Quotes that can't get a new payment link, because they have an unfinished one that was made outside this app. */
  readonly blocks: readonly PackageBlock[];
  /**
   * Message from the service if it couldn't list all of the customer's credits. Null if the list in `deductibles` is
   * complete.
   */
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

/**
 * Adds the payment link to `context`. If `context` may already have another link, call `contextFor` first to subtract
 * that link's amounts.
 */
export function withLink(context: PackageContext, link: PaymentLink): PackageContext {
  const held = link.combined?.deductions ?? [];
  const unlisted = held.filter(({ id }) => !withID(context.deductibles, id));
  return { ...context, deductibles: [...context.deductibles, ...unlisted.map(usedUp)], link };
}

/**
 * Returns the amounts available for a payment link. Subtracts what the existing link uses, unless it has the charges
 * and deductions in `terms`.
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

/** Subtracts what the customer has already paid with the payment link. The money covers the first quote, then the next. */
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

/** Reads a deposit or credit from a row of a response. Null if its ID is missing or all of it has been used. */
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

/**
 * Adds back the part of a deposit or credit that the existing payment link uses, because the user may request the same
 * link again.
 */
function withHeld(deductible: Deductible, held: readonly Deduction[]): Deductible {
  const amount = withID(held, deductible.id)?.amount;
  if (!amount) return deductible;
  const { total, available } = deductible;
  const together = available.plus(amount);
  return { ...deductible, available: total.gt(Decimal.zero) ? lesser(together, total) : together };
}

/**
 * Deposit or credit that the package's payment link has used up. The service no longer lists it, so it is restored from
 * the link's deduction.
 */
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
