/*
 * Reads customers from Zoho: the full directory, the changes since a given time, or one customer
 * in detail. The two list reads share one description of the paged contact list, whose rows stay
 * contacts, vendors included, until the paging is done. Only then are the customers picked out.
 * Any row that can't be identified fails the read with an error.
 */
import { notingLeftOut } from "../directory/leftOut";
import { TessanError } from "../values/errors";
import { type JSONObject, JSONValue, objectValue } from "../values/json";
import { isID } from "../zoho/identifiers";
import { type Changes, type PagedList, type Reading, readChanges, readPages } from "../zoho/pagedList";
import type { ZohoSource } from "../zoho/zohoSource";
import type { Customer } from "./customer";
import { CUSTOMER_KEYS, customer, isCustomerContact } from "./customerReader";

const KEPT = "The previous customer directory was kept.";

/** Reads all customers, including inactive ones. */
export async function readCustomers(source: ZohoSource, reading?: Reading<Customer>): Promise<readonly Customer[]> {
  // Paging works with contacts but the caller expects customers, so each batch is converted before
  // it is passed on. A batch of vendors arrives as an empty list.
  const arrived = async (rows: readonly Contact[]) => reading?.arrived(customers(rows));
  return customers(await readPages(contacts(source), reading && { ...reading, arrived }));
}

export async function readChangedCustomers(
  source: ZohoSource,
  since: number,
  isKnown: (row: Customer) => boolean,
): Promise<Changes<Customer> | null> {
  // A vendor counts as known, because `isKnown` can judge only customers.
  const changes = await readChanges(contacts(source), since, each => !each.customer || isKnown(each.customer));
  // Null from `readChanges` is passed on, so callers must handle it apart from an empty list of
  // changes.
  return changes && { ...changes, rows: customers(changes.rows) };
}

function contacts({ client, organizationID, signal, now, rest, urgency = "list" }: ZohoSource): PagedList<Contact> {
  return {
    signal,
    rest,
    // The filter goes with every page, so that inactive customers are part of the list too.
    page: pairs =>
      client.request("contacts", {
        organizationID,
        signal,
        urgency,
        query: [...pairs, ["filter_by", "Status.All"]],
      }),
    key: "contacts",
    whole: [["sort_column", "contact_name"]],
    records(rows) {
      // Read once, so that all rows handled together get the same `fetchedAt`.
      const readAt = now();
      return rows.map(row => contact(row, readAt));
    },
    incomplete: "Zoho returned an incomplete customer directory. The previous directory was kept.",
    unfinished: `Zoho contact pagination did not finish. ${KEPT}`,
  };
}

function customers(contacts: readonly Contact[]): readonly Customer[] {
  return contacts.map(each => each.customer).filter(each => each !== null);
}

export async function readCustomerDetail(
  { client, organizationID, signal, now, urgency }: ZohoSource,
  id: string,
): Promise<Customer> {
  // The ID becomes part of the request's path, so it is checked before anything is sent.
  if (!isID(id)) throw TessanError.message("Invalid Zoho customer ID.");
  const record = objectValue((await client.request(`contacts/${id}`, { organizationID, signal, urgency })).contact);
  if (!record) throw TessanError.message("Zoho did not return this customer's details.");
  // Throws for a vendor or a missing ID, so the comparison below always has a customer with an ID.
  const detail = customer(record, now(), true);
  // Without this check, another contact's details could be stored under the requested customer.
  if (detail.id !== id) {
    throw TessanError.message("Zoho returned a different contact. This customer's details were not replaced.");
  }
  return notingLeftOut(detail, record, CUSTOMER_KEYS);
}

/**
 * Contact from Zoho. `customer` is null for a vendor. Without vendors, a page that contains nothing else would count as
 * an error.
 */
interface Contact {
  /**
   * Kept for vendors as well, so that paging can tell their rows apart.
   */
  readonly id: string;
  readonly customer: Customer | null;
}

function contact(row: JSONObject, readAt: number): Contact {
  const id = JSONValue.string(row.contact_id);
  // Without a type it is unclear whether the row is a customer. Skipping it could drop a customer
  // from the directory unnoticed, so the whole read fails.
  if (!id || !JSONValue.string(row.contact_type)) {
    throw TessanError.message(`Zoho returned a contact without its ID or type. ${KEPT}`);
  }
  // The type is checked first because `customer` throws for anything else.
  return { id, customer: isCustomerContact(row) ? customer(row, readAt) : null };
}
