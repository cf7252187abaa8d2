import type { ExchangeDoubt } from "../owed/moneyNotes";
import { isTrue } from "../shop/shopRecord";
import type { JSONObject } from "../values/json";
import { fieldText } from "../zoho/fields";
import { type Refund, refundState } from "./record/refund";

/** A refund whose money pays for another quote. Has only the fields that concern that quote. */
export type Exchange = Pick<Refund, "exchangeInvoiceNumber" | "exchangeQuoteID" | "id" | "number" | "state">;
/** Entry in the list of all users' refunds. Has few fields, so that an error in any other field can't hide a refund. */
export type ListedRefund = Exchange & Pick<Refund, "invoiceID" | "mine">;

export const Exchange = {
  /** The exchange that sells or has sold the quote. An exchange closed by staff counts only if it has invoiced the quote. */
  selling: (exchanges: Iterable<Exchange>, quoteID: string): Exchange | null =>
    [...exchanges].find(
      ({ exchangeQuoteID, exchangeInvoiceNumber, state }) =>
        exchangeQuoteID === quoteID && (state !== "closed" || exchangeInvoiceNumber !== null),
    ) ?? null,

  /** Explains why the quote with this number can't be sold another way. */
  whyQuoteIsTaken: ({ state, number: invoice }: Exchange, number: string): string =>
    state === "completed" || state === "closed"
      ? `Quote ${number} was sold by the exchange for invoice ${invoice}, so nothing is left to ask for.`
      : `Quote ${number} is being sold by the exchange for invoice ${invoice}, which collects its money.`,

  /**
   * Explains that the invoice needs no other payment, because Square Register collects the rest for an exchange. Null
   * if it doesn't.
   */
  collecting(exchanges: readonly Exchange[], invoiceNumber: string): string | null {
    const isItsOwn = ({ state, exchangeInvoiceNumber }: Exchange) =>
      state === "collecting" && exchangeInvoiceNumber === invoiceNumber;
    const exchange = exchanges.find(isItsOwn);
    return exchange
      ? `Square Register collects the money of invoice ${invoiceNumber} for the exchange of invoice ${exchange.number}. Claim this sale once more if the customer has paid by it instead.`
      : null;
  },

  /** Explains that an exchange may be selling the quote, because the outcome of its Start request is unknown. */
  whyQuoteMayBeTaken: ({ number: invoice }: ExchangeDoubt, number: string): string =>
    `Tessan can't tell yet whether an exchange for invoice ${invoice} is selling quote ${number}. Start that exchange again to find out, which can't sell it twice, or wait a quarter of an hour.`,

  /** Tells staff to take no money on Square Register, because the new invoice is already paid. Null if it isn't. */
  paidAnotherWay: ({ state, exchangeInvoiceNumber }: Exchange, isSoldPaid: boolean): string | null =>
    state === "collecting" && isSoldPaid
      ? `Invoice ${exchangeInvoiceNumber} is paid by now. Take no money for it on Square Register.`
      : null,
};

export function listedRefund(row: JSONObject): ListedRefund {
  return {
    id: fieldText(row.id),
    invoiceID: fieldText(row.invoiceId),
    number: fieldText(row.number),
    state: refundState(fieldText(row.state)),
    mine: isTrue(row.mine),
    exchangeQuoteID: fieldText(row.exchangeQuoteId) || null,
    exchangeInvoiceNumber: fieldText(row.exchangeInvoiceNumber) || null,
  };
}
