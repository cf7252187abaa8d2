/*
 * Reads and edits a customer, whose data is spread over a contact, the contact's primary person
 * and an account in CRM. Reading flattens the contact and its person into one row with a hash as
 * updatedAt. Saving compares that hash, refuses a name that another contact has, writes the
 * contact and then carries a new name over to CRM.
 */
import { createHash } from "node:crypto";
import { ADDRESS_KEYS, AddressFields } from "../../../core/records/addressFields";
import { isObject, type JSONObject, objectArray, objectValue, stringifyJSON } from "../../../core/values/json";
import { sameIgnoringCase } from "../../../core/values/text";
import { fieldText } from "../../../core/zoho/fields";
import { type Answer, Refusal, type RouteRequest, type Routes } from "../routes";
import type { ZohoRecords } from "../zoho/zoho";
import { CRM } from "../zoho/zohoCRM";
import { Contacts } from "../zoho/zohoCustomers";

export const READ_CUSTOMER = "GET /api/tessan/customers";
export const SAVE_CUSTOMER = "PUT /api/tessan/customers";

const UNKNOWN = new Refusal(404, { code: "not_found" });
const CHANGED = new Refusal(409, { code: "customer_changed" });
const INVALID = new Refusal(400, { error: "A customer was sent that can't be saved.", code: "invalid_request" });
const TEXTS = ["name", "company", "firstName", "lastName", "email", "phone", "mobile"];
const PERSON = { firstName: "first_name", lastName: "last_name", email: "email", phone: "phone", mobile: "mobile" };

export const customerEditRoutes: Routes = {
  [READ_CUSTOMER]: { scope: "payments", answer: ({ zoho, query }) => read(zoho, query.id) },
  [SAVE_CUSTOMER]: { scope: "payments", answer: save },
};

function read(zoho: ZohoRecords, id: string | undefined): Answer {
  const contact = zoho.of(Contacts).find(id);
  return contact ? { customer: customerRow(contact), crm: { linked: accountOf(zoho, contact) !== null } } : UNKNOWN;
}

/** `updatedAt` changes with every change of the contact. */
function customerRow(contact: JSONObject): JSONObject {
  const primary = primaryOf(contact);
  // A member of the contact itself wins over the same one of its primary person, which is why
  // changesOf clears it on the contact when it is edited.
  const ofPerson = Object.entries(PERSON).map(([key, name]) => [key, contact[name] ?? primary?.[name] ?? ""]);
  return {
    id: contact.contact_id,
    name: contact.contact_name,
    company: contact.company_name ?? "",
    ...Object.fromEntries(ofPerson),
    billing: { ...AddressFields.empty, ...objectValue(contact.billing_address) },
    shipping: { ...AddressFields.empty, ...objectValue(contact.shipping_address) },
    contactPersonId: primary?.contact_person_id,
    updatedAt: createHash("sha256").update(stringifyJSON(contact)).digest("hex").slice(0, 16),
    currency: contact.currency_code,
  };
}

function save({ zoho, body }: RouteRequest): Answer {
  const contacts = zoho.of(Contacts);
  const id = fieldText(body.id);
  const [contact, sent] = [contacts.find(id), objectValue(body.customer)];
  if (!contact) return UNKNOWN;
  if (!sent || !isSound(sent)) return INVALID;
  // The client sends back the updatedAt that it read. If the contact has changed since, the hashes
  // differ and the save is refused, so it can't overwrite somebody else's edit.
  if (body.updatedAt !== customerRow(contact).updatedAt) return CHANGED;
  // The contact's own ID is left out, so that a customer can change just the case of its name.
  const isOther = ({ contact_id, contact_name }: JSONObject) =>
    fieldText(contact_id) !== id && sameIgnoringCase(fieldText(contact_name), fieldText(sent.name));
  const namesake = contacts.all.find(isOther);
  if (namesake) {
    const existing = { id: namesake.contact_id, name: namesake.contact_name };
    return new Refusal(409, { code: "name_taken", existing });
  }
  contacts.change(id, changesOf(contact, sent));
  // The contact was found before the change, so renameInCRM still gets the old name, by which it
  // finds the deals.
  return { customer: customerRow(contacts.find(id) ?? {}), crm: { status: renameInCRM(zoho, contact, sent) } };
}

/** Missing fields are valid, and stay unchanged. */
function isSound({ billing = {}, shipping = {}, ...texts }: JSONObject): boolean {
  const isText = ([, value]: readonly [string, unknown]) => typeof value === "string";
  // A key outside the list is as invalid as a value that isn't text, so no unknown member gets
  // into the contact.
  const hasTexts = (object: unknown, keys: readonly string[]) => {
    const members = Object.entries(objectValue(object) ?? {});
    return isObject(object) && members.every(member => keys.includes(member[0]) && isText(member));
  };
  return hasTexts(texts, TEXTS) && [billing, shipping].every(address => hasTexts(address, ADDRESS_KEYS));
}

/** Creates a primary contact if the customer has none. */
function changesOf(contact: JSONObject, sent: JSONObject): JSONObject {
  const named = Object.entries(PERSON).filter(([key]) => sent[key] !== undefined);
  const ofPerson = Object.fromEntries(named.map(([key, name]) => [name, sent[key]]));
  const people = objectArray(contact.contact_persons) ?? [];
  // A new person's ID is the contact's ID with a 1 behind it, such as 4601 for contact 460.
  const primary = primaryOf(contact) ?? { contact_person_id: `${contact.contact_id}1`, is_primary_contact: true };
  // Compares by identity: a primary person created above isn't in the list, so all the people stay
  // in others.
  const others = people.filter(person => person !== primary);
  const { name = contact.contact_name, company = contact.company_name, billing, shipping } = sent;
  // Sent parts of an address replace the old ones one by one; a new zip alone leaves street and
  // city as they were.
  const address = (before: unknown, now: unknown) => (now ? { ...objectValue(before), ...objectValue(now) } : before);
  return {
    ...{ contact_name: name, company_name: company },
    billing_address: address(contact.billing_address, billing),
    shipping_address: address(contact.shipping_address, shipping),
    ...Object.fromEntries(named.map(([, member]) => [member, undefined])),
    contact_persons: Object.values(ofPerson).every(text => text === "")
      ? others
      : [{ ...primary, ...ofPerson }, ...others],
  };
}

function renameInCRM(zoho: ZohoRecords, contact: JSONObject, { name }: JSONObject): string {
  const crm = zoho.of(CRM);
  const account = accountOf(zoho, contact);
  // Without a linked account the deals aren't touched either, even if one has the customer's name.
  if (!account) return "skipped";
  if (name === undefined || account.Account_Name === name) return "unchanged";
  crm.accounts = crm.accounts.map(each => (each === account ? { ...each, Account_Name: name } : each));
  // Deals are matched to the customer only by name, so those named exactly like the contact before
  // the edit are renamed.
  crm.deals = crm.deals.map(deal => (deal.Deal_Name === contact.contact_name ? { ...deal, Deal_Name: name } : deal));
  return "synced";
}

function primaryOf({ contact_persons }: JSONObject): JSONObject | undefined {
  return objectArray(contact_persons)?.find(person => person.is_primary_contact);
}

function accountOf(zoho: ZohoRecords, { zcrm_account_id }: JSONObject): JSONObject | null {
  return zoho.of(CRM).accounts.find(({ id }) => id === zcrm_account_id) ?? null;
}
