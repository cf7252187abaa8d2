import type { PlandrelClient } from "../../plandrel/plandrelClient";
import { PlandrelError } from "../../plandrel/plandrelError";
import { isOneOf } from "../../values/equal";
import { TessanError } from "../../values/errors";
import { JSONValue, objectValue } from "../../values/json";
import { fieldText } from "../../zoho/fields";
import { isLinkID } from "../../zoho/identifiers";
import { RecordEditError, writeOnce } from "../recordWrite";
import { withSent } from "../unread";
import { CustomerFields } from "./customerFields";
import { customerFieldProblems } from "./customerProblems";
import { type EditableCustomer, editableCustomer } from "./editableCustomer";

const PATH = "/api/tessan/customers";
const READ_TIMEOUT = 30_000;
const SAVE_TIMEOUT = 60_000;
const IN_DOUBT =
  "Tessan couldn't tell whether the changes were saved. Reopen the customer to see what Zoho has before saving again.";
const CRM_STATUSES = ["synced", "unchanged", "partial", "skipped"] as const;

export interface CustomerForEditing {
  readonly customer: EditableCustomer;
  /** True if the customer has an account in Zoho CRM. */
  readonly crmLinked: boolean;
  /** Message from the service about Zoho CRM, or empty. */
  readonly crmMessage: string;
}

export interface SavedCustomer {
  readonly customer: EditableCustomer;
  /** "partial": only some of the linked CRM records were updated. "skipped": Zoho CRM wasn't changed. */
  readonly crmStatus: (typeof CRM_STATUSES)[number];
  /** Message from the service about the CRM update, or empty. */
  readonly crmMessage: string;
}

export async function customerForEditing(
  client: PlandrelClient,
  organizationID: string,
  id: string,
  signal?: AbortSignal,
): Promise<CustomerForEditing> {
  checkIDs(organizationID, id);
  const query = [
    ["organizationId", organizationID],
    ["id", id],
  ] as const;
  const request = { method: "GET", path: PATH, scope: "customers", query, timeout: READ_TIMEOUT } as const;
  const answer = await client.send(request, signal);
  const customer = editableCustomer(answer.customer);
  if (customer?.id !== id) {
    throw new PlandrelError("unavailable", "The Plandrel returned a customer Tessan could not read. Try again.");
  }
  const crm = objectValue(answer.crm);
  return { customer, crmLinked: JSONValue.bool(crm?.linked) ?? false, crmMessage: fieldText(crm?.message) };
}

/**
 * Saves changes and returns the customer as saved. Throws a `RecordEditError` if the outcome is unknown or a colleague
 * was faster.
 */
export async function saveCustomer(
  client: PlandrelClient,
  organizationID: string,
  { id, updatedAt, fields: before, unread }: EditableCustomer,
  fields: CustomerFields,
): Promise<SavedCustomer> {
  checkIDs(organizationID, id);
  const [problem] = customerFieldProblems(fields, before);
  if (problem) throw TessanError.message(problem);
  const sent = CustomerFields.json(fields, unread);
  const body = { organizationId: organizationID, id, updatedAt, customer: sent };
  const request = { method: "PUT", path: PATH, scope: "customers", body, timeout: SAVE_TIMEOUT } as const;
  const answer = await writeOnce(client, request, IN_DOUBT, { isConflict });
  const customer = editableCustomer(withSent(answer.customer, sent));
  if (customer?.id !== id) {
    throw new RecordEditError("uncertain", `The Plandrel's answer couldn't be read. ${IN_DOUBT}`);
  }
  const crm = objectValue(answer.crm);
  const status = fieldText(crm?.status);
  return {
    customer,
    crmStatus: isOneOf(CRM_STATUSES, status) ? status : "skipped",
    crmMessage: fieldText(crm?.message),
  };
}

function checkIDs(organizationID: string, id: string): void {
  if (isLinkID(organizationID) && isLinkID(id)) return;
  throw TessanError.message("Invalid Books customer or organization ID.");
}

/** False if the service rejected a save because another customer has the new name. */
function isConflict({ body }: PlandrelError): boolean {
  return fieldText(objectValue(body?.existing)?.id) === "";
}
