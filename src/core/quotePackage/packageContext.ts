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

/** Quotes of one customer, in the package's order. */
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
  /** To collect, before any deduction. */
  readonly left: Decimal;
  /**
   * Those of the deductibles that were paid for it. `left` is without them: what the plan deducts nowhere counts toward the
   * quote all the same.
   */
  readonly ahead: readonly Deductible[];
  /** Why nothing can be asked for it any more, in a sentence. Null while something may be. */
  readonly settled: string | null;
}

/**
 * What the service says of a package. Its own link doesn't stand in its way: what that asks is still left here, and what it
 * deducts is available. `contextFor` has it as it is for other terms than the link's.
 */
export interface PackageContext {
  /** Without Square the service makes no link, but the package can be planned. */
  readonly isConfigured: boolean;
  readonly currency: string;
  readonly quotes: readonly PackageQuote[];
  /** Deposits first. */
  readonly deductibles: readonly Deductible[];
  /** The one that the person has for exactly this package, while the customer can pay it. It charges what isn't paid yet. */
  readonly link: PaymentLink | null;
  /** Quotes that have a link made elsewhere, which stops a new one. */
  readonly blocks: readonly PackageBlock[];
  /** The service's sentence on why credits are missing. */
  readonly creditsProblem: string | null;
}

interface PackageBlock {
  readonly estimateID: string;
  readonly number: string;
  readonly message: string;
}

/** Throws for an answer about other quotes. */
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

/** After the service has made it on terms that the context is for. */
export function withLink(context: PackageContext, link: PaymentLink): PackageContext {
  const held = link.combined?.deductions ?? [];
  const unlisted = held.filter(({ id }) => !withID(context.deductibles, id));
  return { ...context, deductibles: [...context.deductibles, ...unlisted.map(usedUp)], link };
}

/**
 * The package's own link can be finished on its own terms. To any other request it is one more link: what it asks has been
 * asked for, and what it deducts is used.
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
  const others = quotes.map(quote => ({ ...lessAsked(quote, combined), ahead: free(quote.ahead) }));
  return { ...context, quotes: others, deductibles: free(deductibles), link: null };
}

/** Of a link that was partly paid only the rest is due. What was paid comes off its quotes in their order. */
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

/** Null for a row that names none, and when nothing of it is left. */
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
  return { estimateID, number: fieldText(row.number), total, left, ahead: [], settled: null };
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

/** What the package's own link deducts isn't free any more, but the link can still be finished with it. */
function withHeld(deductible: Deductible, held: readonly Deduction[]): Deductible {
  const amount = withID(held, deductible.id)?.amount;
  if (!amount) return deductible;
  const { total, available } = deductible;
  const together = available.plus(amount);
  return { ...deductible, available: total.gt(Decimal.zero) ? lesser(together, total) : together };
}

/** The service lists no deposit or credit that is used up, not even by the package's own link. */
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
