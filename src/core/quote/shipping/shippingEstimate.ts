import { Decimal } from "../../values/decimal";
import { Format } from "../../values/format";
import { type JSONObject, JSONValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { MAX_SHIPPING_ADDRESS_LENGTH } from "./deliveryAddress";

export const SHIPPING_CURRENCY = "USD";

const MOST_MILES = 10_000;
const HIGHEST_RATE = 1_000;
const HIGHEST_CHARGE = 10_000_000;

/** Shipping charge by the mile, as calculated by the service. */
export interface ShippingEstimate {
  /** Address of the warehouse. */
  readonly origin: string;
  /** Delivery address as the service understood it. */
  readonly destination: string;
  readonly miles: Decimal;
  readonly dollarsPerMile: Decimal;
  readonly minimum: Decimal | null;
  readonly minimumApplied: boolean;
  /** Final charge in dollars. Never recalculated from miles and rate. */
  readonly amount: Decimal;
}

/**
 * Reads the service's response. Null if a value is missing, unreadable or unreasonably high, or if the currency is
 * wrong.
 */
export function shippingEstimate(json: JSONObject): ShippingEstimate | null {
  const [origin, destination] = [place(json.origin), place(json.destination)];
  const miles = upTo(MOST_MILES, json.miles);
  const dollarsPerMile = upTo(HIGHEST_RATE, json.dollarsPerMile);
  const amount = upTo(HIGHEST_CHARGE, json.amount);
  const minimum = upTo(HIGHEST_CHARGE, json.minimum);
  const hasMinimum = (json.minimum ?? null) !== null;
  const isApplied = json.minimumApplied ?? false;
  if (json.currency !== SHIPPING_CURRENCY || !origin || !destination || !miles || !amount) return null;
  if (!dollarsPerMile || dollarsPerMile.isZero() || (hasMinimum && !minimum)) return null;
  if (typeof isApplied !== "boolean") return null;
  return { origin, destination, miles, dollarsPerMile, minimum, minimumApplied: hasMinimum && isApplied, amount };
}

/** "42.5 driving miles from the warehouse at $4.00 a mile: $170.00" */
export function shippingSummary({ miles, origin, dollarsPerMile, minimumApplied, amount }: ShippingEstimate): string {
  const rate = Format.rate(dollarsPerMile, SHIPPING_CURRENCY);
  const charge = Format.price(amount, SHIPPING_CURRENCY);
  const minimum = minimumApplied ? `, under the ${charge} minimum delivery charge` : "";
  return `${Format.quantity(miles)} driving miles from ${origin} at ${rate} a mile${minimum}: ${charge}`;
}

function place(value: unknown): string | null {
  const text = fieldText(value);
  return text !== "" && text.length <= MAX_SHIPPING_ADDRESS_LENGTH ? text : null;
}

function upTo(most: number, value: unknown): Decimal | null {
  const number = JSONValue.number(value);
  return number && !number.isNegative() && number.lte(Decimal.of(most)) ? number : null;
}
