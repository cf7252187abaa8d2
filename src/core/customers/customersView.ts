import type { SymbolName } from "../bridge/symbols";
import type { NoResults, RecordReading, Remedy, ResultRow, Results } from "../panel/resultsView";
import type { EditOffer } from "../records/editorView";

export interface CustomersPane extends Results<CustomerRow, EmptyCustomers> {
  readonly includeInactive: boolean;
  readonly detail: CustomerDetail | null;
}

export interface CustomerRow extends ResultRow {
  readonly name: string;
  /** Empty if equal to the customer's name. */
  readonly company: string;
  /** Email or phone number. Empty if both are unknown. */
  readonly contact: string;
  /** True if the current quote is for this customer. */
  readonly quoteCustomer: boolean;
  readonly inactive: boolean;
}

export interface EmptyCustomers extends NoResults {
  readonly action: Remedy;
}

export interface CustomerDetail extends RecordReading, CustomerUse {
  readonly id: string;
  readonly inactive: boolean;
  readonly name: string;
  readonly company: string;
  /** Contact, email, phone and mobile number. Empty ones are included, so that the fields don't change places. */
  readonly fields: readonly ContactField[];
  readonly addresses: readonly CustomerAddress[];
  readonly people: readonly { readonly key: string; readonly name: string; readonly fields: readonly ContactField[] }[];
  readonly edit: EditOffer;
  readonly needsAccess: boolean;
}

/** Button that puts the customer on the quote. */
export interface CustomerUse {
  readonly useLabel: string;
  readonly useIsQuoteCustomer: boolean;
  readonly useDisabled: boolean;
}

export interface ContactField {
  readonly label: string;
  /** Text of the field, such as an email address or a phone number. Empty if unknown. */
  readonly value: string;
  readonly symbol: SymbolName;
}

export interface CustomerAddress {
  readonly label: string;
  readonly value: string;
  /** Text shown instead of an empty address. */
  readonly placeholder: string | null;
}

export interface CustomersIntents {
  selectCustomer(id: string): void;
  setIncludeInactive(isIncluded: boolean): void;
  /** Copies the text that was clicked. `label` names it in the confirmation, such as "Email". */
  copyField(value: string, label: string): void;
}
