import type { QueryItem } from "../http/query";
import { isRecordDate } from "../records/recordDate";
import { objectValue } from "../values/json";
import { fold, prefixFittingUTF16, splitWhitespace, withoutMarks } from "../values/text";
import { HISTORY_KINDS, type SalesHistoryEntry } from "./salesHistoryEntry";

const LONGEST_SEARCH = 100;
const LONGEST_TYPED = 400;

export interface SalesHistoryFilter {
  /** Search text as the user typed it. */
  readonly text: string;
  readonly kind: (typeof HISTORY_KINDS)[number] | null;
  /** First and last day, such as "2026-03-07". Empty means no limit. */
  readonly from: string;
  readonly to: string;
}

interface Span {
  readonly from: number | null;
  /** First moment after the time range, in ms since 1970. Null means no limit. */
  readonly to: number | null;
}

const EVERYTHING: SalesHistoryFilter = { text: "", kind: null, from: "", to: "" };

export const SalesHistoryFilter = {
  everything: EVERYTHING,

  /** Builds a filter from unchecked input. Invalid fields become empty. */
  read(value: unknown): SalesHistoryFilter {
    const { text, kind, from, to } = objectValue(value) ?? {};
    return {
      text: typed(text),
      kind: HISTORY_KINDS.find(each => each === kind) ?? null,
      from: dayOf(from),
      to: dayOf(to),
    };
  },

  isEmpty: (filter: SalesHistoryFilter): boolean => !(searched(filter) || filter.kind || filter.from || filter.to),

  /** Error message if the end date is before the start date. Otherwise null. */
  problem(filter: SalesHistoryFilter): string | null {
    const { from, to } = spanOf(filter);
    return from !== null && to !== null && to <= from ? "The end date is before the start date." : null;
  },

  queryItems,

  /** True if a sale of the demo matches the filter. Real sales are filtered by the service. */
  matches(filter: SalesHistoryFilter, entry: SalesHistoryEntry): boolean {
    if (filter.kind !== null && filter.kind !== entry.kind) return false;
    const { from, to } = spanOf(filter);
    const time = entry.createdAt ?? Number.NaN;
    if ((from !== null && !(time >= from)) || (to !== null && !(time < to))) return false;
    const wanted = fold(searched(filter));
    return textsOf(entry).some(text => fold(text ?? "").includes(wanted));
  },
};

function typed(value: unknown): string {
  return typeof value === "string" ? prefixFittingUTF16(value, LONGEST_TYPED) : "";
}

function dayOf(value: unknown): string {
  return typeof value === "string" && isRecordDate(value) ? value : "";
}

function queryItems(filter: SalesHistoryFilter): readonly QueryItem[] {
  const { from, to } = spanOf(filter);
  const items = { q: searched(filter), kind: filter.kind, from, to };
  return Object.entries(items).flatMap(([name, value]) => (value === null || value === "" ? [] : [[name, `${value}`]]));
}

function searched({ text }: SalesHistoryFilter): string {
  return prefixFittingUTF16(splitWhitespace(withoutMarks(text)).join(" "), LONGEST_SEARCH);
}

/** Converts the filter's dates to times in the computer's time zone. A day has 23 or 25 hours when the clocks change. */
function spanOf({ from, to }: SalesHistoryFilter): Span {
  return { from: dayStart(from, 0), to: dayStart(to, 1) };
}

function dayStart(day: string, later: number): number | null {
  if (!day) return null;
  const [year = 0, month = 0, date = 0] = day.split("-").map(Number);
  return new Date(year, month - 1, date + later).getTime();
}

function textsOf(entry: SalesHistoryEntry): readonly (string | null)[] {
  return [
    entry.customerName,
    entry.number,
    entry.invoiceNumber,
    entry.salesOrderNumber,
    entry.creditNoteNumber,
    entry.salesReturnNumber,
    entry.exchangeInvoiceNumber,
    entry.registerInvoice,
    entry.receipt,
  ];
}
