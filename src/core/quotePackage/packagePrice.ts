import { canWrite } from "../pdf/pdfText";
import type { Decimal } from "../values/decimal";
import { Format } from "../values/format";

/** "$1,234.50", as a PDF's own fonts can write it: "INR 1,234.50" where they lack the currency's sign. */
export function packagePrice(amount: Decimal, currency: string): string {
  const [price, number] = [Format.price(amount, currency), Format.price(amount, "")];
  const hasSign = price.endsWith(number) && canWrite(price);
  return hasSign ? price : `${currency} ${number}`;
}
