import type { Customer } from "../../customers/customer";
import { joinPresent } from "../../values/text";

const MIN_SHIPPING_ADDRESS_LENGTH = 3;
export const MAX_SHIPPING_ADDRESS_LENGTH = 300;
export const NO_SHIPPING_ADDRESS = `Enter a delivery address of ${MIN_SHIPPING_ADDRESS_LENGTH} to ${MAX_SHIPPING_ADDRESS_LENGTH} characters.`;

/**
 * Formats an address on one line for the service. Null if the address is too short or too long, or contains control
 * characters.
 */
export function shippingAddress(text: string): string | null {
  const lines = text.split(/[\r\n]/).map(line => joinPresent(line.split(/[ \t]/), " "));
  const address = joinPresent(lines, ", ");
  const fits = address.length >= MIN_SHIPPING_ADDRESS_LENGTH && address.length <= MAX_SHIPPING_ADDRESS_LENGTH;
  return fits && ![...address].some(isControl) ? address : null;
}

/** Address from the customer's record for calculating shipping by the mile. Empty if the record has no usable address. */
export function customerDeliveryDestination(customer: Customer): string {
  return shippingAddress(customer.deliveryAddress ?? (customer.shippingAddress || customer.billingAddress)) ?? "";
}

function isControl(character: string): boolean {
  return character < " " || character === "\u007f";
}
