import { type JSONObject, objectArray } from "../../../core/values/json";
import { fieldText } from "../../../core/zoho/fields";
import type { Fields } from "../routes";
import type { ZohoRecords } from "./zoho";
import { isListed, page, record } from "./zohoAnswers";
import { Documents } from "./zohoDocuments";
import { Modified } from "./zohoModified";
import type { ZohoRoutes } from "./zohoRelay";

const FILTERS = ["contact_type", "contact_name", "company_name", "email", "zcrm_account_id"];
const PERSONAL = ["first_name", "last_name", "email", "phone", "mobile"];

export class Contacts {
  all: readonly JSONObject[] = [];
  /** Null if Books has the same contacts as Inventory. */
  inBooks: readonly JSONObject[] | null = null;

  constructor(private readonly zoho: ZohoRecords) {}

  find(id: string | undefined): JSONObject | undefined {
    return this.all.find(contact => fieldText(contact.contact_id) === id);
  }

  /** Adds a contact to Books and Inventory. */
  add(contact: JSONObject): void {
    this.all = [...this.all, contact];
    if (this.inBooks) this.inBooks = [...this.inBooks, contact];
  }

  /** Renames the customer in all documents, too. */
  change(id: string, changes: JSONObject): void {
    if (changes.contact_name !== undefined) this.zoho.of(Documents).renameCustomer(id, changes.contact_name);
    const found = this.find(id);
    this.all = this.all.map(contact => (contact === found ? { ...contact, ...changes } : contact));
  }
}

export const customerRoutes: ZohoRoutes = {
  "inventory GET contacts": ({ zoho, query }) => {
    const listed = zoho.of(Modified).sorted("contacts", "contact_id", zoho.of(Contacts).all, query);
    return page("contacts", listed, query, row);
  },
  "inventory GET contacts/:id": ({ zoho, ids }) => contactRead(zoho.of(Contacts).find(ids.id)),
  "books GET contacts": ({ zoho, query }) => {
    const rows = booksContacts(zoho).map(row);
    return page(
      "contacts",
      rows.filter(each => passes(each, query)),
      query,
    );
  },
  "books GET contacts/:id": ({ zoho, ids }) => {
    return contactRead(booksContacts(zoho).find(each => each.contact_id === ids.id));
  },
};

export function booksContacts(zoho: ZohoRecords): readonly JSONObject[] {
  const { all, inBooks } = zoho.of(Contacts);
  return inBooks ?? all;
}

export function zohoContact(id: string, name: string, changes: JSONObject = {}): JSONObject {
  return {
    contact_id: id,
    contact_name: name,
    company_name: "",
    contact_type: "customer",
    status: "active",
    currency_code: "USD",
    contact_persons: [],
    ...changes,
  };
}

/** In a single contact, only the primary person has the name, email and phone numbers. */
function contactRead(contact: JSONObject | undefined): JSONObject {
  const { contact_persons, ...rest } = contact ?? {};
  const isPersonal = ([key]: readonly [string, unknown]) => PERSONAL.includes(key);
  const own = Object.entries(rest).filter(field => isPersonal(field) && field[1]);
  const people = objectArray(contact_persons) ?? [];
  const primary = people.find(person => person.is_primary_contact) ?? { is_primary_contact: true };
  const others = people.filter(person => person !== primary);
  const persons = own.length > 0 ? [{ ...primary, ...Object.fromEntries(own) }, ...others] : people;
  const fields = Object.fromEntries(Object.entries(rest).filter(field => !isPersonal(field)));
  return record("contact", contact && { ...fields, contact_persons: persons }, "Contact");
}

/** Rows of Zoho's list have no addresses. Of the persons, they have only the primary one, in separate fields. */
function row({ billing_address, shipping_address, contact_persons, primary_contact_id, ...rest }: JSONObject) {
  const { first_name, last_name, email, phone, mobile } =
    objectArray(contact_persons)?.find(person => person.is_primary_contact) ?? {};
  return { first_name, last_name, email, phone, mobile, ...rest };
}

function passes(listed: JSONObject, query: Fields): boolean {
  const has = (key: string) => String(listed[key]).toLowerCase() === query[key]?.toLowerCase();
  return isListed(listed, query) && FILTERS.filter(key => key in query).every(has);
}
