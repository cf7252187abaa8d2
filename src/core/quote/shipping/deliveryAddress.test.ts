import { expect, test } from "vitest";
import { customerRecord } from "../../../testing/records/customers";
import { customerDeliveryDestination, shippingAddress } from "./deliveryAddress";

test.each([
  { what: "lines", text: " 1  Main\tSt \r\n\n Suite 4\rDayton\n", address: "1 Main St, Suite 4, Dayton" },
  { what: "two characters", text: " OH ", address: null },
  { what: "300 characters", text: "a".repeat(300), address: "a".repeat(300) },
  { what: "301 characters", text: "a".repeat(301), address: null },
  { what: "a control character", text: "1 Main\u007f St", address: null },
])("an address of $what", ({ text, address }) => expect(shippingAddress(text)).toBe(address));

test.each([
  { changes: { deliveryAddress: "1 Main St\nRear, Dayton", shippingAddress: "Dock" }, to: "1 Main St, Rear, Dayton" },
  { changes: { shippingAddress: "Dock\nDayton", billingAddress: "Office" }, to: "Dock, Dayton" },
  { changes: { billingAddress: "Office" }, to: "Office" },
  { changes: {}, to: "" },
])("a customer with $changes is delivered to $to", ({ changes, to }) =>
  expect(customerDeliveryDestination(customerRecord(changes))).toBe(to),
);
