import type { NewCustomer } from "../newCustomers/newCustomer";
import { emptySheet, type QuoteSheet } from "../quotePicture/quoteSheet";
import type { Decimal } from "../values/decimal";
import { deepEqual } from "../values/equal";
import type { BooksQuoteReference, CreatedEstimate } from "./books/booksRecords";
import type { Inherited } from "./inheritance";
import { makeDraft, type QuoteDraft } from "./quoteDraft";
import type { ShippingEstimate } from "./shipping/shippingEstimate";

/** All of the quote in the composer: what Undo puts back is one of these as it was. */
export interface QuoteUndoState {
  readonly draft: QuoteDraft;
  readonly sheet: QuoteSheet;
  /** The sheet's number, while it is one that came from Books and wasn't typed. */
  readonly automaticNumber: AutomaticNumber | null;
  /** These lines stay as they were quoted when their quantity changes, whatever the price list says. */
  readonly preservedRateLineIDs: ReadonlySet<string>;
  /** Why the quote, which was made from a design, isn't for the design's customer. */
  readonly designNotes: readonly string[];

  readonly inherited: readonly Inherited[];
  /** As a picture or a text, so that whom it names has it. */
  readonly hasGoneOut: boolean;

  /** As typed. While one has an error the draft keeps its last good value. */
  readonly discountText: string;
  readonly discountError: string | null;
  readonly shippingText: string;
  readonly shippingError: string | null;

  /** Where shipping by the mile is worked out to, as typed. Zoho never gets it. */
  readonly shippingDestination: string;
  /** What the service answered for this address, while its amount is the quote's charge. */
  readonly shippingEstimate: ShippingEstimate | null;
  /** The charge, while it is one that was worked out. It outlasts a change of the address. */
  readonly estimatedShipping: Decimal | null;

  /** Whoever isn't in Zoho yet. The draft has no customer until they are. */
  readonly newCustomer: NewCustomer | null;

  /** The record in Customers that the quote's customer was chosen from. */
  readonly sourceCustomerID: string | null;
  /** What a picture prints unless another is typed. Or empty. */
  readonly sourceCustomerPhone: string;
  /** Where that customer has things delivered, on one line. Or empty. */
  readonly sourceCustomerAddress: string;

  /** The tax is the default's, not the customer's own nor one chosen by hand. */
  readonly usesDefaultTax: boolean;
  /** This customer's own tax or exemption isn't among Books' choices yet. */
  readonly pendingCustomerTaxDefaultsForID: string | null;
  /** The tax or exemption that was chosen has gone from Books. */
  readonly invalidatedTaxSelection: boolean;
  /** The quote was made elsewhere. No default replaces its tax or its location. */
  readonly preservesImportedChoices: boolean;

  /** The quote in Books, for as long as the draft is the one that was sent. */
  readonly createdEstimate: CreatedEstimate | null;
  /** The one in Books that its customer has from before it was changed. */
  readonly changedFrom: (BooksQuoteReference & Pick<CreatedEstimate, "isLoaded">) | null;
}

interface AutomaticNumber {
  readonly number: string;
  /** The quote that has it. Null where only its number is known, as from an old picture. */
  readonly of: BooksQuoteReference | null;
  /** What a picture printed of the quote that has this number in Books. */
  readonly printedContent: string;
}

export const EMPTY_QUOTE: QuoteUndoState = {
  draft: makeDraft(),
  sheet: emptySheet(),
  automaticNumber: null,
  preservedRateLineIDs: new Set(),
  designNotes: [],
  inherited: [],
  hasGoneOut: false,
  discountText: "",
  discountError: null,
  shippingText: "",
  shippingError: null,
  shippingDestination: "",
  shippingEstimate: null,
  estimatedShipping: null,
  newCustomer: null,
  sourceCustomerID: null,
  sourceCustomerPhone: "",
  sourceCustomerAddress: "",
  usesDefaultTax: true,
  pendingCustomerTaxDefaultsForID: null,
  invalidatedTaxSelection: false,
  preservesImportedChoices: false,
  createdEstimate: null,
  changedFrom: null,
};

/** What has made `now` of `before`, done to another quote in its place: whatever it left alone is as that one has it. */
export function redoneOn(other: QuoteUndoState, before: QuoteUndoState, now: QuoteUndoState): QuoteUndoState {
  const draft = withUntouched(other.draft, before.draft, now.draft);
  const sheet = withUntouched(other.sheet, before.sheet, now.sheet);
  return { ...withUntouched(other, before, now), draft, sheet };
}

function withUntouched<Fields extends object>(other: Fields, before: Fields, now: Fields): Fields {
  const names = Object.keys(now) as (keyof Fields)[];
  const untouched = names.filter(name => deepEqual(now[name], before[name]));
  return { ...now, ...Object.fromEntries(untouched.map(name => [name, other[name]])) };
}
