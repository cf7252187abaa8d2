import { percentOf } from "../../quote/quoteDraft";
import { Decimal } from "../../values/decimal";
import { deepEqual } from "../../values/equal";
import { type JSONObject, JSONValue, objectValue } from "../../values/json";
import { trim } from "../../values/text";
import { fieldText } from "../../zoho/fields";

/** What a record adds to its lines or takes off them. */
export interface RecordCharges {
  readonly discount: RecordDiscount | null;
  /** False when the service left the discount out, so that Books may have one. */
  readonly discountGiven: boolean;
  /** Null when Books doesn't say. */
  readonly discountBeforeTax: boolean | null;
  readonly shipping: Decimal;
  /** May be negative. */
  readonly adjustment: Decimal;
  readonly adjustmentDescription: string;
  /** False when the service left the description out, so that Books may have one. */
  readonly adjustmentDescriptionGiven: boolean;
  /** Why these can't be changed here. */
  readonly blocked: string | null;
}

export interface RecordDiscount {
  readonly value: Decimal;
  /** Of the subtotal. Otherwise it is an amount. */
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

  /** Null for charges that can't be read whole. */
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

  /** Whether both ask the same of the customer. */
  same: (left: RecordCharges, right: RecordCharges): boolean => deepEqual(essence(left), essence(right)),

  /** A description that was never read stays as it is in Books unless somebody types another. */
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

/** Null for none, and for one of 0. Undefined for one that can't be read. */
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
