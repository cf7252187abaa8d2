import { trim, trimSpaces } from "../../values/text";
import { LONGEST_IN_QUOTE } from "../pastedText";
import { ROW_BREAK } from "../textPieces";
import { readCopiedForm } from "./copiedForm";
import type { ImportedQuote } from "./importedQuote";
import { isLegacyItemRow, readLegacyForm } from "./legacyForm";
import { NOT_A_QUOTE, refusal, shortened, TOO_LONG } from "./refusals";
import { plainSpaces } from "./rows";

/**
 * Maximum length of a quote's text, in UTF-16 units. Don't lower it: the text stored in a quote picture's file can be
 * this long.
 */
const LONGEST_TEXT = 4 * 1024 * 1024;
const MOST_ROWS = 50_000;
const TITLE = /^Quote(?:$| +for )/;

/**
 * Reads a quote text from "Copy text", "Copy simple" or a quote picture. Throws a `TessanError` that names the first
 * problem.
 */
export function parseQuoteText(text: string): ImportedQuote {
  if (text.length > LONGEST_TEXT) throw refusal(TOO_LONG);
  const spaced = text.includes(" ") ? text : plainSpaces(text);
  const [title = "", ...rows] = trim(spaced).split(ROW_BREAK, MOST_ROWS + 1);
  const customerName = titleCustomer(trimSpaces(plainSpaces(title)));
  if (rows.length === MOST_ROWS) throw refusal(TOO_LONG);
  const quote = rows.some(isLegacyItemRow) ? readLegacyForm(customerName, rows) : readCopiedForm(customerName, rows);
  checkLengths(quote);
  return quote;
}

export function isQuoteText(text: string): boolean {
  try {
    parseQuoteText(text);
    return true;
  } catch {
    return false;
  }
}

function checkLengths({ lines, ...others }: ImportedQuote): void {
  const parts = [others, ...lines.map(({ description, ...line }) => line)];
  for (const text of parts.flatMap(part => Object.values<unknown>(part))) {
    if (typeof text !== "string" || text.length <= LONGEST_IN_QUOTE) continue;
    throw refusal(`“${shortened(text)}” is too long. Shorten it to ${LONGEST_IN_QUOTE} characters.`);
  }
}

function titleCustomer(title: string): string | null {
  const words = TITLE.exec(title)?.[0];
  if (!words) throw refusal(NOT_A_QUOTE);
  return trimSpaces(title.slice(words.length)) || null;
}
