import { sameIgnoringCase, trim } from "../values/text";

/** Payment modes that are built into Zoho. A company can add its own, which have no separate key. */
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
 * Converts a typed payment mode to the value for Zoho. Built-in modes are written as a key such as "banktransfer" if
 * `read` was one. An unchanged mode is returned exactly as it was read.
 */
export function typedPaymentMode(typed: string, read: string): string {
  const title = trim(typed);
  if (title === trim(paymentModeTitle(read))) return read;
  const own = TITLES.has(trim(read)) && [...TITLES].find(each => sameIgnoringCase(each[1], title));
  return own ? own[0] : title;
}
