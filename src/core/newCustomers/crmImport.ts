import type { QueryItem } from "../http/query";
import { askBooks } from "../quote/books/booksReads";
import { type BooksQuoteCustomer, booksQuoteCustomer } from "../quote/books/booksRecords";
import { normalizedContactField, normalizedName } from "../quote/books/customerIdentity";
import { describe, TessanError } from "../values/errors";
import { type JSONObject, objectArray, objectValue } from "../values/json";
import { characterCount, trim } from "../values/text";
import { CRMRequestError } from "../zoho/crmRequestError";
import { fieldID, fieldText } from "../zoho/fields";
import { isID } from "../zoho/identifiers";
import { readPages, saysMore } from "../zoho/pagedList";
import type { ZohoSource } from "../zoho/zohoSource";

const MOST_TO_VERIFY = 25;
const NOT_RETRIED = "The saved import has not been retried.";
const INCOMPLETE = `Zoho Books returned an incomplete customer search. ${NOT_RETRIED}`;
const INVALID_ACCOUNT = "The saved CRM account ID is invalid.";
const UNUSABLE = "The CRM account's Books contact must be an active customer before creating a quote.";

/**
 * Thrown if Books has a customer for the CRM account, but no quote can be created for them, for example because they
 * are inactive.
 */
export class UnusableCustomer extends TessanError {
  override name = "UnusableCustomer";

  constructor(
    text: string,
    /** True if the account has several customers, of whom the user can choose one. */
    readonly isChoice = false,
  ) {
    super("message", text);
  }
}

/** Link between a CRM account and the customer in Books that was imported from it. */
export interface CRMImport {
  readonly customerID: string;
  readonly accountID: string;
}

/**
 * Imports a CRM account into Books as a customer. If the response doesn't confirm the import, searches Books for the
 * customer.
 */
export async function importCRMAccount(
  source: ZohoSource,
  accountID: string,
  customerName: string,
): Promise<CRMImport> {
  if (!isID(accountID)) throw CRMRequestError.rejected(INVALID_ACCOUNT);
  const customerID = await importAccount(source, accountID).catch(error => {
    if (!(error instanceof CRMRequestError && error.outcomeUncertain)) throw error;
    return arrivedCustomer(source, accountID, customerName, error);
  });
  return { customerID, accountID };
}

/**
 * Finds the active Books customer linked to the CRM account. Never throws a `CRMRequestError`, because callers would
 * take that for a failed import.
 */
export async function existingBooksCustomerForCRMAccount(
  source: ZohoSource,
  accountID: string,
  customerName: string,
): Promise<BooksQuoteCustomer | null> {
  if (!isID(accountID)) throw TessanError.message(INVALID_ACCOUNT);
  const named = await linkedContacts(source, accountID, trim(customerName));
  const linked = named.length > 0 ? named : await linkedContacts(source, accountID, ""); // The customer may have been renamed.
  const customers = linked.filter(isActiveCustomer).map(booksQuoteCustomer);
  if (customers.length > 1) {
    const ids = customers.map(({ id }) => id).join(", ");
    throw new UnusableCustomer(
      `Zoho Books confirmed more than one active customer linked to CRM account ${accountID} (customer IDs: ${ids}). Check these records in Books before continuing. This lookup did not create a customer.`,
      true,
    );
  }
  if (customers.length === 0 && linked.length > 0) throw new UnusableCustomer(UNUSABLE);
  return customers[0] ?? null;
}

export interface BooksNamesake {
  /** Null for vendors and inactive customers, who can't get a quote. */
  readonly customerID: string | null;
  readonly isVendor: boolean;
}

/** Finds a customer or vendor in Books with this name. Books may refuse a new customer with the same name. */
export async function booksNamesake(source: ZohoSource, name: string): Promise<BooksNamesake | null> {
  const { contacts } = await askBooks(source, "contacts", { query: [["contact_name", name]] });
  const isNamed = (row: JSONObject) => normalizedName(fieldText(row.contact_name)) === normalizedName(name);
  const named = (objectArray(contacts) ?? []).filter(isNamed);
  const isVendor = named.every(({ contact_type }) => normalizedContactField(contact_type) === "vendor");
  return named.length > 0 ? { customerID: fieldID(named.find(isActiveCustomer)?.contact_id), isVendor } : null;
}

export async function booksCustomerForCRMAccount(
  source: ZohoSource,
  id: string,
  accountID: string,
): Promise<BooksQuoteCustomer> {
  if (!isID(id) || !isID(accountID)) {
    throw TessanError.message("The saved Books customer or CRM account ID is invalid.");
  }
  const contact = await readContact(source, id);
  if (!contact || !isLinked(contact, accountID)) {
    throw TessanError.message(
      `Zoho Books did not confirm that the imported customer belongs to CRM account ${accountID}. Check the Books–CRM integration before continuing.`,
    );
  }
  if (!isActiveCustomer(contact)) throw TessanError.message(UNUSABLE);
  return booksQuoteCustomer(contact);
}

async function importAccount(source: ZohoSource, accountID: string): Promise<string> {
  const { data } = await askBooks(source, `crm/account/${accountID}/import`, { body: {} });
  const id = fieldID(objectValue(data)?.contact_id);
  if (id) return id;
  throw CRMRequestError.uncertain(
    "Zoho Books did not confirm the imported customer ID. Check the CRM integration and Books customer before retrying.",
  );
}

async function arrivedCustomer(
  source: ZohoSource,
  accountID: string,
  customerName: string,
  unconfirmed: CRMRequestError,
): Promise<string> {
  const customer = await existingBooksCustomerForCRMAccount(source, accountID, customerName).catch(error => {
    throw CRMRequestError.uncertain(
      `${unconfirmed.message} The existing Books customer could not be verified. ${describe(error)}`,
      unconfirmed.reason,
    );
  });
  if (!customer) throw unconfirmed;
  return customer.id;
}

/** Reads each possible contact in full, because rows of the list may lack the linked CRM account. */
async function linkedContacts(source: ZohoSource, accountID: string, name: string): Promise<readonly JSONObject[]> {
  const possible = (await searchContacts(source, accountID, name)).filter(({ row }) =>
    mayBeLinked(row, accountID, name),
  );
  const isAnybody = name === "" && possible.length > MOST_TO_VERIFY; // Books lists unrelated contacts too, so only rows with the link count.
  const rows = isAnybody ? possible.filter(({ row }) => isLinked(row, accountID)) : possible;
  if (rows.length > MOST_TO_VERIFY) {
    throw TessanError.message(
      "Zoho Books returned too many possible customers to verify the CRM account link. This does not confirm duplicate customers. Check the CRM–Books integration before continuing; the saved import has not been retried.",
    );
  }
  const linked: JSONObject[] = [];
  for (const { id } of rows) {
    const contact = await readContact(source, id);
    if (!contact) {
      throw TessanError.message(`Zoho Books did not return the requested customer's details. ${NOT_RETRIED}`);
    }
    if (isLinked(contact, accountID)) linked.push(contact);
  }
  if (linked.some(({ status, contact_type }) => !fieldText(status) || !fieldText(contact_type))) {
    throw TessanError.message(`Zoho Books did not confirm the linked customer's status and type. ${NOT_RETRIED}`);
  }
  return linked;
}

function searchContacts(source: ZohoSource, accountID: string, name: string) {
  if (characterCount(name) > 100) throw TessanError.message("The saved customer name is too long to search in Books.");
  const ofAccount: QueryItem = ["zcrm_account_id", accountID];
  const query: readonly QueryItem[] = name === "" ? [ofAccount] : [ofAccount, ["contact_name", name]];
  return readPages({
    async page(pairs) {
      const answer = await askBooks(source, "contacts", { query: [...query, ...pairs] });
      if (saysMore(answer) === null) throw TessanError.message(INCOMPLETE);
      return answer;
    },
    key: "contacts",
    records: rows => rows.map(identified),
    incomplete: INCOMPLETE,
    unfinished: `Zoho Books did not finish the customer search. ${NOT_RETRIED}`,
  });
}

function identified(row: JSONObject) {
  const id = fieldID(row.contact_id);
  if (!id) throw TessanError.message(`Zoho Books returned a customer without a valid ID. ${NOT_RETRIED}`);
  return { id, row };
}

function mayBeLinked(row: JSONObject, accountID: string, name: string): boolean {
  if (fieldID(row.zcrm_account_id)) return isLinked(row, accountID);
  const names = [row.contact_name, row.company_name, row.display_name].map(fieldText).filter(own => own !== "");
  return name === "" || names.length === 0 || names.some(own => normalizedName(own) === normalizedName(name));
}

/** Reads a contact from Books. Null if the response doesn't contain this contact. */
async function readContact(source: ZohoSource, id: string): Promise<JSONObject | null> {
  const contact = objectValue((await askBooks(source, `contacts/${id}`)).contact);
  return fieldID(contact?.contact_id) === id ? contact : null;
}

function isLinked({ zcrm_account_id }: JSONObject, accountID: string): boolean {
  return fieldID(zcrm_account_id) === accountID;
}

function isActiveCustomer({ status, contact_type }: JSONObject): boolean {
  return normalizedContactField(status) === "active" && normalizedContactField(contact_type) === "customer";
}
