import { Decimal } from "../values/decimal";
import { TessanError } from "../values/errors";
import { Format } from "../values/format";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../values/json";
import { fieldText } from "../zoho/fields";
import { Deductible, type Deduction, deductibleName } from "./deductible";
import { type PackageTerms, type QuoteCharge, quoteNumber } from "./packageTerms";

const LIST = new Intl.ListFormat("en-GB");

/** Amounts and deductions of one payment link for several quotes. */
export interface CombinedLink extends PackageTerms {
  /** Sum of the amounts charged for the quotes. */
  readonly amount: Decimal;
}

export const CombinedLink = {
  /** Caption of the link: "Part of one $600.00 payment link for quotes QT-1 and QT-2, less deposit RET-5 ($100.00)." */
  caption({ amount, quotes, deductions }: CombinedLink, currency: string): string {
    const price = (figure: Decimal) => Format.price(figure, currency);
    const less = deductions.map(each => `${Deductible.lowerLabel(each)} (${price(each.amount)})`).join(", ");
    const numbers = LIST.format(quotes.map(quoteNumber));
    return `Part of one ${price(amount)} payment link for quotes ${numbers}${less && `, less ${less}`}.`;
  },
};

/** Reads the amounts of a payment link for several quotes. Null if the link is for one quote. Throws for invalid data. */
export function combinedLink(value: unknown, estimateID: string, charge: Decimal): CombinedLink | null {
  if (value === undefined || value === null) return null;
  const row = known(objectValue(value));
  const rows = known(objectArray(row.quotes));
  const link = { amount: known(JSONValue.number(row.amount)), quotes: rows.map(quoteCharge) };
  const isWhole = Decimal.sum(link.quotes.map(quote => quote.charge)).eq(link.amount);
  const isOfQuote = link.quotes.some(quote => quote.estimateID === estimateID && quote.charge.eq(charge));
  const areDistinct = new Set(link.quotes.map(quote => quote.estimateID)).size === link.quotes.length;
  known(isWhole && isOfQuote && areDistinct);
  return { ...link, deductions: rows.flatMap(deductionsOf) };
}

function quoteCharge({ estimateId, estimateNumber, amount }: JSONObject): QuoteCharge {
  return {
    estimateID: known(fieldText(estimateId)),
    number: fieldText(estimateNumber),
    charge: known(JSONValue.number(amount)),
  };
}

function deductionsOf({ estimateId, deposits, credits }: JSONObject): readonly Deduction[] {
  const rows = [deposits, credits].flatMap(list => known(objectArray(list ?? [])));
  return rows.map(row => ({
    ...known(deductibleName(row)),
    estimateID: fieldText(estimateId),
    amount: known(JSONValue.number(row.amount)),
  }));
}

function known<Value>(value: Value | null | "" | false): Value {
  if (value) return value;
  throw TessanError.message("The Plandrel returned a combined payment link Tessan could not read.");
}
