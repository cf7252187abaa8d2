import { canWrite } from "../pdf/pdfText";
import type { Decimal } from "../values/decimal";
import { Format } from "../values/format";

/** Formats an amount for the PDF: "$1,234.50", or "INR 1,234.50" if the PDF's fonts lack the currency sign. */
export function packagePrice(amount: Decimal, currency: string): string {
  const [price, number] = [Format.price(amount, currency), Format.price(amount, "")];
  const hasSign = price.endsWith(number) && canWrite(price);
  return hasSign ? price : `${currency} ${number}`;
}
