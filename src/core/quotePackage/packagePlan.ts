import { Decimal } from "../values/decimal";
import { withID } from "../values/lists";
import { atLeastZero, type Deductible, type Deduction, lesser } from "./deductible";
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
  /** Asked for, paid or deducted before. */
  readonly earlier: Decimal;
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
  const less = deductibles
    .filter(({ id }) => ticked.has(id))
    .reduce((sum, deductible) => {
      const placed = deduct(sum, deductible, withID(before, deductible.id)?.estimateID ?? "");
      const quote = placed === sum ? quoteWithRoom(sum, deductible) : null;
      return quote ? deduct(sum, deductible, quote.estimateID) : placed;
    }, plan);
  return { ...less, quotes: less.quotes.map(quote => ({ ...quote, charge: atLeastZero(room(less, quote)) })) };
}

/**
 * The quote off which a deposit or credit comes at first: the one that it was paid for, or else one that has room for the whole
 * of it, if possible. Null when none has any room.
 */
export function quoteWithRoom(plan: PackagePlan, { id, available }: Deductible): PlannedQuote | null {
  const own = plan.quotes.filter(({ ahead }) => withID(ahead, id));
  const quotes = own.length > 0 ? own : plan.quotes;
  const fits = (quote: PlannedQuote) => quote.charge.gt(Decimal.zero) && roomFor(plan, quote, id).gte(available);
  return quotes.find(fits) ?? quotes.find(quote => roomFor(plan, quote, id).gt(Decimal.zero)) ?? null;
}

/**
 * Takes a deposit or credit off a quote, as much of it as has room there. One that comes from another quote lowers the
 * charge, so that as much is due as before, unless that left nothing to charge. Gives the same plan when there is no
 * room, or nothing to change.
 */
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

/** Its quote is asked for that much more, unless it was paid for that quote: there it counts all the same. */
export function withoutDeduction(plan: PackagePlan, id: string): PackagePlan {
  const deduction = withID(plan.deductions, id);
  if (!deduction) return plan;
  const others = givenBack(plan, deduction);
  const isOwn = plan.quotes.some(quote => quote.estimateID === deduction.estimateID && withID(quote.ahead, id));
  return asOwed(isOwn ? { ...plan, deductions: others.deductions } : others, id);
}

export function withCharge(plan: PackagePlan, estimateID: string, charge: Decimal): PackagePlan {
  return changed(plan, estimateID, () => charge);
}

export function deducted({ deductions }: PackageTerms, estimateID: string): Decimal {
  return Decimal.sum(deductions.filter(each => each.estimateID === estimateID).map(({ amount }) => amount));
}

/** What can be asked of a quote, before the plan's deductions. */
export function leftOf(plan: PackagePlan, quote: PlannedQuote): Decimal {
  return atLeastZero(room(plan, quote).plus(deducted(plan, quote.estimateID)));
}

/** What was asked for a quote, paid or deducted before: all of its total that isn't left. */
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

/** What can still be asked of a quote, or deducted from it. Below zero when more was paid for it than is left. */
export function room(plan: PackagePlan, { estimateID, left, ahead }: PlannedQuote): Decimal {
  const counted = ahead.map(({ id, available }) => {
    const deduction = withID(plan.deductions, id);
    if (!deduction) return available;
    // Where it comes off another quote, what was paid for that one goes first.
    const other = plan.quotes.find(each => each.estimateID === deduction.estimateID && each.estimateID !== estimateID);
    const others = (other && withID(other.ahead, id)?.available) ?? Decimal.zero;
    return atLeastZero(available.minus(atLeastZero(deduction.amount.minus(others))));
  });
  return left.minus(Decimal.sum(counted)).minus(deducted(plan, estimateID));
}

/** The room that a deposit or credit has there which the plan doesn't deduct. What was paid for the quote takes none. */
function roomFor(plan: PackagePlan, quote: PlannedQuote, id: string): Decimal {
  return room(plan, quote).plus(withID(quote.ahead, id)?.available ?? Decimal.zero);
}

/** The quote is asked for it instead. */
function givenBack(plan: PackagePlan, deduction: Deduction): PackagePlan {
  const { estimateID, amount } = deduction;
  const deductions = plan.deductions.filter(each => each !== deduction);
  return changed({ ...plan, deductions }, estimateID, charge => charge.plus(amount));
}

/** Where a deposit has come or was paid for, no more is asked than is owed with it. */
function asOwed(plan: PackagePlan, id: string, target = ""): PackagePlan {
  const quotes = plan.quotes.map(quote => {
    const isMeant = quote.estimateID === target || withID(quote.ahead, id) !== null;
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
