import { Document, type DocumentLine, type DocumentRecord } from "../../documents/document";
import { booksBlocker } from "../../quotePicture/quoteSheet";
import { deepEqual } from "../../values/equal";
import { Format } from "../../values/format";
import { normalize } from "../../values/text";
import type { QuoteLine } from "../quoteLine";
import type { QuoteUndoState } from "../quoteUndoState";
import { inBooksAs, otherTotal, quoteShown, withoutAutomaticNumber } from "./automaticNumber";
import { splitCustomDescription } from "./customDescription";

const LIST = new Intl.ListFormat("en-GB");

type Other = (state: QuoteUndoState, record: DocumentRecord, first: DocumentRecord) => string | null;

/**
 * Each function describes how one part of the quote differs in Books. It returns null if the part is equal, or missing
 * from the record.
 */
const DIFFERENCES: { readonly [Part in "number" | "customer" | "total" | "lines"]: Other } = {
  number: (state, { number }) => (areSame(quoteShown(state)?.number ?? "", number) ? null : `has the number ${number}`),
  customer: ({ draft }, { customer }) => (areSame(draft.customer?.name ?? "", customer) ? null : `is for ${customer}`),
  total: ({ draft, createdEstimate }, record) => {
    const { total } = record;
    const isAsCreated = total && createdEstimate?.total?.eq(total); // Books may have rounded differently from the start.
    return isAsCreated || !otherTotal(draft, record) ? null : `comes to ${Document.formattedAmount(record, total)}`;
  },
  lines: ({ draft }, { lines, isDetail }, first) =>
    !isDetail || (areSold(draft.lines, lines) && areAsWritten(first.lines, lines)) ? null : "has other lines",
};

/**
 * Tells the user how this quote differs in Books. Empty if it doesn't. Line texts in `record` are compared with
 * `first`, its earlier version.
 */
export function changeInBooks(state: QuoteUndoState, record: DocumentRecord, first = record): string {
  const name = quoteShown(state)?.number || record.number;
  const onlyHere = booksBlocker(state.sheet);
  if (onlyHere)
    return `Quote ${name} comes to ${Document.formattedAmount(record, record.total)} in Zoho Books. ${onlyHere}`;
  const others = Object.values(DIFFERENCES).flatMap(other => other(state, record, first) ?? []);
  if (others.length === 0) return "";
  return `Quote ${name} ${LIST.format(others)} in Zoho Books by now. To have it here as it is there, load it from Quotes.`;
}

/**
 * Removes the quote number while the quote in Books has different content. Restores the number once both are equal
 * again.
 */
export function withNumberIfUnchanged(state: QuoteUndoState, record: DocumentRecord, first = record): QuoteUndoState {
  const { createdEstimate, automaticNumber } = state;
  if (quoteShown(state)?.id !== record.id) return state;
  if (changeInBooks(state, record, first) !== "") return withoutAutomaticNumber(state);
  return createdEstimate && !automaticNumber ? inBooksAs(state, createdEstimate) : state;
}

/**
 * Links an imported quote to the quote in Books with the same number. If both are equal, the imported quote counts as
 * created in Books.
 */
export function withMatchInBooks(state: QuoteUndoState, record: DocumentRecord): QuoteUndoState {
  const { draft, automaticNumber, createdEstimate } = state;
  const { id, number, status, customerID } = record;
  if (createdEstimate || automaticNumber?.number !== number) return state;
  const booksQuote = { id, number };
  const there = { ...state, draft: { ...draft, booksQuote }, automaticNumber: { ...automaticNumber, of: booksQuote } };
  if (changeInBooks(there, record) !== "") return there;
  const customer = draft.customer && { ...draft.customer, id: draft.customer.id || (customerID ?? "") };
  const estimate = { ...booksQuote, status, crmDealID: null, isLoaded: true } as const;
  return { ...there, draft: { ...there.draft, customer }, createdEstimate: estimate };
}

/** True if both quotes have the same lines, in any order. */
function areSold(lines: readonly QuoteLine[], others: readonly DocumentLine[]): boolean {
  const left = others.filter(({ category }) => !category);
  const isSold = (line: QuoteLine) => {
    const place = left.findIndex(other => isSameLine(line, other));
    return place >= 0 && left.splice(place, 1).length > 0;
  };
  return lines.every(isSold) && left.length === 0;
}

function areAsWritten(lines: readonly DocumentLine[], others: readonly DocumentLine[]): boolean {
  const written = (some: readonly DocumentLine[]) =>
    some.map(({ name, sku, description }) => [name, sku, description].join("\n")).sort();
  return deepEqual(written(lines), written(others));
}

/**
 * True if item, description, quantity and rate are equal. The item's name and SKU may differ, because Books may replace
 * them.
 */
function isSameLine(line: QuoteLine, other: DocumentLine): boolean {
  const custom = splitCustomDescription(other.description);
  const isSameItem = line.booksItemID !== null && line.booksItemID === other.itemID;
  const isNamedSo = areSame(line.name, other.name) && areSame(line.sku, other.sku || custom.sku);
  const figures = ({ quantity, rate }: Pick<DocumentLine, "quantity" | "rate">) => [
    quantity,
    rate && Format.roundedAmount(rate),
  ];
  return (
    (isSameItem || isNamedSo) &&
    areSame(splitCustomDescription(line.description).description, custom.description) &&
    deepEqual(figures(line), figures(other))
  );
}

/** True if the texts are equal, or if one is empty and therefore unknown. */
function areSame(one: string, other: string): boolean {
  const [own, theirs] = [normalize(one), normalize(other)];
  return own === theirs || own === "" || theirs === "";
}
