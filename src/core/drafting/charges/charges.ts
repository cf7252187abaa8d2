import type { Decimal } from "../../values/decimal";
import type { AnswerPricing } from "../answer/draftAnswer";
import type { DraftPricing } from "../draft";
import type { Heard } from "../words/heard";
import { phrases } from "../words/phrases";
import type { AmountField } from "./amounts";
import { ChargeCheck } from "./chargeCheck";

export type ChargeName = "discount" | "tax" | "delivery" | "assemblyFee";
type Key = keyof DraftPricing;

interface Charge {
  readonly label: string;
  readonly field: AmountField;
  readonly keys: readonly Key[];
  /** Matches a clause that mentions the charge. */
  readonly pattern: RegExp;
}

/** Tests whether the user asked for a charge or amount. Used to filter the charges of an AI answer. */
export type ChargeTests = Pick<Heard, "another" | "asked" | "grounded" | "takesOff" | "wants">;

/** Current charges and number of cabinets, needed to understand "another 5 percent off" and "25 a box". */
export interface QuoteCharges extends DraftPricing {
  readonly cabinets?: Decimal;
}

const FEE = "(fee|fees|charge|charges|cost|costs|price|prices)";

/** Charges that a draft can change. */
export const CHARGES: Readonly<Record<ChargeName, Charge>> = {
  discount: {
    label: "discount",
    field: "discount",
    keys: ["noDiscount", "discountPercent", "discountAmount"],
    pattern: phrases(
      "discount*|percent*",
      "(it|that|money|anything|dollars|bucks|\\d+|ten|five|\\w+(teen|ty)|hundred) off",
    ),
  },
  tax: { label: "tax", field: "tax", keys: ["tax", "taxRate"], pattern: phrases("tax*") },
  delivery: {
    label: "delivery fee",
    field: "delivery",
    keys: ["deliveryFee"],
    pattern: phrases("deliver*|shipping|freight"),
  },
  assemblyFee: {
    label: "assembly fee",
    field: "assembly",
    keys: ["assemblyFee"],
    pattern: phrases(`assembl* ${FEE}`, `${FEE} [for|of] [the] (assembl*|it|that)`, "(no|the|that|any) (fee|charge)"),
  },
};

/** Matches talk of assembling the cabinets, but not of the assembly fee. */
export const ASSEMBLY_MODE = phrases(
  "assembled|un( |-|)assembled|rta|ready( |-)to( |-)assemble|flat( |-|)pack*",
  `(?<!${FEE} (for |of )?(the )?)assembly(?! ${FEE})`,
);

/**
 * Removes charges from an AI answer if the user didn't ask for them. `stale` receives earlier charges that the user
 * wants to replace.
 */
export function pricingArgs(
  pricing: AnswerPricing,
  said: ChargeTests,
  earlier: DraftPricing,
  stale: Key[],
  problems: string[],
  quote: QuoteCharges = {},
): DraftPricing {
  const check = new ChargeCheck(said, earlier, quote, stale, problems);
  const result = { ...check.discount(pricing), ...check.tax(pricing), ...check.fees(pricing) };
  const isSet = (key: Key) =>
    Object.values(CHARGES).some(({ keys }) => keys.includes(key) && keys.some(each => each in result));
  problems.push(...check.replaced.filter(({ key }) => !isSet(key)).map(({ note }) => note));
  return result;
}

export function withoutKeys(pricing: DraftPricing, keys: readonly Key[]): DraftPricing {
  return Object.fromEntries(Object.entries(pricing).filter(([key]) => !keys.includes(key as Key)));
}

export function withoutPricing(pricing: DraftPricing, takenBack: readonly ChargeName[]): DraftPricing {
  const keys = takenBack.flatMap(name => CHARGES[name].keys);
  return withoutKeys(pricing, keys);
}

/** A later discount or tax replaces the earlier one, even if one is a percentage and the other an amount. */
export function mergePricing(earlier: DraftPricing, later: DraftPricing): DraftPricing {
  const replaced = (["discount", "tax"] as const).filter(name => CHARGES[name].keys.some(key => key in later));
  return { ...withoutPricing(earlier, replaced), ...later };
}
