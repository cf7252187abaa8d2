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

/** State of the quote composer. A control is disabled only if its action would do nothing. */
export interface QuotePaneState extends QuoteCustomerState, QuoteLinesState, QuoteChargesState, QuoteListState {
  /** Changes when another quote replaces this one, so that the composer scrolls back to the top. */
  readonly arrivals: number;
  /** "3 lines · 7 items" */
  readonly lineSummary: string;
  /** True while taxes, price lists and other choices are being loaded from Books. */
  readonly syncing: boolean;
  readonly syncDisabled: boolean;
  readonly referenceSummary: string;
  readonly totals: QuoteTotals;
  readonly picture: PictureDetailsState;
  /** Null while the "Replace lines" sheet is closed. */
  readonly replace: ReplaceSheetState | null;
  /** Null while "Describe a quote" is closed. */
  readonly describe: DescribePaneState | null;
  /** True if Books has the quote with its current content. */
  readonly createdCurrent: boolean;
  readonly createdLink: boolean;
  readonly createTitle: string;
  readonly createDisabled: boolean;
  /** Text beside the Create button: why the quote can't be created, or what is pending. */
  readonly blocker: string | null;
  /**
   * True if the user has pressed Create although the quote can't be created. The reason in `blocker` is then shown as a
   * warning.
   */
  readonly createRefused: boolean;
  readonly copyDisabled: boolean;
  readonly importDisabled: boolean;
  /**
   * True if the quote can't be opened in the company's service, because no line has a usable SKU or the link would be
   * too long.
   */
  readonly plandrelDisabled: boolean;
  readonly trimDisabled: boolean;
  readonly trim: TrimSheetState | null;
  readonly design: QuoteDesignState | null;
  /** Warning that the company's service has already created a quote for this design in Books. Null if it hasn't. */
  readonly plandrelNote: string | null;
  readonly clearDisabled: boolean;
  readonly notice: QuoteNotice | null;
}

/** Design from which the quote was made. */
export interface QuoteDesignState {
  readonly title: string;
  /** Whether the design from which the quote was made has a web page that the user can open. */
  readonly canOpen: boolean;
  readonly notes: readonly string[];
  /** Caption such as "Reference in Zoho Books: Smith kitchen (Plandrel design k7Qe2)". */
  readonly reference: string;
}

/** Latest message in the composer. */
export interface QuoteNotice {
  readonly text: string;
  readonly isProblem: boolean;
  /** Part of the text that screen readers still have to announce, because no message told it. */
  readonly unannounced?: string;
  /** Part of the text that lists data from earlier customers. If set, the notice has a button that removes this data. */
  readonly ofOthers?: string;
  /**
   * Number or ID of the previous version of the quote in Books. If set, the message has a button that shows this
   * version.
   */
  readonly opens?: string;
}

/** Formatted amounts. A dash means that an amount can't be calculated. */
export interface QuoteTotals {
  readonly subtotal: string;
  readonly discount: string | null;
  readonly taxLabel: string;
  readonly tax: string;
  readonly shipping: string;
  /** Assembly fee, which is never sent to Books. Null without a fee. */
  readonly assembly: string | null;
  readonly total: string;
}

export interface QuoteCustomerState {
  /** Form for a customer who is created together with the quote. Null while the form is closed. */
  readonly newCustomer: NewCustomerFormState | null;
  readonly customer: { readonly name: string; readonly company: string; readonly caption: string } | null;
  /** True while the chosen customer is being looked up in Books. */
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
  /** "3 of 4 lines linked to Books items" */
  readonly linkSummary: string;
}

export interface QuoteLineState {
  readonly id: string;
  /** ID of the line's catalog item. Null if there is none. */
  readonly itemID: string | null;
  /** SKU, or the name if there is no SKU. */
  readonly title: string;
  /** Title, with the line's position if another line has the same title. */
  readonly distinctTitle: string;
  /** Summary of the line for screen readers. */
  readonly spoken: string;
  /** Name of the item. Empty if the title already shows it. */
  readonly name: string;
  /**
   * The catalog's rate, such as "Catalog: $189.00", to show that the line has a different one. Null if there is no
   * difference to show.
   */
  readonly otherRate: string | null;
  readonly stock: StockBadgeState;
  /** False if no matching item in Books is known for the line. */
  readonly linked: boolean;
  readonly quantity: string;
  /** Empty if the line has no rate. */
  readonly rate: string;
  readonly total: string;
}

export type DiscountKind = QuoteDiscount["kind"] | "none";

export type TaxTreatment = QuoteTaxMode | "picture";

/** Price list, discount, tax, shipping and location of the quote. Each menu's options include its current value. */
export interface QuoteChargesState {
  /** True if the section "Discount, tax & shipping" starts collapsed, because the quote is empty and has no charges. */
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
  /** Null while the user has to choose a tax. */
  readonly taxMode: TaxTreatment | null;
  readonly taxModes: readonly Choice<TaxTreatment>[];
  /** Tax that is only printed on the quote picture and never sent to Books, as the user typed it. Null if there is none. */
  readonly pictureTax: (CustomTax & { readonly error: string | null }) | null;
  readonly needsTaxSelection: boolean;
  /** Tax that Books would charge the customer, but that an imported quote lacks. Null if no tax is missing. */
  readonly missingTax: Choice | null;
  readonly taxID: string;
  readonly taxOptions: readonly Choice[];
  readonly exemptionID: string;
  readonly exemptionOptions: readonly Choice[];
  readonly shippingText: string;
  readonly shippingError: string | null;
  readonly shippingCalculator: ShippingCalculatorState;
  /** "choose" shows a menu, and "label" only the name of the single location. */
  readonly locationMode: "choose" | "label" | "none";
  readonly locationID: string;
  readonly locationOptions: readonly Choice[];
  readonly locationName: string;
}

/** State of the shipping calculator, which calculates the shipping charge from the driving distance. */
export interface ShippingCalculatorState {
  readonly destination: string;
  readonly busy: boolean;
  readonly calculateDisabled: boolean;
  /** Why shipping can't be calculated for any address. Null if it can. */
  readonly unavailable: string | null;
  /** Why the last calculation of the shipping charge failed. Null if there was no error. */
  readonly error: string | null;
  /** Explains how the charge for the current address was calculated. */
  readonly summary: string | null;
  /** True if the quote's shipping charge comes from this calculator. False if the user typed it. */
  readonly applied: boolean;
}

/** Extra details for the quote picture. The user can edit them even while the quote is locked. */
export interface PictureDetailsState {
  /** True if the section "Quote picture" starts collapsed, because the quote and all fields of the section are empty. */
  readonly canWait: boolean;
  readonly typed: { readonly [Field in SheetText]: string };
  /**
   * Name and phone that the user typed here before entering a new customer. A button puts them back. Null if there are
   * none.
   */
  readonly offered: string | null;
  /** Placeholder that shows which name is printed if the field stays empty. */
  readonly namePrompt: string;
  readonly phonePrompt: string;
  readonly assemblyError: string | null;
  /** Why no picture can be created now. Null if nothing prevents it. */
  readonly blocker: string | null;
  /** Increases each time the name field should get the focus, because a picture can't be created without a name. */
  readonly nameRequest: number;
  readonly photoNotice: string | null;
}

/** Announcements about the quote for screen readers, wherever the focus is in the panel. */
export interface QuoteNews {
  readonly text: string;
  /** Increases with each announcement, so that screen readers also read a repeated text. */
  readonly count: number;
  /** "Estimated total $378.00." Empty if the quote has no lines. */
  readonly total: string;
}

/** Button beside the search modes that opens and closes the quote composer. */
export interface QuoteButton {
  /** Total quantity on the quote. Null if the quote is empty. */
  readonly count: string | null;
  readonly filled: boolean;
  /** Whether the quote composer is open. */
  readonly expanded: boolean;
  readonly highlighted: boolean;
  readonly accessibility: string;
}

/** Undo and Redo buttons in the footer, shown after important changes to the quote. */
export interface UndoOffer {
  /** True if Ctrl+Z and Ctrl+Y apply to the quote. False while they apply to text typed in the search field. */
  readonly hasKeys: boolean;
  /** Name of the step that Undo would revert. Null if only Redo is possible. */
  readonly title: string | null;
  readonly disabled: boolean;
  readonly redo: { readonly title: string; readonly disabled: boolean } | null;
}

export interface QuoteIntents {
  toggleQuoteComposer(): void;
  hideQuoteComposer(): void;
  /**
   * Adds the selected item or uses the selected customer. In Quotes, loads the selected quote in place of the current
   * one.
   */
  addSelectedToQuote(): void;
  syncQuoteChoices(): void;
  /** Reads the stock of the quote's items again. Syncs the whole catalog if it isn't loaded. */
  refreshQuoteStock(): void;
  clearCustomer(): void;
  convertQuoteAssembly(mode: QuoteAssemblyMode): void;
  removeLine(lineID: string): void;
  /** Moves the line up by one place if `offset` is negative, or down if positive. */
  moveLine(lineID: string, offset: number): void;
  /** Rejects a text that isn't a number, and keeps the old quantity. */
  setQuantity(lineID: string, typed: string): void;
  /** An empty text removes the rate. */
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
  /** Called when the shipping calculator opens. Fills in the customer's address if the field is blank. */
  prepareShipping(): void;
  /**
   * Called when the shipping calculator closes. Calculates the shipping charge if it is missing, or if the user has
   * changed the address.
   */
  closeShipping(): void;
  setShippingDestination(text: string): void;
  /** Called when the user leaves the address field. Calculates the charge if this address has none yet. */
  finishShippingDestination(): void;
  calculateShipping(): void;
  selectLocation(id: string): void;
  setSheet(field: SheetText, text: string): void;
  takeOfferedDetails(): void;
  /** Tells the user that an action was stopped because a field contains an invalid number. */
  refuseFigure(): void;
  copyQuoteDraft(): void;
  copyQuoteSimpleText(): void;
  requestQuoteImport(): void;
  /**
   * Copies the Zoho link of the quote in the composer. If the composer is closed, copies the link of the quote selected
   * in Quotes.
   */
  copyCreatedQuoteLink(): void;
  openCreatedInZoho(): void;
  openQuoteInPlandrel(): void;
  openDesign(): void;
  clearQuote(): void;
  undoQuote(): void;
  redoQuote(): void;
  createOrOpenQuoteDraft(): void;
  /** Removes what was entered for earlier customers. */
  takeOffInherited(): void;
  /** Shows the earlier version of the quote in Books, from which the user made the current one. */
  showQuoteBefore(): void;
}
