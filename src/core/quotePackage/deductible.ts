import { Decimal } from "../values/decimal";
import { isOneOf } from "../values/equal";
import type { JSONObject } from "../values/json";
import { splitAtFirst } from "../values/text";
import { fieldText } from "../zoho/fields";

const CREDIT_KINDS = ["creditnote", "payment", "giftcard"] as const;
const KIND_NAMES = {
  deposit: "deposit",
  creditnote: "credit note",
  payment: "unused payment",
  giftcard: "gift card",
};

interface DeductibleName {
  readonly kind: "deposit" | (typeof CREDIT_KINDS)[number];
  /** Unique among the customer's deposits and credits. The ID of a credit begins with its kind: "creditnote:501". */
  readonly id: string;
  /** Number of the deposit or credit. For a gift card, only the last digits. */
  readonly number: string;
}

/** Money of the customer that a package can deduct: a deposit, credit note, unused payment or gift card. */
export interface Deductible extends DeductibleName {
  readonly date: string;
  /** Original amount. Zero for a credit if the service doesn't know it. */
  readonly total: Decimal;
  readonly available: Decimal;
}

/** Deposit or credit that lowers what the customer pays for one quote. */
export interface Deduction extends DeductibleName {
  readonly estimateID: string;
  readonly amount: Decimal;
}

export const Deductible = {
  /** Number shown to the user: "RET-00055" */
  displayNumber({ id, number }: DeductibleName): string {
    const [start, creditID] = splitAtFirst(id, ":");
    return number || `ID ${creditID ?? start}`;
  },

  /** Label at the beginning of a sentence: "Credit note CN-00012" */
  label(deductible: DeductibleName): string {
    const text = Deductible.lowerLabel(deductible);
    return text.charAt(0).toUpperCase() + text.slice(1);
  },

  /** Label inside a sentence: "credit note CN-00012" */
  lowerLabel: (deductible: DeductibleName): string =>
    `${KIND_NAMES[deductible.kind]} ${Deductible.displayNumber(deductible)}`,

  /** Line below a quote in the summary: "Less deposit RET-00055 already paid" */
  less: (deductible: DeductibleName): string =>
    `Less ${Deductible.lowerLabel(deductible)}${deductible.kind === "deposit" ? " already paid" : ""}`,
};

/** Reads the kind, ID and number of a deposit or credit from a response. Null if the ID or kind is missing. */
export function deductibleName({ retainerId, kind, creditId, number }: JSONObject): DeductibleName | null {
  const [retainerID, creditID] = [fieldText(retainerId), fieldText(creditId)];
  if (retainerID) return { kind: "deposit", id: retainerID, number: fieldText(number) };
  if (!creditID || !isOneOf(CREDIT_KINDS, kind)) return null;
  return { kind, id: `${kind}:${creditID}`, number: fieldText(number) };
}

/** Deduction in the format that the service expects. */
export function deductionRow({ kind, id, estimateID, amount }: Deduction): JSONObject {
  const about = kind === "deposit" ? { retainerId: id } : { kind, creditId: id.slice(kind.length + 1) };
  return { ...about, estimateId: estimateID, amount };
}

export function lesser(one: Decimal, other: Decimal): Decimal {
  return one.lt(other) ? one : other;
}

export function atLeastZero(amount: Decimal): Decimal {
  return amount.isNegative() ? Decimal.zero : amount;
}
