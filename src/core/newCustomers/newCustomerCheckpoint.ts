import { fillQuoteNumber, numberFor, rememberAutomaticNumber, sheetAsTyped } from "../quote/books/automaticNumber";
import { isBooksQuoteCustomer, isCreatedEstimate } from "../quote/books/booksShapes";
import type { QuoteDraft } from "../quote/quoteDraft";
import { EMPTY_QUOTE, type QuoteUndoState } from "../quote/quoteUndoState";
import type { ShippingEstimate } from "../quote/shipping/shippingEstimate";
import { decodeDraft } from "../quote/storedDraft";
import { decodeSheet, type QuoteSheet } from "../quotePicture/quoteSheet";
import { Format } from "../values/format";
import { type JSONObject, objectValue } from "../values/json";
import { isDecimal, isFlag, isText, listOf, orNull, recordOf, type Shape } from "../values/shape";
import { isRecordID } from "../zoho/identifiers";
import type { CRMConversion } from "./crmConversion";
import type { CRMImport } from "./crmImport";
import {
  type NewCustomer,
  type NewCustomerQuoteProgress,
  newCustomerQuoteProgress,
  type WalkIn,
  walkInOf,
} from "./newCustomer";
import { NewCustomerForm, type NewCustomerQuoteForm } from "./newCustomerForm";

/**
 * Organization of a saved quote. `inventoryID` equals `booksID`, but is kept because the names of existing files
 * contain both.
 */
export interface CheckpointKey {
  readonly booksID: string;
  readonly inventoryID: string;
  readonly region: string;
}

/** New customer's quote as saved on this computer. Files of earlier versions lack the fields from `usesDefaultTax` on. */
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
  /** True if the shipping charge for the delivery address still has to be calculated. */
  readonly expectsShipping: boolean | null;
  readonly walkIn: WalkIn | null;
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

const areTexts = listOf(isText);

const areTyped = recordOf<TypedCharges>({
  discountText: isText,
  discountError: orNull(isText),
  shippingText: isText,
  shippingError: orNull(isText),
  shippingDestination: isText,
  shippingEstimate: orNull(
    recordOf<ShippingEstimate>({
      origin: isText,
      destination: isText,
      miles: isDecimal,
      dollarsPerMile: isDecimal,
      minimum: orNull(isDecimal),
      minimumApplied: isFlag,
      amount: isDecimal,
    }),
  ),
  estimatedShipping: orNull(isDecimal),
  designNotes: areTexts,
});

const isDay: Shape<string> = (value): value is string =>
  isText(value) && /^\d{4}-\d\d-\d\d$/.test(value) && !Number.isNaN(Date.parse(value));
const isStep: Shape<string> = (value): value is string => isText(value) && value !== "";

const isProgress = recordOf<NewCustomerQuoteProgress>({
  lead: orNull(recordOf<{ readonly id: string }>({ id: isRecordID })),
  converted: orNull(
    recordOf<CRMConversion>({ accountID: isRecordID, contactID: isRecordID, dealID: orNull(isRecordID) }),
  ),
  importedAccount: orNull(recordOf<CRMImport>({ customerID: isRecordID, accountID: isRecordID })),
  customer: orNull(isBooksQuoteCustomer),
  estimate: orNull(isCreatedEstimate),
  linkVerified: isFlag,
  since: orNull(isDay),
  closingDate: orNull(isDay),
  dealAmount: orNull(isText),
  pendingStep: orNull(isStep),
});

/** Data of the quote to save on this computer. Null unless the quote is for a new customer. */
export function checkpointOf(
  quote: QuoteUndoState,
  { booksID, inventoryID, region }: CheckpointKey,
  expectsShipping: boolean,
): NewCustomerCheckpoint | null {
  return (
    quote.newCustomer && {
      booksID,
      inventoryID,
      region,
      ...quote.newCustomer,
      walkIn: quote.walkIn,
      draft: quote.draft,
      pendingTaxCustomerID: quote.pendingCustomerTaxDefaultsForID,
      invalidatedTaxSelection: quote.invalidatedTaxSelection,
      usesDefaultTax: quote.usesDefaultTax,
      preservesImportedChoices: quote.preservesImportedChoices,
      preservedRateLineIDs: [...quote.preservedRateLineIDs],
      typed: Object.fromEntries(TYPED.map(name => [name, quote[name]])) as TypedCharges,
      expectsShipping,
      sheet: sheetAsTyped(quote), // Leaves out a number from Books, which is restored together with the created quote.
    }
  );
}

/**
 * Content of the file in which a new customer's quote is saved. `made` repeats which records Zoho has, so that the app
 * doesn't create them twice if the file is damaged.
 */
export function encodeCheckpoint(checkpoint: NewCustomerCheckpoint): object {
  return { ...checkpoint, made: made(checkpoint.progress) };
}

/** Reads a new customer's saved quote. Null if it is unreadable or belongs to another organization. */
export function decodeCheckpoint(stored: unknown, key: CheckpointKey): NewCustomerCheckpoint | null {
  const saved = objectValue(stored) ?? {};
  const { booksID, inventoryID, region } = key;
  const isOurs = saved.booksID === booksID && saved.inventoryID === inventoryID && saved.region === region;
  const progress = decodeProgress(saved);
  const draft = decodeDraft(saved.draft);
  if (!isOurs || !progress || !draft) return null;
  const { pendingTaxCustomerID, preservedRateLineIDs, typed, sheet } = saved;
  const form = NewCustomerForm.decode(saved.form);
  const customer = { form: { ...form, amount: form.amount || null }, progress }; // Earlier versions saved an empty text instead of null.
  const isEarlier = objectValue(saved.progress)?.dealAmount === undefined;
  return {
    booksID,
    inventoryID,
    region,
    draft,
    ...(isEarlier ? withoutZeroAmount(customer) : customer),
    walkIn: walkInOf(saved.walkIn),
    pendingTaxCustomerID: isText(pendingTaxCustomerID) ? pendingTaxCustomerID : null,
    invalidatedTaxSelection: saved.invalidatedTaxSelection !== false, // If the value is missing, the user chooses the tax again.
    usesDefaultTax: flag(saved.usesDefaultTax),
    preservesImportedChoices: flag(saved.preservesImportedChoices),
    preservedRateLineIDs: areTexts(preservedRateLineIDs) ? preservedRateLineIDs : null,
    typed: areTyped(typed) ? typed : null,
    expectsShipping: flag(saved.expectsShipping),
    sheet: sheet ? decodeSheet(sheet) : null,
  };
}

function decodeProgress(saved: JSONObject): NewCustomerQuoteProgress | null {
  const stored = objectValue(saved.progress);
  const progress: unknown = { ...newCustomerQuoteProgress(), ...stored };
  if (!stored || !isProgress(progress)) return null;
  const before = saved.made === undefined ? [] : saved.made; // Earlier versions don't save this second list.
  const isWhole = areTexts(before) && before.every(name => made(progress).includes(name));
  return isWhole ? { ...progress, dealAmount: progress.dealAmount || null } : null;
}

/**
 * Removes a deal amount of 0, which earlier versions saved for quotes without items. The deal then gets the quote's
 * total.
 */
function withoutZeroAmount({ form, progress }: NewCustomer): NewCustomer {
  const isTyped = Boolean(form.amount) && !NewCustomerForm.amount(form.amount ?? "")?.isZero();
  return {
    form: isTyped ? form : { ...form, amount: null },
    progress: { ...progress, dealAmount: progress.closingDate && form.amount },
  };
}

/**
 * Names of the progress fields that have a value. `converted` is listed as "account" if it has no deal, because earlier
 * versions require one.
 */
function made(progress: NewCustomerQuoteProgress): readonly string[] {
  const { converted } = progress;
  const each = converted?.dealID ? progress : { ...progress, converted: null, account: converted };
  return Object.entries(each).flatMap(([name, value]) => (value ? [name] : []));
}

function flag(stored: unknown): boolean | null {
  return isFlag(stored) ? stored : null;
}

export function restoredQuote(saved: NewCustomerCheckpoint): QuoteUndoState {
  const { form, progress, walkIn, draft, sheet, preservedRateLineIDs } = saved;
  const preservesImportedChoices = saved.preservesImportedChoices ?? false;
  const allLines = preservesImportedChoices ? draft.lines.map(line => line.sourceItemID) : [];
  const typed: TypedCharges = {
    ...EMPTY_QUOTE,
    discountText: draft.discount?.value.toString() ?? "",
    shippingText: draft.shippingCharge.isZero() ? "" : Format.amountText(draft.shippingCharge),
  };
  const quote: QuoteUndoState = {
    ...(saved.typed ?? typed), // All other fields are listed below, so that the compiler reports a missing one.
    draft,
    sheet: sheet ?? EMPTY_QUOTE.sheet,
    automaticNumber: null,
    hasGoneOut: false,
    leftOut: [],
    listChanges: [],
    refused: EMPTY_QUOTE.refused,
    inherited: [], // The user has already confirmed the quote's contents, before anything was sent to Zoho.
    newCustomer: { form, progress },
    walkIn,
    sourceCustomerID: progress.estimate ? (draft.customer?.id ?? null) : null,
    sourceCustomerPhone: "",
    sourceCustomerAddress: "",
    preservedRateLineIDs: new Set(preservedRateLineIDs ?? allLines),
    usesDefaultTax: saved.usesDefaultTax ?? false,
    pendingCustomerTaxDefaultsForID: saved.pendingTaxCustomerID,
    invalidatedTaxSelection: saved.invalidatedTaxSelection,
    preservesImportedChoices,
    createdEstimate: progress.linkVerified ? progress.estimate : null,
    changedFrom: null,
  };
  const number = progress.estimate ? numberFor(draft, progress.estimate) : "";
  return fillQuoteNumber(rememberAutomaticNumber(quote, number), number);
}
