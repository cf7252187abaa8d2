import { Format } from "../values/format";
import { joinPresent } from "../values/text";
import { ZohoRegion } from "../zoho/region";

/** Customer from the contacts of Zoho Inventory. Missing texts are empty. */
export interface Customer {
  readonly id: string;
  readonly name: string;
  /** Company name, which is often the same text as `name`. */
  readonly company: string;
  /** Contact's name, email, phone and mobile number. Missing ones are taken from the primary contact person. */
  readonly contactName: string;
  readonly email: string;
  readonly phone: string;
  readonly mobile: string;
  readonly status: string;
  /** Address on several lines, as on an envelope. */
  readonly billingAddress: string;
  readonly shippingAddress: string;
  /** Shipping address on one line, or else the billing address. Used to calculate shipping by the mile. Null if unknown. */
  readonly deliveryAddress: string | null;
  readonly people: readonly CustomerPerson[];
  readonly fetchedAt: number;
  /**
   * True if the customer was read in full. Rows of Zoho's customer list have no addresses, even if the customer has
   * some.
   */
  readonly isDetail: boolean;
}

export interface CustomerPerson {
  readonly id: string;
  readonly name: string;
  readonly email: string;
  readonly phone: string;
  readonly mobile: string;
  readonly isPrimary: boolean;
}

export function customerIsActive({ status }: Customer): boolean {
  return status.toLowerCase() !== "inactive";
}

export function customerCopySummary(customer: Customer): string {
  const { name, company, contactName, email, phone, mobile, billingAddress, shippingAddress, fetchedAt } = customer;
  const labelled = (label: string, value: string) => value && label + value;
  const head = [
    name,
    labelled("Company: ", company === name ? "" : company),
    labelled("Contact: ", contactName),
    labelled("Email: ", email),
    labelled("Phone: ", phone),
    labelled("Mobile: ", mobile),
  ];
  const blocks = [
    joinPresent(head, "\n"),
    labelled("Billing address:\n", billingAddress),
    labelled("Shipping address:\n", shippingAddress),
    `Checked: ${Format.iso8601(fetchedAt)}`,
  ];
  return joinPresent(blocks, "\n\n");
}

/** Link to the customer in Zoho Inventory. Null if an ID isn't numeric. */
export function customerURL(region: ZohoRegion, organizationID: string, customerID: string): string | null {
  return ZohoRegion.recordURL(region, organizationID, { app: "inventory", list: "contacts", id: customerID });
}
