import { pattern } from "./patterns";

const EMAIL_ADDRESS = /(?<![^\s@])[^\s@]+@[^\s@]+\.[a-z]{2,}/;
const WEB_ADDRESS = /(?:https?:\/\/|www\.)\S+/;
const PHONE_NUMBER = /(?<!\w)(?:\(?\d{3}\)?[ .-]\d{3}[ .-]|\d{3}-|\d{6})\d{4}(?!\w)/;
/** Street and house number: "14 Oak Lane", "415 N 3rd Ave". Excludes "12 B30 for Main St". */
const STREET =
  /\b\d{2,5} (?:(?!for |on |to |at |in |from )(?:[a-z]+|\d+(?:st|nd|rd|th)) ){1,3}(?:street|st|avenue|ave|road|rd|lane|ln|blvd)\b|\b\d{3,5} (?:[a-z]+ ){1,3}(?:dr|drive|court|ct|way|place|pl|circle|cir|highway|hwy|pkwy|trail)\b/;
/** Street address, including the town and ZIP code if they follow. */
const ADDRESS = pattern`${STREET}(?:[\w .,#]{1,50} [a-z]{2} \d{5}\b)?`;
const DETAILS = new RegExp(pattern`${EMAIL_ADDRESS}|${WEB_ADDRESS}|${PHONE_NUMBER}|${ADDRESS}`, "gi");

export function hasContactDetails(text: string): boolean {
  return withoutContactDetails(text) !== text.trim();
}

export function withoutContactDetails(text: string): string {
  return text
    .replace(DETAILS, " ")
    .replace(/ {2,}/g, " ")
    .replace(/ (?=[:,;])/g, "")
    .trim();
}
