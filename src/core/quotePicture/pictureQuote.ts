import { unresolvedTax } from "../quote/books/booksRecords";
import { makeDraft, type QuoteDraft } from "../quote/quoteDraft";
import { legacyText } from "../quote/quoteText";
import type { ImportedQuote } from "../quote/textImport/importedQuote";
import { parseQuoteText } from "../quote/textImport/parseQuoteText";
import { Format } from "../values/format";
import { objectValue } from "../values/json";
import { excerpt, joinPresent, trim } from "../values/text";
import { decodeSheet, type QuoteSheet, sheetTotals } from "./quoteSheet";

const LONGEST_IN_SUMMARY = 60;

/** Quote data embedded in every page of a picture, so that Import can restore the quote. */
export interface PictureQuote {
  /** Quote as text, in a format that never changes. */
  readonly text: string;
  readonly sheet: QuoteSheet;
  /** Quote number if it was filled in from Books. Null if the user typed it, or if there is none. */
  readonly filledInNumber: string | null;
}

/** Returns the quote data to embed in a picture. Leaves out whatever isn't printed, because the customer gets the file. */
export function pictureQuote(
  draft: QuoteDraft,
  sheet: QuoteSheet,
  filledInNumber: string | null,
  currencyCode: string,
): PictureQuote {
  const typedName = trim(sheet.prospectName);
  const customer = typedName === "" || typedName === trim(draft.customer?.name ?? "") ? draft.customer : null;
  const booksTax = sheet.customTax && { tax: null, taxExemption: null };
  const shown = { ...draft, ...booksTax, customer, location: null, priceList: null };
  return {
    text: legacyText(shown, currencyCode || (draft.customer?.currencyCode ?? "")),
    sheet: decodeSheet(customer ? { ...sheet, prospectName: "" } : sheet),
    filledInNumber: filledIn(filledInNumber, sheet),
  };
}

export function decodePictureQuote(value: unknown): PictureQuote | null {
  const stored = objectValue(value);
  if (typeof stored?.text !== "string") return null;
  const sheet = decodeSheet(stored.sheet);
  return { text: stored.text, sheet, filledInNumber: filledIn(stored.filledInNumber, sheet) };
}

/** "Quote QT-000123 for Acme Kitchens · Lake house · 3 lines · $1,172.50" */
export function pictureQuoteSummary({ text, sheet }: PictureQuote): string {
  const quote = readable(text);
  const short = (part: string) => excerpt(part, LONGEST_IN_SUMMARY);
  const customer = short(sheet.prospectName) || short(quote?.customerName ?? "");
  const title = joinPresent([joinPresent(["Quote", short(sheet.number)], " "), customer], " for ");
  const figures = quote ? [Format.counted(quote.lines.length, "line"), totalText(quote, sheet)] : [];
  return joinPresent([title, short(sheet.project), ...figures], " · ");
}

function filledIn(number: unknown, sheet: QuoteSheet): string | null {
  return number !== "" && number === sheet.number ? sheet.number : null;
}

/** Parses the text of a quote. Null if the text is invalid. */
function readable(text: string): ImportedQuote | null {
  try {
    return parseQuoteText(text);
  } catch {
    return null;
  }
}

/** Total as printed on the picture, including the assembly fee. Empty if the total can't be calculated. */
function totalText(quote: ImportedQuote, sheet: QuoteSheet): string {
  const { lines, discount, shippingCharge, taxName, taxPercentage, currencyCode } = quote;
  const tax = taxName === null ? null : unresolvedTax(taxName, taxPercentage);
  const { total } = sheetTotals(makeDraft({ lines, discount, shippingCharge, tax }), sheet);
  return total ? excerpt(Format.price(total, currencyCode ?? ""), LONGEST_IN_SUMMARY) : "";
}
