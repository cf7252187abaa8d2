import { trimSpaces } from "../values/text";

// Used for both writing and reading quote texts, so that the app can import its own texts.

export const NO_SKU = " (no SKU)";
export const AFTER_SKU = " — ";
export const NOT_PROVIDED = "Not provided";
export const NO_TAX_RATE = "rate not provided";
export const NO_CUSTOMER = "Not selected";
export const NO_ITEMS = "None";
/** Indentation for the rows of a description. */
export const INDENT = "   ";
export const ROW_BREAK = /\r\n?|\n/;

/** Whether a SKU is recognizable without a name beside it. True for "B30_WS", but not for "34.5", "drawers" or "30 in". */
export function standsAlone(sku: string): boolean {
  return /\p{L}/u.test(sku) && /[\p{Lu}\d]/u.test(sku) && !/\s/.test(sku);
}

export function quoted(text: string): string {
  return `"${text.replaceAll('"', '""')}"`;
}

export function isQuoted(text: string): boolean {
  return startOfQuotedEnd(text) === 0;
}

export function unquoted(text: string): string {
  return isQuoted(text) ? text.slice(1, -1).replaceAll('""', '"') : text;
}

/** Index of the opening quotation mark, if `text` ends with words in quotation marks. Null if it doesn't. */
export function startOfQuotedEnd(text: string): number | null {
  if (!text.endsWith('"')) return null;
  for (let place = text.length - 2; place >= 0; place -= 1) {
    if (text.charAt(place) !== '"') continue;
    if (text.charAt(place - 1) !== '"') return place;
    place -= 1;
  }
  return null;
}

/**
 * True if a row looks like an item in the old text format of quotes. Incomplete items count too, so that they are
 * reported as errors.
 */
export function looksLikeLegacyItem(row: string): boolean {
  return /^\d+\. /.test(trimSpaces(row)) && / \| (Qty|Rate|Line total) /.test(row);
}
