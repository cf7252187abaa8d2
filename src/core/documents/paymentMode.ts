import { sameIgnoringCase, trim } from "../values/text";

/** Zoho's own modes. A company can have others, in its own words. */
const TITLES: ReadonlyMap<string, string> = new Map([
  ["cash", "Cash"],
  ["check", "Check"],
  ["creditcard", "Credit Card"],
  ["banktransfer", "Bank Transfer"],
  ["bankremittance", "Bank Remittance"],
  ["autotransaction", "Auto Transaction"],
  ["others", "Others"],
]);

/** "banktransfer" as "Bank Transfer". */
export function paymentModeTitle(mode: string): string {
  return TITLES.get(trim(mode)) ?? mode;
}

/** What was typed over a payment's mode, as Zoho has it. An untouched one goes back as it came. */
export function typedPaymentMode(typed: string, read: string): string {
  const title = trim(typed);
  if (title === trim(paymentModeTitle(read))) return read;
  const own = TITLES.has(trim(read)) && [...TITLES].find(each => sameIgnoringCase(each[1], title));
  return own ? own[0] : title;
}
