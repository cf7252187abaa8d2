import { Decimal } from "../values/decimal";
import { withID } from "../values/lists";
import { atLeastZero, type Deductible, type Deduction, lesser } from "./deductible";
import type { PackageContext, PackageQuote } from "./packageContext";
import type { PackageTerms, QuoteCharge } from "./packageTerms";

export interface PlannedQuote extends PackageQuote, QuoteCharge {}

/** Charges and deductions of a package while the user edits them. They may be invalid, so check them with `planProblems`. */
export interface PackagePlan extends PackageTerms {
  readonly currency: string;
  readonly quotes: readonly PlannedQuote[];
}

export interface PlanTotals {
  readonly total: Decimal;
  /** Part of `total` that is already covered by earlier payments, credits or payment requests. */
  readonly earlier: Decimal;
  readonly deposits: Decimal;
  readonly credits: Decimal;
  readonly dueNow: Decimal;
}

/** Calculates what the customer pays for each quote of a package. An existing payment link keeps its amounts. */
export function startingPlan(
  context: PackageContext,
  ticked: ReadonlySet<string>,
  before: readonly Deduction[] = [],
): PackagePlan {
  const { currency, quotes, deductibles, link } = context;
  const asked = link?.combined;
  const charges = new Map(asked?.quotes.map(({ estimateID, charge }) => [estimateID, charge]));
  const planned = quotes.map(quote => ({ ...quote, charge: charges.get(quote.estimateID) ?? quote.left }));
  const plan: PackagePlan = { currency, quotes: planned, deductions: asked?.deductions ?? [] };
  if (asked) return plan;
  const less = deductibles
    .filter(({ id }) => ticked.has(id))
    .reduce((sum, deductible) => {
      const placed = deduct(sum, deductible, withID(before, deductible.id)?.estimateID ?? "");
      const quote = placed === sum ? quoteWithRoom(sum, deductible) : null;
      return quote ? deduct(sum, deductible, quote.estimateID) : placed;
    }, plan);
  return { ...less, quotes: less.quotes.map(quote => ({ ...quote, charge: atLeastZero(room(less, quote)) })) };
}

/** Chooses the quote from which a deposit or credit is deducted. Null if no quote has an unpaid amount. */
export function quoteWithRoom(plan: PackagePlan, { id, available }: Deductible): PlannedQuote | null {
  const own = plan.quotes.filter(({ ownDeposits }) => withID(ownDeposits, id));
  const quotes = own.length > 0 ? own : plan.quotes;
  const fits = (quote: PlannedQuote) => quote.charge.gt(Decimal.zero) && roomFor(plan, quote, id).gte(available);
  return quotes.find(fits) ?? quotes.find(quote => roomFor(plan, quote, id).gt(Decimal.zero)) ?? null;
}

/** Deducts a deposit or credit from the quote `estimateID`, or moves it there. Returns `plan` itself if nothing changes. */
export function deduct(plan: PackagePlan, deductible: Deductible, estimateID: string): PackagePlan {
  const { kind, id, number, available } = deductible;
  const before = withID(plan.deductions, id);
  const others = before ? givenBack(plan, before) : plan;
  const quote = others.quotes.find(each => each.estimateID === estimateID);
  if (!quote || before?.estimateID === estimateID) return plan;
  const amount = lesser(available, roomFor(others, quote, id));
  if (!amount.gt(Decimal.zero)) return plan;
  const lowered = quote.charge.minus(amount);
  const charge = before && lowered.gt(Decimal.zero) ? lowered : quote.charge;
  const deductions = [...others.deductions, { kind, id, number, estimateID, amount }];
  return asOwed(withCharge({ ...others, deductions }, estimateID, charge), id, estimateID);
}

/**
 * Removes a deduction and charges its amount instead. Charges nothing if it was a deposit for this quote, which is
 * already paid.
 */
export function withoutDeduction(plan: PackagePlan, id: string): PackagePlan {
  const deduction = withID(plan.deductions, id);
  if (!deduction) return plan;
  const others = givenBack(plan, deduction);
  const isOwn = plan.quotes.some(quote => quote.estimateID === deduction.estimateID && withID(quote.ownDeposits, id));
  return asOwed(isOwn ? { ...plan, deductions: others.deductions } : others, id);
}

export function withCharge(plan: PackagePlan, estimateID: string, charge: Decimal): PackagePlan {
  return changed(plan, estimateID, () => charge);
}

export function deducted({ deductions }: PackageTerms, estimateID: string): Decimal {
  return Decimal.sum(deductions.filter(each => each.estimateID === estimateID).map(({ amount }) => amount));
}

/** Unpaid amount of a quote, before the deposits and credits in `plan` are deducted. */
export function leftOf(plan: PackagePlan, quote: PlannedQuote): Decimal {
  return atLeastZero(room(plan, quote).plus(deducted(plan, quote.estimateID)));
}

/** Part of a quote's total that is already covered by earlier payments, credits or payment requests. */
export function earlierOf(plan: PackagePlan, quote: PlannedQuote): Decimal {
  return quote.total.minus(leftOf(plan, quote));
}

export function planTotals(plan: PackagePlan): PlanTotals {
  const { quotes, deductions } = plan;
  const [deposits, credits] = [
    deductions.filter(({ kind }) => kind === "deposit"),
    deductions.filter(({ kind }) => kind !== "deposit"),
  ];
  return {
    total: Decimal.sum(quotes.map(({ total }) => total)),
    earlier: Decimal.sum(quotes.map(quote => earlierOf(plan, quote))),
    deposits: Decimal.sum(deposits.map(({ amount }) => amount)),
    credits: Decimal.sum(credits.map(({ amount }) => amount)),
    dueNow: Decimal.sum(quotes.map(({ charge }) => charge)),
  };
}

/**
 * Unpaid amount of a quote, after the plan's deductions and the deposits paid for the quote. Negative if these are
 * higher than the amount due.
 */
export function room(plan: PackagePlan, { estimateID, left, ownDeposits }: PlannedQuote): Decimal {
  const counted = ownDeposits.map(({ id, available }) => {
    const deduction = withID(plan.deductions, id);
    if (!deduction) return available;
    // If the deposit is deducted from another quote, what was paid for that quote is used first.
    const other = plan.quotes.find(each => each.estimateID === deduction.estimateID && each.estimateID !== estimateID);
    const others = (other && withID(other.ownDeposits, id)?.available) ?? Decimal.zero;
    return atLeastZero(available.minus(atLeastZero(deduction.amount.minus(others))));
  });
  return left.minus(Decimal.sum(counted)).minus(deducted(plan, estimateID));
}

/**
 * Maximum amount of the deposit or credit `id` that the quote can use. If `room` has already subtracted this deposit,
 * adds it back.
 */
function roomFor(plan: PackagePlan, quote: PlannedQuote, id: string): Decimal {
  return room(plan, quote).plus(withID(quote.ownDeposits, id)?.available ?? Decimal.zero);
}

/** Removes a deduction and adds its amount to the quote's charge. */
function givenBack(plan: PackagePlan, deduction: Deduction): PackagePlan {
  const { estimateID, amount } = deduction;
  const deductions = plan.deductions.filter(each => each !== deduction);
  return changed({ ...plan, deductions }, estimateID, charge => charge.plus(amount));
}

/**
 * Limits charges to the unpaid amounts after the deduction `id` has changed. `target` is the quote from which it is now
 * deducted, if any.
 */
function asOwed(plan: PackagePlan, id: string, target = ""): PackagePlan {
  const quotes = plan.quotes.map(quote => {
    const isMeant = quote.estimateID === target || withID(quote.ownDeposits, id) !== null;
    return isMeant ? { ...quote, charge: lesser(quote.charge, atLeastZero(room(plan, quote))) } : quote;
  });
  return { ...plan, quotes };
}

function changed(plan: PackagePlan, estimateID: string, change: (charge: Decimal) => Decimal): PackagePlan {
  const quotes = plan.quotes.map(quote =>
    quote.estimateID === estimateID ? { ...quote, charge: change(quote.charge) } : quote,
  );
  return { ...plan, quotes };
}
