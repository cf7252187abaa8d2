import type { SalesHistoryEntry } from "./salesHistoryEntry";

const KIND_TITLES = { checkout: "Checkout", refund: "Refund", exchange: "Exchange", unknown: "Other" };

/** The document that a row opens in the panel. */
export interface SalesHistoryTarget {
  readonly kind: "quotes" | "invoices";
  readonly id: string;
}

export const SalesHistoryTexts = {
  kindTitle: ({ kind }: SalesHistoryEntry): string => KIND_TITLES[kind],

  /** The sale's documents beside the one that it is listed by. */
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

  /** What opens the row. Null when it opens nothing. */
  openTitle(entry: SalesHistoryEntry): string | null {
    const target = salesHistoryTarget(entry);
    if (target?.kind !== "invoices") return target && "Open quote";
    return entry.kind === "checkout" ? "Open invoice" : "Open invoice's refunds";
  },
};

/** What was taken back is listed with the invoice that it was sold by. */
export function salesHistoryTarget({ kind, quoteID, invoiceID }: SalesHistoryEntry): SalesHistoryTarget | null {
  if (kind === "checkout" && quoteID) return { kind: "quotes", id: quoteID };
  return invoiceID ? { kind: "invoices", id: invoiceID } : null;
}
