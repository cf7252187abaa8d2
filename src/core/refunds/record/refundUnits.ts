import { lesser } from "../../quotePackage/deductible";
import { Decimal } from "../../values/decimal";

export const UNIT_FIELDS = ["quantity", "uncollected", "returned", "received"] as const;
export type UnitField = (typeof UNIT_FIELDS)[number];

/** How many units of a line are taken back, and where they are. */
export interface RefundUnits {
  readonly quantity: Decimal;
  /** The customer never collected them, so that they only come off the order and the invoice. */
  readonly uncollected: Decimal;
  /** They come back on a sales return. */
  readonly returned: Decimal;
  /** Those of them that are back in the store. */
  readonly received: Decimal;
}

const { zero } = Decimal;
const NONE: RefundUnits = { quantity: zero, uncollected: zero, returned: zero, received: zero };

export const RefundUnits = {
  none: NONE,

  /** The other fields follow, so that the units still add up. The value isn't negative. */
  with(units: RefundUnits, field: UnitField, value: Decimal): RefundUnits {
    const changed: RefundUnits = { ...units, [field]: value };
    let { quantity, uncollected, returned, received } = changed;
    if (field === "quantity") {
      returned = lesser(returned, quantity);
      uncollected = lesser(uncollected, quantity.minus(returned));
    }
    if (field === "received") returned = greater(returned, received);
    received = lesser(received, returned);
    quantity = greater(quantity, uncollected.plus(returned));
    return { quantity, uncollected, returned, received };
  },

  areSame: (one: RefundUnits, other: RefundUnits): boolean => UNIT_FIELDS.every(field => one[field].eq(other[field])),
};

function greater(one: Decimal, other: Decimal): Decimal {
  return one.gt(other) ? one : other;
}
