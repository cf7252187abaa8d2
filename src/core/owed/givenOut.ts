import { RegisterCheckout } from "../checkout/registerCheckout";
import type { DocumentRecord } from "../documents/document";
import { PaymentLink } from "../paymentLinks/paymentLink";
import { quoteNumber } from "../quotePackage/packageTerms";
import { Exchange } from "../refunds/exchange";
import type { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { payableLinks, type QuoteMoney, type QuoteSale, quoteOwed } from "./quoteOwed";

// What a quote's customer pays by was made for the quote as it was. Whoever changes the quote, looks at it or takes the money
// asks here whether that still fits. Each sentence also says what to do.

/** Null while what the customer was asked for by link fits the quote. */
export function outdatedLinks(quote: DocumentRecord, money: QuoteMoney): string | null {
  return overAsked(quote, money) ?? underAsked(quote, money);
}

/** Null unless the customer could pay more than the quote comes to, or has paid it. */
export function overAsked(quote: DocumentRecord, money: QuoteMoney): string | null {
  const counted = countedByLinks(quote, money);
  if (!quote.total || !counted?.gt(quote.total)) return null;
  const payable = payableLinks(money.links);
  if (payable.length === 0 && money.links.other === null) {
    const [total, paid] = [quote.total, counted].map(amount => Format.price(amount, quote.currency));
    return `Quote ${numberOf(quote)} comes to ${total}, and its customer has paid ${paid}. Put the difference right with them.`;
  }
  const cancel =
    payable.length > 0 ? "Cancel its link, then request another." : "Whoever made its payment link has to cancel it.";
  const isBegun = payable.some(PaymentLink.isBegun);
  return `${comesTo(quote, counted)}. ${isBegun ? "Look at its links in the Plandrel." : cancel}`;
}

/** Null unless the customer was asked for all of the quote, which has grown since. */
function underAsked(quote: DocumentRecord, money: QuoteMoney): string | null {
  const counted = countedByLinks(quote, money);
  const totals = money.links.links.filter(({ state }) => state !== "cancelled").map(({ quoteTotal }) => quoteTotal);
  const wasAll = counted && totals.some(total => total.eq(counted)) && totals.every(total => total.lte(counted));
  if (!wasAll || !quote.total?.gt(counted)) return null;
  return `${comesTo(quote, counted)}, which was all of it. Request the rest, too.`;
}

/**
 * Null unless the invoice on Square Register, which can still be paid or just was, is for another total, or for money that has
 * come since. Without the money it is only held to the total.
 */
export function outdatedSale(quote: DocumentRecord, sale: RegisterCheckout, money: QuoteMoney | null): string | null {
  const [before, now] = [Format.price(sale.total, sale.currency), Format.price(quote.total, quote.currency)];
  if (sale.paid && quote.total && !sale.total.isZero() && !quote.total.eq(sale.total)) {
    return `Quote ${numberOf(quote)} was paid as it was, with ${before} in all, and is ${now} by now. Put the difference right with the customer.`;
  }
  const wrong = (is: string, asked: string) =>
    `Don't take payment on quote ${numberOf(quote)}: ${is} by now, and its invoice on Square Register is for ${asked}. Cancel its checkout, then start it again.`;
  if (RegisterCheckout.asksOtherThan(sale, quote.total)) return wrong(`it is ${now}`, before);
  const left = money && quoteOwed(quote, { ...money, sale: null, exchange: null, claimed: null }).left;
  if (!RegisterCheckout.awaitsPayment(sale) || !left?.lt(sale.charge)) return null;
  return wrong(`${Format.price(left, quote.currency)} is left of it`, Format.price(sale.charge, sale.currency));
}

/** Whoever changes what the quote comes to would change it under somebody's hand. Null unless its money is being taken now. */
export function beingPaid(quote: DocumentRecord, { sale, exchange }: QuoteSale): string | null {
  const number = numberOf(quote);
  if (exchange) return Exchange.inTheWay(exchange, number);
  if (!sale || !RegisterCheckout.isOpen(sale)) return null;
  const charge = Format.price(sale.charge, sale.currency);
  return RegisterCheckout.awaitsPayment(sale)
    ? `Quote ${number} is on Square Register, where ${charge} may be taken for it at any moment.`
    : `Quote ${number} is being sold on Square Register for ${charge}, as it was.`;
}

/** What the customer was asked for or has paid. Null where no link has asked for any of it, or something else settles the quote. */
function countedByLinks(quote: DocumentRecord, money: QuoteMoney): Decimal | null {
  if (money.links.asked.isZero()) return null;
  const { settled, counted } = quoteOwed(quote, money);
  return settled === null ? counted : null;
}

function comesTo(quote: DocumentRecord, asked: Decimal): string {
  const price = (amount: Decimal | null) => Format.price(amount, quote.currency);
  return `Quote ${numberOf(quote)} comes to ${price(quote.total)} by now, and its customer was asked for ${price(asked)}`;
}

function numberOf({ id, number }: DocumentRecord): string {
  return quoteNumber({ estimateID: id, number });
}
