import type { DirectoryIndex, Rank, SearchRules } from "../directory/directoryIndex";
import { asTyped, inFull, searchedWords, searchKey } from "../directory/searchText";
import { Decimal } from "../values/decimal";
import { deepEqual } from "../values/equal";
import { localizedStandardCompare, normalize } from "../values/text";
import type { DocumentRecord } from "./document";
import { DocumentNumber } from "./documentNumber";

/** In words. Whoever pastes so many doesn't name a document by one of them, and each would be looked for beside all others. */
const LONG_TEXT = 20;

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
    const spoken = others.map(withoutZeros).filter((text, place) => text !== others[place]);
    return asTyped([`=${own}=`, ...others.filter(Boolean), ...spoken].join("|"));
  },

  undated: document => ({ ...document, date: "" }),

  keys: ({ number, invoiceNumbers, applications }) => [
    serial(searchKey(number)).key,
    ...(applications ? applications.map(({ id }) => `pays ID ${id}`) : invoiceNumbers.map(text => `pays ${text}`)),
  ],

  group: ({ status }) => status,

  /** The number alone, the whole name of a customer, the number among other words, then every word anywhere. */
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

/** The number as it is written, then as it is spoken: "42" or "inv 42". */
function numbered(number: string): readonly Rank[] {
  const { letters, key } = serial(number);
  return [
    { key, parts: [`=${number}=`], isName: true },
    { key, parts: [`=${letters}`], isName: true },
  ];
}

/** "smith 42" means Smith's invoice 42 before one of hers that has a 42 somewhere. */
function numberedAmong(words: readonly string[]): readonly Rank[] {
  return words
    .filter(word => /\d$/.test(word))
    .flatMap(word => {
      const others = words.filter(each => each !== word);
      return numbered(word).map(({ isName, ...rank }) => ({ ...rank, parts: [...rank.parts, ...others] }));
    });
}

/** As others name it: "inv42" for "inv00042". */
function withoutZeros(text: string): string {
  return text.replace(/([^\d|])0+(?=\d)/g, "$1");
}

/** "inv00042" has the key "42". A number of another form is its own key. */
function serial(number: string): { readonly letters: string; readonly key: string } {
  const [, letters = "", digits] = /^(\D*)(\d+)$/.exec(number) ?? [];
  return { letters, key: digits?.replace(/^0+(?=\d)/, "") ?? number };
}
