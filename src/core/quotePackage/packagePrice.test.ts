/*
 * Checks the escaped text that an amount becomes in a PDF, with a currency sign or with the
 * currency's code.
 */
import { expect, test } from "vitest";
import { pdfEscaped } from "../pdf/pdfText";
import { dec } from "../values/decimal";
import { packagePrice } from "./packagePrice";

// An octal escape has three digits, so `\2001,234.50` is `\200` followed by 1,234.50.
test.each([
  { currency: "USD", written: "$1,234.50" },
  { currency: "EUR", written: "\\2001,234.50" },
  { currency: "CHF", written: "CHF\\2401,234.50" }, // A non-breaking space.
  { currency: "INR", written: "INR 1,234.50" },
  { currency: "POINTS", written: "POINTS 1,234.50" },
  { currency: "", written: "1,234.50" },
])("an amount in '$currency' stands in a PDF as $written", ({ currency, written }) => {
  expect(pdfEscaped(packagePrice(dec("1234.5"), currency))).toBe(written);
});
