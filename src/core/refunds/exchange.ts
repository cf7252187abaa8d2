import type { ExchangeDoubt } from "../owed/moneyNotes";
import { isTrue } from "../shop/shopRecord";
import type { JSONObject } from "../values/json";
import { fieldText } from "../zoho/fields";
import { type Refund, refundState } from "./record/refund";

/** What comes back pays for a quote. As much of that refund as concerns the quote. */
export type Exchange = Pick<Refund, "exchangeInvoiceNumber" | "exchangeQuoteID" | "id" | "number" | "state">;
/** A refund in everybody's list: as much as tells whom it concerns. Whatever else is odd about it hides nothing. */
export type ListedRefund = Exchange & Pick<Refund, "invoiceID" | "mine">;

export const Exchange = {
  /** That which sells the quote, or has sold it. One that staff have closed doesn't, unless the quote is invoiced by it. */
  selling: (exchanges: Iterable<Exchange>, quoteID: string): Exchange | null =>
    [...exchanges].find(
      ({ exchangeQuoteID, exchangeInvoiceNumber, state }) =>
        exchangeQuoteID === quoteID && (state !== "closed" || exchangeInvoiceNumber !== null),
    ) ?? null,

  /** Why nothing else can sell the quote of this number. */
  inTheWay: ({ state, number: invoice }: Exchange, number: string): string =>
    state === "completed" || state === "closed"
      ? `Quote ${number} was sold by the exchange for invoice ${invoice}, so nothing is left to ask for.`
      : `Quote ${number} is being sold by the exchange for invoice ${invoice}, which collects its money.`,

  /** Why no other payment for the invoice is expected. Null unless Register collects the difference of an exchange for it. */
  collecting(exchanges: readonly Exchange[], invoiceNumber: string): string | null {
    const isItsOwn = ({ state, exchangeInvoiceNumber }: Exchange) =>
      state === "collecting" && exchangeInvoiceNumber === invoiceNumber;
    const exchange = exchanges.find(isItsOwn);
    return exchange
      ? `Square Register collects the money of invoice ${invoiceNumber} for the exchange of invoice ${exchange.number}. Claim this sale once more if the customer has paid by it instead.`
      : null;
  },

  /** The same while nobody knows whether such an exchange was started. */
  mayBeInTheWay: ({ number: invoice }: ExchangeDoubt, number: string): string =>
    `Tessan can't tell yet whether an exchange for invoice ${invoice} is selling quote ${number}. Start that exchange again to find out, which can't sell it twice, or wait a quarter of an hour.`,

  /** Why nobody takes money for it on Register any more, where it may still be asked for. Null while somebody has to. */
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
