import type { SalesHistoryEntry } from "./salesHistoryEntry";
import { SalesHistoryFilter } from "./salesHistoryFilter";
import type { SalesHistoryPage } from "./salesHistoryRoutes";

const KIND_TITLES = { checkout: "Checkout", refund: "Refund", exchange: "Exchange", unknown: "Other" };

/** Document that opens in the panel when the user clicks a row. */
export interface SalesHistoryTarget {
  readonly kind: "quotes" | "invoices";
  readonly id: string;
  readonly number: string;
}

export const SalesHistoryTexts = {
  kindTitle: ({ kind }: SalesHistoryEntry): string => KIND_TITLES[kind],

  /**
   * State of the sale, as text. If staff must hand money back, the text doesn't tell them to do so, because the
   * customer may already have it.
   */
  state: ({ state, stateTitle }: SalesHistoryEntry): string =>
    state === "awaiting_handoff" ? "Hand-back of the money not confirmed yet" : stateTitle,

  /** Numbers of the sale's other documents. Leaves out the number that is already the row's title. */
  documents(entry: SalesHistoryEntry): string {
    const { number, invoiceNumber, exchangeInvoiceNumber, registerInvoice, receipt } = entry;
    const texts = [
      invoiceNumber === number ? null : invoiceNumber,
      entry.salesOrderNumber,
      entry.creditNoteNumber,
      entry.salesReturnNumber,
      exchangeInvoiceNumber && `exchange ${exchangeInvoiceNumber}`,
      registerInvoice && `Register ${registerInvoice}`,
      receipt && `receipt ${receipt}`,
    ];
    return texts.filter(text => text !== null).join(" · ");
  },

  /** Tooltip that says what a click opens. Null if the row can't be opened. */
  openTitle(entry: SalesHistoryEntry): string | null {
    const target = salesHistoryTarget(entry);
    if (target?.kind !== "invoices") return target && "Open quote";
    return entry.kind === "checkout" ? "Open invoice" : "Open invoice's refunds";
  },

  /** Message for an empty list. Null if there are rows. */
  empty({ rows, next }: SalesHistoryPage, filter: SalesHistoryFilter): string | null {
    if (rows.length > 0) return null;
    if (next !== null) {
      return "None of the most recent sales are ones your Books sign-in can read. Show older to look further back.";
    }
    return SalesHistoryFilter.isEmpty(filter)
      ? "No checkouts, refunds or exchanges yet."
      : "Nothing matches these filters.";
  },

  notSetUp: ({ hasCheckouts, hasRefunds }: SalesHistoryPage): readonly string[] => [
    ...(hasCheckouts ? [] : ["Checkouts aren't set up on the Plandrel for this organization."]),
    ...(hasRefunds ? [] : ["Refunds aren't set up on the Plandrel for this organization."]),
  ],
};

/** Document that opens when the user clicks the row. For a refund or exchange, the invoice of the original sale. */
export function salesHistoryTarget(entry: SalesHistoryEntry): SalesHistoryTarget | null {
  const { kind, number, quoteID, invoiceID, invoiceNumber } = entry;
  if (kind === "checkout" && quoteID) return { kind: "quotes", id: quoteID, number };
  return invoiceID ? { kind: "invoices", id: invoiceID, number: invoiceNumber ?? number } : null;
}
