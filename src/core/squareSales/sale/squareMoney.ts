/*
 * Converts between whole amounts in a currency's smallest unit and decimal amounts, with one table
 * of decimal places for both directions. `money` divides by a power of ten and formats the result,
 * and `smallestUnits` multiplies by the same power. They differ for a code outside the table: the
 * first still shows an amount, the second returns null.
 */
import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { splitWhitespace } from "../../values/text";

/**
 * Currencies that Square accepts, by number of decimal places. JavaScript's built-in table isn't used, because it
 * differs for many currencies.
 */
const CURRENCIES: readonly (readonly [digits: number, codes: string])[] = [
  [0, "BIF CLP DJF GNF ISK JPY KMF KRW PYG RWF UGX UYI VND VUV XAF XOF XPF"],
  [
    2,
    `
    AED AFN ALL AMD ANG AOA ARS AUD AWG AZN BAM BBD BDT BGN BMD BND BOB BOV BRL BSD BTN BWP BYN BZD CAD CDF CHE
    CHF CHW CNY COP COU CRC CUC CUP CVE CZK DKK DOP DZD EGP ERN ETB EUR FJD FKP GBP GEL GHS GIP GMD GTQ GYD HKD
    HNL HRK HTG HUF IDR ILS INR IRR JMD KES KGS KHR KPW KYD KZT LAK LBP LKR LRD LSL MAD MDL MGA MKD MMK MNT MOP
    MRO MRU MUR MVR MWK MXN MXV MYR MZN NAD NGN NIO NOK NPR NZD PAB PEN PGK PHP PKR PLN QAR RON RSD RUB SAR SBD
    SCR SDG SEK SGD SHP SLE SLL SOS SRD SSP STD STN SVC SYP SZL THB TJS TMT TOP TRY TTD TWD TZS UAH USD USN UYU
    UZS VED VEF VES WST XAD XCD XCG YER ZAR ZMW ZWG ZWL`,
  ],
  [3, "BHD IQD JOD KWD LYD OMR TND"],
  [4, "CLF UYW"],
];
const DIGITS = new Map(
  CURRENCIES.flatMap(([digits, codes]) => splitWhitespace(codes).map(code => [code, digits] as const)),
);

/** "$106.25" for 10625 cents, "¥1,500" for 1500 yen. */
export function money(amount: number, currency: string): string {
  const digits = DIGITS.get(currency) ?? 2;
  return Format.price(Decimal.of(amount).dividedBy(Decimal.of(10 ** digits)), currency, digits);
}

/** Converts $106.25 to 10625 cents. Null if Square doesn't accept the currency. */
export function smallestUnits(amount: Decimal, currency: string): number | null {
  const digits = DIGITS.get(currency);
  // No default here: assuming 2 digits for a currency with 0 or 3 would make the amount wrong by a
  // factor of 100 or 10.
  if (digits === undefined) return null;
  // Finer fractions are rounded off: 1.2344 KWD becomes 1234.4, then 1234.
  const units = amount
    .times(Decimal.of(10 ** digits))
    .rounded(0)
    .doubleValue();
  return Number.isSafeInteger(units) ? units : null;
}
