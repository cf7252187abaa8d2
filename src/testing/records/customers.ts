import type { Customer } from "../../core/customers/customer";
import { customer } from "../../core/customers/customerReader";

const BARE = customer(
  { contact_id: "201", contact_type: "customer", contact_name: "Ann Smith", status: "active" },
  1000,
);

/** Active customer with only a name, as in the list of customers. */
export function customerRecord(changes: Partial<Customer> = {}): Customer {
  return { ...BARE, ...changes };
}
