import { Decimal } from "../values/decimal";
import { withID } from "../values/lists";
import { type Deductible, type Deduction, lesser } from "./deductible";
import type { PackageContext, PackageQuote } from "./packageContext";
import type { PackageTerms, QuoteCharge } from "./packageTerms";

export interface PlannedQuote extends PackageQuote, QuoteCharge {}

/** A package while a person puts it together. It may ask more than the service allows: see `planProblems`. */
export interface PackagePlan extends PackageTerms {
  readonly currency: string;
  readonly quotes: readonly PlannedQuote[];
}

export interface PlanTotals {
  readonly total: Decimal;
  /** Asked by the quotes' other links. */
  readonly earlier: Decimal;
  /** Less than the total without that where an earlier link has deducted something. */
  readonly left: Decimal;
  readonly deposits: Decimal;
  readonly credits: Decimal;
  readonly dueNow: Decimal;
}

/**
 * Asks what the package's link asks. Without one it asks for all that is left of each quote, less the ticked deposits and
 * credits. Those that were deducted before stay with their quotes, if there is room.
 */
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
  return deductibles
    .filter(({ id }) => ticked.has(id))
    .reduce((sum, deductible) => {
      const placed = deduct(sum, deductible, withID(before, deductible.id)?.estimateID ?? "");
      const quote = placed === sum ? quoteWithRoom(sum, deductible) : null;
      return quote ? deduct(sum, deductible, quote.estimateID) : placed;
    }, plan);
}

/** The quote off which a deposit or credit comes at first: the whole of it if possible. Null when none has any room. */
export function quoteWithRoom(plan: PackagePlan, { available }: Deductible): PlannedQuote | null {
  const fits = (quote: PlannedQuote) => quote.charge.gt(Decimal.zero) && room(plan, quote).gte(available);
  return plan.quotes.find(fits) ?? plan.quotes.find(quote => room(plan, quote).gt(Decimal.zero)) ?? null;
}

/**
 * Takes a deposit or credit off a quote, as much of it as has room there. One that comes from another quote lowers the
 * charge, so that as much is due as before, unless that left nothing to charge. Gives the same plan when there is no
 * room, or nothing to change.
 */
export function deduct(plan: PackagePlan, deductible: Deductible, estimateID: string): PackagePlan {
  const { kind, id, number, available } = deductible;
  const before = withID(plan.deductions, id);
  const others = withoutDeduction(plan, id);
  const quote = others.quotes.find(each => each.estimateID === estimateID);
  if (!quote || before?.estimateID === estimateID) return plan;
  const free = room(others, quote);
  const amount = lesser(available, free);
  if (!amount.gt(Decimal.zero)) return plan;
  const lowered = quote.charge.minus(amount);
  const charge = before && lowered.gt(Decimal.zero) ? lowered : quote.charge;
  const deductions = [...others.deductions, { kind, id, number, estimateID, amount }];
  return withCharge({ ...others, deductions }, estimateID, lesser(charge, free.minus(amount)));
}

/** Its quote is asked for that much more. */
export function withoutDeduction(plan: PackagePlan, id: string): PackagePlan {
  const deduction = withID(plan.deductions, id);
  if (!deduction) return plan;
  const { estimateID, amount } = deduction;
  const deductions = plan.deductions.filter(each => each !== deduction);
  return changed({ ...plan, deductions }, estimateID, charge => charge.plus(amount));
}

export function withCharge(plan: PackagePlan, estimateID: string, charge: Decimal): PackagePlan {
  return changed(plan, estimateID, () => charge);
}

export function deducted({ deductions }: PackageTerms, estimateID: string): Decimal {
  return Decimal.sum(deductions.filter(each => each.estimateID === estimateID).map(({ amount }) => amount));
}

export function planTotals({ quotes, deductions }: PackagePlan): PlanTotals {
  const [deposits, credits] = [
    deductions.filter(({ kind }) => kind === "deposit"),
    deductions.filter(({ kind }) => kind !== "deposit"),
  ];
  return {
    total: Decimal.sum(quotes.map(({ total }) => total)),
    earlier: Decimal.sum(quotes.map(({ asked }) => asked)),
    left: Decimal.sum(quotes.map(({ left }) => left)),
    deposits: Decimal.sum(deposits.map(({ amount }) => amount)),
    credits: Decimal.sum(credits.map(({ amount }) => amount)),
    dueNow: Decimal.sum(quotes.map(({ charge }) => charge)),
  };
}

function changed(plan: PackagePlan, estimateID: string, change: (charge: Decimal) => Decimal): PackagePlan {
  const quotes = plan.quotes.map(quote =>
    quote.estimateID === estimateID ? { ...quote, charge: change(quote.charge) } : quote,
  );
  return { ...plan, quotes };
}

/** What can still be asked of a quote, or deducted from it. */
export function room(plan: PackagePlan, { estimateID, left }: PlannedQuote): Decimal {
  return left.minus(deducted(plan, estimateID));
}
