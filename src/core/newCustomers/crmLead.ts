/*
 * Turns the typed details of a new customer into a lead and creates it in Zoho CRM. Building the
 * payload validates the input first, so bad input is refused before a request is made. The errors
 * thrown here tell the two cases apart: rejected means that nothing was sent, uncertain that the
 * lead may exist although its ID is unknown.
 */
import type { JSONObject } from "../values/json";
import { characterCount, joinPresent, trim } from "../values/text";
import { CRMRequestError } from "../zoho/crmRequestError";
import { fieldID } from "../zoho/fields";
import type { ZohoSource } from "../zoho/zohoSource";
import { crmWrite } from "./crmWrite";

const EMAIL = /^[^\s@]+@[^\s@]+\.[^\s@]+$/;

/** Details of a new customer as typed, for a lead in Zoho CRM. */
export interface CRMLeadInput {
  readonly firstName: string;
  readonly lastName: string;
  /**
   * Email and phone may be blank, unlike the names.
   */
  readonly email: string;
  readonly phone: string;
}

export const CRMLead = {
  // Also used in crmFinds.ts to compare a lead with a person, so a change here affects which leads
  // are recognized.
  displayName({ firstName, lastName }: CRMLeadInput): string {
    return joinPresent([trim(firstName), trim(lastName)], " ");
  },

  /** Throws the first reason why the CRM would refuse the lead. */
  validate(input: CRMLeadInput): void {
    const problem = problemOf(input);
    if (problem) throw CRMRequestError.rejected(problem);
  },

  // A blank email or phone becomes undefined, which JSON leaves out, so the CRM gets no empty
  // field.
  createPayload(input: CRMLeadInput): JSONObject {
    CRMLead.validate(input);
    const row = {
      First_Name: trim(input.firstName),
      Last_Name: trim(input.lastName),
      Company: CRMLead.displayName(input), // Becomes the account's name when the lead is converted.
      Email: trim(input.email) || undefined,
      Phone: trim(input.phone) || undefined,
    };
    return { data: [row] };
  },
};

export async function createCRMLead(source: ZohoSource, input: CRMLeadInput): Promise<{ readonly id: string }> {
  const id = fieldID((await crmWrite(source, "Leads", CRMLead.createPayload(input))).id);
  if (id) return { id };
  throw CRMRequestError.uncertain("Zoho CRM reported a created lead without a valid ID. Check CRM before retrying.");
}

function problemOf(input: CRMLeadInput): string | null {
  const [first, last] = [trim(input.firstName), trim(input.lastName)];
  const [email, phone] = [trim(input.email), trim(input.phone)];
  if (!first || !last) return "Enter the new customer's first and last name.";
  if (characterCount(first) > 40 || characterCount(last) > 80) {
    return "Zoho CRM allows up to 40 characters for first name and 80 for last name.";
  }
  // Needed besides the limits above: names of 40 and 80 characters pass those, but make 121 with
  // the space.
  if (characterCount(CRMLead.displayName(input)) > 100) {
    return "The customer's full name must be 100 characters or fewer to use it as the CRM account name.";
  }
  if (email && (characterCount(email) > 100 || !EMAIL.test(email))) {
    return "Enter a valid email address, or leave email empty.";
  }
  return characterCount(phone) > 50 ? "The phone number must be 50 characters or fewer." : null;
}
