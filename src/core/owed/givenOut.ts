import { RegisterCheckout } from "../checkout/registerCheckout";
import type { DocumentRecord } from "../documents/document";
import { quoteNumber } from "../quotePackage/packageTerms";
import { Exchange } from "../refunds/exchange";
import type { Decimal } from "../values/decimal";
import { Format } from "../values/format";
import { isPaidWithOthers } from "./deposits";
import { howToEnd, payableLinks, type QuoteMoney, type QuoteOwed, type QuoteSale, quoteOwed } from "./quoteOwed";

// What a quote's customer pays by was made for the quote as it was. Whoever changes the quote, looks at it or takes the money
// asks here whether that still fits. Each sentence also says what to do.

/** Null while what the customer was asked for by link fits the quote. */
export function outdatedLinks(quote: DocumentRecord, money: QuoteMoney): string | null {
  return overAsked(quote, money) ?? underAsked(quote, money);
}

/** Null unless the customer could pay more than the quote comes to, or has paid it. */
export function overAsked(quote: DocumentRecord, money: QuoteMoney): string | null {
  // A link can be paid beside the quote's invoice, too.
  const status = payableLinks(money.links).length > 0 ? "" : quote.status;
  const owed = quoteOwed({ ...quote, status }, money);
  if (!quote.total || !owed.paid.plus(owed.asked).gt(quote.total)) return null;
  const next = owed.unpaid?.isZero() ? "" : "request what is left";
  const end = owed.asked.isZero() ? "Put the difference right with them." : howToEnd(money.links, next);
  return `${comesTo(quote, owed)}. ${end}`;
}

/** Null unless the customer was asked for all of the quote, which has grown since. */
function underAsked(quote: DocumentRecord, money: QuoteMoney): string | null {
  const owed = owedByLink(quote, money);
  if (!owed) return null;
  const counted = owed.paid.plus(owed.asked);
  const totals = money.links.links.filter(({ state }) => state !== "cancelled").map(({ quoteTotal }) => quoteTotal);
  const wasAll = totals.some(total => total.eq(counted)) && totals.every(total => total.lte(counted));
  if (!wasAll || !quote.total?.gt(counted)) return null;
  return `${comesTo(quote, owed)}, which was all of it. Request the rest, too.`;
}

/**
 * Null unless the invoice on Square Register, which can still be paid or just was, is for another total, or for money that has
 * come since or still can by link. Without the money it is only held to the total.
 */
export function outdatedSale(quote: DocumentRecord, sale: RegisterCheckout, money: QuoteMoney | null): string | null {
  const price = (amount: Decimal | null) => Format.price(amount, quote.currency);
  const [before, number] = [Format.price(sale.total, sale.currency), numberOf(quote)];
  if (sale.paid && quote.total && !sale.total.isZero() && !quote.total.eq(sale.total)) {
    return `Quote ${number} was paid as it was, with ${before} in all, and is ${price(quote.total)} by now. Put the difference right with the customer.`;
  }
  const owed = money && quoteOwed({ ...quote, status: "" }, { ...money, sale: null, exchange: null, claimed: null });
  if (sale.paid) return owed && paidTwice(quote, sale, money, owed);
  const wrong = (is: string, asked: string) =>
    `Don't take payment on quote ${number}: ${is} by now, and its invoice on Square Register is for ${asked}. ${askAnew(quote, money)}`;
  if (RegisterCheckout.asksOtherThan(sale, quote.total)) return wrong(`it is ${price(quote.total)}`, before);
  if (!owed || !RegisterCheckout.awaitsPayment(sale)) return null;
  const { unpaid, left, asked } = owed;
  if (unpaid?.isZero() && asked.isZero()) {
    return `Don't take payment on quote ${number}: all of it is paid by now. Cancel its checkout.`;
  }
  if (unpaid?.lt(sale.charge)) return wrong(`${price(unpaid)} is left of it`, Format.price(sale.charge, sale.currency));
  if (!left?.lt(sale.charge)) return null;
  return `The customer can still pay ${price(asked)} of quote ${number} by link, and would pay twice. ${howToEnd(money.links, "take payment")}`;
}

/** How the quote's money is asked for in place of its checkout. */
function askAnew(quote: DocumentRecord, money: QuoteMoney | null): string {
  const endLinks = money && howToEnd(money.links, "start it again");
  if (endLinks) return `Cancel its checkout. ${endLinks}`;
  const isByLink = money !== null && isPaidWithOthers(quote, money);
  return `Cancel its checkout, then ${isByLink ? "request the rest by payment link" : "start it again"}.`;
}

/** The money was taken on Register, though a link asked for the same. */
function paidTwice(quote: DocumentRecord, sale: RegisterCheckout, money: QuoteMoney, owed: QuoteOwed): string | null {
  const { asked, paid, ahead } = owed;
  const byLink = paid.minus(ahead);
  const paidHere = `Quote ${numberOf(quote)} was paid on Square Register, and its customer`;
  if (!asked.isZero())
    return `${paidHere} can still pay ${Format.price(asked, quote.currency)} by link. ${howToEnd(money.links)}`;
  if (!quote.total?.lt(byLink.plus(sale.charge))) return null;
  return `${paidHere} has paid ${Format.price(byLink, quote.currency)} by link, too. Put the difference right with them.`;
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

/** Null where no link has asked for any of the quote, or something else settles it. */
function owedByLink(quote: DocumentRecord, money: QuoteMoney): QuoteOwed | null {
  if (money.links.asked.isZero()) return null;
  const owed = quoteOwed(quote, money);
  return owed.settled === null ? owed : null;
}

/** "Quote QT-1 comes to $90.00 by now, and its customer has paid $50.00 and was asked for $100.00" */
function comesTo(quote: DocumentRecord, { paid, asked }: QuoteOwed): string {
  const [total, had, open] = [quote.total, paid, asked].map(amount => Format.price(amount, quote.currency));
  const parts = [!paid.isZero() && `has paid ${had}`, !asked.isZero() && `was asked for ${open}`].filter(Boolean);
  return `Quote ${numberOf(quote)} comes to ${total} by now, and its customer ${parts.join(" and ")}`;
}

function numberOf({ id, number }: DocumentRecord): string {
  return quoteNumber({ estimateID: id, number });
}
