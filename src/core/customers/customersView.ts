import type { SymbolName } from "../bridge/symbols";
import type { NoResults, RecordReading, Remedy, ResultRow, Results } from "../panel/resultsView";
import type { EditOffer } from "../records/editorView";

export interface CustomersPane extends Results<CustomerRow, EmptyCustomers> {
  readonly includeInactive: boolean;
  readonly detail: CustomerDetail | null;
}

export interface CustomerRow extends ResultRow {
  readonly name: string;
  /** Empty where it adds nothing to the name. */
  readonly company: string;
  /** One way to reach them, or empty. */
  readonly contact: string;
  /** The quote is for them. */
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
  /** Always the same four, so that each keeps its place. */
  readonly fields: readonly ContactField[];
  readonly addresses: readonly CustomerAddress[];
  readonly people: readonly { readonly key: string; readonly name: string; readonly fields: readonly ContactField[] }[];
  readonly edit: EditOffer;
  readonly needsAccess: boolean;
}

/** The button that makes them the quote's customer. */
export interface CustomerUse {
  readonly useLabel: string;
  readonly useIsQuoteCustomer: boolean;
  readonly useDisabled: boolean;
}

export interface ContactField {
  readonly label: string;
  /** May be empty. */
  readonly value: string;
  readonly symbol: SymbolName;
}

export interface CustomerAddress {
  readonly label: string;
  readonly value: string;
  /** Said in place of an empty address. */
  readonly placeholder: string | null;
}

export interface CustomersIntents {
  selectCustomer(id: string): void;
  setIncludeInactive(isIncluded: boolean): void;
  /** Copies the text that was clicked. The label says in the toast what it is. */
  copyField(value: string, label: string): void;
}
