/*
 * Lists what a customer could put toward a quote, and how much of each is left after the
 * deductions on payment links. Deposits, credit notes and payments come from the Zoho documents,
 * gift cards from a list of their own. Deposits are used whole, while credits can be used in
 * parts, so the two kinds of row are worked out differently.
 */
import { fieldAmount } from "../../../core/paymentLinks/paymentLink";
import { Decimal } from "../../../core/values/decimal";
import type { JSONObject } from "../../../core/values/json";
import type { ZohoRecords } from "../zoho/zoho";
import { Documents } from "../zoho/zohoDocuments";
import { deductionsOf, SquareLinks } from "./squareLinks";

/** Square's gift cards, which any customer can use. */
export class GiftCards {
  all: readonly { readonly id: string; readonly gan: string; readonly balance: Decimal }[] = [
    { id: "gftc:1", gan: "7783320000001234", balance: Decimal.of(75) },
  ];
}

/** Deposits, credits and gift cards of a customer, in the service's format. Includes used ones. */
export function customerFunds(zoho: ZohoRecords, customerID: unknown): readonly JSONObject[] {
  const of = (kind: "retainerInvoices" | "creditNotes" | "paymentsReceived") =>
    zoho
      .of(Documents)
      .all(kind)
      .filter(({ customer_id }) => customer_id === customerID);
  // Takes the deductions of all links, not just this customer's, because a gift card may have been
  // used by anyone.
  const used = zoho.of(SquareLinks).all.flatMap(deductionsOf);
  const deposits = of("retainerInvoices").filter(({ status }) => status === "paid");
  const notes = of("creditNotes").filter(({ status }) => status === "open");
  // Payments that belong to a retainer invoice are left out, since that money is already listed as
  // a deposit.
  const payments = of("paymentsReceived").filter(({ retainerinvoice_id }) => !retainerinvoice_id);
  return [
    ...deposits.map(({ retainerinvoice_id: retainerId, retainerinvoice_number: number, date, total }) => {
      // One deduction uses up the whole deposit, whatever its amount.
      const isUsed = used.some(row => row.retainerId === retainerId);
      return { retainerId, number, date, total, available: isUsed ? 0 : total };
    }),
    ...[
      ...notes.map(note => ["creditnote", note.creditnote_id, note.creditnote_number, note.total, note.balance]),
      ...payments.map(paid => ["payment", paid.payment_id, paid.payment_number, paid.amount, paid.unused_amount]),
      ...zoho.of(GiftCards).all.map(({ id, gan, balance }) => ["giftcard", id, gan.slice(-4), balance, balance]),
    ].map(([kind, creditId, number, total, balance]) => {
      // Several links may draw on one credit, so their amounts are added up first: a card of 75
      // with deductions of 20 and 5 has 50 available.
      const deducted = used.filter(row => row.creditId === creditId).map(({ amount }) => fieldAmount(amount));
      return { kind, creditId, number, total, available: fieldAmount(balance).minus(Decimal.sum(deducted)) };
    }),
  ];
}
