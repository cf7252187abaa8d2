import { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { withID } from "../values/lists";
import { Deductible, type Deduction } from "./deductible";
import { deducted, leftOf, type PackagePlan, type PlannedQuote, room } from "./packagePlan";
import { type QuoteCharge, quoteNumber } from "./packageTerms";

export const MOST_QUOTES = 20;

/** Checks the charges and deductions for quotes that are paid together. Returns an error message for each problem. */
export function planProblems(
  plan: PackagePlan,
  deductibles: readonly Deductible[],
  /**
   * True if the quotes already have a payment link. The charge for a quote may then be zero, because the customer may
   * already have paid for it.
   */
  isAsked = false,
): readonly string[] {
  const { quotes, deductions } = plan;
  const problems = [
    quotes.length < 2 && "Choose at least two quotes to combine.",
    quotes.length > MOST_QUOTES && `A package has at most ${MOST_QUOTES} quotes.`,
    ...quotes.map(quote => quoteProblem(plan, quote, isAsked)),
    ...deductions.flatMap(deduction => deductionProblems(plan, deduction, deductibles)),
  ];
  return problems.filter(problem => problem !== false && problem !== null);
}

/** Error message if the charge and deductions of a quote exceed its unpaid amount. Null if they don't. */
function overAsked(quote: QuoteCharge & { readonly left: Decimal }, less: Decimal, currency: string): string | null {
  const { charge, left } = quote;
  if (charge.plus(less).lte(left)) return null;
  const price = (amount: Decimal) => Format.price(amount, currency);
  const after = less.gt(Decimal.zero) ? ` after ${price(less)} of deposits and credits` : "";
  return `Quote ${quoteNumber(quote)} has ${price(left)} left, so it can't be asked for ${price(charge)}${after}.`;
}

function quoteProblem(plan: PackagePlan, quote: PlannedQuote, isAsked: boolean): string | null {
  if (quote.settled !== null) return quote.settled;
  if (quote.charge.lte(Decimal.zero) && !isAsked) return nothingAsked(plan, quote);
  return overAsked({ ...quote, left: leftOf(plan, quote) }, deducted(plan, quote.estimateID), plan.currency);
}

/**
 * Error message for a quote with a charge of zero. Tells the user to enter an amount, or to leave the quote out if
 * nothing is unpaid.
 */
function nothingAsked(plan: PackagePlan, quote: PlannedQuote): string {
  const number = quoteNumber(quote);
  if (room(plan, quote).gt(Decimal.zero)) return `Enter an amount to collect for quote ${number}.`;
  return deducted(plan, quote.estimateID).gt(Decimal.zero)
    ? `Deposits and credits cover all of quote ${number}. Leave it out, or deduct them from another quote.`
    : `All of quote ${number} has been paid or asked for already. Leave it out, or cancel its payment link first.`;
}

function deductionProblems(
  { quotes, deductions, currency }: PackagePlan,
  deduction: Deduction,
  deductibles: readonly Deductible[],
): readonly (string | false)[] {
  const { kind, id, estimateID, amount } = deduction;
  const label = Deductible.label(deduction);
  const available = withID(deductibles, id)?.available;
  const amountProblems = [
    withID(deductions, id) !== deduction && `${label} is deducted twice.`,
    amount.lte(Decimal.zero) && `${label} deducts nothing.`,
  ];
  if (!available) {
    const what = kind === "deposit" ? "deposit" : "credit";
    return [...amountProblems, `A ${what} is no longer available. Refresh, then choose again.`];
  }
  return [
    ...amountProblems,
    amount.gt(available) && `${label} has only ${Format.price(available, currency)} left to deduct.`,
    !quotes.some(quote => quote.estimateID === estimateID) &&
      `${label} is deducted from a quote that isn't in the package.`,
  ];
}
