import { Format } from "../values/format";
import { joinPresent } from "../values/text";
import { ZohoRegion } from "../zoho/region";

/** A contact of Zoho Inventory whose type is customer. A text that it doesn't have is empty. */
export interface Customer {
  readonly id: string;
  readonly name: string;
  /** May be the same as the name. */
  readonly company: string;
  /** This and the next three are the contact's own, or else its primary person's. */
  readonly contactName: string;
  readonly email: string;
  readonly phone: string;
  readonly mobile: string;
  readonly status: string;
  /** On several lines, as on an envelope. */
  readonly billingAddress: string;
  readonly shippingAddress: string;
  /** On one line, as a map is asked for it. */
  readonly deliveryAddress: string | null;
  readonly people: readonly CustomerPerson[];
  readonly fetchedAt: number;
  /** A row of the list carries no addresses, so only a detail can say that there is none. */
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

/** The customer's page in Zoho Inventory. Null unless both IDs are digits. */
export function customerURL(region: ZohoRegion, organizationID: string, customerID: string): string | null {
  return ZohoRegion.recordURL(region, organizationID, { app: "inventory", list: "contacts", id: customerID });
}
