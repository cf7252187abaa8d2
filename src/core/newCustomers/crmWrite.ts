import { describe } from "../values/errors";
import { type JSONObject, JSONValue, objectArray, objectValue } from "../values/json";
import { theOnly } from "../values/lists";
import { prefixCharacters } from "../values/text";
import { CRMRequestError } from "../zoho/crmRequestError";
import { fieldID, fieldText } from "../zoho/fields";
import { RECONNECT_CRM } from "../zoho/reconnect";
import { isSuccess } from "../zoho/zohoClient";
import type { ZohoSource } from "../zoho/zohoSource";
import { crmMessage, crmRefusal } from "./crmAnswers";

const UNKNOWN = "unknown";
const REFUSAL = {
  denied: `Zoho CRM access was denied. ${RECONNECT_CRM} and check your permission to create and convert leads, accounts, contacts, and deals.`,
  next: "retrying this step",
};

/** Thrown if the CRM already has a record with a value that must be unique. Nothing was written. */
export class DuplicateInCRM extends CRMRequestError {
  override name = "DuplicateInCRM";

  constructor(
    message: string,
    readonly recordID: string,
    /** Field name in the CRM, such as "Email". */
    readonly field: string,
  ) {
    super("rejected", message);
  }
}

/** Thrown if a field is missing that the company has made mandatory in the CRM. Nothing was written. */
export class MissingInCRM extends CRMRequestError {
  override name = "MissingInCRM";

  constructor(
    message: string,
    /** Field name in the CRM, such as "Lead_Source". */
    readonly field: string,
  ) {
    super("rejected", message);
  }
}

/**
 * Sends one write request and returns the CRM's details of the record. Every failure is a `CRMRequestError`, even a
 * cancellation.
 */
export async function crmWrite({ client, signal }: ZohoSource, path: string, payload: JSONObject): Promise<JSONObject> {
  const response = await client.askCRM(path, { body: payload, signal }).catch(unanswered);
  const refusal = crmRefusal(response, REFUSAL);
  if (refusal) throw CRMRequestError.rejected(refusal.message);
  const { status, body } = response;
  const entries = objectArray(body.data) ?? [];
  const entry = entries[0] ?? body;
  const code = JSONValue.string(entry.code) ?? UNKNOWN;
  if (!isSuccess(status) || code !== "SUCCESS" || entry.status !== "success") throw failure(status, entry, code);
  const details = objectValue(theOnly(entries)?.details);
  if (details) return details;
  throw CRMRequestError.uncertain("Zoho CRM reported success without record details. Check CRM before retrying.");
}

function unanswered(error: unknown): never {
  if (error instanceof CRMRequestError && !error.outcomeUncertain) throw error;
  const reason = describe(error);
  throw CRMRequestError.uncertain(
    `Zoho CRM did not confirm the result. Check CRM before retrying to avoid a duplicate. ${reason}`,
    reason,
  );
}

function failure(status: number, entry: JSONObject, code: string): CRMRequestError {
  const details = objectValue(entry.details) ?? {};
  const name = prefixCharacters(fieldText(details.api_name), 80);
  const field = name && ` Field: ${name}.`;
  const description = `Zoho CRM: ${crmMessage(entry, "Unexpected CRM response.")}${field} (${code}, HTTP ${status}).`;
  const isRejected = isSuccess(status)
    ? entry.status === "error" && code !== UNKNOWN
    : status >= 400 && status < 500 && status !== 408;
  const duplicateID = fieldID(objectValue(details.duplicate_record)?.id ?? details.id);
  if (isRejected && code === "DUPLICATE_DATA" && duplicateID) return new DuplicateInCRM(description, duplicateID, name);
  if (isRejected && code === "MANDATORY_NOT_FOUND" && name) return new MissingInCRM(description, name);
  return isRejected
    ? CRMRequestError.rejected(description)
    : CRMRequestError.uncertain(`${description} Check CRM before retrying to avoid a duplicate.`, description);
}
