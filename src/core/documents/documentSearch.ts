import type { DirectoryIndex, Rank, SearchRules } from "../directory/directoryIndex";
import { asTyped, inFull, searchedWords, searchKey } from "../directory/searchText";
import { Decimal } from "../values/decimal";
import { deepEqual } from "../values/equal";
import { localizedStandardCompare, normalize } from "../values/text";
import type { DocumentRecord } from "./document";
import { DocumentNumber } from "./documentNumber";

/** In a query with this many words, document numbers among other words aren't recognized, because that would be slow. */
const LONG_TEXT = 20;

/**
 * How documents are searched. For example, the searched text of an invoice is
 * "=inv00042=|annsmith|kitchen|paid|20260105".
 */
export const DOCUMENT_SEARCH: SearchRules<DocumentRecord> = {
  /** Newest documents first. */
  compare(left, right) {
    if (left.date !== right.date) return left.date < right.date ? 1 : -1;
    return localizedStandardCompare(right.number, left.number) || (left.id < right.id ? 1 : -1);
  },

  line({ number, customer, reference, status, date, paymentMode, salesOrderNumber, trackingNumber, invoiceNumbers }) {
    const texts = [number, customer, reference, status, date, paymentMode, salesOrderNumber, trackingNumber];
    const whole = [inFull(customer), inFull(reference)];
    const [own = "", ...others] = [...texts, ...invoiceNumbers, ...whole].map(text => (text ? normalize(text) : ""));
    const spoken = others.map(withoutZeros).filter((text, place) => text !== others[place]);
    return asTyped([`=${own}=`, ...others.filter(Boolean), ...spoken].join("|"));
  },

  undated: document => ({ ...document, date: "" }),

  keys: ({ number, invoiceNumbers, applications }) => [
    serial(searchKey(number)).key,
    ...(applications ? applications.map(({ id }) => `pays ID ${id}`) : invoiceNumbers.map(text => `pays ${text}`)),
  ],

  group: ({ status }) => status,

  /** Ways in which a document can match, best first. A match of its number comes before a match of the customer's name. */
  ranks(query) {
    const whole = searchKey(query);
    if (whole === "") return [{ parts: [] }];
    const announced = searchKey(DocumentNumber.announced(query) ?? "");
    const ways = searchedWords(query);
    return [
      ...numbered(whole),
      ...(announced ? numbered(announced) : []),
      { parts: [`=|${whole}|`] },
      ...ways.filter(({ length }) => length > 1 && length < LONG_TEXT).flatMap(numberedAmong),
      ...ways.map(parts => ({ parts })),
      ...ways
        .map(words => words.map(withoutZeros))
        .filter((words, way) => !deepEqual(words, ways[way]))
        .map(parts => ({ parts })),
    ];
  },
};

/**
 * Payments that are applied to the invoice, newest first. Zoho's list of payments contains only the invoice's number,
 * not its ID.
 */
export function paymentsAppliedTo(
  { id, number }: DocumentRecord,
  payments: DirectoryIndex<DocumentRecord>,
): readonly DocumentRecord[] {
  const ranks = [`pays ID ${id}`, `pays ${number}`].map(key => ({ key, parts: [] }));
  return payments
    .having(ranks, Number.POSITIVE_INFINITY)
    .filter(({ applications }) => applications?.some(each => each.id === id && each.amount?.gt(Decimal.zero)) ?? true)
    .sort(DOCUMENT_SEARCH.compare);
}

/** Matches the number as written, such as "INV-00042", and then as spoken: "42" or "inv 42". */
function numbered(number: string): readonly Rank[] {
  const { letters, key } = serial(number);
  return [
    { key, parts: [`=${number}=`], isName: true },
    { key, parts: [`=${letters}`], isName: true },
  ];
}

/**
 * Finds a document by its number among other words. For "smith 42", Smith's invoice 42 comes before her other documents
 * that contain "42".
 */
function numberedAmong(words: readonly string[]): readonly Rank[] {
  return words
    .filter(word => /\d$/.test(word))
    .flatMap(word => {
      const others = words.filter(each => each !== word);
      return numbered(word).map(({ isName, ...rank }) => ({ ...rank, parts: [...rank.parts, ...others] }));
    });
}

/** Removes zeros that people leave out: "inv00042" becomes "inv42". */
function withoutZeros(text: string): string {
  return text.replace(/([^\d|])0+(?=\d)/g, "$1");
}

/** Splits "inv00042" into the letters "inv" and the key "42". Numbers in any other form are used as the key unchanged. */
function serial(number: string): { readonly letters: string; readonly key: string } {
  const [, letters = "", digits] = /^(\D*)(\d+)$/.exec(number) ?? [];
  return { letters, key: digits?.replace(/^0+(?=\d)/, "") ?? number };
}
