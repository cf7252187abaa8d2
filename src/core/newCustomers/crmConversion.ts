import { describe } from "../values/errors";
import { type JSONObject, objectArray, objectValue } from "../values/json";
import { CRMRequestError } from "../zoho/crmRequestError";
import { fieldID } from "../zoho/fields";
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

/** What a lead has become. */
export interface CRMConversion {
  readonly accountID: string;
  readonly contactID: string;
  readonly dealID: string;
}

/** Refuses a lead for whom the CRM has an account or a contact already: it would merge them. */
export async function convertCRMLead(
  source: ZohoSource,
  leadID: string,
  deal: CRMDealInput,
  closingDate: string,
): Promise<CRMConversion> {
  if (!isID(leadID)) throw CRMRequestError.rejected("The saved CRM lead ID is invalid.");
  const payload = CRMDeal.conversionPayload(deal, closingDate);
  const problem = conversionProblem(await conversionOptions(source, leadID), leadID);
  if (problem) throw CRMRequestError.rejected(problem);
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

/** Why this lead must not be converted, or null. */
function conversionProblem(response: RelayedResponse, leadID: string): string | null {
  const { status, body } = response;
  const refusal = crmRefusal(response, REFUSAL);
  if (refusal) return refusal.message;
  if (status === 204) return null;
  const options = isSuccess(status) ? objectValue(body.__conversion_options) : null;
  if (!options) {
    const message = crmMessage(body, "Incomplete conversion options.");
    return `Zoho CRM could not verify a new customer: ${message} (HTTP ${status}). ${NOT_REQUESTED}`;
  }
  return matchProblem(options, "Accounts", leadID) ?? matchProblem(options, "Contacts", leadID);
}

function matchProblem(options: JSONObject, module: "Accounts" | "Contacts", leadID: string): string | null {
  const matches = options[module];
  if (matches === undefined) return `Zoho CRM omitted ${module} from its existing-customer check. ${NOT_REQUESTED}`;
  const records = objectArray(matches ?? []);
  if (!records) return `Zoho CRM returned unreadable ${module} matches. ${NOT_REQUESTED}`;
  if (records.length === 0) return null;
  const noun = module === "Accounts" ? "account" : "contact";
  return `Zoho CRM found an existing ${noun} matching this lead. Review lead ${leadID} in CRM before continuing; this new-customer workflow will not merge records automatically.`;
}

/** The CRM gives the ID alone, or a record that has it. */
function recordID(value: unknown): string | null {
  return fieldID(objectValue(value)?.id ?? value);
}
