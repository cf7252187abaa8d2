import type { QuoteListState } from "../cabinetList/review/listView";
import type { Choice } from "../controls/choice";
import type { DescribePaneState } from "../drafting/describeView";
import type { NewCustomerFormState } from "../newCustomers/newCustomerView";
import type { CustomTax, SheetText } from "../quotePicture/quoteSheet";
import type { ReplaceSheetState } from "../replace/replaceView";
import type { TrimSheetState } from "../trim/trimView";
import type { QuoteAssemblyMode } from "./assemblyMode";
import type { QuoteTaxMode } from "./choices/taxMode";
import type { QuoteDiscount } from "./quoteDraft";
import type { QuoteStockState, StockBadgeState } from "./stock/stockView";

/** The quote composer. A control is disabled exactly while its operation would do nothing. */
export interface QuotePaneState extends QuoteCustomerState, QuoteLinesState, QuoteChargesState, QuoteListState {
  /** Another number: this is another quote, which is read from its top. */
  readonly arrivals: number;
  /** "3 lines · 7 items" */
  readonly lineSummary: string;
  /** The choices that Books offers are being read. */
  readonly syncing: boolean;
  readonly syncDisabled: boolean;
  readonly referenceSummary: string;
  readonly totals: QuoteTotals;
  readonly picture: PictureDetailsState;
  /** Null while Replace lines is closed. */
  readonly replace: ReplaceSheetState | null;
  /** Null while Describe a quote is closed. */
  readonly describe: DescribePaneState | null;
  /** It is closed, and has a draft to look over. */
  readonly describeWaiting: boolean;
  /** The quote is in Books as it is here. */
  readonly createdCurrent: boolean;
  readonly createdLink: boolean;
  readonly createTitle: string;
  readonly createDisabled: boolean;
  /** Why it can't be created now, or for what something waits that was pressed. */
  readonly blocker: string | null;
  /** Create was pressed all the same, so that the blocker is a warning. */
  readonly createRefused: boolean;
  readonly copyDisabled: boolean;
  readonly importDisabled: boolean;
  /** No line has a SKU, or there are too many for a link. */
  readonly plandrelDisabled: boolean;
  readonly trimDisabled: boolean;
  readonly trim: TrimSheetState | null;
  readonly design: QuoteDesignState | null;
  /** The Plandrel has saved a quote of its own in Books for the design. */
  readonly plandrelNote: string | null;
  readonly clearDisabled: boolean;
  readonly notice: QuoteNotice | null;
}

/** The design that the quote was made from. */
export interface QuoteDesignState {
  readonly title: string;
  /** It has a page in the Plandrel. */
  readonly canOpen: boolean;
  readonly notes: readonly string[];
  /** How the quote names it in Books. */
  readonly reference: string;
}

/** The last thing that the composer had to say. */
export interface QuoteNotice {
  readonly text: string;
  readonly isProblem: boolean;
  /** Nobody has told it: it has become true by itself. */
  readonly isUntold?: true;
  /** The part of the text that names what the quote still has from other customers, which can be taken off. */
  readonly ofOthers?: string;
  /** The number of the quote that it is about, and that can be shown in its place. */
  readonly opens?: string;
}

/** An amount that can't be worked out is a dash. */
export interface QuoteTotals {
  readonly subtotal: string;
  readonly discount: string | null;
  readonly taxLabel: string;
  readonly tax: string;
  readonly shipping: string;
  /** Only a picture has it. Null without a fee. */
  readonly assembly: string | null;
  readonly total: string;
}

export interface QuoteCustomerState {
  /** Stands in the customer's place. Null unless they are made together with the quote. */
  readonly newCustomer: NewCustomerFormState | null;
  readonly customer: { readonly name: string; readonly company: string; readonly caption: string } | null;
  /** One that was chosen is being looked up in Books. */
  readonly resolvingCustomer: boolean;
  readonly customerDisabled: boolean;
  readonly chooseCustomerLabel: string;
  readonly currencyWarning: boolean;
}

export interface QuoteLinesState extends QuoteStockState {
  readonly lines: readonly QuoteLineState[];
  readonly linesDisabled: boolean;
  readonly assembledDisabled: boolean;
  readonly unassembledDisabled: boolean;
  /** How many lines are items of Books. */
  readonly linkSummary: string;
}

export interface QuoteLineState {
  readonly id: string;
  /** The catalog's item that it sells. */
  readonly itemID: string | null;
  /** The SKU, or the name of a line without one. */
  readonly title: string;
  /** The title, with the line's place where another line has the same. */
  readonly whose: string;
  /** All that its row says at a glance. */
  readonly spoken: string;
  /** Empty where the title says it. */
  readonly name: string;
  /** What the catalog asks, where nobody has chosen another rate for the line. Null while that is the same. */
  readonly otherRate: string | null;
  readonly stock: StockBadgeState;
  /** It becomes an item of Books, not a custom line. */
  readonly linked: boolean;
  readonly quantity: string;
  /** Empty without one. */
  readonly rate: string;
  readonly total: string;
}

export type DiscountKind = QuoteDiscount["kind"] | "none";

export type TaxTreatment = QuoteTaxMode | "picture";

/** Each menu has a choice for its value, also for the empty one. */
export interface QuoteChargesState {
  /** The quote is empty, and nothing here was settled or has to be. */
  readonly chargesCanWait: boolean;
  readonly chargesDisabled: boolean;
  readonly priceListID: string;
  readonly priceListOptions: readonly Choice[];
  readonly priceListDisabled: boolean;
  readonly pricing: boolean;
  readonly priceListSyncHint: string | null;
  readonly discountKind: DiscountKind;
  readonly discountLabel: string;
  readonly discountText: string;
  readonly discountError: string | null;
  /** Null while the quote's own is gone from Books and somebody has to choose another. */
  readonly taxMode: TaxTreatment | null;
  readonly taxModes: readonly Choice<TaxTreatment>[];
  /** The rate that only a picture has, as it was typed. */
  readonly pictureTax: (CustomTax & { readonly error: string | null }) | null;
  readonly needsTaxSelection: boolean;
  /** What Books charges the customer of a quote that came without tax. Null where nothing is missing. */
  readonly missingTax: Choice | null;
  readonly taxID: string;
  readonly taxOptions: readonly Choice[];
  readonly exemptionID: string;
  readonly exemptionOptions: readonly Choice[];
  readonly shippingText: string;
  readonly shippingError: string | null;
  readonly shippingCalculator: ShippingCalculatorState;
  /** A menu, the name of the only location, or nothing. */
  readonly locationMode: "choose" | "label" | "none";
  readonly locationID: string;
  readonly locationOptions: readonly Choice[];
  readonly locationName: string;
}

/** Shipping by the mile. */
export interface ShippingCalculatorState {
  readonly destination: string;
  readonly busy: boolean;
  readonly calculateDisabled: boolean;
  /** Why no address would do. */
  readonly unavailable: string | null;
  /** Why the last calculation put no charge on. */
  readonly error: string | null;
  /** How the charge for this address came about. */
  readonly summary: string | null;
  /** The quote's charge is one that was worked out, not typed. */
  readonly applied: boolean;
}

/** What a picture prints besides the quote. It can be typed at any time, also while the quote is locked. */
export interface PictureDetailsState {
  /** The quote is empty, and nothing was typed here. */
  readonly canWait: boolean;
  readonly typed: { readonly [Field in SheetText]: string };
  /** These two say what is printed while nothing is typed. */
  readonly namePrompt: string;
  readonly phonePrompt: string;
  readonly assemblyError: string | null;
  /** Why no picture can be made now. */
  readonly blocker: string | null;
  /** Grows whenever somebody is led to the name, without which none can be made. */
  readonly nameRequest: number;
  readonly photoNotice: string | null;
}

/** What somebody who listens hears of the quote, wherever in the panel they are. */
export interface QuoteNews {
  /** What was done last. */
  readonly text: string;
  /** Grows with each: the same item added twice is said twice. */
  readonly count: number;
  /** Empty until there was anything. */
  readonly total: string;
}

/** Beside the modes. */
export interface QuoteButton {
  /** Of the pieces on the quote. Null for none. */
  readonly count: string | null;
  readonly filled: boolean;
  /** The composer is shown. */
  readonly expanded: boolean;
  readonly highlighted: boolean;
  readonly accessibility: string;
}

/** In the footer, after a step that took something away. */
export interface UndoOffer {
  /** Ctrl+Z and Ctrl+Y do it. Otherwise they are for what was typed into the search since. */
  readonly hasKeys: boolean;
  /** What Undo would take back. Null when there is only something to redo. */
  readonly title: string | null;
  readonly disabled: boolean;
  readonly redo: { readonly title: string; readonly disabled: boolean } | null;
}

export interface QuoteIntents {
  toggleQuoteComposer(): void;
  hideQuoteComposer(): void;
  /** The selected item or customer. In Quotes, the selected quote takes this one's place. */
  addSelectedToQuote(): void;
  syncQuoteChoices(): void;
  /** Syncs the catalog where there is none. */
  refreshQuoteStock(): void;
  clearCustomer(): void;
  convertQuoteAssembly(mode: QuoteAssemblyMode): void;
  removeLine(lineID: string): void;
  /** One place up for a negative offset, one down for a positive one. */
  moveLine(lineID: string, offset: number): void;
  /** A text that is no number changes nothing. */
  setQuantity(lineID: string, typed: string): void;
  /** A blank text takes the rate away. */
  setRate(lineID: string, typed: string): void;
  selectPriceList(id: string): void;
  setDiscountKind(kind: DiscountKind): void;
  setDiscountText(text: string): void;
  setTaxMode(mode: TaxTreatment): void;
  setPictureTax(field: keyof CustomTax, text: string): void;
  selectTax(id: string): void;
  selectExemption(id: string): void;
  setShippingText(text: string): void;
  finishShipping(): void;
  /** The calculator is about to show. */
  prepareShipping(): void;
  /** Calculates for an address that was typed. */
  closeShipping(): void;
  setShippingDestination(text: string): void;
  /** Calculates, unless that was done for this address. */
  finishShippingDestination(): void;
  calculateShipping(): void;
  selectLocation(id: string): void;
  setSheet(field: SheetText, text: string): void;
  /** Something was wanted of the whole quote, right after a figure that is no number. It wasn't done. */
  refuseFigure(): void;
  copyQuoteDraft(): void;
  copyQuoteSimpleText(): void;
  requestQuoteImport(): void;
  /** Of the composer's quote, or of the one that is selected in Quotes. */
  copyCreatedQuoteLink(): void;
  openCreatedInZoho(): void;
  openQuoteInPlandrel(): void;
  openDesign(): void;
  clearQuote(): void;
  undoQuote(): void;
  redoQuote(): void;
  createOrOpenQuoteDraft(): void;
  /** Takes off what the quote still has from the one before. */
  takeOffInherited(): void;
  /** The quote in Books from which the composer's was changed. */
  showQuoteBefore(): void;
}
