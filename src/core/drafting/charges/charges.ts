import type { Decimal } from "../../values/decimal";
import type { AnswerPricing } from "../answer/draftAnswer";
import type { DraftPricing } from "../draft";
import { phrases } from "../words/phrases";
import type { Standing } from "./amountMeasure";
import type { AmountField, AmountUnit } from "./amounts";
import { ChargeCheck } from "./chargeCheck";

export type ChargeName = "discount" | "tax" | "delivery" | "assemblyFee";
type Key = keyof DraftPricing;

interface Charge {
  readonly label: string;
  readonly field: AmountField;
  readonly keys: readonly Key[];
  /** Finds it in a clause that talks about it. */
  readonly pattern: RegExp;
}

/** What was said, as charges are held to it. */
export interface ChargeTests {
  grounded(value: Decimal, field: AmountField, unit?: AmountUnit, standing?: Standing): boolean;
  another(value: Decimal, field: AmountField): boolean;
  /** The charge was named, and not called off. */
  wants(field: AmountField): boolean;
  asked(pattern: RegExp): boolean;
}

/** The quote's own charges, and how many cabinets it has: "another 5 percent off", "25 a box". */
export interface QuoteCharges extends DraftPricing {
  readonly cabinets?: Decimal;
}

const FEE = "(fee|fees|charge|charges|cost|costs|price|prices)";

/** The charges that a draft can take back. */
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

/** Talk of assembling the cabinets, not of the fee for it. */
export const ASSEMBLY_MODE = phrases(
  "assembled|un( |-|)assembled|rta|ready( |-)to( |-)assemble|flat( |-|)pack*",
  `(?<!${FEE} (for |of )?(the )?)assembly(?! ${FEE})`,
);

/**
 * The charges of an answer that were said or asked for. Those of the draft under review that have to give way go on
 * `stale`.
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
  return withoutKeys(
    pricing,
    takenBack.flatMap(name => CHARGES[name].keys),
  );
}

/** A discount or tax that was set later takes the place of whichever kind there was. */
export function mergePricing(earlier: DraftPricing, later: DraftPricing): DraftPricing {
  const replaced = (["discount", "tax"] as const).filter(name => CHARGES[name].keys.some(key => key in later));
  return { ...withoutPricing(earlier, replaced), ...later };
}
