import { trim, withoutMarks } from "../values/text";
import type { MessageChannel } from "./messageChannel";

const MOST_ADDRESSES = 10;
const LONGEST_ADDRESS = 254;
const LABEL = "[a-z\\d](?:[a-z\\d-]{0,61}[a-z\\d])?";
const ADDRESS = new RegExp(`^[\\w.!#$%&'*+/=?^\`{|}~-]+@${LABEL}(?:\\.${LABEL})+$`, "i");

/** Converts "(614) 555-0123" to "+16145550123". Null if the number is invalid. Numbers outside North America need a "+". */
export function phoneNumber(typed: string): string | null {
  const text = trim(withoutMarks(typed));
  if (text.length > 32 || !/^\+?[\d\s().\-\u2010-\u2013]+$/.test(text)) return null;
  // Drop the 0 in "+44 (0)20", which isn't dialed from abroad.
  const digits = text.replace(/^(\+.*)\(0\)/, "$1").replace(/\D/g, "");
  if (/^1[2-9]\d{9}$/.test(digits)) return `+${digits}`;
  if (text.startsWith("+")) return /^[2-9]\d{7,14}$/.test(digits) ? `+${digits}` : null;
  return /^[2-9]\d{9}$/.test(digits) ? `+1${digits}` : null;
}

/** Formats "+16145550123" as "(614) 555-0123". */
export function displayPhone(number: string): string {
  return number.replace(/^\+1(\d{3})(\d{3})(\d{4})$/, "($1) $2-$3");
}

/** Unique addresses in lower case. Null if any is invalid, if there are none, or if there are too many. */
export function emailAddresses(typed: string): readonly string[] | null {
  const addresses = withoutMarks(typed)
    .split(/[\s,;]+/)
    .filter(piece => piece !== "");
  const isValid = addresses.every(address => address.length <= LONGEST_ADDRESS && ADDRESS.test(address));
  if (!isValid || addresses.length === 0 || addresses.length > MOST_ADDRESSES) return null;
  return [...new Set(addresses.map(address => address.toLowerCase()))];
}

/** Normalized recipient, to recognize earlier messages to the same customer. Null if invalid. */
export function recipientKey(channel: MessageChannel, typed: string): string | null {
  return channel === "text" ? phoneNumber(typed) : (emailAddresses(typed)?.toSorted().join(",") ?? null);
}
