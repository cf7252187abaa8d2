import { DocumentKind } from "../documents/documentKind";

interface KindFacts {
  readonly documentKind: DocumentKind;
  /** The last part of its path at the company's service. */
  readonly route: string;
  /** What its second date says. Only quotes, sales orders and invoices have one. */
  readonly dueDateLabel?: string;
  /** Its amounts are owed once it is saved. */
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

/** What the company's service reads for editing, and saves. */
export type RecordKind = keyof typeof KINDS;
/** What the record editor edits. Payments and sales returns have editors of their own. */
export type EditedKind = Exclude<RecordKind, "payment" | "salesReturn">;

const ALL = Object.keys(KINDS) as readonly RecordKind[];
const facts = (kind: RecordKind): KindFacts => KINDS[kind];

export const RecordKind = {
  /** Null for packages. */
  fromDocumentKind: (kind: DocumentKind): RecordKind | null =>
    ALL.find(each => facts(each).documentKind === kind) ?? null,
  /** Null for the kinds that the record editor doesn't edit. */
  editedFrom(kind: DocumentKind): EditedKind | null {
    const recordKind = RecordKind.fromDocumentKind(kind);
    return recordKind && RecordKind.isEdited(recordKind) ? recordKind : null;
  },
  isEdited: (kind: RecordKind): kind is EditedKind => kind !== "payment" && kind !== "salesReturn",

  documentKind: (kind: RecordKind): DocumentKind => facts(kind).documentKind,
  path: (kind: RecordKind): string => `/api/tessan/${facts(kind).route}`,
  /** "Sales order", and "sales order" and "sales orders" inside a sentence. */
  title: (kind: RecordKind): string => DocumentKind.singular(facts(kind).documentKind),
  singular: (kind: RecordKind): string => RecordKind.title(kind).toLowerCase(),
  plural: (kind: RecordKind): string => `${RecordKind.singular(kind)}s`,

  /** Empty for a kind without a second date. */
  dueDateLabel: (kind: RecordKind): string => facts(kind).dueDateLabel ?? "",
  hasDueDate: (kind: RecordKind): boolean => RecordKind.dueDateLabel(kind) !== "",
  isMoney: (kind: RecordKind): boolean => facts(kind).isMoney ?? false,
  /** The others only show theirs. */
  editsSalesperson: isSale,
  /** A discount, a shipping charge and an adjustment of its own. */
  hasCharges: isSale,
  /** A retainer invoice has a billing address only, and lines that are a description and an amount. */
  hasShipping: (kind: RecordKind): boolean => kind !== "retainerInvoice",
  linesHaveItems: (kind: RecordKind): boolean => kind !== "retainerInvoice",
  /** The panel finds these in Zoho Inventory and the service edits them in Books, so their numbers have to agree. */
  checksNumber: (kind: RecordKind): boolean => kind === "salesOrder" || RecordKind.isMoney(kind),
};

function isSale(kind: RecordKind): boolean {
  return kind === "quote" || kind === "salesOrder" || kind === "invoice";
}
