import { fieldAmount } from "../../paymentLinks/paymentLink";
import { PlandrelError } from "../../plandrel/plandrelError";
import { Decimal } from "../../values/decimal";
import { isOneOf } from "../../values/equal";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { REFUND_MODES, type RefundMode } from "../record/refund";
import { fieldPayments, fieldWord, unusable } from "../record/refundFields";
import { type RefundProvider, refundProvider } from "../record/refundProvider";
import { RefundTender, type TenderKind } from "../record/refundTender";

const UNREADABLE = "The Plandrel's refund plan couldn't be read. Try again.";
const TOO_NEW =
  "This refund needs a newer Tessan: the Plandrel planned it in a way this version doesn't know. Update Tessan, then try again.";

/** Preview of a refund, calculated by the service. Nothing has been refunded yet. */
export interface RefundPlan {
  readonly provider: RefundProvider;
  /** Order in the web shop through which the goods were sold, or null. */
  readonly shopifyOrder: string | null;
  readonly mode: RefundMode;
  /** Invoice number. */
  readonly number: string;
  readonly currency: string;
  /** Value of everything that is refunded. In an exchange, it first pays for the new goods. */
  readonly credit: Decimal;
  /** Amount of money paid back to the customer. */
  readonly refund: Decimal;
  /** Lines of the invoice. A line with a quantity of 0 can't be refunded any longer. */
  readonly lines: readonly RefundPlanLine[];
  readonly tenders: readonly RefundPlanTender[];
  readonly exchange: RefundPlanExchange | null;
  /** Sentences from the service, shown to the user. */
  readonly notes: readonly string[];
}

export interface RefundPlanLine {
  readonly lineItemID: string;
  readonly name: string;
  /** Units that can still be refunded. `amount` is their value. */
  readonly quantity: Decimal;
  readonly amount: Decimal;
  /** True for a gift card sold on the invoice. Its balance is reduced, and no goods come back. */
  readonly isGiftCard: boolean;
  /** Units that the customer has received. Null if the service doesn't say. */
  readonly handedOver: Decimal | null;
}

/** A payment of the sale, and how much of it is refunded. */
export interface RefundPlanTender {
  readonly paymentID: string;
  readonly kind: TenderKind;
  readonly refundable: Decimal;
  /** False if the payment is too old to be refunded, so that staff reimburse the customer by hand. */
  readonly isEligible: boolean;
  /** Amount of this payment that is refunded. */
  readonly share: Decimal;
}

interface RefundPlanExchange {
  readonly quoteNumber: string;
  /** Amount that the customer still owes for the replacement goods, after deducting the refund. */
  readonly owed: Decimal;
}

/**
 * Parses the calculation sent by the service. Throws an error if it is invalid or contains values that this version of
 * the app doesn't know.
 */
export function refundPlan(row: JSONObject): RefundPlan {
  const tenders = fieldPayments(row.tenders);
  if (!tenders) throw unusable(UNREADABLE);
  const [mode, provider, exchange] = [fieldText(row.mode), refundProvider(row.provider), objectValue(row.exchange)];
  const isKnown = provider !== "unknown" && tenders.every(({ kind }) => RefundTender.isKind(fieldWord(kind)));
  if (!isOneOf(REFUND_MODES, mode) || !isKnown) throw new PlandrelError("unavailable", TOO_NEW);
  return {
    provider,
    shopifyOrder: fieldText(row.shopifyOrder) || null,
    mode,
    number: fieldText(row.number),
    currency: fieldText(row.currency).toUpperCase() || "USD",
    credit: fieldAmount(row.credit),
    refund: fieldAmount(row.refund),
    lines: objectArray(row.lines)?.map(planLine) ?? [],
    tenders: tenders.map(planTender),
    exchange: exchange && { quoteNumber: fieldWord(exchange.quoteNumber), owed: fieldAmount(exchange.owed) },
    notes: Array.isArray(row.notes) ? row.notes.filter(note => typeof note === "string") : [],
  };
}

/**
 * Keeps the shown lines in their order, because the user may be typing in one. Lines that can no longer be refunded
 * stay, with a quantity of 0.
 */
export function withLinesInPlace(plan: RefundPlan, before: RefundPlan | null): RefundPlan {
  const shown = before?.lines ?? [];
  const isShown = ({ lineItemID }: RefundPlanLine) => shown.some(line => line.lineItemID === lineItemID);
  const inPlace = shown.map(line => {
    const latest = plan.lines.find(({ lineItemID }) => lineItemID === line.lineItemID);
    return latest ?? { ...line, quantity: Decimal.zero, amount: Decimal.zero, handedOver: null };
  });
  return { ...plan, lines: [...inPlace, ...plan.lines.filter(line => !isShown(line))] };
}

function planLine({ lineItemId, name, quantity, amount, giftCard, handedOver }: JSONObject): RefundPlanLine {
  return {
    lineItemID: fieldWord(lineItemId),
    name: fieldWord(name),
    quantity: fieldAmount(quantity),
    amount: fieldAmount(amount),
    isGiftCard: JSONValue.bool(giftCard) ?? false,
    handedOver: JSONValue.number(handedOver),
  };
}

function planTender({ paymentId, kind, refundable, eligible, share }: JSONObject): RefundPlanTender {
  const word = fieldWord(kind);
  return {
    paymentID: fieldText(paymentId),
    kind: RefundTender.isKind(word) ? word : "unknown",
    refundable: fieldAmount(refundable),
    isEligible: JSONValue.bool(eligible) ?? true,
    share: fieldAmount(share),
  };
}
