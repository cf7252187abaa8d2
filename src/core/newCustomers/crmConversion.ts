import { describe } from "../values/errors";
import { type JSONObject, objectArray, objectValue } from "../values/json";
import { CRMRequestError } from "../zoho/crmRequestError";
import { fieldID, fieldText } from "../zoho/fields";
import { isID } from "../zoho/identifiers";
import type { RelayedResponse } from "../zoho/plandrelZoho";
import { RECONNECT_CRM } from "../zoho/reconnect";
import { isSuccess } from "../zoho/zohoClient";
import type { ZohoSource } from "../zoho/zohoSource";
import { crmMessage, crmRefusal } from "./crmAnswers";
import { CRMDeal, type CRMDealInput } from "./crmDeal";
import { crmWrite } from "./crmWrite";

const NOT_REQUESTED = "No conversion was requested.";
const REFUSAL = {
  denied: `Zoho CRM denied the existing-customer check. ${RECONNECT_CRM} and check lead permissions.`,
  next: "retrying the conversion check",
};

/** Account, contact and deal that a lead was converted to in the CRM. */
export interface CRMConversion {
  readonly accountID: string;
  readonly contactID: string;
  /** Null if the lead was converted without a deal, or if the deal was deleted. */
  readonly dealID: string | null;
}

/** Existing customer in the CRM who matches the new customer. `accountID` or `contactID` may be null. */
export interface CRMMatch {
  readonly name: string;
  /** Email or phone by which the user can recognize the customer. May be empty. */
  readonly detail: string;
  readonly accountID: string | null;
  readonly contactID: string | null;
}

/** Thrown if a lead matches a customer whom the CRM already has. Nothing was converted. */
export class KnownInCRM extends CRMRequestError {
  override name = "KnownInCRM";

  constructor(
    message: string,
    /** Existing customer that the lead matches. Null if there are several. */
    readonly match: CRMMatch | null,
  ) {
    super("rejected", message);
  }
}

/** Converts a lead to a customer with a deal. Throws if the CRM has a matching customer that wasn't passed as `match`. */
export async function convertCRMLead(
  source: ZohoSource,
  leadID: string,
  deal: CRMDealInput,
  closingDate: string,
  match: CRMMatch | null = null,
): Promise<CRMConversion & { readonly dealID: string }> {
  if (!isID(leadID)) throw CRMRequestError.rejected("The saved CRM lead ID is invalid.");
  const payload = CRMDeal.conversionPayload(deal, closingDate, match);
  const problem = match ? null : conversionProblem(await conversionOptions(source, leadID), leadID);
  if (problem) throw problem;
  const details = await crmWrite(source, `Leads/${leadID}/actions/convert`, payload);
  const [accountID, contactID, dealID] = [details.Accounts, details.Contacts, details.Deals].map(recordID);
  if (accountID && contactID && dealID) return { accountID, contactID, dealID };
  throw CRMRequestError.uncertain(
    `Zoho CRM did not confirm all three converted records: account, contact, and deal. Check lead ${leadID} in CRM before retrying.`,
  );
}

function conversionOptions({ client, signal }: ZohoSource, leadID: string): Promise<RelayedResponse> {
  return client.askCRM(`Leads/${leadID}/__conversion_options`, { signal }).catch(error => {
    throw CRMRequestError.rejected(
      `Could not check this lead's conversion options. ${NOT_REQUESTED} ${describe(error)}`,
    );
  });
}

/** Why this lead must not be converted. Null if it may be. */
function conversionProblem(response: RelayedResponse, leadID: string): CRMRequestError | null {
  const { status, body } = response;
  const refusal = crmRefusal(response, REFUSAL);
  if (refusal) return CRMRequestError.rejected(refusal.message);
  if (status === 204) return null;
  const options = isSuccess(status) ? objectValue(body.__conversion_options) : null;
  if (!options) {
    const message = crmMessage(body, "Incomplete conversion options.");
    return CRMRequestError.rejected(
      `Zoho CRM could not verify a new customer: ${message} (HTTP ${status}). ${NOT_REQUESTED}`,
    );
  }
  const lists = [options.Accounts, options.Contacts];
  for (const [place, module] of ["Accounts", "Contacts"].entries()) {
    const problem = unreadable(module, lists[place]);
    if (problem) return CRMRequestError.rejected(`${problem} ${NOT_REQUESTED}`);
  }
  const [accounts = [], contacts = []] = lists.map(list => objectArray(list ?? []) ?? []);
  if (accounts.length + contacts.length === 0) return null;
  const noun = accounts.length > 0 ? "account" : "contact";
  return new KnownInCRM(
    `Zoho CRM found an existing ${noun} matching this lead. Review lead ${leadID} in CRM before continuing; this new-customer workflow will not merge records automatically.`,
    matchOf(accounts, contacts),
  );
}

function unreadable(module: string, matches: unknown): string | null {
  if (matches === undefined) return `Zoho CRM omitted ${module} from its existing-customer check.`;
  return objectArray(matches ?? []) ? null : `Zoho CRM returned unreadable ${module} matches.`;
}

/**
 * Existing customer among the accounts and contacts that the CRM has found. Null if there is no clear match. Prefers
 * the contact's own account, because other accounts may only share the name.
 */
export function matchOf(accounts: readonly JSONObject[], contacts: readonly JSONObject[]): CRMMatch | null {
  const [account, contact] = [accounts[0], contacts[0]];
  const ownAccountID = recordID(contact?.Account_Name);
  if (!account && !contact) return null;
  if (contacts.length > 1 || (accounts.length > 1 && !ownAccountID)) return null;
  return {
    name: fieldText(contact?.Full_Name) || fieldText(account?.Account_Name),
    detail: fieldText(contact?.Email) || fieldText(contact?.Phone) || fieldText(account?.Phone),
    accountID: ownAccountID ?? recordID(account),
    contactID: recordID(contact),
  };
}

/** Accepts an ID or a record that contains it, because the CRM returns either. */
export function recordID(value: unknown): string | null {
  return fieldID(objectValue(value)?.id ?? value);
}
