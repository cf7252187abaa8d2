import type { Customer } from "../customers/customer";
import type { BooksQuoteCustomer, CreatedEstimate } from "../quote/books/booksRecords";
import { normalizedName } from "../quote/books/customerIdentity";
import { decodeSheet, type QuoteSheet } from "../quotePicture/quoteSheet";
import { joinPresent, sameFolded, trim } from "../values/text";
import type { CRMConversion } from "./crmConversion";
import type { CRMImport } from "./crmImport";
import { NewCustomerForm, type NewCustomerQuoteForm, newCustomerQuoteForm } from "./newCustomerForm";

/**
 * Titles of the steps that create a new customer in Zoho. Never change them, because files of earlier versions contain
 * them.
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

/** Name and phone that the user typed for the quote's picture. They may be the new customer's, or somebody else's. */
export type WalkIn = Pick<QuoteSheet, "prospectName" | "phone">;

/** Records that Zoho already has of a new customer. Saved, so that none is created twice. */
export interface NewCustomerQuoteProgress {
  readonly lead: { readonly id: string } | null;
  readonly converted: CRMConversion | null;
  readonly importedAccount: CRMImport | null;
  readonly customer: BooksQuoteCustomer | null;
  readonly estimate: CreatedEstimate | null;
  /** True if Books has confirmed that the quote belongs to the CRM deal, or if the user has accepted the missing link. */
  readonly linkVerified: boolean;
  /**
   * First day on which the CRM may have created the lead, such as "2026-12-26". Null before the lead is sent, and in
   * older files.
   */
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

/** Closing date and amount to store for a new customer while the CRM has no deal for them. */
export const NO_DEAL = { closingDate: null, dealAmount: null };

export function newCustomer(form: Partial<NewCustomerQuoteForm> = {}): NewCustomer {
  return { form: { ...newCustomerQuoteForm(), ...form }, progress: newCustomerQuoteProgress() };
}

/** Reads the name and phone from the picture's details, or from a saved file. Null if both are blank. */
export function walkInOf(value: unknown): WalkIn | null {
  const { prospectName, phone } = decodeSheet(value);
  return trim(prospectName + phone) === "" ? null : { prospectName, phone };
}

/** "Lena Berg · (614) 555-0199" */
export function walkInText({ prospectName, phone }: WalkIn): string {
  return joinPresent([trim(prospectName), trim(phone)], " · ");
}

/** True if Zoho may have records of the customer, which Undo can't remove. */
export function isStarted(customer: NewCustomer | null): boolean {
  return customer !== null && (customer.progress.lead !== null || customer.progress.pendingStep !== null);
}

/** True if a customer from Zoho is this new customer. An equal email, name or imported ID is enough. */
export function isSameCustomer({ form, progress }: NewCustomer, { id, name, email }: Customer): boolean {
  const isMailed = trim(email) !== "" && sameFolded(trim(email), trim(form.email));
  const isNamed = normalizedName(name) === normalizedName(NewCustomerForm.displayName(form));
  return isMailed || isNamed || id === progress.importedAccount?.customerID;
}

/**
 * True if it is unknown whether Books has imported the customer. The app then searches Books for them instead of
 * importing them again.
 */
export function canRecoverBooksImport(customer: NewCustomer | null): boolean {
  if (!customer) return false;
  const { pendingStep, converted, importedAccount } = customer.progress;
  return pendingStep === STEPS.customer && converted !== null && importedAccount === null;
}

/** True if Books may have the quote, but the app hasn't checked it there yet. The quote must not be changed until then. */
export function holdsQuote(customer: NewCustomer | null): boolean {
  if (!customer) return false;
  const { estimate, linkVerified, pendingStep } = customer.progress;
  return pendingStep === STEPS.quote || (estimate !== null && !linkVerified);
}

/**
 * Returns changes for `progress` after Zoho has created nothing. Unless the deal exists, they clear its closing date
 * and amount.
 */
export function notHappened(progress: NewCustomerQuoteProgress): Partial<NewCustomerQuoteProgress> {
  const { closingDate, dealAmount } = progress;
  return { pendingStep: null, ...(progress.converted?.dealID ? { closingDate, dealAmount } : NO_DEAL) };
}

/**
 * Removes the finished quote from the customer's progress. The app can then create another quote for the same customer
 * and deal.
 */
export function withoutCreatedQuote(customer: NewCustomer): NewCustomer {
  const { progress } = customer;
  return progress.linkVerified
    ? { ...customer, progress: { ...progress, estimate: null, linkVerified: false } }
    : customer;
}
