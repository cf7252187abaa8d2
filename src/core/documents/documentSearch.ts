import type { DirectoryIndex, SearchRules } from "../directory/directoryIndex";
import { asTyped, inFull, searchedWords, searchKey } from "../directory/searchText";
import { Decimal } from "../values/decimal";
import { localizedStandardCompare, normalize } from "../values/text";
import type { DocumentRecord } from "./document";

/** An invoice's line: "=inv00042=|annsmith|kitchen|paid|20260105". */
export const DOCUMENT_SEARCH: SearchRules<DocumentRecord> = {
  /** Newest first. */
  compare(left, right) {
    if (left.date !== right.date) return left.date < right.date ? 1 : -1;
    return localizedStandardCompare(right.number, left.number) || (left.id < right.id ? 1 : -1);
  },

  line({ number, customer, reference, status, date, paymentMode, salesOrderNumber, trackingNumber, invoiceNumbers }) {
    const texts = [number, customer, reference, status, date, paymentMode, salesOrderNumber, trackingNumber];
    const whole = [inFull(customer), inFull(reference)];
    const [own = "", ...others] = [...texts, ...invoiceNumbers, ...whole].map(text => (text ? normalize(text) : ""));
    return asTyped([`=${own}=`, ...others.filter(Boolean)].join("|"));
  },

  keys: ({ number, invoiceNumbers, applications }) => [
    serial(searchKey(number)).key,
    ...(applications ? applications.map(({ id }) => `pays ID ${id}`) : invoiceNumbers.map(text => `pays ${text}`)),
  ],

  group: ({ status }) => status,

  /** The number as it is written, the number as it is spoken ("42" or "inv 42"), then every word anywhere. */
  ranks(query) {
    const whole = searchKey(query);
    if (whole === "") return [{ parts: [] }];
    const { letters, key } = serial(whole);
    return [
      { key, parts: [`=${whole}=`], isName: true },
      { key, parts: [`=${letters}`], isName: true },
      ...searchedWords(query).map(parts => ({ parts })),
    ];
  },
};

/** The payments that are applied to an invoice, newest first. A row of the list only knows the invoice's number. */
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

/** "inv00042" has the key "42". A number of another form is its own key. */
function serial(number: string): { readonly letters: string; readonly key: string } {
  const [, letters = "", digits] = /^(\D*)(\d+)$/.exec(number) ?? [];
  return { letters, key: digits?.replace(/^0+(?=\d)/, "") ?? number };
}
