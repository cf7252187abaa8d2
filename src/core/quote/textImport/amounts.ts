import { Decimal } from "../../values/decimal";
import type { TessanError } from "../../values/errors";
import { sameIgnoringCase } from "../../values/text";
import { NOT_PROVIDED } from "../textPieces";
import { refusal, shortened } from "./refusals";

const PLAIN_DECIMAL = /^[+-]?\d+(\.\d+)?(e[+-]?\d+)?$/i;
/** Matches "1,200" but not "0,125", whose comma may be a decimal point. */
const THOUSANDS = /^[1-9]\d{0,2}(,\d{3}){1,60}(\.\d+)?$/;
const CURRENCY = /^(?:\$|([A-Za-z]{3}) )/;

/** Reads the amounts of one imported text. `field` names the amount in error messages. */
export interface Amounts {
  read(text: string, field: string): Decimal;
}

/**
 * Reads "$1,200.00", "USD 1200.00" or "1200". The first currency found applies to the whole text, unless the heading
 * names one.
 */
export class CopiedAmounts implements Amounts {
  constructor(public currencyCode: string | null) {}

  read(text: string, field: string): Decimal {
    const [sign = "", code = "USD"] = CURRENCY.exec(text) ?? [];
    if (sign !== "") {
      this.currencyCode ??= code.toUpperCase();
      if (!sameIgnoringCase(code, this.currencyCode)) throw otherCurrency(field, this.currencyCode);
    }
    const figure = text.slice(sign.length);
    return readNumber(THOUSANDS.test(figure) ? figure.replaceAll(",", "") : figure, field);
  }
}

/** Reads "USD 1200.00", which must have the currency of the heading and no commas. */
export function legacyAmounts(currencyCode: string | null): Amounts {
  return {
    read(text, field) {
      if (currencyCode === null) return readNumber(text, field);
      if (!text.startsWith(`${currencyCode} `)) throw otherCurrency(field, currencyCode);
      return readNumber(text.slice(currencyCode.length + 1), field);
    },
  };
}

export function optionalAmount(amounts: Amounts, text: string | null, field: string): Decimal | null {
  return text === null || text === NOT_PROVIDED ? null : amounts.read(text, field);
}

export function requiredAmount(amounts: Amounts, text: string, field: string): Decimal {
  const amount = optionalAmount(amounts, text, field);
  if (!amount) throw noNumber(field);
  return amount;
}

/**
 * Reads a number such as "1200.50". Throws if the text is no number, or if the number is negative or can't be stored
 * exactly.
 */
export function readNumber(text: string, field: string): Decimal {
  const number = PLAIN_DECIMAL.test(text) ? Decimal.parse(text) : null;
  if (!number || number.isNegative()) throw noNumber(field);
  return number;
}

function noNumber(field: string): TessanError {
  return refusal(`${field} must be a number of zero or greater.`);
}

function otherCurrency(field: string, currencyCode: string): TessanError {
  return refusal(`${field} must use the quote's ${shortened(currencyCode)} currency.`);
}
