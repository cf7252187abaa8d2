/*
 * Finds the one contact in Zoho Books that is the same customer as a given one from Zoho
 * Inventory. A contact with the same ID is tried first and, if it exists, settles the matter.
 * Otherwise Books is searched by the customer's identities, the rows are narrowed to the
 * likeliest, and their full records are read one by one. List rows are compared loosely and full
 * records strictly, so a row only nominates a contact and never confirms it. Failures are thrown
 * as messages for the user.
 */
import { type Customer, customerIsActive } from "../../customers/customer";
import { deliveryAddress, UNNAMED_CUSTOMER } from "../../customers/customerReader";
import type { QueryItem } from "../../http/query";
import { TessanError } from "../../values/errors";
import { type JSONObject, objectValue } from "../../values/json";
import { theOnly } from "../../values/lists";
import { fieldID, fieldText } from "../../zoho/fields";
import { isID } from "../../zoho/identifiers";
import type { ZohoSource } from "../../zoho/zohoSource";
import { askBooks, booksRows } from "./booksReads";
import { type BooksQuoteCustomer, booksQuoteCustomer } from "./booksRecords";
import {
  booksCustomerIdentities,
  type CustomerIdentity,
  matchesBooksCustomer,
  normalizedContactField,
  normalizedName,
} from "./customerIdentity";

/**
 * Each candidate costs a request of its own. 25 are still read, while 26 end the search before the
 * first of these requests.
 */
const MOST_TO_VERIFY = 25;
const UNCHANGED = "The quote customer was not changed.";
const NO_MATCH =
  "No active Zoho Books customer exactly matches the selected Inventory customer. Make sure their primary email, or their name and company, match in the chosen Books organization.";
const TOO_MANY =
  "Zoho Books returned too many possible customer matches to verify safely. Check the selected customer's primary email in Books, then try again.";
const AMBIGUOUS =
  "More than one Zoho Books customer has the selected customer's exact identity. Make the primary email unique in Books, then try again.";

export interface BooksMatch {
  readonly customer: BooksQuoteCustomer;
  /** Null if the contact in Books has no address. */
  readonly deliveryAddress: string | null;
}

/** Finds the Books customer for a customer from Zoho Inventory. Throws if there isn't exactly one match. */
export async function booksCustomer(source: ZohoSource, customer: Customer): Promise<BooksMatch> {
  if (!customerIsActive(customer)) {
    throw TessanError.message("Choose an active customer before adding them to the quote.");
  }
  const identities = booksCustomerIdentities(customer);
  // A missing record is allowed here and gives null, which leads on to the search. An ID that
  // isn't valid for Zoho goes straight there.
  const sameID = isID(customer.id) ? await readContact(source, customer.id, true) : null;
  if (sameID) {
    // E-mail and company may have changed since the list was read. With the same ID, the same name is enough.
    const isNamedAlike =
      normalizedName(fieldText(sameID.contact_name) || UNNAMED_CUSTOMER) === normalizedName(customer.name);
    // A rejection is final. Falling back to the search could put another contact on the quote
    // although the customer's own record exists. Type and status are checked even if the names are
    // alike.
    const reason = rejection(sameID, isNamedAlike ? null : identities, true);
    if (reason) throw TessanError.message(reason);
    return match(sameID);
  }
  const likeliest = likeliestOf(await candidates(source, identities), customer, identities);
  if (likeliest.length > MOST_TO_VERIFY) throw TessanError.message(TOO_MANY);
  return match(await verified(source, likeliest, identities));
}

function match(contact: JSONObject): BooksMatch {
  return { customer: booksQuoteCustomer(contact), deliveryAddress: deliveryAddress(contact) };
}

async function candidates(source: ZohoSource, identities: readonly CustomerIdentity[]): Promise<readonly JSONObject[]> {
  // Without an identity the query would ask for all active customers, with nothing to compare them
  // by. The empty result ends in the "No active Zoho Books customer" message.
  if (identities.length === 0) return [];
  const query: readonly QueryItem[] = [
    ["contact_type", "customer"],
    ["filter_by", "Status.Active"],
    ...identities.map(({ key, value }) => [key, value] as const),
  ];
  const list = { path: "contacts", key: "contacts", idKey: "contact_id", label: "customers", query };
  // The rows are checked again in case Books ignored a filter. The check is loose because a row
  // may lack the e-mail that the full record has.
  return (await booksRows(source, list, row => row)).filter(row => !rejection(row, identities, true));
}

/** Returns the contacts in Books that are most likely the customer. Checking all contacts would take too many requests. */
function likeliestOf(
  rows: readonly JSONObject[],
  { name, company }: Customer,
  identities: readonly CustomerIdentity[],
): readonly JSONObject[] {
  // Empty names must go, or a customer without a company would resemble each row that has none.
  // The placeholder for unnamed customers says nothing about identity either.
  const names = [name, company].filter(each => each !== "" && each !== UNNAMED_CUSTOMER).map(normalizedName);
  const isNamedAlike = (row: JSONObject) =>
    [row.contact_name, row.company_name, row.display_name].some(own => names.includes(normalizedName(fieldText(own))));
  const exact = rows.filter(row => matchesBooksCustomer(row, identities, false));
  // The first group that isn't empty wins: rows that match strictly, then rows with a similar
  // name, then all. Later groups aren't tried again if the chosen rows turn out not to match in
  // full.
  return [exact, rows.filter(isNamedAlike)].find(some => some.length > 0) ?? rows;
}

/** Loads the details of each possible customer and returns the one that matches. Throws if none or several match. */
async function verified(
  source: ZohoSource,
  rows: readonly JSONObject[],
  identities: readonly CustomerIdentity[],
): Promise<JSONObject> {
  const rejections: string[] = [];
  let confirmed: JSONObject | null = null;
  // The loop goes on after a match, because only a second match reveals that the identity is
  // ambiguous.
  for (const row of rows) {
    const contact = await readContact(source, fieldText(row.contact_id), false);
    if (!contact) throw TessanError.message("Zoho Books did not return a possible customer's details.");
    const reason = rejection(contact, identities);
    if (reason) rejections.push(reason);
    else if (confirmed) throw TessanError.message(AMBIGUOUS);
    else confirmed = contact;
  }
  // With one rejection its reason is precise enough to show. With none or several, no single
  // reason applies, so the general message is used.
  if (!confirmed) throw TessanError.message(theOnly(rejections) ?? NO_MATCH);
  return confirmed;
}

async function readContact(source: ZohoSource, id: string, allowMissingRecord: boolean): Promise<JSONObject | null> {
  const contact = objectValue(
    (await askBooks(source, `contacts/${id}`, { allowMissingRecord, ignoresPendingSaves: true })).contact,
  );
  // Guards against an answer for another ID, whose address and tax would otherwise end up on the
  // quote.
  if (contact && fieldID(contact.contact_id) !== id) {
    throw TessanError.message(`Zoho Books returned a different customer. ${UNCHANGED}`);
  }
  return contact;
}

/**
 * Error message if the contact can't be the quote's customer, otherwise null. With `identities` null, e-mail and names
 * aren't compared.
 */
function rejection(contact: JSONObject, identities: readonly CustomerIdentity[] | null, loose = false): string | null {
  // A blank type or status passes, since a list row may omit it. Both are checked before the
  // identity, so a vendor with the right e-mail is reported as a vendor and not as a mismatch.
  if (!["", "customer"].includes(normalizedContactField(contact.contact_type))) {
    return `The matching Zoho Books contact is not a customer. ${UNCHANGED}`;
  }
  if (!["", "active"].includes(normalizedContactField(contact.status))) {
    return "The matching Zoho Books customer is inactive. Activate it in Books before creating a quote.";
  }
  return identities === null || matchesBooksCustomer(contact, identities, loose)
    ? null
    : `The Zoho Books customer details no longer match the selected Inventory customer. ${UNCHANGED}`;
}
