import { percentOf } from "../../quote/quoteDraft";
import { Decimal } from "../../values/decimal";
import { deepEqual } from "../../values/equal";
import { type JSONObject, JSONValue, objectValue } from "../../values/json";
import { trim } from "../../values/text";
import { fieldText } from "../../zoho/fields";

export interface RecordCharges {
  readonly discount: RecordDiscount | null;
  /** False if the service's response didn't say whether the record has a discount. */
  readonly discountGiven: boolean;
  /** Null if it isn't known whether Books applies the discount before or after tax. */
  readonly discountBeforeTax: boolean | null;
  readonly shipping: Decimal;
  /** Amount that is added to the record's total, or subtracted if it is negative. */
  readonly adjustment: Decimal;
  readonly adjustmentDescription: string;
  /** False if the service didn't return a description. Books may still have one. */
  readonly adjustmentDescriptionGiven: boolean;
  /** Why the discount, shipping charge and adjustment can't be changed in this app. Null if they can. */
  readonly blocked: string | null;
}

export interface RecordDiscount {
  readonly value: Decimal;
  /** True for a percentage of the subtotal, false for an amount of money. */
  readonly percent: boolean;
}

const NONE: RecordCharges = {
  discount: null,
  discountGiven: true,
  discountBeforeTax: null,
  shipping: Decimal.zero,
  adjustment: Decimal.zero,
  adjustmentDescription: "",
  adjustmentDescriptionGiven: true,
  blocked: null,
};

export const RecordCharges = {
  none: NONE,

  /** Reads the charges from a response. Null if they are incomplete or invalid. */
  parse(json: unknown): RecordCharges | null {
    const members = objectValue(json) ?? {};
    const [shipping, adjustment] = [JSONValue.number(members.shipping), JSONValue.number(members.adjustment)];
    const discount = discountOf(members.discount);
    if (!shipping || !adjustment || discount === undefined) return null;
    const { adjustmentDescription, discountBeforeTax } = members;
    return {
      discount,
      discountGiven: members.discount !== undefined,
      discountBeforeTax: typeof discountBeforeTax === "boolean" ? discountBeforeTax : null,
      shipping,
      adjustment,
      adjustmentDescription: fieldText(adjustmentDescription),
      adjustmentDescriptionGiven:
        typeof adjustmentDescription === "string" &&
        (adjustmentDescription === "" || trim(adjustmentDescription) !== ""),
      blocked: fieldText(members.blocked) || null,
    };
  },

  discountAmount({ discount }: RecordCharges, subtotal: Decimal): Decimal {
    if (!discount) return Decimal.zero;
    return discount.percent ? percentOf(subtotal, discount.value) : discount.value;
  },

  /** True if the values that the user can edit are equal. */
  same: (left: RecordCharges, right: RecordCharges): boolean => deepEqual(essence(left), essence(right)),

  /**
   * False if the description is empty because the service didn't return it. Sending it would clear the description in
   * Books.
   */
  sendsDescription: ({ adjustmentDescription, adjustmentDescriptionGiven }: RecordCharges): boolean =>
    adjustmentDescriptionGiven || trim(adjustmentDescription) !== "",

  json(charges: RecordCharges): JSONObject {
    const { discount, discountGiven, shipping, adjustment, adjustmentDescription } = charges;
    return {
      ...((discount || discountGiven) && {
        discount: discount && { value: discount.value, percent: discount.percent },
      }),
      shipping,
      adjustment,
      ...(RecordCharges.sendsDescription(charges) && { adjustmentDescription: trim(adjustmentDescription) }),
    };
  },
};

/** Null if there is no discount, or a discount of 0. Undefined if the value is invalid. */
function discountOf(json: unknown): RecordDiscount | null | undefined {
  if (json === null || json === undefined) return null;
  const { value, percent } = objectValue(json) ?? {};
  const number = JSONValue.number(value);
  if (!number || typeof percent !== "boolean") return undefined;
  return number.isZero() ? null : { value: number, percent };
}

function essence({ discount, shipping, adjustment, adjustmentDescription }: RecordCharges): readonly unknown[] {
  return [discount, shipping, adjustment, trim(adjustmentDescription)];
}
