import { lesser } from "../../quotePackage/deductible";
import { Decimal } from "../../values/decimal";
import { prefixFittingUTF16, trim, uuid } from "../../values/text";
import type { RefundPlan, RefundPlanLine } from "../plan/refundPlan";
import { RefundUnits, type UnitField } from "../record/refundUnits";

export const LONGEST_REASON = 300;
const LONGEST_NUMBER = 40;

/** The user's choices for a refund or exchange that hasn't been started yet. */
export interface RefundDraft {
  /**
   * ID of the request that starts the refund. The service also uses it as the refund's ID, so that a repeated request
   * can't make a second refund.
   */
  readonly requestID: string;
  readonly invoiceID: string;
  readonly kind: "refund" | "exchange";
  /** Units to refund of each invoice line, by the line's ID in Books. */
  readonly lines: ReadonlyMap<string, RefundUnits>;
  /** Shipping or goodwill amount that is refunded without returned goods. */
  readonly charges: Decimal;
  /** Amount refunded to each payment, by payment ID. Null to use the split that the service suggests. */
  readonly shares: ReadonlyMap<string, Decimal> | null;
  /** Quote whose goods the customer gets in an exchange. Null until one is found for `quoteNumber`. */
  readonly quote: ReplacementQuote | null;
  readonly quoteNumber: string;
  readonly reason: string;
}

/** Quantities and amounts that the user has chosen. The app adjusts them if they exceed what can still be refunded. */
export type RefundChoice = Pick<RefundDraft, "lines" | "charges" | "shares">;

export interface ReplacementQuote {
  readonly id: string;
  readonly number: string;
  readonly total: Decimal;
}

export const RefundDraft = {
  make: (invoiceID: string, requestID = newRequestID()): RefundDraft => ({
    requestID,
    invoiceID,
    kind: "refund",
    lines: new Map(),
    charges: Decimal.zero,
    shares: null,
    quote: null,
    quoteNumber: "",
    reason: "",
  }),

  isEmpty: ({ lines, charges }: RefundDraft): boolean =>
    charges.isZero() && [...lines.values()].every(({ quantity }) => quantity.isZero()),

  /** True if the user has entered a quantity, an amount, a quote number or a reason. */
  isBegun: (draft: RefundDraft): boolean =>
    !RefundDraft.isEmpty(draft) || draft.quoteNumber !== "" || trim(draft.reason) !== "",

  chosenLines: ({ lines }: RefundDraft): ReadonlyMap<string, RefundUnits> =>
    new Map([...lines].filter(([, { quantity }]) => !quantity.isZero())),

  /**
   * Sets one of the quantities of a line, such as the returned units. Gift cards have only one quantity, as no goods
   * come back.
   */
  withUnits(draft: RefundDraft, plan: RefundPlan | null, id: string, field: UnitField, value: Decimal): RefundDraft {
    const isGiftCard = plan?.lines.some(line => line.lineItemID === id && line.isGiftCard);
    if (isGiftCard && field !== "quantity") return draft;
    const units = RefundUnits.with(draft.lines.get(id) ?? RefundUnits.none, field, value);
    return { ...draft, lines: new Map(draft.lines).set(id, units) };
  },

  /** Chooses all units for the refund. Units that the customer has are returned, and the others are taken off the order. */
  withEverything: (draft: RefundDraft, plan: RefundPlan): RefundDraft => ({
    ...draft,
    lines: new Map(plan.lines.map(line => [line.lineItemID, allOf(line, plan)])),
  }),

  /** Sets the quote whose goods the customer gets in an exchange. `find` looks it up by the typed number. */
  withQuote(draft: RefundDraft, typed: string, find: (number: string) => ReplacementQuote | null): RefundDraft {
    const quoteNumber = prefixFittingUTF16(trim(typed), LONGEST_NUMBER);
    return { ...draft, quoteNumber, quote: quoteNumber ? find(quoteNumber) : null };
  },

  withShare: (draft: RefundDraft, plan: RefundPlan, paymentID: string, share: Decimal): RefundDraft => ({
    ...draft,
    shares: new Map(RefundDraft.sharesOf(draft, plan)).set(paymentID, share),
  }),

  withReason: (draft: RefundDraft, reason: string): RefundDraft => ({
    ...draft,
    reason: prefixFittingUTF16(reason, LONGEST_REASON),
  }),

  /** Adjusts the draft to what can still be refunded. Returns the same object if nothing changes. */
  fitting(draft: RefundDraft, plan: RefundPlan): RefundDraft {
    const planned = new Map(plan.lines.map(line => [line.lineItemID, line]));
    const lines = [...draft.lines].flatMap(([id, units]) => {
      const line = planned.get(id);
      return line ? [[id, fitted(units, line)] as const] : [];
    });
    const charges = plan.mode === "before_pickup" ? Decimal.zero : draft.charges;
    const isSame = lines.length === draft.lines.size && lines.every(([id, units]) => units === draft.lines.get(id));
    return isSame && charges.eq(draft.charges) ? draft : { ...draft, lines: new Map(lines), charges, shares: null };
  },

  sharesOf: ({ shares }: RefundDraft, { tenders }: RefundPlan): ReadonlyMap<string, Decimal> =>
    shares ?? new Map(tenders.map(({ paymentID, share }) => [paymentID, share])),
};

/** Creates a request ID. It is in lowercase, because the service returns it in lowercase. */
export function newRequestID(): string {
  return uuid().toLowerCase();
}

function allOf({ quantity, handedOver, isGiftCard }: RefundPlanLine, { mode }: RefundPlan): RefundUnits {
  if (isGiftCard) return { ...RefundUnits.none, quantity };
  const returned = lesser(handedOver ?? (mode === "before_pickup" ? Decimal.zero : quantity), quantity);
  return { quantity, uncollected: quantity.minus(returned), returned, received: returned };
}

function fitted(units: RefundUnits, { quantity, isGiftCard }: RefundPlanLine): RefundUnits {
  const fitting = units.quantity.gt(quantity) ? RefundUnits.with(units, "quantity", quantity) : units;
  const isFitting = !isGiftCard || RefundUnits.areSame(fitting, { ...RefundUnits.none, quantity: fitting.quantity });
  return isFitting ? fitting : { ...RefundUnits.none, quantity: fitting.quantity };
}
