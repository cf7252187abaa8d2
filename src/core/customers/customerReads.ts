import { notingLeftOut } from "../directory/leftOut";
import type { QueryItem } from "../http/query";
import { TessanError } from "../values/errors";
import { type JSONObject, JSONValue, objectValue } from "../values/json";
import { isID } from "../zoho/identifiers";
import { readPages } from "../zoho/pagedList";
import type { ZohoSource } from "../zoho/zohoSource";
import type { Customer } from "./customer";
import { CUSTOMER_KEYS, customer, isCustomerContact } from "./customerReader";

const KEPT = "The previous customer directory was kept.";

/** The inactive ones too, in Zoho's order, or only a page of those that were made or changed last. */
export async function readCustomers(
  { client, organizationID, signal, now }: ZohoSource,
  isLatestEnough = false,
): Promise<readonly Customer[]> {
  const order: readonly QueryItem[] = isLatestEnough
    ? [
        ["sort_column", "last_modified_time"],
        ["sort_order", "D"],
      ]
    : [["sort_column", "contact_name"]];
  const contacts = await readPages({
    signal,
    page: pairs =>
      client.request("contacts", {
        organizationID,
        signal,
        query: [...pairs, ["filter_by", "Status.All"], ...order],
      }),
    key: "contacts",
    records(rows) {
      const readAt = now();
      return rows.map(row => contact(row, readAt));
    },
    incomplete: "Zoho returned an incomplete customer directory. The previous directory was kept.",
    unfinished: `Zoho contact pagination did not finish. ${KEPT}`,
    isFirstPageEnough: isLatestEnough,
  });
  return contacts.map(each => each.customer).filter(each => each !== null);
}

export async function readCustomerDetail(
  { client, organizationID, signal, now }: ZohoSource,
  id: string,
): Promise<Customer> {
  if (!isID(id)) throw TessanError.message("Invalid Zoho customer ID.");
  const record = objectValue((await client.request(`contacts/${id}`, { organizationID, signal })).contact);
  if (!record) throw TessanError.message("Zoho did not return this customer's details.");
  const detail = customer(record, now(), true);
  if (detail.id !== id) {
    throw TessanError.message("Zoho returned a different contact. This customer's details were not replaced.");
  }
  return notingLeftOut(detail, record, CUSTOMER_KEYS);
}

/** Vendors stay in until the end: a page with nothing but vendors must not look like a list that repeats itself. */
function contact(row: JSONObject, readAt: number): { readonly id: string; readonly customer: Customer | null } {
  const id = JSONValue.string(row.contact_id);
  if (!id || !JSONValue.string(row.contact_type)) {
    throw TessanError.message(`Zoho returned a contact without its ID or type. ${KEPT}`);
  }
  return { id, customer: isCustomerContact(row) ? customer(row, readAt) : null };
}
