import { trim, withoutMarks } from "../values/text";
import type { MessageChannel } from "./messageChannel";

const MOST_ADDRESSES = 10;
const LONGEST_ADDRESS = 254;
const LABEL = "[a-z\\d](?:[a-z\\d-]{0,61}[a-z\\d])?";
const ADDRESS = new RegExp(`^[\\w.!#$%&'*+/=?^\`{|}~-]+@${LABEL}(?:\\.${LABEL})+$`, "i");

/** "(614) 555-0123" as "+16145550123". A number from outside North America needs its "+". */
export function phoneNumber(typed: string): string | null {
  const text = trim(withoutMarks(typed));
  if (text.length > 32 || !/^\+?[\d\s().\-\u2010-\u2013]+$/.test(text)) return null;
  // "+44 (0)20": nobody dials the 0 from abroad.
  const digits = text.replace(/^(\+.*)\(0\)/, "$1").replace(/\D/g, "");
  if (/^1[2-9]\d{9}$/.test(digits)) return `+${digits}`;
  if (text.startsWith("+")) return /^[2-9]\d{7,14}$/.test(digits) ? `+${digits}` : null;
  return /^[2-9]\d{9}$/.test(digits) ? `+1${digits}` : null;
}

/** A number of `phoneNumber` as people write it. */
export function displayPhone(number: string): string {
  return number.replace(/^\+1(\d{3})(\d{3})(\d{4})$/, "($1) $2-$3");
}

/** In lower case, each once. Null unless all of them are addresses. */
export function emailAddresses(typed: string): readonly string[] | null {
  const addresses = withoutMarks(typed)
    .split(/[\s,;]+/)
    .filter(piece => piece !== "");
  const isValid = addresses.every(address => address.length <= LONGEST_ADDRESS && ADDRESS.test(address));
  if (!isValid || addresses.length === 0 || addresses.length > MOST_ADDRESSES) return null;
  return [...new Set(addresses.map(address => address.toLowerCase()))];
}

/** The same text for the same people, however they are typed. */
export function recipientKey(channel: MessageChannel, typed: string): string | null {
  return channel === "text" ? phoneNumber(typed) : (emailAddresses(typed)?.toSorted().join(",") ?? null);
}
