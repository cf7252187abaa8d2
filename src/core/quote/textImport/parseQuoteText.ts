import { trim, trimSpaces } from "../../values/text";
import { ROW_BREAK } from "../textPieces";
import { readCopiedForm } from "./copiedForm";
import type { ImportedQuote } from "./importedQuote";
import { isLegacyItemRow, readLegacyForm } from "./legacyForm";
import { NOT_A_QUOTE, refusal, TOO_LONG } from "./refusals";
import { plainSpaces } from "./rows";

/** No less than a picture can carry. */
const LONGEST_TEXT = 4 * 1024 * 1024;
const MOST_ROWS = 50_000;
const TITLE = /^Quote(?:$| +for )/;

/** Reads what any of the three writers wrote, whole or not at all. Throws a `TessanError` that says what is amiss. */
export function parseQuoteText(text: string): ImportedQuote {
  if (text.length > LONGEST_TEXT) throw refusal(TOO_LONG);
  const spaced = text.includes(" ") ? text : plainSpaces(text);
  const [title = "", ...rows] = trim(spaced).split(ROW_BREAK, MOST_ROWS + 1);
  const customerName = titleCustomer(trimSpaces(plainSpaces(title)));
  if (rows.length === MOST_ROWS) throw refusal(TOO_LONG);
  return rows.some(isLegacyItemRow) ? readLegacyForm(customerName, rows) : readCopiedForm(customerName, rows);
}

/** Whether this app has written it. */
export function isQuoteText(text: string): boolean {
  try {
    parseQuoteText(text);
    return true;
  } catch {
    return false;
  }
}

function titleCustomer(title: string): string | null {
  const words = TITLE.exec(title)?.[0];
  if (!words) throw refusal(NOT_A_QUOTE);
  return trimSpaces(title.slice(words.length)) || null;
}
