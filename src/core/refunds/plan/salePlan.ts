import type { DocumentLine, DocumentRecord } from "../../documents/document";
import { lesser } from "../../quotePackage/deductible";
import { Decimal, dec } from "../../values/decimal";
import type { RefundDraft } from "../form/refundDraft";
import type { Refund } from "../record/refund";
import type { RefundPlan, RefundPlanTender } from "./refundPlan";
import { shared } from "./refundShares";

const { zero, one } = Decimal;
const CENT = dec("0.01");

/** Invoice line. `worth` is its part of the invoice total, including tax. */
interface PricedLine {
  readonly line: DocumentLine;
  readonly sold: Decimal;
  readonly worth: Decimal;
  readonly refundedUnits: Decimal;
}

/** A paid invoice, from which the demo and the tests calculate refunds without the service. */
export interface PaidSale {
  readonly invoice: DocumentRecord;
  /** Earlier refunds of the invoice. */
  readonly refunds: readonly Refund[];
  readonly payments: readonly Omit<RefundPlanTender, "share">[];
  readonly notes: readonly string[];
}

/** Calculates a refund as the service would. */
export function salePlan({ invoice, refunds, payments, notes }: PaidSale, draft: RefundDraft): RefundPlan {
  const lines = pricedLines(invoice, refunds).filter(line => unitsLeft(line).gt(zero));
  const credits = lines.map(line => creditOf(line, draft.lines.get(line.line.id)?.quantity ?? zero));
  const credit = Decimal.sum([draft.charges, ...credits]);
  const quote = draft.kind === "exchange" ? draft.quote : null;
  const owed = quote ? quote.total.minus(credit) : zero;
  const refund = quote ? atLeastZero(credit.minus(quote.total)) : credit;
  return {
    provider: "square",
    shopifyOrder: null,
    mode: draft.kind === "exchange" ? "exchange" : "paid_return",
    number: invoice.number,
    currency: invoice.currency || "USD",
    credit,
    refund,
    lines: lines.map(line => ({
      lineItemID: line.line.id,
      name: line.line.name,
      quantity: unitsLeft(line),
      amount: creditOf(line, unitsLeft(line)),
      isGiftCard: false,
      handedOver: unitsLeft(line),
    })),
    tenders: shared(payments, refund).map(tender => ({
      ...tender,
      share: draft.shares ? (draft.shares.get(tender.paymentID) ?? zero) : tender.share,
    })),
    exchange: quote && { quoteNumber: quote.number, owed: atLeastZero(owed) },
    notes,
  };
}

/** Part of the refund's value that is for goods the customer never collected. */
export function freedCredit({ invoice, refunds }: PaidSale, draft: RefundDraft): Decimal {
  const lines = pricedLines(invoice, refunds);
  return Decimal.sum(lines.map(line => creditOf(line, draft.lines.get(line.line.id)?.uncollected ?? zero)));
}

/** Distributes the invoice total across its lines. Cents lost by rounding are added to the lines that lost most. */
function pricedLines(invoice: DocumentRecord, refunds: readonly Refund[]): readonly PricedLine[] {
  const total = invoice.total ?? zero;
  const ratio = ratioOf(total, Decimal.sum(invoice.lines.map(line => line.total ?? zero)));
  const lines = invoice.lines.flatMap(line => {
    if (!line.quantity || !line.total) return [];
    const exact = atLeastZero(line.total.times(ratio));
    const worth = exact.rounded(2, "down");
    return [{ line, sold: line.quantity, worth, rest: exact.minus(worth) }];
  });
  const left = total.minus(Decimal.sum(lines.map(({ worth }) => worth)));
  const cents = Math.max(left.dividedBy(CENT).intValue(), 0);
  const order = lines.toSorted((first, second) => second.rest.compare(first.rest));
  return lines.map(each => {
    const extra = Math.ceil((cents - order.indexOf(each)) / lines.length);
    const worth = each.worth.plus(CENT.times(Decimal.of(Math.max(extra, 0))));
    return { line: each.line, sold: each.sold, worth, refundedUnits: refundedUnitsOf(refunds, each.line) };
  });
}

function ratioOf(total: Decimal, subtotal: Decimal): Decimal {
  return subtotal.isZero() ? one : total.dividedBy(subtotal);
}

function refundedUnitsOf(refunds: readonly Refund[], { id }: DocumentLine): Decimal {
  const lines = refunds.filter(({ state }) => state !== "closed").flatMap(refund => refund.lines);
  return Decimal.sum(lines.map(({ lineItemID, quantity }) => (lineItemID === id ? quantity : zero)));
}

function unitsLeft({ sold, refundedUnits }: PricedLine): Decimal {
  return atLeastZero(sold.minus(refundedUnits));
}

/** Amount to refund for some units of the line. Rounded so that several partial refunds add up to the line's total. */
function creditOf(line: PricedLine, units: Decimal): Decimal {
  const { worth, sold, refundedUnits } = line;
  if (sold.isZero()) return zero;
  const upTo = (count: Decimal) => worth.times(count).dividedBy(sold).rounded(2, "plain");
  return upTo(refundedUnits.plus(lesser(units, unitsLeft(line)))).minus(upTo(refundedUnits));
}

function atLeastZero(amount: Decimal): Decimal {
  return amount.isNegative() ? zero : amount;
}
