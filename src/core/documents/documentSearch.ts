import type { DirectoryIndex, SearchRules } from "../directory/directoryIndex";
import { Decimal } from "../values/decimal";
import { localizedStandardCompare, splitWhitespace } from "../values/text";
import type { DocumentRecord } from "./document";
import { compact } from "./documentText";

/** An invoice's line: "=inv00042=~42~|annsmith|kitchen|paid|20260105". A payment's also has "&inv00042&" and "$ID$". */
export const DOCUMENT_SEARCH: SearchRules<DocumentRecord> = {
  /** Newest first. */
  compare(left, right) {
    if (left.date !== right.date) return left.date < right.date ? 1 : -1;
    return localizedStandardCompare(right.number, left.number) || (left.id < right.id ? 1 : -1);
  },

  line(record) {
    const { customer, reference, status, date, salesOrderNumber, trackingNumber, applications } = record;
    const number = compact(record.number);
    const texts = [customer, reference, status, date, salesOrderNumber, trackingNumber];
    return [
      `=${number}=~${serial(number)?.digits ?? ""}~`,
      ...texts.filter(text => text !== "").map(text => `|${compact(text)}`),
      ...record.invoiceNumbers.map(text => `&${compact(text)}&`),
      ...(applications ?? []).map(({ id }) => idMark(id)),
    ].join("");
  },

  group: ({ status }) => status,

  /** The number as it is written, the number as it is spoken ("42" or "inv 42"), then every word anywhere. */
  ranks(query) {
    const whole = compact(query);
    if (whole === "") return [[]];
    const spoken = serial(whole);
    return [
      [`=${whole}=`],
      ...(spoken ? [[`~${spoken.digits}~`, `=${spoken.letters}`]] : []),
      [...new Set(splitWhitespace(query).map(compact))],
    ];
  },
};

/** The payments that are applied to an invoice, newest first. A row of the list only knows the invoice's number. */
export function paymentsAppliedTo(
  { id, number }: DocumentRecord,
  payments: DirectoryIndex<DocumentRecord>,
): readonly DocumentRecord[] {
  return payments
    .having([[`&${compact(number)}&`], [idMark(id)]], Number.POSITIVE_INFINITY)
    .filter(({ applications, invoiceNumbers }) =>
      applications
        ? applications.some(applied => applied.id === id && applied.amount?.gt(Decimal.zero))
        : invoiceNumbers.includes(number),
    )
    .sort(DOCUMENT_SEARCH.compare);
}

function serial(number: string): { readonly letters: string; readonly digits: string } | null {
  const [, letters = "", digits] = /^(\D*)(\d+)$/.exec(number) ?? [];
  return digits ? { letters, digits: digits.replace(/^0+(?=\d)/, "") } : null;
}

/** Its digits become capitals, or every typed number would find payments by IDs that nobody sees. */
function idMark(id: string): string {
  return `$${id.replace(/\d/g, digit => "ABCDEFGHIJ".charAt(Number(digit)))}$`;
}
