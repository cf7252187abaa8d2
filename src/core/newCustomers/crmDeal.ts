import { calendarDate } from "../values/calendarDate";
import { type Decimal, dec } from "../values/decimal";
import { Format } from "../values/format";
import type { JSONObject } from "../values/json";
import { characterCount, trim } from "../values/text";
import { CRMRequestError } from "../zoho/crmRequestError";
import { fieldID } from "../zoho/fields";
import type { ZohoSource } from "../zoho/zohoSource";
import { crmWrite } from "./crmWrite";

export const MAX_DEAL_AMOUNT = dec("100000000");
const LONGEST_TEXT = 120;

export interface CRMDealInput {
  readonly name: string;
  readonly amount: Decimal;
  readonly stage: string;
  /** Value for the deal's pipeline field, not the pipeline's ID. Null for none. */
  readonly pipeline: string | null;
  readonly currencyCode: string | null;
  /** Layout in the CRM that the pipeline belongs to. */
  readonly layoutID: string | null;
  readonly campaignID: string | null;
}

export function crmDealInput(
  name: string,
  amount: Decimal,
  stage = "Qualification",
  pipeline: string | null = null,
  currencyCode: string | null = null,
  layoutID: string | null = null,
  campaignID: string | null = null,
): CRMDealInput {
  return { name, amount, stage, pipeline, currencyCode, layoutID, campaignID };
}

export const CRMDeal = {
  /** Throws the first reason why the CRM would refuse the deal. */
  validate(deal: CRMDealInput): void {
    const problem = problemOf(deal);
    if (problem) throw CRMRequestError.rejected(problem);
  },

  /**
   * Day on which a new deal is to be closed, such as "2026-12-26". Today for walk-in customers, and in a week for
   * others.
   */
  closingDate(isWalkIn: boolean, now: number): string {
    const date = new Date(now);
    if (!isWalkIn) date.setDate(date.getDate() + 7);
    return calendarDate(date.getTime());
  },

  /** Request that converts a lead. Creates an account and a contact, or uses the existing ones from `known`. */
  conversionPayload(deal: CRMDealInput, closingDate: string, known: Partial<DealOwner> | null = null): JSONObject {
    const { accountID = null, contactID = null } = known ?? {};
    return {
      data: [{ Accounts: reference(accountID), Contacts: reference(contactID), Deals: fieldsOf(deal, closingDate) }],
    };
  },
};

/** Account and contact in the CRM that a deal belongs to. */
interface DealOwner {
  readonly accountID: string | null;
  readonly contactID: string | null;
}

/** Creates a deal for a lead that is already converted, but has no deal. */
export async function createCRMDeal(
  source: ZohoSource,
  deal: CRMDealInput,
  closingDate: string,
  { accountID, contactID }: DealOwner,
): Promise<{ readonly id: string }> {
  const owner = { Account_Name: reference(accountID), Contact_Name: reference(contactID) };
  const id = fieldID((await crmWrite(source, "Deals", { data: [{ ...fieldsOf(deal, closingDate), ...owner }] })).id);
  if (id) return { id };
  throw CRMRequestError.uncertain("Zoho CRM reported a created deal without a valid ID. Check CRM before retrying.");
}

function fieldsOf(deal: CRMDealInput, closingDate: string): JSONObject {
  CRMDeal.validate(deal);
  return {
    Deal_Name: trim(deal.name),
    Amount: deal.amount,
    Stage: trim(deal.stage),
    Closing_Date: closingDate,
    Pipeline: deal.pipeline ?? undefined,
    Layout: reference(deal.layoutID),
    Campaign_Source: reference(deal.campaignID),
    Currency: deal.currencyCode ?? undefined,
  };
}

function reference(id: string | null): JSONObject | undefined {
  return id === null ? undefined : { id };
}

function problemOf({ name, stage, amount }: CRMDealInput): string | null {
  if (!trim(name)) return "Enter a name for the new deal.";
  if (!trim(stage)) return "Enter a stage for the new deal.";
  if (characterCount(trim(name)) > LONGEST_TEXT || characterCount(trim(stage)) > LONGEST_TEXT) {
    return `Zoho CRM allows up to ${LONGEST_TEXT} characters for a deal's name and for its stage.`;
  }
  return amount.gt(MAX_DEAL_AMOUNT)
    ? `The deal amount can't be more than ${Format.price(MAX_DEAL_AMOUNT, "", 0)}.`
    : null;
}
