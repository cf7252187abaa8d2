import { trimSpaces } from "../values/text";

// What the writers of a quote's text and its readers have to agree on.

export const NO_SKU = " (no SKU)";
export const AFTER_SKU = " — ";
export const NOT_PROVIDED = "Not provided";
export const NO_TAX_RATE = "rate not provided";
export const NO_CUSTOMER = "Not selected";
export const NO_ITEMS = "None";
/** Before a description. */
export const INDENT = "   ";
export const ROW_BREAK = /\r\n?|\n/;

/** What can be told for a SKU without its name: "B30_WS", but neither "34.5" nor "drawers" nor "30 in". */
export function standsAlone(sku: string): boolean {
  return /\p{L}/u.test(sku) && /[\p{Lu}\d]/u.test(sku) && !/\s/.test(sku);
}

export function quoted(text: string): string {
  return `"${text.replaceAll('"', '""')}"`;
}

export function isQuoted(text: string): boolean {
  return startOfQuotedEnd(text) === 0;
}

/** Any other text stays as it is. */
export function unquoted(text: string): string {
  return isQuoted(text) ? text.slice(1, -1).replaceAll('""', '"') : text;
}

/** Where the quoted text that this one ends with begins, or null. */
export function startOfQuotedEnd(text: string): number | null {
  if (!text.endsWith('"')) return null;
  for (let place = text.length - 2; place >= 0; place -= 1) {
    if (text.charAt(place) !== '"') continue;
    if (text.charAt(place - 1) !== '"') return place;
    place -= 1;
  }
  return null;
}

/** A damaged item too: it must be refused, not become part of the description before it. */
export function looksLikeLegacyItem(row: string): boolean {
  return /^\d+\. /.test(trimSpaces(row)) && / \| (Qty|Rate|Line total) /.test(row);
}
