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

/** What the service would do for a draft. Nothing of it has happened. */
export interface RefundPlan {
  readonly provider: RefundProvider;
  /** The order of the web shop by which it was sold. */
  readonly shopifyOrder: string | null;
  readonly mode: RefundMode;
  /** The invoice's. */
  readonly number: string;
  readonly currency: string;
  /** What all that is taken back is worth. */
  readonly credit: Decimal;
  /** The money that goes back. */
  readonly refund: Decimal;
  /** All lines of which something can still be taken back, and those of `withLinesInPlace`. */
  readonly lines: readonly RefundPlanLine[];
  readonly tenders: readonly RefundPlanTender[];
  readonly exchange: RefundPlanExchange | null;
  /** Sentences of the service. */
  readonly notes: readonly string[];
}

export interface RefundPlanLine {
  readonly lineItemID: string;
  readonly name: string;
  /** What can still be taken back, and what that is worth. */
  readonly quantity: Decimal;
  readonly amount: Decimal;
  /** One that was sold by the invoice. Its balance goes down, and no goods come back. */
  readonly isGiftCard: boolean;
  /** The units that the customer has. Null when the service doesn't say. */
  readonly handedOver: Decimal | null;
}

/** One payment of the sale. */
export interface RefundPlanTender {
  readonly paymentID: string;
  readonly kind: TenderKind;
  readonly refundable: Decimal;
  /** False for one that is too old: somebody reimburses the customer by hand. */
  readonly isEligible: boolean;
  /** What of the refund would go back to it. */
  readonly share: Decimal;
}

interface RefundPlanExchange {
  readonly quoteNumber: string;
  /** What the customer still pays for it. */
  readonly owed: Decimal;
}

/** Throws when it can't be read, or is planned in a way that isn't known here. */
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
 * Somebody may have the hand at one of the lines. So those that were shown keep their places, also one of which nothing can be
 * taken back any more.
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
