import type { Customer } from "../customers/customer";
import type { BooksQuoteCustomer, CreatedEstimate } from "../quote/books/booksRecords";
import { normalizedName } from "../quote/books/customerIdentity";
import { sameFolded, trim } from "../values/text";
import type { CRMConversion } from "./crmConversion";
import type { CRMImport } from "./crmImport";
import { NewCustomerForm, type NewCustomerQuoteForm, newCustomerQuoteForm } from "./newCustomerForm";

/** These are saved with a quote, and compared with what was saved by earlier versions. Their words never change. */
export const STEPS = {
  lead: "Creating CRM lead",
  conversion: "Converting CRM lead",
  deal: "Creating CRM deal",
  customer: "Linking CRM account to Books",
  quote: "Creating Books quote",
} as const;

/** The quote's customer is made together with it. */
export interface NewCustomer {
  readonly form: NewCustomerQuoteForm;
  readonly progress: NewCustomerQuoteProgress;
}

/** What Zoho has of the customer already. Nothing of it is ever made again. */
export interface NewCustomerQuoteProgress {
  readonly lead: { readonly id: string } | null;
  readonly converted: CRMConversion | null;
  readonly importedAccount: CRMImport | null;
  readonly customer: BooksQuoteCustomer | null;
  readonly estimate: CreatedEstimate | null;
  /** Books has confirmed that the estimate belongs to the deal. */
  readonly linkVerified: boolean;
  /** The first day on which the CRM can have got the lead, as "2026-12-26". Null before it is sent, and in older files. */
  readonly since: string | null;
  /** The deal's, from the moment in which the lead's conversion is asked for, as "2026-12-26". */
  readonly closingDate: string | null;
  /** Likewise. */
  readonly dealAmount: string | null;
  /** The title of a step that was sent and has no confirmed outcome. */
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

/** What a deal has that is still to be made. */
export const NO_DEAL = { closingDate: null, dealAmount: null };

export function newCustomer(form: Partial<NewCustomerQuoteForm> = {}): NewCustomer {
  return { form: { ...newCustomerQuoteForm(), ...form }, progress: newCustomerQuoteProgress() };
}

/** Zoho may have records of them, which no Undo takes back. */
export function isStarted(customer: NewCustomer | null): boolean {
  return customer !== null && (customer.progress.lead !== null || customer.progress.pendingStep !== null);
}

/** Zoho has the very person who was typed in: from before, made by now, or merged into another record. */
export function isSameCustomer({ form, progress }: NewCustomer, { id, name, email }: Customer): boolean {
  const isMailed = trim(email) !== "" && sameFolded(trim(email), trim(form.email));
  const isNamed = normalizedName(name) === normalizedName(NewCustomerForm.displayName(form));
  return isMailed || isNamed || id === progress.importedAccount?.customerID;
}

/** Whether the account has arrived in Books can be looked up there. It is then never imported again. */
export function canRecoverBooksImport(customer: NewCustomer | null): boolean {
  if (!customer) return false;
  const { pendingStep, converted, importedAccount } = customer.progress;
  return pendingStep === STEPS.customer && converted !== null && importedAccount === null;
}

/** Books has the quote, or may have it. Changed now, it would no longer be the one that was sent. */
export function holdsQuote(customer: NewCustomer | null): boolean {
  if (!customer) return false;
  const { estimate, linkVerified, pendingStep } = customer.progress;
  return pendingStep === STEPS.quote || (estimate !== null && !linkVerified);
}

/** The step that was pending wrote nothing. Its deal will be as one that is made by then. */
export function notHappened(progress: NewCustomerQuoteProgress): Partial<NewCustomerQuoteProgress> {
  const { closingDate, dealAmount } = progress;
  return { pendingStep: null, ...(progress.converted?.dealID ? { closingDate, dealAmount } : NO_DEAL) };
}

/** For another quote to the same customer, under the same deal. */
export function withoutCreatedQuote(customer: NewCustomer): NewCustomer {
  const { progress } = customer;
  return progress.linkVerified
    ? { ...customer, progress: { ...progress, estimate: null, linkVerified: false } }
    : customer;
}
