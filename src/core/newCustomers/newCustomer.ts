import type { Customer } from "../customers/customer";
import type { BooksQuoteCustomer, CreatedEstimate } from "../quote/books/booksRecords";
import { normalizedName } from "../quote/books/customerIdentity";
import { sameFolded, trim } from "../values/text";
import type { CRMConversion } from "./crmConversion";
import type { CRMImport } from "./crmImport";
import { NewCustomerForm, type NewCustomerQuoteForm, newCustomerQuoteForm } from "./newCustomerForm";

/**
 * Titles of the steps in Zoho. Never change their words: they are saved with quotes, and compared with files of earlier
 * versions.
 */
export const STEPS = {
  lead: "Creating CRM lead",
  conversion: "Converting CRM lead",
  deal: "Creating CRM deal",
  customer: "Linking CRM account to Books",
  quote: "Creating Books quote",
} as const;

/** Customer who is created in Zoho together with the quote. */
export interface NewCustomer {
  readonly form: NewCustomerQuoteForm;
  readonly progress: NewCustomerQuoteProgress;
}

/** Records that Zoho already has of a new customer. Saved, so that none is created twice. */
export interface NewCustomerQuoteProgress {
  readonly lead: { readonly id: string } | null;
  readonly converted: CRMConversion | null;
  readonly importedAccount: CRMImport | null;
  readonly customer: BooksQuoteCustomer | null;
  readonly estimate: CreatedEstimate | null;
  /** Books has confirmed that the quote belongs to the CRM deal. */
  readonly linkVerified: boolean;
  /** First day on which the CRM can have got the lead, such as "2026-12-26". Null before it is sent, and in older files. */
  readonly since: string | null;
  /** Closing date of the deal, such as "2026-12-26". Null until the deal is requested. */
  readonly closingDate: string | null;
  /** Amount of the deal. Null until the deal is requested. */
  readonly dealAmount: string | null;
  /** Title of a step that was sent and whose outcome is unknown. */
  readonly pendingStep: string | null;
}

export function newCustomerQuoteProgress(): NewCustomerQuoteProgress {
  return {
    lead: null,
    converted: null,
    importedAccount: null,
    customer: null,
    estimate: null,
    linkVerified: false,
    since: null,
    closingDate: null,
    dealAmount: null,
    pendingStep: null,
  };
}

/** Values of the progress fields while there is no deal. */
export const NO_DEAL = { closingDate: null, dealAmount: null };

export function newCustomer(form: Partial<NewCustomerQuoteForm> = {}): NewCustomer {
  return { form: { ...newCustomerQuoteForm(), ...form }, progress: newCustomerQuoteProgress() };
}

/** True if Zoho may have records of the customer, which Undo can't remove. */
export function isStarted(customer: NewCustomer | null): boolean {
  return customer !== null && (customer.progress.lead !== null || customer.progress.pendingStep !== null);
}

/** True if the customer from Zoho is the new one, by email, name or ID of the import. */
export function isSameCustomer({ form, progress }: NewCustomer, { id, name, email }: Customer): boolean {
  const isMailed = trim(email) !== "" && sameFolded(trim(email), trim(form.email));
  const isNamed = normalizedName(name) === normalizedName(NewCustomerForm.displayName(form));
  return isMailed || isNamed || id === progress.importedAccount?.customerID;
}

/**
 * True if the outcome of the customer's import into Books is unknown. The app can look for the customer there, and must
 * not import again.
 */
export function canRecoverBooksImport(customer: NewCustomer | null): boolean {
  if (!customer) return false;
  const { pendingStep, converted, importedAccount } = customer.progress;
  return pendingStep === STEPS.customer && converted !== null && importedAccount === null;
}

/**
 * True from sending the quote to Books until its deal is confirmed. Changes would make it differ from the quote that
 * was sent.
 */
export function holdsQuote(customer: NewCustomer | null): boolean {
  if (!customer) return false;
  const { estimate, linkVerified, pendingStep } = customer.progress;
  return pendingStep === STEPS.quote || (estimate !== null && !linkVerified);
}

/**
 * Marks the pending step as not done. Unless the deal exists, its date and amount are cleared, so that a later one gets
 * new values.
 */
export function notHappened(progress: NewCustomerQuoteProgress): Partial<NewCustomerQuoteProgress> {
  const { closingDate, dealAmount } = progress;
  return { pendingStep: null, ...(progress.converted?.dealID ? { closingDate, dealAmount } : NO_DEAL) };
}

/** Prepares another quote for the same customer and deal. */
export function withoutCreatedQuote(customer: NewCustomer): NewCustomer {
  const { progress } = customer;
  return progress.linkVerified
    ? { ...customer, progress: { ...progress, estimate: null, linkVerified: false } }
    : customer;
}
