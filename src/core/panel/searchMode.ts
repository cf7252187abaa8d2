import type { SymbolName } from "../bridge/symbols";
import { DocumentKind } from "../documents/documentKind";

/** What the panel searches: items, customers or one type of document. */
export type SearchMode = "items" | "customers" | DocumentKind;

const ALL: readonly SearchMode[] = ["items", "customers", ...DocumentKind.allCases];

const LISTS = {
  items: { title: "Items", symbol: "shippingbox" },
  customers: { title: "Customers", symbol: "person.2" },
} as const;

const SHORT_TITLES: { readonly [Mode in SearchMode]?: string } = {
  retainerInvoices: "Retainers",
  salesOrders: "Orders",
  creditNotes: "Credits",
  paymentsReceived: "Payments",
  salesReturns: "Returns",
};

/** Ctrl+0 opens the quote, so the tenth mode has Ctrl+Alt+0. */
const SHORTCUTS: { readonly [Mode in SearchMode]: string } = {
  items: "Ctrl+1",
  customers: "Ctrl+2",
  quotes: "Ctrl+3",
  retainerInvoices: "Ctrl+4",
  salesOrders: "Ctrl+5",
  invoices: "Ctrl+6",
  packages: "Ctrl+7",
  creditNotes: "Ctrl+8",
  paymentsReceived: "Ctrl+9",
  salesReturns: "Ctrl+Alt+0",
};

const PLACEHOLDERS: { readonly [Mode in SearchMode]?: string } = {
  items: "Search by SKU, name or description",
  customers: "Search by name, email or phone",
  packages: "Search by number, customer or tracking number",
  paymentsReceived: "Search by number, customer or invoice",
  salesReturns: "Search by number, customer or sales order",
};

export const SearchMode = {
  /** All search modes, in the order of the panel's tabs. */
  allCases: ALL,
  isMode: (value: unknown): value is SearchMode => ALL.some(mode => mode === value),
  documentKind: (mode: SearchMode): DocumentKind | null => (DocumentKind.isKind(mode) ? mode : null),
  title: (mode: SearchMode): string => (DocumentKind.isKind(mode) ? DocumentKind.title(mode) : LISTS[mode].title),
  shortTitle: (mode: SearchMode): string => SHORT_TITLES[mode] ?? SearchMode.title(mode),
  symbol: (mode: SearchMode): SymbolName =>
    DocumentKind.isKind(mode) ? DocumentKind.symbol(mode) : LISTS[mode].symbol,
  shortcut: (mode: SearchMode): string => SHORTCUTS[mode],
  /** Shortcut in the format in which key presses are compared: "Ctrl+Digit1" for "Ctrl+1". */
  chord: (mode: SearchMode): string => SHORTCUTS[mode].replace(/\d/, "Digit$&"),
  shortcutRange: (): string => "Ctrl+1–9 or Ctrl+Alt+0",
  /** Next or previous mode in the order of the tabs. The first follows the last. */
  offset: (mode: SearchMode, places: -1 | 1): SearchMode => ALL.at((ALL.indexOf(mode) + places) % ALL.length) ?? mode,
  placeholder: (mode: SearchMode): string => PLACEHOLDERS[mode] ?? "Search by number, customer or reference",
};
