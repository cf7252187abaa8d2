import type { Choice } from "../controls/choice";
import type { NewCustomerText } from "./newCustomerForm";

/** State of the quote pane's form for a new customer. */
export interface NewCustomerFormState {
  readonly typed: { readonly [Field in NewCustomerText]: string };
  /**
   * Name and phone that the user typed for the picture of the quote. A button copies them into the form. Null if there
   * are none.
   */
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
  /** Code of the quote's currency: "USD". */
  readonly currency: string;
  readonly campaignID: string;
  readonly campaignOptions: readonly Choice[];
  readonly campaignError: string | null;
  readonly pipelineID: string;
  readonly pipelineOptions: readonly Choice[];
  /** Message that the chosen pipeline no longer exists in the CRM. Null if it still exists. */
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

/** Tells the user how to continue if a new customer was only partly created in Zoho. */
export interface NewCustomerRecovery {
  readonly note: string;
  /** True if a step has failed, or if its outcome is unknown. */
  readonly isProblem: boolean;
  /** Label of an extra button to continue with, such as "Use that customer". Null if the user only has to press Create. */
  readonly button: string | null;
  /** True if `button` asks the user whether a record exists in Zoho, because the app doesn't know. */
  readonly asks: boolean;
}

export interface NewCustomerIntents {
  /** Opens the quote pane with the form for a new customer. An unfinished form is kept. */
  startNewCustomerQuote(): void;
  /**
   * Replaces the new customer with an empty form, and keeps the quote's items. Records that Zoho already has of the
   * replaced customer stay there.
   */
  differentNewCustomer(): void;
  takeOfferedCustomer(): void;
  updateNewCustomer(texts: { readonly [Field in NewCustomerText]?: string }): void;
  finishDealAmount(): void;
  /** An empty ID selects no pipeline. */
  selectPipeline(id: string): void;
  selectCampaign(id: string): void;
  refreshPipelines(): void;
  /** Searches the customer list for the typed name. The quote isn't changed. */
  findExistingCustomer(): void;
  /** Carries out what the button of the recovery message offers, such as "Use that customer". */
  takeWayOut(): void;
  /** Marks the unconfirmed step as not done, because the user didn't find its record in Zoho. */
  retryCheckedStep(): void;
  /** Searches Zoho again for a record that the app couldn't confirm. Sent when the user says that the record is in Zoho. */
  findSeenStep(): void;
}
