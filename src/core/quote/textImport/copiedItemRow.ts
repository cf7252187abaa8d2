import { splitAtFirst, splitAtLast, trimSpaces } from "../../values/text";
import { AFTER_SKU, isQuoted, NO_SKU, standsAlone, startOfQuotedEnd, unquoted } from "../textPieces";
import type { ItemFields } from "./items";
import { numberedRow } from "./rows";

// Names may contain these separators, but amounts can't. So rows are split from the side of the amounts. A regular
// expression for the whole row could take minutes on a malicious text.

const TIMES = " × ";

// Characters that mail programs and chats put in place of the separators. A name may contain them, but not at these
// positions.
const OTHER_DASH = / (–|-+) /;
const CURLY_QUOTE = /[“”„‟]/;
const CURLY_QUOTES = /[“”„‟]{2}/;
const BOLD = /^\*.*\*$/;

/** Reads the row of an item. Null if the row has another format, or if a mail program has garbled it. */
export function copiedItemFields(row: string): ItemFields | null {
  const numbered = numberedRow(row);
  const fields = (numbered && plainFields(numbered.number, numbered.rest)) ?? simpleFields(trimSpaces(row));
  return fields && !isMangled(fields) ? fields : null;
}

function isMangled({ sku, name, unit }: ItemFields): boolean {
  const isInCurlyQuotes = CURLY_QUOTE.test(unit?.charAt(0) ?? "");
  return isInCurlyQuotes || CURLY_QUOTE.test(sku) || BOLD.test(sku) || CURLY_QUOTES.test(`${name} ${unit}`);
}

/** Reads an item from "Copy text": "B30 — Base cabinet: 2 pcs × USD 189.00 = USD 378.00". */
function plainFields(number: number, text: string): ItemFields | null {
  const [counted, price] = splitAtLast(text, TIMES);
  const unitStart = startOfQuotedEnd(counted) ?? counted.length;
  const [identity, count] = splitAtLast(counted.slice(0, unitStart), ": ");
  const item = nameAndSKU(identity);
  if (!item || !count || !price) return null;
  const [quantity, unit] = splitAtFirst(count + counted.slice(unitStart), " ");
  if (!quantity || !isUnit(unit ?? "")) return null;
  const [rate, total] = splitAtFirst(price, " = ");
  return { number, ...item, quantity, unit: unquoted(unit ?? ""), rate, total };
}

function isUnit(text: string): boolean {
  return isQuoted(text) || !(text.includes('"') || text.includes(TIMES));
}

/** Reads an item copied with the button "Copy simple", such as "2 × B30 — Base cabinet @ $189.00 = $378.00". */
function simpleFields(text: string): ItemFields | null {
  const [quantity, rest] = splitAtFirst(text, TIMES);
  if (!rest || !/^\d[^ ]*$/.test(quantity)) return null;
  const inQuotes = rest.startsWith('"') ? rest.slice(0, rest.lastIndexOf('"') + 1) : "";
  const [priced, total] = splitAtFirst(rest.slice(inQuotes.length), " = ");
  const [bare, rate] = splitAtFirst(priced, " @ ");
  if (inQuotes !== "" && (bare !== "" || !isQuoted(inQuotes))) return null;
  const item = nameAndSKU(unquoted(inQuotes) + bare, inQuotes !== "");
  return item && { number: null, ...item, quantity, unit: null, rate, total };
}

function nameAndSKU(identity: string, isWhole = false): Pick<ItemFields, "name" | "sku"> | null {
  if (identity.endsWith(NO_SKU)) {
    const name = identity.slice(0, -NO_SKU.length);
    if (isQuoted(name) || !name.includes(AFTER_SKU)) return { name: unquoted(name), sku: "" };
  }
  const [sku, name] = splitAtFirst(identity, AFTER_SKU);
  const isAlone = standsAlone(sku) || (isWhole && !OTHER_DASH.test(sku));
  return name !== null || isAlone ? { name: name ?? sku, sku } : null;
}
