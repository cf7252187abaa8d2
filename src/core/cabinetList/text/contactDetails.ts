import { asciiFold } from "../../language/asciiFold";
import { pattern } from "../../language/patterns";

const EMAIL_ADDRESS = /(?<![^\s@])[^\s@]+@[^\s@]+\.[a-z]{2,}/;
const WEB_ADDRESS = /(?:https?:\/\/|www\.)\S+/;
const PHONE_NUMBER = /(?<!\w)(?:(?:\(\d{3}\)|\d{3})[ .-]\d{3}[ .-]|\d{3}-)\d{4}(?!\w)/;
const STREET =
  /\b\d+ (?:[a-z]+ ){1,3}(?:street|st|avenue|ave|road|rd|lane|ln|blvd)\b|\b\d{3,5} (?:[a-z]+ ){1,3}(?:dr|drive|court|ct|way|place|pl|circle|cir|highway|hwy|pkwy|trail)\b/;
/** With the unit and the town behind it. */
const ADDRESS = pattern`(?:${STREET})\.?(?:,? (?:apt|apartment|unit|suite|ste|#)\.? ?\w+)?(?:,? [a-z .]{3,30},? [a-z]{2} \d{5}\b)?`;
const DETAIL = pattern`${EMAIL_ADDRESS}|${WEB_ADDRESS}|${PHONE_NUMBER}|${ADDRESS}`;
const EVERY_DETAIL = new RegExp(DETAIL, "gi");

export function hasContactDetails(text: string): boolean {
  return DETAIL.test(asciiFold(text));
}

export function withoutContactDetails(text: string): string {
  return text.replace(EVERY_DETAIL, " ").trim();
}
