import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { trim } from "../../values/text";
import { parseNumber } from "../../values/typedNumber";
import type { RecordCharges } from "../documents/recordCharges";
import { type Retyped, typedOver } from "../typedOver";

export const CHARGE_TEXTS = ["discount", "shipping", "adjustment", "adjustmentDescription"] as const;
export type ChargeText = (typeof CHARGE_TEXTS)[number];

/** A record's charges as they are typed. */
export type TypedCharges = { readonly [Text in ChargeText]: string } & {
  /** The discount is a percentage of the subtotal. Otherwise it is an amount. */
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
    else if (saysOtherwise(typed)) {
      const [sign, way] = typed.discountPercent ? ["$", "an amount"] : ["%", "a percent"];
      problems.push(`Remove the ${sign} from the discount, or take it as ${way}.`);
    }
    if (!shipping) problems.push("Enter the shipping charge as an amount.");
    if (!adjustment) problems.push("Enter the adjustment as an amount.");
    return problems;
  },

  /** Null for charges with problems. What nobody can type stays as it was read. */
  value(typed: TypedCharges, read: RecordCharges): RecordCharges | null {
    const { discount, shipping, adjustment } = figures(typed);
    if (!discount || !shipping || !adjustment || saysOtherwise(typed)) return null;
    const { discountPercent: percent, adjustmentDescription } = typed;
    return {
      ...read,
      ...{ shipping, adjustment, adjustmentDescription },
      discount: discount.isZero() ? null : { value: discount, percent },
    };
  },
};

/** A discount and what it is taken as are one thing: 100 may be an amount, or all that there is to pay. */
export function chargesOver({ typed, before, now }: Retyped<TypedCharges | null>): TypedCharges | null {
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

/** A blank one is zero. */
function figure(typed: string): Decimal | null {
  return trim(typed) === "" ? Decimal.zero : parseNumber(typed);
}

/** "$10" as a percentage, or "10%" as an amount. */
function saysOtherwise({ discount, discountPercent }: TypedCharges): boolean {
  return discount.includes(discountPercent ? "$" : "%");
}
