import { lesser } from "../../quotePackage/deductible";
import { Decimal } from "../../values/decimal";

export const UNIT_FIELDS = ["quantity", "uncollected", "returned", "received"] as const;
export type UnitField = (typeof UNIT_FIELDS)[number];

/** How many units of an invoice line are refunded, and where those units are. */
export interface RefundUnits {
  readonly quantity: Decimal;
  /** Units that the customer never collected. They are only taken off the order and the invoice. */
  readonly uncollected: Decimal;
  /** Units that the customer brings back, listed on a sales return. */
  readonly returned: Decimal;
  /** Returned units that are already back in the store. */
  readonly received: Decimal;
}

const { zero } = Decimal;
const NONE: RefundUnits = { quantity: zero, uncollected: zero, returned: zero, received: zero };

export const RefundUnits = {
  none: NONE,

  /** Changes one quantity of a line, and adjusts its other quantities to fit. `value` must not be negative. */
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
