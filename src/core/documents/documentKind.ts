import { TessanError } from "../values/errors";
import { RECONNECT_BOOKS } from "../zoho/reconnect";

/** `record` is Zoho's word for one of them. */
const KINDS = {
  quotes: { title: "Quotes", service: "books", endpoint: "estimates", record: "estimate" },
  retainerInvoices: {
    title: "Retainer invoices",
    service: "books",
    endpoint: "retainerinvoices",
    record: "retainerinvoice",
  },
  salesOrders: { title: "Sales orders", service: "books", endpoint: "salesorders", record: "salesorder" },
  invoices: { title: "Invoices", service: "books", endpoint: "invoices", record: "invoice" },
  packages: { title: "Packages", service: "inventory", endpoint: "packages", record: "package" },
  creditNotes: { title: "Credit notes", service: "books", endpoint: "creditnotes", record: "creditnote" },
  paymentsReceived: { title: "Payments received", service: "books", endpoint: "customerpayments", record: "payment" },
  salesReturns: { title: "Sales returns", service: "inventory", endpoint: "salesreturns", record: "salesreturn" },
} as const;

export type DocumentKind = keyof typeof KINDS;

export const DocumentKind = {
  allCases: Object.keys(KINDS) as readonly DocumentKind[],
  title: (kind: DocumentKind): string => KINDS[kind].title,
  service: (kind: DocumentKind): "books" | "inventory" => KINDS[kind].service,
  /** The path of Zoho's list, and the start of each record's. */
  endpoint: (kind: DocumentKind): string => KINDS[kind].endpoint,
  idKey: (kind: DocumentKind): string => `${KINDS[kind].record}_id`,
  numberKey: (kind: DocumentKind): string => `${KINDS[kind].record}_number`,
  /** Where the answer to a read of one record has it. */
  bodyKey: (kind: DocumentKind): string => KINDS[kind].record,

  accessError(kind: DocumentKind): TessanError {
    const { title, service } = KINDS[kind];
    const app = service === "books" ? "Zoho Books" : "Zoho Inventory";
    return TessanError.message(
      `${app} denied access to ${title.toLowerCase()}. ${RECONNECT_BOOKS} and check your permissions in ${app}.`,
    );
  },
};
