import { deepEqual } from "../../values/equal";
import { theOnly, withID } from "../../values/lists";
import { sameFolded, trim } from "../../values/text";
import {
  type BooksChoice,
  type BooksLocation,
  type BooksPriceList,
  type BooksQuoteCustomer,
  type BooksTax,
  type BooksTaxExemption,
  isActive,
  SALES_TAX,
  unresolvedExemption,
  unresolvedLocation,
  unresolvedTax,
} from "../books/booksRecords";
import { Draft, type QuoteDraft } from "../quoteDraft";
import { EMPTY_QUOTE, type QuoteUndoState } from "../quoteUndoState";
import { isFor } from "../whose";
import { preferredQuoteLocation, preferredQuoteTax } from "./quoteDefaults";

/** Taxes, exemptions and locations from Books, and the defaults from Settings. */
export interface QuoteChoices {
  readonly taxes: readonly BooksTax[];
  readonly taxExemptions: readonly BooksTaxExemption[];
  readonly locations: readonly BooksLocation[];
  /** Default tax from Settings. Null lets the app choose a tax. An empty text means no tax. */
  readonly defaultTaxID: string | null;
  readonly defaultLocationID: string | null;
}

/** "new" is a customer who isn't in Books yet. Null means no customer. */
export type ChosenCustomer = BooksQuoteCustomer | "new" | null;

/** Lists that were just read from Books. Only these can prove that a record was deleted. */
export interface FreshLists extends Partial<Pick<QuoteChoices, "taxes" | "taxExemptions" | "locations">> {
  readonly priceLists?: readonly BooksPriceList[];
}

export function defaultTax({ taxes, defaultTaxID }: QuoteChoices): BooksTax | null {
  return preferredQuoteTax(taxes, defaultTaxID);
}

export function defaultLocation({ locations, defaultLocationID }: QuoteChoices): BooksLocation | null {
  return preferredQuoteLocation(locations, defaultLocationID);
}

/** Empty quote with the default tax and location. */
export function freshQuote(choices: QuoteChoices): QuoteUndoState {
  return applyDefaultTax(chooseDefaultLocation(EMPTY_QUOTE, choices), choices);
}

/** True if Books no longer has the default tax from Settings. False if the list is empty, since it may not be loaded yet. */
export function isDefaultTaxMissing(choices: QuoteChoices): boolean {
  return Boolean(choices.defaultTaxID) && choices.taxes.length > 0 && !defaultTax(choices);
}

export function isDefaultLocationMissing(choices: QuoteChoices): boolean {
  return Boolean(choices.defaultLocationID) && choices.locations.length > 0 && !defaultLocation(choices);
}

/** True if the quote lacks a valid tax. It can't be created or given to the customer until the user chooses one. */
export function needsCustomerTaxSelection(quote: QuoteUndoState, choices: QuoteChoices): boolean {
  if (quote.pendingCustomerTaxDefaultsForID !== null || quote.invalidatedTaxSelection) return true;
  // A default tax that was set while the quote was locked isn't applied yet.
  return followsDefaultTax(quote) && choices.defaultTaxID !== "" && !(defaultTax(choices) && quote.draft.tax);
}

/**
 * Tax that Books would charge the customer, but that an imported quote lacks. Null for quotes from Books, where a
 * missing tax is deliberate.
 */
export function missingTax(quote: QuoteUndoState, choices: QuoteChoices): BooksTax | null {
  const { draft, sheet, newCustomer, createdEstimate, preservesImportedChoices } = quote;
  const { customer, tax, taxExemption, booksQuote } = draft;
  const isTaxed = tax || taxExemption || sheet.customTax;
  const isForSomebody = customer?.id || newCustomer;
  if (!preservesImportedChoices || isTaxed || !isForSomebody || booksQuote || createdEstimate) return null;
  return assignCustomer({ ...quote, preservesImportedChoices: false }, customer, choices).draft.tax;
}

export function needsLocationSelection(quote: QuoteUndoState, choices: QuoteChoices): boolean {
  if (quote.preservesImportedChoices || quote.draft.location) return false;
  return choices.locations.filter(isActive).length > 1 || choices.defaultLocationID !== null;
}

/** Sets a customer who was created together with the quote. Keeps a tax that was chosen by hand or imported. */
export function assignNewCustomer(
  quote: QuoteUndoState,
  customer: BooksQuoteCustomer,
  choices: QuoteChoices,
): QuoteUndoState {
  const isByHand = !quote.usesDefaultTax && quote.pendingCustomerTaxDefaultsForID === null;
  return isByHand ? { ...quote, draft: { ...quote.draft, customer } } : assignCustomer(quote, customer, choices);
}

/** Sets or removes the customer, and updates the tax. An imported quote usually keeps its tax. */
export function chooseCustomer(quote: QuoteUndoState, chosen: ChosenCustomer, choices: QuoteChoices): QuoteUndoState {
  const { draft } = quote;
  const customer = chosen === "new" ? null : chosen;
  const isFreedSince = Boolean(draft.customer?.id && draft.tax && customer && isTaxExempt(customer));
  const isQuoted = chosen === null || (isFor(quote, chosen) && !isFreedSince);
  if (quote.preservesImportedChoices && isQuoted) return withCustomer(quote, customer);
  const location = draft.location ?? defaultLocation(choices);
  return assignCustomer(
    { ...quote, draft: { ...draft, location }, preservesImportedChoices: false },
    customer,
    choices,
  );
}

/** Sets the customer and the tax. The customer's own exemption or tax takes precedence over the default tax. */
function assignCustomer(
  quote: QuoteUndoState,
  customer: BooksQuoteCustomer | null,
  choices: QuoteChoices,
): QuoteUndoState {
  const decided = withCustomer(quote, customer);
  const taxExemption = withID(choices.taxExemptions, customer?.taxExemptionID);
  const tax = customer?.taxExemptionID ? null : withID(choices.taxes.filter(isActive), customer?.taxID);
  const hasOwn = Boolean(customer?.taxExemptionID || customer?.taxID);
  const assigned = {
    ...decided,
    draft: { ...decided.draft, tax, taxExemption },
    usesDefaultTax: !hasOwn && customer?.isTaxable !== false,
    pendingCustomerTaxDefaultsForID: customer && hasOwn && !tax && !taxExemption ? customer.id : null,
  };
  return applyDefaultTax(assigned, choices);
}

function withCustomer(quote: QuoteUndoState, customer: BooksQuoteCustomer | null): QuoteUndoState {
  const settled = { invalidatedTaxSelection: false, pendingCustomerTaxDefaultsForID: null };
  return { ...quote, ...settled, draft: { ...quote.draft, customer } };
}

/** True if the customer pays no tax. Such customers must not be charged the tax of an older quote. */
function isTaxExempt({ taxExemptionID, isTaxable }: BooksQuoteCustomer): boolean {
  return Boolean(taxExemptionID) || isTaxable === false;
}

export function applyDefaultTax(quote: QuoteUndoState, choices: QuoteChoices): QuoteUndoState {
  return followsDefaultTax(quote) ? { ...quote, draft: Draft.setTax(quote.draft, defaultTax(choices)) } : quote;
}

/**
 * Keeps the quote's location if Books still has it, or else chooses the default location. An imported quote always
 * keeps its own.
 */
export function chooseDefaultLocation(quote: QuoteUndoState, choices: QuoteChoices): QuoteUndoState {
  const { draft } = quote;
  const active = choices.locations.filter(isActive);
  const location = quote.preservesImportedChoices
    ? draft.location && importedLocation(draft.location, active)
    : (withID(active, draft.location?.id) ?? defaultLocation(choices));
  return { ...quote, draft: { ...draft, location } };
}

/** Updates tax, location and price list of a quote after a sync. `choices` already includes the fresh lists. */
export function followChoices(quote: QuoteUndoState, choices: QuoteChoices, fresh: FreshLists): QuoteUndoState {
  const taxed = applyDefaultTax(reconcileCustomerTaxSelection(quote, choices, fresh), choices);
  const located = fresh.locations ? chooseDefaultLocation(taxed, choices) : taxed;
  return { ...located, draft: withPriceListStatus(located.draft, fresh) };
}

/** Marks the quote's price list as inactive if Books no longer has it. Does nothing if no price lists were loaded. */
function withPriceListStatus(draft: QuoteDraft, { priceLists = [] }: FreshLists): QuoteDraft {
  const { priceList } = draft;
  if (!priceList || priceLists.length === 0) return draft;
  return { ...draft, priceList: { ...priceList, isActive: withID(priceLists, priceList.id) !== null } };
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
    const tax = withID(fresh.taxes.filter(isActive), draft.tax.id);
    return { ...quote, draft: { ...draft, tax }, invalidatedTaxSelection: !tax };
  }
  if (draft.taxExemption && fresh.taxExemptions) {
    const taxExemption = withID(fresh.taxExemptions, draft.taxExemption.id);
    return { ...quote, draft: { ...draft, taxExemption }, invalidatedTaxSelection: !taxExemption };
  }
  return quote;
}

/**
 * Links an imported tax to a tax in Books. Only taxes with the same percentage match, so that the quoted tax rate never
 * changes.
 */
function withImportedTax(draft: QuoteDraft, { taxes, taxExemptions }: FreshLists): QuoteDraft {
  const { tax, taxExemption } = draft;
  if (tax && taxes) {
    const alike = taxes.filter(each => isActive(each) && deepEqual(each.percentage, tax.percentage));
    const isUnnamed = !expectedID(tax) && tax.name === SALES_TAX;
    const found = findImported(tax, alike, ({ name }) => name) ?? (isUnnamed ? theOnly(alike) : null);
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
