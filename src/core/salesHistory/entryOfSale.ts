import type { RegisterCheckout } from "../checkout/registerCheckout";
import { serviceTime } from "../shop/serviceTime";
import type { SalesHistoryEntry } from "./salesHistoryEntry";

const NO_DOCUMENTS = {
  quoteID: null,
  invoiceID: null,
  invoiceNumber: null,
  salesOrderNumber: null,
  creditNoteNumber: null,
  salesReturnNumber: null,
  exchangeInvoiceNumber: null,
  registerInvoice: null,
  receipt: null,
};

type Head = Pick<
  SalesHistoryEntry,
  "id" | "state" | "stateTitle" | "number" | "customerName" | "currency" | "problem" | "ownerName" | "mine"
> & { readonly createdAt: string };

/** Fields of a refund or exchange that the sales history shows. */
export interface RefundOrExchange
  extends Head,
    Pick<SalesHistoryEntry, "kind" | "amount" | "creditNoteNumber" | "salesReturnNumber" | "exchangeInvoiceNumber"> {
  /** ID of the original sale's invoice. Empty if there is none. */
  readonly invoiceID: string;
}

export function entryOfCheckout(checkout: RegisterCheckout): SalesHistoryEntry {
  const { total: amount, quoteID, invoiceID, invoiceNumber, salesOrderNumber, registerInvoice, payment } = checkout;
  const documents = { quoteID, invoiceID, invoiceNumber, salesOrderNumber, registerInvoice };
  const receipt = payment?.receipt || null;
  return { ...NO_DOCUMENTS, ...head(checkout), kind: "checkout", amount, ...documents, receipt };
}

export function entryOfRefund(refund: RefundOrExchange): SalesHistoryEntry {
  const { kind, amount, creditNoteNumber, salesReturnNumber, exchangeInvoiceNumber } = refund;
  const documents = { creditNoteNumber, salesReturnNumber, exchangeInvoiceNumber };
  const sold = { invoiceID: refund.invoiceID || null, invoiceNumber: refund.number };
  return { ...NO_DOCUMENTS, ...head(refund), kind, amount, ...sold, ...documents };
}

function head({ id, state, stateTitle, number, customerName, currency, problem, ownerName, mine, createdAt }: Head) {
  const about = { id, state, stateTitle, number, customerName, currency, problem, ownerName, mine };
  return { ...about, createdAt: serviceTime(createdAt) };
}
