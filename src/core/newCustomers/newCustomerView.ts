import type { Choice } from "../controls/choice";
import type { NewCustomerText } from "./newCustomerForm";

/** Form for a new customer in the composer. A control is disabled while it would do nothing. */
export interface NewCustomerFormState {
  readonly typed: { readonly [Field in NewCustomerText]: string };
  /** Name and phone from the quote's picture, which a button can copy into the form. Null if there are none. */
  readonly offered: string | null;
  /** Increases with each request to focus the form. */
  readonly focusRequest: number;
  /** True if Zoho has records of this customer, or may have. */
  readonly started: boolean;
  readonly creating: boolean;
  readonly switchLabel: string;
  /** True while name, email and phone can't be changed. */
  readonly identityDisabled: boolean;
  /** True while the deal, its campaign and its pipeline can't be changed. */
  readonly dealDisabled: boolean;
  /** "USD" */
  readonly currency: string;
  readonly campaignID: string;
  readonly campaignOptions: readonly Choice[];
  readonly campaignError: string | null;
  readonly pipelineID: string;
  readonly pipelineOptions: readonly Choice[];
  /** Message that the chosen pipeline no longer exists in the CRM. Null if it does. */
  readonly previousPipeline: string | null;
  readonly syncingPipelines: boolean;
  readonly refreshPipelinesDisabled: boolean;
  readonly pipelineError: string | null;
  /** "The deal closes on Jan 2, 2027." */
  readonly closingDate: string;
  /** Texts that name the records in Zoho, such as "CRM lead 123". Null until the record exists. */
  readonly lead: string | null;
  readonly converted: string | null;
  readonly estimate: string | null;
  /** Running step, such as "Creating CRM lead…". */
  readonly status: string | null;
  readonly recovery: NewCustomerRecovery | null;
}

/** Message after creating a customer has stopped halfway. Tells what Zoho has, and what Create does next. */
export interface NewCustomerRecovery {
  readonly note: string;
  /** True if a step has failed, or may have. */
  readonly isProblem: boolean;
  /** Label of a button for a decision that the user has to make. Null if pressing Create is enough. */
  readonly button: string | null;
  /** True if the button first asks what the user has seen in Zoho. */
  readonly asks: boolean;
}

export interface NewCustomerIntents {
  /** Opens the composer with the form for a new customer. An unfinished form is kept. */
  startNewCustomerQuote(): void;
  /** Replaces the new customer with another one for the same items. Records that Zoho already has stay there. */
  differentNewCustomer(): void;
  takeOfferedCustomer(): void;
  updateNewCustomer(texts: { readonly [Field in NewCustomerText]?: string }): void;
  finishDealAmount(): void;
  /** An empty ID selects none. */
  selectPipeline(id: string): void;
  selectCampaign(id: string): void;
  refreshPipelines(): void;
  /** Searches the customer list for the typed name. The quote isn't changed. */
  findExistingCustomer(): void;
  /** Does what the button of the recovery message offers. */
  takeWayOut(): void;
  /** The user has looked in Zoho, and the unconfirmed step didn't happen. */
  retryCheckedStep(): void;
  /** The user has looked in Zoho, and the unconfirmed step did happen. */
  findSeenStep(): void;
}
