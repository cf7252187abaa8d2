import type { CheckoutTone } from "../../core/checkout/checkoutView";
import type { SaleRow } from "../../core/salesHistory/saleRow";
import type { SalesHistoryEntry } from "../../core/salesHistory/salesHistoryEntry";
import { SalesHistoryFilter } from "../../core/salesHistory/salesHistoryFilter";
import { SalesHistoryTexts } from "../../core/salesHistory/salesHistoryTexts";
import type { SalesHistoryState } from "../../core/salesHistory/salesHistoryView";
import { timeAgo } from "../../core/shop/timeAgo";
import { Format } from "../../core/values/format";
import type { AppModel } from "../appModel";
import { clock } from "../http/runtime";
import { listFrame } from "../shop/listFrame";

const TONES: { readonly [Kind in SalesHistoryEntry["kind"]]: CheckoutTone } = {
  checkout: "success",
  refund: "warning",
  exchange: "accent",
  unknown: "secondary",
};

/** Content of the sales history sheet. Null while the sheet is closed. */
export function salesHistoryState(app: AppModel): SalesHistoryState | null {
  const { list, filter, problem } = app.salesHistory;
  if (!list.isOpen) return null;
  const { page, isReading, hasMore } = list;
  const message = app.serviceAccess.checkoutMessage;
  const now = clock.now();
  return {
    isDemo: app.connection.isDemo,
    ...listFrame(app, list, message, page?.rows.length ?? 0, "sale"),
    reading: isReading && !page?.rows.length,
    problem: message === null ? problem : null,
    filter,
    isFiltered: !SalesHistoryFilter.isEmpty(filter),
    more: hasMore,
    empty: page && !isReading ? SalesHistoryTexts.empty(page, filter) : null,
    notSetUp: page ? SalesHistoryTexts.notSetUp(page) : [],
    rows: page?.rows.map(entry => saleRow(entry, now)) ?? [],
  };
}

function saleRow(entry: SalesHistoryEntry, now: number): SaleRow {
  const { id, kind, number, amount, currency, customerName, createdAt, problem } = entry;
  const badge = SalesHistoryTexts.kindTitle(entry);
  const state = SalesHistoryTexts.state(entry);
  return {
    id,
    title: number,
    badge,
    tone: TONES[kind],
    // After the badge "Refund", add only " complete", not " · Refund complete".
    state: state.startsWith(badge) ? state.slice(badge.length) : ` · ${state}`,
    amount: Format.price(amount, currency),
    customer: customerName,
    details: SalesHistoryTexts.documents(entry),
    when: timeAgo(createdAt, now),
    problem,
    open: SalesHistoryTexts.openTitle(entry),
  };
}
