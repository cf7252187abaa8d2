import type { SymbolName } from "../bridge/symbols";
import { TessanError } from "../values/errors";
import { ZohoService } from "../zoho/plandrelZoho";
import { RECONNECT_BOOKS } from "../zoho/reconnect";

interface KindFacts {
  readonly title: string;
  readonly singular: string;
  readonly symbol: SymbolName;
  readonly service: "books" | "inventory";
  readonly endpoint: string;
  /** Zoho's name for a single document, such as "estimate". Keys such as "estimate_id" begin with it. */
  readonly record: string;
  readonly otherListKey?: string;
  readonly listFilter?: string;
  readonly webList: string;
  readonly prefixes: readonly [string, ...string[]];
  readonly balanceLabel?: string;
}

const KINDS = {
  quotes: {
    title: "Quotes",
    singular: "Quote",
    symbol: "doc.text",
    service: "books",
    endpoint: "estimates",
    record: "estimate",
    listFilter: "Status.All",
    webList: "quotes",
    prefixes: ["QT", "EST"],
  },
  retainerInvoices: {
    title: "Retainer invoices",
    singular: "Retainer invoice",
    symbol: "clock",
    service: "books",
    endpoint: "retainerinvoices",
    record: "retainerinvoice",
    listFilter: "Status.All",
    webList: "retainerinvoices",
    prefixes: ["RET"],
    balanceLabel: "Balance due",
  },
  salesOrders: {
    title: "Sales orders",
    singular: "Sales order",
    symbol: "cart",
    service: "books",
    endpoint: "salesorders",
    record: "salesorder",
    listFilter: "Status.All",
    webList: "salesorders",
    prefixes: ["SO"],
  },
  invoices: {
    title: "Invoices",
    singular: "Invoice",
    symbol: "dollarsign.circle",
    service: "books",
    endpoint: "invoices",
    record: "invoice",
    listFilter: "Status.All",
    webList: "invoices",
    prefixes: ["INV"],
    balanceLabel: "Balance due",
  },
  packages: {
    title: "Packages",
    singular: "Package",
    symbol: "shippingbox.fill",
    service: "inventory",
    endpoint: "packages",
    record: "package",
    otherListKey: "package",
    listFilter: "Status.All",
    webList: "packages",
    prefixes: ["PKG"],
  },
  creditNotes: {
    title: "Credit notes",
    singular: "Credit note",
    symbol: "arrow.triangle.swap",
    service: "books",
    endpoint: "creditnotes",
    record: "creditnote",
    listFilter: "Status.All",
    webList: "creditnotes",
    prefixes: ["CN"],
    balanceLabel: "Credit remaining",
  },
  paymentsReceived: {
    title: "Payments received",
    singular: "Payment",
    symbol: "creditcard",
    service: "books",
    endpoint: "customerpayments",
    record: "payment",
    otherListKey: "customer_payments",
    webList: "paymentsreceived",
    prefixes: ["PAY"],
    balanceLabel: "Unused amount",
  },
  salesReturns: {
    title: "Sales returns",
    singular: "Sales return",
    symbol: "arrow.uturn.backward",
    service: "inventory",
    endpoint: "salesreturns",
    record: "salesreturn",
    webList: "salesreturns",
    prefixes: ["RMA"],
  },
} as const satisfies Record<string, KindFacts>;

export type DocumentKind = keyof typeof KINDS;

const facts = (kind: DocumentKind): KindFacts => KINDS[kind];

export const DocumentKind = {
  /** All kinds in the order of the panel's tabs. */
  allCases: Object.keys(KINDS) as readonly DocumentKind[],
  isKind: (value: unknown): value is DocumentKind => typeof value === "string" && Object.hasOwn(KINDS, value),
  title: (kind: DocumentKind): string => facts(kind).title,
  singular: (kind: DocumentKind): string => facts(kind).singular,
  symbol: (kind: DocumentKind): SymbolName => facts(kind).symbol,
  /** Label of the balance, such as "Balance due". Null for kinds without a balance. */
  balanceLabel: (kind: DocumentKind): string | null => facts(kind).balanceLabel ?? null,
  /** Usual prefixes of document numbers, the most common first. A company can choose others. */
  standardPrefixes: (kind: DocumentKind): KindFacts["prefixes"] => facts(kind).prefixes,

  service: (kind: DocumentKind): KindFacts["service"] => facts(kind).service,
  /** Path of the list in Zoho's API, such as "invoices". Also the key of the rows in the list's response. */
  endpoint: (kind: DocumentKind): string => facts(kind).endpoint,
  /** Other key under which some responses contain the list's rows. Null if there is none. */
  otherListKey: (kind: DocumentKind): string | null => facts(kind).otherListKey ?? null,
  /** Filter that makes Zoho list documents of every status. Null if Zoho does so by default. */
  listFilter: (kind: DocumentKind): string | null => facts(kind).listFilter ?? null,
  idKey: (kind: DocumentKind): string => `${facts(kind).record}_id`,
  numberKey: (kind: DocumentKind): string => `${facts(kind).record}_number`,
  /** Key under which Zoho's response contains a single document. */
  bodyKey: (kind: DocumentKind): string => facts(kind).record,
  /** Name of the list in URLs of Zoho's web app. */
  webList: (kind: DocumentKind): string => facts(kind).webList,

  accessError(kind: DocumentKind): TessanError {
    const { title, service } = facts(kind);
    const app = ZohoService.title(service);
    return TessanError.accessDenied(
      `${app} denied access to ${title.toLowerCase()}. ${RECONNECT_BOOKS} and check your permissions in ${app}.`,
    );
  },
};

/** Kinds of documents whose PDFs the app can show and send. */
export const PDF_KINDS: readonly DocumentKind[] = [
  "quotes",
  "invoices",
  "retainerInvoices",
  "salesOrders",
  "creditNotes",
];

export function hasDocumentPdf(kind: DocumentKind): boolean {
  return PDF_KINDS.includes(kind);
}
