import { sameIgnoringCase, trim } from "../values/text";

/** Titles of the payment modes that are built into Zoho, by Zoho's key. Modes that a company has added have only a title. */
const TITLES: ReadonlyMap<string, string> = new Map([
  ["cash", "Cash"],
  ["check", "Check"],
  ["creditcard", "Credit Card"],
  ["banktransfer", "Bank Transfer"],
  ["bankremittance", "Bank Remittance"],
  ["autotransaction", "Auto Transaction"],
  ["others", "Others"],
]);

/** "banktransfer" becomes "Bank Transfer". */
export function paymentModeTitle(mode: string): string {
  return TITLES.get(trim(mode)) ?? mode;
}

/**
 * Returns the payment mode to save in Zoho. If the old mode `read` was a key such as "check", "Cash" becomes the key
 * "cash".
 */
export function typedPaymentMode(typed: string, read: string): string {
  const title = trim(typed);
  if (title === trim(paymentModeTitle(read))) return read;
  const own = TITLES.has(trim(read)) && [...TITLES].find(each => sameIgnoringCase(each[1], title));
  return own ? own[0] : title;
}
