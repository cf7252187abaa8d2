import { DocumentKind } from "../documents/documentKind";

interface KindFacts {
  readonly documentKind: DocumentKind;
  /** Last part of the request URL for this kind of record, such as "quotes" in "/api/tessan/quotes". */
  readonly route: string;
  /** Label of the expiry, shipment or due date. Missing for kinds of records that have no such date. */
  readonly dueDateLabel?: string;
  /**
   * True for invoices, retainer invoices and credit notes. Saving them can change what the customer owes, so the user
   * confirms the amounts first.
   */
  readonly isMoney?: true;
}

const KINDS = {
  quote: { documentKind: "quotes", route: "quotes", dueDateLabel: "Expiry date" },
  salesOrder: { documentKind: "salesOrders", route: "sales-orders", dueDateLabel: "Expected shipment date" },
  invoice: { documentKind: "invoices", route: "invoices", dueDateLabel: "Due date", isMoney: true },
  retainerInvoice: { documentKind: "retainerInvoices", route: "retainer-invoices", isMoney: true },
  creditNote: { documentKind: "creditNotes", route: "credit-notes", isMoney: true },
  payment: { documentKind: "paymentsReceived", route: "customer-payments" },
  salesReturn: { documentKind: "salesReturns", route: "sales-returns" },
} as const satisfies Record<string, KindFacts>;

/** Kinds of documents that can be edited, except packages. */
export type RecordKind = keyof typeof KINDS;
/** Kinds that the record editor supports. Payments and sales returns have their own editors. */
export type EditedKind = Exclude<RecordKind, "payment" | "salesReturn">;

const ALL = Object.keys(KINDS) as readonly RecordKind[];
const facts = (kind: RecordKind): KindFacts => KINDS[kind];

export const RecordKind = {
  /** Null for packages. */
  fromDocumentKind: (kind: DocumentKind): RecordKind | null =>
    ALL.find(each => facts(each).documentKind === kind) ?? null,
  /**
   * Converts a document kind to the kind that the record editor uses. Null for payments, sales returns and packages,
   * which have their own editors.
   */
  editedFrom(kind: DocumentKind): EditedKind | null {
    const recordKind = RecordKind.fromDocumentKind(kind);
    return recordKind && RecordKind.isEdited(recordKind) ? recordKind : null;
  },
  isEdited: (kind: RecordKind): kind is EditedKind => kind !== "payment" && kind !== "salesReturn",

  documentKind: (kind: RecordKind): DocumentKind => facts(kind).documentKind,
  path: (kind: RecordKind): string => `/api/tessan/${facts(kind).route}`,
  /** Name such as "Sales order". Inside a sentence, use `singular` ("sales order") or `plural` ("sales orders"). */
  title: (kind: RecordKind): string => DocumentKind.singular(facts(kind).documentKind),
  singular: (kind: RecordKind): string => RecordKind.title(kind).toLowerCase(),
  plural: (kind: RecordKind): string => `${RecordKind.singular(kind)}s`,

  /** Label such as "Due date" or "Expiry date". Empty if this kind of record has no such date. */
  dueDateLabel: (kind: RecordKind): string => facts(kind).dueDateLabel ?? "",
  hasDueDate: (kind: RecordKind): boolean => RecordKind.dueDateLabel(kind) !== "",
  isMoney: (kind: RecordKind): boolean => facts(kind).isMoney ?? false,
  /** True for quotes, sales orders and invoices. Other records show the salesperson, but the user can't change it. */
  editsSalesperson: isSale,
  /**
   * True for quotes, sales orders and invoices. Only they have fields for a discount, a shipping charge and an
   * adjustment.
   */
  hasCharges: isSale,
  /** A retainer invoice has no shipping address, and its lines have only a description and an amount. */
  hasShipping: (kind: RecordKind): boolean => kind !== "retainerInvoice",
  linesHaveItems: (kind: RecordKind): boolean => kind !== "retainerInvoice",
  /**
   * True if the editor must check the loaded record's number. Zoho Inventory and Zoho Books can use one ID for
   * different records.
   */
  checksNumber: (kind: RecordKind): boolean => kind === "salesOrder" || RecordKind.isMoney(kind),
};

function isSale(kind: RecordKind): boolean {
  return kind === "quote" || kind === "salesOrder" || kind === "invoice";
}
