import type { Decimal } from "../values/decimal";
import { TessanError } from "../values/errors";
import { objectValue } from "../values/json";
import { trim } from "../values/text";
import { parseNumber } from "../values/typedNumber";
import { CRMCampaigns } from "./crmCampaigns";
import { type CRMDealInput, crmDealInput } from "./crmDeal";
import { CRMLead, type CRMLeadInput } from "./crmLead";

/** Details of a new customer and of the CRM deal, as typed and chosen by the user. */
export interface NewCustomerQuoteForm {
  readonly firstName: string;
  readonly lastName: string;
  readonly email: string;
  readonly phone: string;
  readonly dealName: string;
  /** Typed deal amount. Null if the user hasn't typed one: the deal then gets the quote's total before tax. */
  readonly amount: string | null;
  readonly stage: string;
  /** Value for the deal's pipeline field, which the CRM expects instead of the pipeline's ID. Empty for none. */
  readonly pipeline: string;
  readonly pipelineID: string | null;
  readonly pipelineLayoutID: string | null;
  readonly campaignID: string | null;
  readonly campaignName: string | null;
  /** True once a campaign or "None" was chosen, by the user or by default. */
  readonly campaignChosen: boolean;
}

export const NEW_CUSTOMER_TEXTS = ["firstName", "lastName", "email", "phone", "dealName", "amount", "stage"] as const;
export type NewCustomerText = (typeof NEW_CUSTOMER_TEXTS)[number];

export function newCustomerQuoteForm(): NewCustomerQuoteForm {
  return {
    firstName: "",
    lastName: "",
    email: "",
    phone: "",
    dealName: "",
    amount: null,
    stage: "Qualification",
    pipeline: "",
    pipelineID: null,
    pipelineLayoutID: null,
    campaignID: null,
    campaignName: null,
    campaignChosen: false,
  };
}

/** Reads a new customer's form from a file, and converts it to the CRM's lead and deal. */
export const NewCustomerForm = {
  /** Reads a saved form. Missing or invalid values are replaced with those of a new form. */
  decode(value: unknown): NewCustomerQuoteForm {
    const [stored, empty] = [objectValue(value) ?? {}, newCustomerQuoteForm()];
    const text = (name: Exclude<NewCustomerText, "amount"> | "pipeline") => {
      const field = stored[name];
      return typeof field === "string" ? field : empty[name];
    };
    const optional = (field: unknown) => (typeof field === "string" ? field : null);
    return {
      firstName: text("firstName"),
      lastName: text("lastName"),
      email: text("email"),
      phone: text("phone"),
      dealName: text("dealName"),
      amount: optional(stored.amount),
      stage: text("stage"),
      pipeline: text("pipeline"),
      pipelineID: optional(stored.pipelineID),
      pipelineLayoutID: optional(stored.pipelineLayoutID),
      campaignID: optional(stored.campaignID),
      campaignName: optional(stored.campaignName),
      campaignChosen: stored.campaignChosen === true,
    };
  },

  leadInput({ firstName, lastName, email, phone }: NewCustomerQuoteForm): CRMLeadInput {
    return { firstName, lastName, email, phone };
  },

  /** Reads a typed amount. Null if it is negative or not a number. */
  amount(typed: string): Decimal | null {
    const amount = parseNumber(typed);
    return amount?.isNegative() ? null : amount;
  },

  /** Returns the data for creating the customer's deal in the CRM. Throws if `dealAmount` isn't a valid amount. */
  dealInput(form: NewCustomerQuoteForm, dealAmount: string): CRMDealInput {
    const { dealName, stage, pipeline, pipelineLayoutID, campaignID } = form;
    const amount = NewCustomerForm.amount(dealAmount);
    if (!amount) {
      throw TessanError.message("Enter a non-negative deal amount using numbers and a decimal point.");
    }
    const named = trim(pipeline) === "" ? null : pipeline;
    return crmDealInput(dealName, amount, stage, named, null, pipelineLayoutID, campaignID);
  },

  isWalkIn({ campaignID, campaignName }: NewCustomerQuoteForm): boolean {
    return campaignID !== null && CRMCampaigns.isWalkIn(campaignName ?? "");
  },

  displayName(form: NewCustomerQuoteForm): string {
    return CRMLead.displayName(NewCustomerForm.leadInput(form));
  },
};
