import { fillQuoteNumber, numberFor, rememberAutomaticNumber, sheetAsTyped } from "../quote/automaticNumber";
import type { QuoteDraft } from "../quote/quoteDraft";
import { EMPTY_QUOTE, type QuoteUndoState } from "../quote/quoteUndoState";
import { decodeDraft } from "../quote/storedDraft";
import { decodeSheet, type QuoteSheet } from "../quotePicture/quoteSheet";
import { Format } from "../values/format";
import { objectArray, objectValue } from "../values/json";
import { type NewCustomerQuoteProgress, newCustomerQuoteProgress } from "./newCustomer";
import { NewCustomerForm, type NewCustomerQuoteForm } from "./newCustomerForm";

/** Whose file it is. The catalog and Books have one organization, but each has its place in the name. */
export interface CheckpointKey {
  readonly booksID: string;
  readonly inventoryID: string;
  readonly region: string;
}

/** A new customer's quote as it is kept on this computer. The last six are missing in files of earlier versions. */
export interface NewCustomerCheckpoint extends CheckpointKey {
  readonly form: NewCustomerQuoteForm;
  readonly progress: NewCustomerQuoteProgress;
  readonly draft: QuoteDraft;
  readonly pendingTaxCustomerID: string | null;
  readonly invalidatedTaxSelection: boolean;
  readonly usesDefaultTax: boolean | null;
  readonly preservesImportedChoices: boolean | null;
  readonly preservedRateLineIDs: readonly string[] | null;
  readonly sheet: QuoteSheet | null;
  readonly typed: TypedCharges | null;
  /** A charge is meant for the delivery address, and isn't on yet. */
  readonly expectsShipping: boolean | null;
}

const TYPED = [
  "discountText",
  "discountError",
  "shippingText",
  "shippingError",
  "shippingDestination",
  "shippingEstimate",
  "estimatedShipping",
  "designNotes",
] as const;

type TypedCharges = Pick<QuoteUndoState, (typeof TYPED)[number]>;

/** Null for a quote without a new customer. */
export function checkpointOf(
  quote: QuoteUndoState,
  key: CheckpointKey,
  expectsShipping: boolean,
): NewCustomerCheckpoint | null {
  return (
    quote.newCustomer && {
      ...key,
      ...quote.newCustomer,
      draft: quote.draft,
      pendingTaxCustomerID: quote.pendingCustomerTaxDefaultsForID,
      invalidatedTaxSelection: quote.invalidatedTaxSelection,
      usesDefaultTax: quote.usesDefaultTax,
      preservesImportedChoices: quote.preservesImportedChoices,
      preservedRateLineIDs: [...quote.preservedRateLineIDs],
      typed: Object.fromEntries(TYPED.map(name => [name, quote[name]])) as TypedCharges,
      expectsShipping,
      sheet: sheetAsTyped(quote), // A number from Books comes back with its quote, and only with that.
    }
  );
}

/** What Zoho has of the customer is taken as it was saved. Null without it, or without a quote. */
export function decodeCheckpoint(stored: unknown): NewCustomerCheckpoint | null {
  const { progress, draft, ...others } = objectValue(stored) ?? {};
  if (!objectValue(progress) || !objectArray(objectValue(draft)?.lines)) return null;
  const saved = others as Omit<NewCustomerCheckpoint, "progress" | "draft">;
  return {
    ...saved,
    progress: { ...newCustomerQuoteProgress(), ...(progress as NewCustomerQuoteProgress) },
    draft: decodeDraft(draft),
    form: NewCustomerForm.decode(saved.form),
    usesDefaultTax: saved.usesDefaultTax ?? null,
    preservesImportedChoices: saved.preservesImportedChoices ?? null,
    preservedRateLineIDs: saved.preservedRateLineIDs ?? null,
    typed: saved.typed ?? null,
    expectsShipping: saved.expectsShipping ?? null,
    sheet: saved.sheet ? decodeSheet(saved.sheet) : null,
  };
}

export function restoredQuote(saved: NewCustomerCheckpoint): QuoteUndoState {
  const { form, progress, draft, sheet, preservedRateLineIDs } = saved;
  const preservesImportedChoices = saved.preservesImportedChoices ?? false;
  const allLines = preservesImportedChoices ? draft.lines.map(line => line.sourceItemID) : [];
  const quote = {
    ...EMPTY_QUOTE,
    draft,
    sheet: sheet ?? EMPTY_QUOTE.sheet,
    newCustomer: { form, progress },
    preservedRateLineIDs: new Set(preservedRateLineIDs ?? allLines),
    discountText: draft.discount?.value.toString() ?? "",
    shippingText: draft.shippingCharge.isZero() ? "" : Format.amountText(draft.shippingCharge),
    ...saved.typed,
    usesDefaultTax: saved.usesDefaultTax ?? false,
    pendingCustomerTaxDefaultsForID: saved.pendingTaxCustomerID,
    invalidatedTaxSelection: saved.invalidatedTaxSelection,
    preservesImportedChoices,
    createdEstimate: progress.linkVerified ? progress.estimate : null,
  };
  const number = progress.estimate ? numberFor(draft, progress.estimate) : "";
  return fillQuoteNumber(rememberAutomaticNumber(quote, number), number);
}
