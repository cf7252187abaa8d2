import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { trim } from "../../values/text";
import { parseNumber } from "../../values/typedNumber";
import type { RecordCharges } from "../documents/recordCharges";
import { type MergeInput, typedOver } from "../typedOver";

export const CHARGE_TEXTS = ["discount", "shipping", "adjustment", "adjustmentDescription"] as const;
export type ChargeText = (typeof CHARGE_TEXTS)[number];

/** Discount, shipping charge and adjustment as typed by the user. */
export type TypedCharges = { readonly [Text in ChargeText]: string } & {
  /** True if the discount is a percentage of the subtotal, false if it is an amount of money. */
  readonly discountPercent: boolean;
};

export const TypedCharges = {
  of({ discount, shipping, adjustment, adjustmentDescription }: RecordCharges): TypedCharges {
    return {
      discount: discount ? Format.amountText(discount.value) : "",
      discountPercent: discount?.percent ?? true,
      shipping: Format.amountText(shipping),
      adjustment: Format.amountText(adjustment),
      adjustmentDescription,
    };
  },

  problems(typed: TypedCharges): readonly string[] {
    const { discount, shipping, adjustment } = figures(typed);
    const problems = [];
    if (!discount) problems.push("Enter the discount as a number, or leave it empty.");
    else if (hasWrongUnit(typed)) {
      const [sign, way] = typed.discountPercent ? ["$", "an amount"] : ["%", "a percent"];
      problems.push(`Remove the ${sign} from the discount, or take it as ${way}.`);
    }
    if (!shipping) problems.push("Enter the shipping charge as an amount.");
    if (!adjustment) problems.push("Enter the adjustment as an amount.");
    return problems;
  },

  /** Charges to save. Null if a number is invalid. Values that the user can't edit stay as loaded. */
  value(typed: TypedCharges, read: RecordCharges): RecordCharges | null {
    const { discount, shipping, adjustment } = figures(typed);
    if (!discount || !shipping || !adjustment || hasWrongUnit(typed)) return null;
    const { discountPercent: percent, adjustmentDescription } = typed;
    return {
      ...read,
      shipping,
      adjustment,
      adjustmentDescription,
      discount: discount.isZero() ? null : { value: discount, percent },
    };
  },
};

/**
 * Merges typed charges with those in Books. Keeps the discount's number and type together, because 100 could mean
 * dollars or percent.
 */
export function chargesOver({ typed, before, now }: MergeInput<TypedCharges | null>): TypedCharges | null {
  const over = typedOver({ typed, before, now });
  if (!typed || !before || !over) return over;
  const { discount, discountPercent } = typed;
  const isOwn = discount !== before.discount || discountPercent !== before.discountPercent;
  return isOwn ? { ...over, discount, discountPercent } : over;
}

function figures({ discount, shipping, adjustment }: TypedCharges) {
  return {
    discount: figure(trim(discount).replace(/(?<=.)%$/, "")),
    shipping: figure(shipping),
    adjustment: figure(adjustment),
  };
}

/** Parses a typed amount. An empty field means zero. */
function figure(typed: string): Decimal | null {
  return trim(typed) === "" ? Decimal.zero : parseNumber(typed);
}

/** True for "$10" typed as a percentage, or "10%" typed as an amount. */
function hasWrongUnit({ discount, discountPercent }: TypedCharges): boolean {
  return discount.includes(discountPercent ? "$" : "%");
}
