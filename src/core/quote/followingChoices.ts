import { deepEqual } from "../values/equal";
import { theOnly, withID } from "../values/lists";
import { sameFolded, trim } from "../values/text";
import {
  type BooksChoice,
  type BooksLocation,
  type BooksQuoteCustomer,
  type BooksTax,
  type BooksTaxExemption,
  isActive,
  unresolvedExemption,
  unresolvedLocation,
  unresolvedTax,
} from "./booksRecords";
import { preferredQuoteLocation, preferredQuoteTax } from "./quoteDefaults";
import { Draft, type QuoteDraft } from "./quoteDraft";
import type { QuoteUndoState } from "./quoteUndoState";

/** What Books offers a quote, and what Settings prefers of it. */
export interface QuoteChoices {
  readonly taxes: readonly BooksTax[];
  readonly taxExemptions: readonly BooksTaxExemption[];
  readonly locations: readonly BooksLocation[];
  /** Null leaves it to the rules. The empty text is no tax. */
  readonly defaultTaxID: string | null;
  readonly defaultLocationID: string | null;
}

/** Only a list that has just been read can say that a choice is gone. */
export type FreshLists = Partial<Pick<QuoteChoices, "taxes" | "taxExemptions" | "locations">>;

export function defaultTax({ taxes, defaultTaxID }: QuoteChoices): BooksTax | null {
  return preferredQuoteTax(taxes, defaultTaxID);
}

export function defaultLocation({ locations, defaultLocationID }: QuoteChoices): BooksLocation | null {
  return preferredQuoteLocation(locations, defaultLocationID);
}

/** The quote has no tax that anybody meant it to have, so it can't go out. */
export function needsCustomerTaxSelection(quote: QuoteUndoState, choices: QuoteChoices): boolean {
  if (quote.pendingCustomerTaxDefaultsForID !== null || quote.invalidatedTaxSelection) return true;
  // A default that was set while the quote couldn't be edited isn't on it yet.
  return followsDefaultTax(quote) && choices.defaultTaxID !== "" && !(defaultTax(choices) && quote.draft.tax);
}

export function needsLocationSelection(quote: QuoteUndoState, choices: QuoteChoices): boolean {
  if (quote.preservesImportedChoices || quote.draft.location) return false;
  return choices.locations.filter(isActive).length > 1 || choices.defaultLocationID !== null;
}

/** For a customer who was made together with the quote: a tax that was chosen for it by hand stays. */
export function assignNewCustomer(
  quote: QuoteUndoState,
  customer: BooksQuoteCustomer,
  choices: QuoteChoices,
): QuoteUndoState {
  const isByHand = !quote.usesDefaultTax && quote.pendingCustomerTaxDefaultsForID === null;
  return isByHand ? { ...quote, draft: { ...quote.draft, customer } } : assignCustomer(quote, customer, choices);
}

/** With the customer's own exemption, else their own tax, else the default unless they aren't taxed. */
export function assignCustomer(
  quote: QuoteUndoState,
  customer: BooksQuoteCustomer | null,
  choices: QuoteChoices,
): QuoteUndoState {
  const draft = { ...quote.draft, customer };
  const decided = { ...quote, invalidatedTaxSelection: false, pendingCustomerTaxDefaultsForID: null };
  if (quote.preservesImportedChoices) return { ...decided, draft };
  const taxExemption = withID(choices.taxExemptions, customer?.taxExemptionID);
  const tax = customer?.taxExemptionID ? null : withID(choices.taxes, customer?.taxID);
  const hasOwn = Boolean(customer?.taxExemptionID || customer?.taxID);
  const assigned = {
    ...decided,
    draft: { ...draft, tax, taxExemption },
    usesDefaultTax: !hasOwn && customer?.isTaxable !== false,
    pendingCustomerTaxDefaultsForID: customer && hasOwn && !tax && !taxExemption ? customer.id : null,
  };
  return applyDefaultTax(assigned, choices);
}

export function applyDefaultTax(quote: QuoteUndoState, choices: QuoteChoices): QuoteUndoState {
  return followsDefaultTax(quote) ? { ...quote, draft: Draft.setTax(quote.draft, defaultTax(choices)) } : quote;
}

/** A location that Books still has stays. */
export function chooseDefaultLocation(quote: QuoteUndoState, choices: QuoteChoices): QuoteUndoState {
  const { draft } = quote;
  const active = choices.locations.filter(isActive);
  const location = quote.preservesImportedChoices
    ? draft.location && importedLocation(draft.location, active)
    : (withID(active, draft.location?.id) ?? defaultLocation(choices));
  return { ...quote, draft: { ...draft, location } };
}

/** Brings a quote in line with lists that have just been read. The choices have them already. */
export function followChoices(quote: QuoteUndoState, choices: QuoteChoices, fresh: FreshLists): QuoteUndoState {
  const taxed = applyDefaultTax(reconcileCustomerTaxSelection(quote, choices, fresh), choices);
  return fresh.locations ? chooseDefaultLocation(taxed, choices) : taxed;
}

function followsDefaultTax(quote: QuoteUndoState): boolean {
  const isWaiting = quote.invalidatedTaxSelection || quote.pendingCustomerTaxDefaultsForID !== null;
  return quote.usesDefaultTax && !quote.preservesImportedChoices && !isWaiting;
}

function reconcileCustomerTaxSelection(
  quote: QuoteUndoState,
  choices: QuoteChoices,
  fresh: FreshLists,
): QuoteUndoState {
  const { draft } = quote;
  if (quote.preservesImportedChoices) return { ...quote, draft: withImportedTax(draft, fresh) };
  if (quote.pendingCustomerTaxDefaultsForID !== null) return assignCustomer(quote, draft.customer, choices);
  if (quote.usesDefaultTax) return quote;
  if (draft.tax && fresh.taxes) {
    const tax = withID(fresh.taxes, draft.tax.id);
    return { ...quote, draft: { ...draft, tax }, invalidatedTaxSelection: !tax };
  }
  if (draft.taxExemption && fresh.taxExemptions) {
    const taxExemption = withID(fresh.taxExemptions, draft.taxExemption.id);
    return { ...quote, draft: { ...draft, taxExemption }, invalidatedTaxSelection: !taxExemption };
  }
  return quote;
}

/** It never gets another percentage than the one that was quoted. */
function withImportedTax(draft: QuoteDraft, { taxes, taxExemptions }: FreshLists): QuoteDraft {
  const { tax, taxExemption } = draft;
  if (tax && taxes) {
    const alike = taxes.filter(each => isActive(each) && deepEqual(each.percentage, tax.percentage));
    const found = findImported(tax, alike, ({ name }) => name);
    return { ...draft, tax: found ?? unresolvedTax(tax.name, tax.percentage, expectedID(tax)) };
  }
  if (taxExemption && taxExemptions) {
    const found = findImported(taxExemption, taxExemptions, ({ code }) => code);
    return { ...draft, taxExemption: found ?? unresolvedExemption(taxExemption.code, expectedID(taxExemption)) };
  }
  return draft;
}

function importedLocation(location: BooksLocation, active: readonly BooksLocation[]): BooksLocation {
  return findImported(location, active, ({ name }) => name) ?? unresolvedLocation(location.name, expectedID(location));
}

function findImported<Choice extends BooksChoice>(
  imported: Choice,
  choices: readonly Choice[],
  label: (choice: Choice) => string,
): Choice | null {
  const id = expectedID(imported);
  const isNamedAlike = (choice: Choice) => sameFolded(trim(label(choice)), trim(label(imported)));
  return id ? withID(choices, id) : theOnly(choices.filter(isNamedAlike));
}

function expectedID({ id, expectedBooksID }: BooksChoice): string | null {
  return expectedBooksID ?? (id || null);
}
