/*
 * Turns the rows below a quote's items into discount, tax, shipping and assembly values, and
 * throws a refusal if a row is missing or malformed. Each reader takes one row, strips its label
 * and passes the rest to the number readers. For a tax, three forms are tried in turn.
 */
import { Decimal } from "../../values/decimal";
import { splitAtLast, trimSpaces } from "../../values/text";
import type { QuoteDiscount } from "../quoteDraft";
import { NO_TAX_RATE } from "../textPieces";
import { type Amounts, optionalAmount, readNumber, requiredAmount } from "./amounts";
import { type ImportedTax, NO_TAX } from "./importedQuote";
import { refusal } from "./refusals";
import { isBlank, requiredValue } from "./rows";

const EXEMPT = "Tax: Exempt (";
const TAXED = "Tax (";

/** Checks that a total is an amount, but ignores its value, because the quote calculates its own totals. */
export function checkSum(row: string | undefined, label: string, amounts: Amounts): void {
  // The label serves twice, to find the value and to name the row in an error.
  optionalAmount(amounts, requiredValue(row, label), label);
}

export function readShipping(row: string | undefined, amounts: Amounts): Decimal {
  return requiredAmount(amounts, requiredValue(row, "Shipping"), "Shipping");
}

export function readAssembly(row: string | undefined, amounts: Amounts): Decimal {
  return requiredAmount(amounts, requiredValue(row, "Assembly"), "Assembly");
}

export function readDiscount(row: string | undefined): QuoteDiscount {
  const text = requiredValue(row, "Discount");
  // Without "%", the discount is a plain amount: "40" gives 40, while "12.5%" gives a percentage
  // of 12.5. Exactly 100% is still allowed.
  if (!text.endsWith("%")) return { kind: "amount", value: readNumber(text, "Discount") };
  const value = readNumber(text.slice(0, -1), "Discount");
  if (value.gt(Decimal.hundred)) throw refusal("Invalid discount.");
  return { kind: "percentage", value };
}

export function readTax(row: string | undefined, amounts: Amounts): ImportedTax {
  const text = trimSpaces(row ?? "");
  // `noTax` must come last, because it throws where the other two return null.
  return exemption(text) ?? namedTax(text, amounts) ?? noTax(text, amounts);
}

function exemption(row: string): ImportedTax | null {
  if (!row.startsWith(EXEMPT) || !row.endsWith(")")) return null;
  // Cuts at the outer brackets, so a code may contain brackets itself: "Tax: Exempt (A (1))" gives
  // "A (1)".
  const code = row.slice(EXEMPT.length, -1);
  if (isBlank(code)) throw refusal("The tax exemption code is missing.");
  return { ...NO_TAX, taxExemptionCode: code };
}

/**
 * Reads a tax from a row such as "Tax (Sales tax, 6.25%): USD 12.50", or returns null. Splits the row from its end,
 * because the tax's name may contain commas and brackets.
 */
function namedTax(row: string, amounts: Amounts): ImportedTax | null {
  if (!row.startsWith(TAXED)) return null;
  // "Sales tax, 6.25%): USD 12.50" becomes "Sales tax, 6.25%" and "USD 12.50". The next split
  // gives "Sales tax" and "6.25%".
  const [label, amount] = splitAtLast(row.slice(TAXED.length), "): ");
  const [taxName, rate] = splitAtLast(label, ", ");
  if (!taxName || !rate || !amount) return null;
  // Null means that the rate is unknown, which differs from a rate of 0%.
  const taxPercentage = rate === NO_TAX_RATE ? null : percentage(rate);
  optionalAmount(amounts, amount, "Tax");
  return { ...NO_TAX, taxName, taxPercentage };
}

function percentage(rate: string): Decimal {
  if (!rate.endsWith("%")) throw refusal("The tax percentage is missing or invalid.");
  return readNumber(rate.slice(0, -1), "Tax percentage");
}

function noTax(row: string, amounts: Amounts): ImportedTax {
  // "Tax: $0.00" means no tax. Another amount is refused, because the quote can't recalculate it
  // without a percentage.
  if (requiredAmount(amounts, requiredValue(row, "Tax"), "Tax").isZero()) return NO_TAX;
  throw refusal("A tax amount needs the tax name and percentage from Copy text.");
}
