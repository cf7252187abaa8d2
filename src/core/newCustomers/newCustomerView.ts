import type { Choice } from "../controls/choice";
import type { NewCustomerText } from "./newCustomerForm";

/** The form in the composer's place for the customer. A control is disabled exactly while its operation would do nothing. */
export interface NewCustomerFormState {
  /** As typed. */
  readonly typed: { readonly [Field in NewCustomerText]: string };
  /** Who is on the quote's picture, and can be taken over. Or null. */
  readonly offered: string | null;
  /** Grows with each wish to put the focus into the form. */
  readonly focusRequest: number;
  /** Zoho has, or may have, records of this customer. */
  readonly started: boolean;
  readonly creating: boolean;
  readonly switchLabel: string;
  /** The name, the email and the phone can no longer change. */
  readonly identityDisabled: boolean;
  /** No more can the deal, its campaign and its pipeline. */
  readonly dealDisabled: boolean;
  /** "USD" */
  readonly currency: string;
  readonly campaignID: string;
  readonly campaignOptions: readonly Choice[];
  readonly campaignError: string | null;
  readonly pipelineID: string;
  readonly pipelineOptions: readonly Choice[];
  /** One that was chosen and has gone from the CRM. */
  readonly previousPipeline: string | null;
  readonly syncingPipelines: boolean;
  readonly refreshPipelinesDisabled: boolean;
  readonly pipelineError: string | null;
  /** "The deal closes on Jan 2, 2027." */
  readonly closingDate: string;
  /** What Zoho has of them, a line each, with its IDs. Null before the step is done. */
  readonly lead: string | null;
  readonly converted: string | null;
  readonly estimate: string | null;
  /** The step that is under way. */
  readonly status: string | null;
  readonly recovery: NewCustomerRecovery | null;
}

/** Making them has stopped halfway. The note says what is there, and what the Create button does now. */
export interface NewCustomerRecovery {
  readonly note: string;
  /** Something has gone wrong, or may have. */
  readonly isProblem: boolean;
  /** What only a person can decide. Null when Create goes on by itself. */
  readonly button: string | null;
  /** The button asks what they have seen in Zoho. Otherwise it goes on at once. */
  readonly asks: boolean;
}

export interface NewCustomerIntents {
  /** Shows the composer, with the form that is there or a new one. */
  startNewCustomerQuote(): void;
  /** For the same items. What Zoho has of the one before stays there. */
  differentNewCustomer(): void;
  takeOfferedCustomer(): void;
  updateNewCustomer(texts: { readonly [Field in NewCustomerText]?: string }): void;
  finishDealAmount(): void;
  /** The empty text is none. */
  selectPipeline(id: string): void;
  selectCampaign(id: string): void;
  refreshPipelines(): void;
  /** Shows them in Customers, if they are there. The quote stays as it is. */
  findExistingCustomer(): void;
  /** What the recovery's button offers. */
  takeWayOut(): void;
  /** Somebody has looked in Zoho: the unconfirmed step didn't happen. */
  retryCheckedStep(): void;
  /** The same, and it did happen. */
  findSeenStep(): void;
}
