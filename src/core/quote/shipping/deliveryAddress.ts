import type { Customer } from "../../customers/customer";
import { joinPresent } from "../../values/text";

const MIN_SHIPPING_ADDRESS_LENGTH = 3;
export const MAX_SHIPPING_ADDRESS_LENGTH = 300;
export const NO_SHIPPING_ADDRESS = `Enter a delivery address of ${MIN_SHIPPING_ADDRESS_LENGTH} to ${MAX_SHIPPING_ADDRESS_LENGTH} characters.`;

/** On one line, as the service takes it. Null for a text that it wouldn't take. */
export function shippingAddress(text: string): string | null {
  const lines = text.split(/[\r\n]/).map(line => joinPresent(line.split(/[ \t]/), " "));
  const address = joinPresent(lines, ", ");
  const fits = address.length >= MIN_SHIPPING_ADDRESS_LENGTH && address.length <= MAX_SHIPPING_ADDRESS_LENGTH;
  return fits && ![...address].some(isControl) ? address : null;
}

/** Where shipping by the mile starts for this customer. Empty when their record names no place. */
export function customerDeliveryDestination(customer: Customer): string {
  return shippingAddress(customer.deliveryAddress ?? (customer.shippingAddress || customer.billingAddress)) ?? "";
}

function isControl(character: string): boolean {
  return character < " " || character === "\u007f";
}
