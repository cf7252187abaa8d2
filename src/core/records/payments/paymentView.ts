import type { DocumentRecord } from "../../documents/document";
import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { isLinkID } from "../../zoho/identifiers";
import { type Unread, unreadTexts } from "../unread";

export const PAYMENT_TEXTS = ["date", "mode", "reference", "notes"] as const;
export type PaymentTexts = { readonly [Text in (typeof PAYMENT_TEXTS)[number]]: string };

/**
 * A received payment loaded for editing. Texts keep spaces at the start and end, so that they can be sent back
 * unchanged.
 */
export interface PaymentEditView extends PaymentTexts {
  readonly id: string;
  readonly number: string;
  readonly unread: Unread;
  readonly customerID: string | null;
  readonly customerName: string;
  readonly currency: string;
  /** Identifies the loaded state of the payment. Sent back when saving, to detect changes by colleagues. */
  readonly version: string | null;
  /** Why the payment can't be edited now. Null if it can. */
  readonly blocked: string | null;
  /** Amount received, which can't be edited here. */
  readonly amount: Decimal;
  /** Amount not applied to any invoice. Null if unknown. */
  readonly unusedAmount: Decimal | null;
  readonly applications: readonly AppliedInvoice[];
}

/** An invoice that a payment is applied to. `applied` is the total, even if the payment was applied in several parts. */
export interface AppliedInvoice extends AppliedAmount {
  readonly invoiceNumber: string;
}

export interface AppliedAmount {
  readonly invoiceID: string;
  readonly applied: Decimal;
}

/** Parses the payment in a response of the service. Null if data that a save needs is missing. */
export function paymentEditView(json: unknown): PaymentEditView | null {
  const payment = objectValue(json);
  const id = fieldText(payment?.id);
  const amount = JSONValue.number(payment?.amount);
  const applications = objectArray(payment?.applications)?.map(application);
  if (payment?.kind !== "payment" || !isLinkID(id) || !amount) return null;
  if (typeof payment.editable !== "boolean" || !applications?.every(each => each !== null)) return null;
  return {
    id,
    amount,
    number: fieldText(payment.number),
    date: JSONValue.string(payment.date) ?? "",
    mode: JSONValue.string(payment.mode) ?? "",
    reference: JSONValue.string(payment.reference) ?? "",
    notes: JSONValue.string(payment.notes) ?? "",
    unread: unreadTexts(payment, PAYMENT_TEXTS),
    customerID: fieldText(payment.customerId) || null,
    customerName: fieldText(payment.customerName),
    currency: fieldText(payment.currency).toUpperCase(),
    version: typeof payment.version === "string" && payment.version !== "" ? payment.version : null,
    blocked: payment.editable ? null : fieldText(payment.blocked) || "This payment can't be edited now.",
    unusedAmount: JSONValue.number(payment.unusedAmount),
    applications: byInvoice(applications),
  };
}

/**
 * Converts a demo payment for editing, because the demo has no service to load from. Null if the document isn't a
 * payment with an amount.
 */
export function paymentViewFromDocument(payment: DocumentRecord): PaymentEditView | null {
  const { id, number, date, customerID, currency, reference, notes, total: amount, balance: unusedAmount } = payment;
  if (payment.kind !== "paymentsReceived" || !amount) return null;
  return {
    id,
    number,
    date,
    customerID,
    currency,
    reference,
    notes,
    amount,
    unusedAmount,
    customerName: payment.customer,
    unread: [],
    version: null,
    blocked: null,
    mode: payment.paymentMode ?? "",
    applications: byInvoice(
      (payment.applications ?? []).map(invoice => ({
        invoiceID: invoice.id,
        invoiceNumber: invoice.number,
        applied: invoice.amount ?? Decimal.zero,
      })),
    ),
  };
}

export function applicationLabel({ invoiceID, invoiceNumber }: Omit<AppliedInvoice, "applied">): string {
  return invoiceNumber || `Invoice ID ${invoiceID}`;
}

export function totalApplied(applications: readonly AppliedAmount[]): Decimal {
  return Decimal.sum(applications.map(({ applied }) => applied));
}

/** Summary shown after a save: "Amount $500.00 · applied $300.00 · unused $200.00." */
export function paymentAmountsText({ amount, applications, unusedAmount, currency }: PaymentEditView): string {
  const [received, applied] = [amount, totalApplied(applications)].map(each => Format.price(each, currency));
  const unused = unusedAmount ? Format.price(unusedAmount, currency) : "not given";
  return `Amount ${received} · applied ${applied} · unused ${unused}.`;
}

function application(json: JSONObject): AppliedInvoice | null {
  const invoiceID = fieldText(json.invoiceId);
  const applied = JSONValue.number(json.applied);
  return isLinkID(invoiceID) && applied ? { invoiceID, invoiceNumber: fieldText(json.invoiceNumber), applied } : null;
}

/** Adds up the amounts of each invoice, because Books lists an invoice again for each part of the payment. */
function byInvoice(applications: readonly AppliedInvoice[]): readonly AppliedInvoice[] {
  const invoices = new Map<string, AppliedInvoice>();
  for (const each of applications) {
    const before = invoices.get(each.invoiceID);
    invoices.set(each.invoiceID, before ? { ...before, applied: before.applied.plus(each.applied) } : each);
  }
  return [...invoices.values()];
}
