import type { QueryItem } from "../http/query";
import { normalizedName } from "../quote/books/customerIdentity";
import { Decimal } from "../values/decimal";
import { TessanError } from "../values/errors";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../values/json";
import { sameIgnoringCase, trim } from "../values/text";
import { fieldID, fieldText } from "../zoho/fields";
import { RECONNECT_CRM } from "../zoho/reconnect";
import { isSuccess } from "../zoho/zohoClient";
import type { ZohoSource } from "../zoho/zohoSource";
import { crmMessage, crmRefusal, crmRows } from "./crmAnswers";
import { type CRMConversion, recordID } from "./crmConversion";
import { CRMLead, type CRMLeadInput } from "./crmLead";

const INCOMPLETE = "Incomplete answer.";
const REFUSAL = {
  denied: `Zoho CRM doesn't let Tessan look for the customer. ${RECONNECT_CRM} and check your permission to read leads and deals.`,
  next: "looking again",
};
/** Query for the newest leads. Used instead of the CRM's search, which finds new leads only after a delay. */
const NEWEST: readonly QueryItem[] = [
  ["fields", "First_Name,Last_Name,Email,Phone,Created_Time"],
  ["converted", "both"],
  ["sort_by", "Created_Time"],
  ["sort_order", "desc"],
  ["per_page", "200"],
];

/** Present state of a lead, which a colleague may have changed or converted. */
export interface CRMLeadState {
  /** Time in the CRM's format, which starts with the date, such as "2026-12-26". */
  readonly createdAt: string;
  readonly isConverted: boolean;
  /** Account, contact and deal that the lead was converted into. Null if the account or the contact is missing. */
  readonly conversion: CRMConversion | null;
}

/** Existing accounts that the CRM would merge with a new lead of this name. */
export function crmAccountsNamed(source: ZohoSource, name: string): Promise<readonly JSONObject[]> {
  const escaped = name.replace(/[\\(),]/g, "\\$&");
  return search(source, "Accounts", ["criteria", `(Account_Name:equals:${escaped})`]);
}

/** Existing contacts that the CRM would merge with a new lead that has this email. */
export function crmContactsWith(source: ZohoSource, email: string): Promise<readonly JSONObject[]> {
  return search(source, "Contacts", ["email", email]);
}

async function search(
  source: ZohoSource,
  module: "Accounts" | "Contacts",
  wanted: QueryItem,
): Promise<readonly JSONObject[]> {
  const { rows } = await crmRows(source, {
    ...REFUSAL,
    path: `${module}/search`,
    key: "data",
    query: [wanted],
    failed: "Zoho CRM can't be searched",
    incomplete: INCOMPLETE,
  });
  return rows;
}

/** Newest lead of this person, created on the day `since` ("2026-12-26") or later. Null if there is none. */
export async function findCRMLead(
  source: ZohoSource,
  person: CRMLeadInput,
  since: string,
): Promise<{ readonly id: string } | null> {
  const { rows } = await crmRows(source, {
    ...REFUSAL,
    path: "Leads",
    key: "data",
    query: NEWEST,
    failed: "Zoho CRM can't be asked for its leads",
    incomplete: INCOMPLETE,
  });
  const lead = rows.find(row => dayOf(row) >= since && isOf(row, person));
  const id = fieldID(lead?.id);
  return id === null ? null : { id };
}

/** Null when the CRM no longer has the lead. */
export async function readCRMLead(source: ZohoSource, id: string): Promise<CRMLeadState | null> {
  const lead = await recordOf(source, "Leads", id);
  return (
    lead && {
      createdAt: fieldText(lead.Created_Time),
      isConverted: isConverted(lead),
      conversion: conversionOf(lead),
    }
  );
}

/** True if the record is a lead of this person and isn't converted yet. */
export async function isOpenCRMLead(source: ZohoSource, id: string, person: CRMLeadInput): Promise<boolean> {
  const lead = await recordOf(source, "Leads", id);
  return lead !== null && !isConverted(lead) && isOf(lead, person);
}

/** Present amount of a deal. Null if the deal was deleted, or merged into another one. */
export async function crmDealAmount(source: ZohoSource, id: string): Promise<Decimal | null> {
  const deal = await recordOf(source, "Deals", id);
  return deal && (JSONValue.number(deal.Amount) ?? Decimal.zero);
}

/** Null when the CRM no longer has the account. */
export async function crmAccountName(source: ZohoSource, id: string): Promise<string | null> {
  const account = await recordOf(source, "Accounts", id);
  return account && fieldText(account.Account_Name);
}

async function recordOf(
  { client, signal }: ZohoSource,
  module: "Leads" | "Accounts" | "Deals",
  id: string,
): Promise<JSONObject | null> {
  const response = await client.askCRM(`${module}/${id}`, { query: [["converted", "both"]], signal });
  const refusal = crmRefusal(response, REFUSAL);
  if (refusal) throw refusal;
  const { status, body } = response;
  const [entry = body] = objectArray(body.data) ?? [];
  if (status === 204 || status === 404 || entry.code === "INVALID_DATA") return null;
  if (!isSuccess(status) || !fieldID(entry.id)) {
    throw TessanError.message(
      `Zoho CRM can't be asked for record ${id}: ${crmMessage(entry, INCOMPLETE)} (HTTP ${status}).`,
    );
  }
  return entry;
}

/** Finds the account's deal with this name, created at the time `since` or later. Null if there is none. */
export async function findCRMDeal(
  source: ZohoSource,
  accountID: string,
  name: string,
  since: string,
): Promise<{ readonly id: string } | null> {
  const { rows } = await crmRows(source, {
    ...REFUSAL,
    path: `Accounts/${accountID}/Deals`,
    key: "data",
    query: [["fields", "Deal_Name,Created_Time"]],
    failed: `Zoho CRM can't be asked for the deals of account ${accountID}`,
    incomplete: INCOMPLETE,
  });
  const isOlder = (row: JSONObject) => Date.parse(fieldText(row.Created_Time)) < Date.parse(since);
  const deal = rows.find(row => !isOlder(row) && sameIgnoringCase(fieldText(row.Deal_Name), trim(name)));
  const id = fieldID(deal?.id);
  return id === null ? null : { id };
}

function dayOf({ Created_Time }: JSONObject): string {
  return fieldText(Created_Time).slice(0, "2026-12-26".length);
}

/** True if the CRM lead seems to be this person, judging by the name and by the email or phone. */
function isOf({ First_Name, Last_Name, Email, Phone }: JSONObject, person: CRMLeadInput): boolean {
  const name = CRMLead.displayName({ ...person, firstName: fieldText(First_Name), lastName: fieldText(Last_Name) });
  if (normalizedName(name) !== normalizedName(CRMLead.displayName(person))) return false;
  const [theirs, typed] = [fieldText(Email), trim(person.email)];
  if (theirs && typed) return sameIgnoringCase(theirs, typed);
  const [one, other] = [digits(fieldText(Phone)), digits(person.phone)];
  if (one && other) return one.endsWith(other) || other.endsWith(one); // One of the numbers may include the country code.
  return !(theirs || one) || !(typed || other);
}

function digits(phone: string): string {
  return phone.replace(/\D/g, "");
}

function isConverted({ $converted, Converted__s }: JSONObject): boolean {
  return [$converted, Converted__s].some(flag => JSONValue.bool(flag) === true);
}

/** Records that the lead was converted to. The deal may be missing, because leads converted by hand often have none. */
function conversionOf(lead: JSONObject): CRMConversion | null {
  const { account, contact, deal } = objectValue(lead.$converted_detail) ?? {};
  const [accountID, contactID, dealID] = [
    recordID(account) ?? recordID(lead.Converted_Account),
    recordID(contact) ?? recordID(lead.Converted_Contact),
    recordID(deal) ?? recordID(lead.Converted_Deal),
  ];
  return accountID && contactID ? { accountID, contactID, dealID } : null;
}
