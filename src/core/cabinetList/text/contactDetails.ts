import { asciiFold } from "../../language/asciiFold";
import { pattern } from "../../language/patterns";

const EMAIL_ADDRESS = /(?<![^\s@])[^\s@]+@[^\s@]+\.[a-z]{2,}/;
const WEB_ADDRESS = /(?:https?:\/\/|www\.)\S+/;
const PHONE_NUMBER = /(?<!\w)(?:\(\d{3}\)|\d{3})[ .-]\d{3}[ .-]\d{4}(?!\w)/;
const DETAIL = pattern`${EMAIL_ADDRESS}|${WEB_ADDRESS}|${PHONE_NUMBER}`;
const EVERY_DETAIL = new RegExp(DETAIL, "gi");

export function hasContactDetails(text: string): boolean {
  return DETAIL.test(asciiFold(text));
}

export function withoutContactDetails(text: string): string {
  return text.replace(EVERY_DETAIL, " ").trim();
}
