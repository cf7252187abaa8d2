/*
 * Turns the quote intents that the page sends into calls on the app model. Most handlers pass
 * straight through to a part of `app.quote` or to `quoteActions`. The others check their arguments
 * first, inline or through `withText` and `withTexts`, so that a mode, field name or offset of the
 * wrong kind changes nothing. Typed quantities and rates are parsed here, and text that can't be
 * used ends in a toast while the quote stays as it is.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import { QuoteAssemblyMode } from "../../core/quote/assemblyMode";
import { QuoteTaxMode } from "../../core/quote/choices/taxMode";
import type { QuoteIntents } from "../../core/quote/quoteView";
import { SHEET_TEXTS } from "../../core/quotePicture/quoteSheet";
import { isOneOf } from "../../core/values/equal";
import { excerpt, trim } from "../../core/values/text";
import { parseNumber, parseQuantity } from "../../core/values/typedNumber";
import { withText, withTexts } from "../bridge/arguments";

export function quoteIntents(app: AppModel): IntentTable<QuoteIntents> {
  // These three are taken from the app once, when the table is built. The handlers look up
  // `app.quote` again at each call.
  const { quoteStock, quoteActions: actions, toast } = app;
  /** Rejects a typed figure. The field returns to its previous value. */
  const refuse = (typed: string, what: "quantity" | "rate") => {
    // For the text "12x" and a rate, the toast reads: “12x” isn't a number. The rate is as it was.
    // The blank case concerns quantities alone, because `setRate` accepts blank text and doesn't
    // come here with it.
    const problem = trim(typed) === "" ? "A line needs a quantity." : `“${excerpt(typed, 30)}” isn't a number.`;
    toast.show(`${problem} The ${what} is as it was.`, true);
  };
  return {
    toggleQuoteComposer: () => actions.toggleQuoteComposer(),
    hideQuoteComposer: () => actions.hideQuoteComposer(),
    addSelectedToQuote: () => actions.addSelectedToQuote(),
    syncQuoteChoices: () => app.quote.syncChoices(),
    refreshQuoteStock: () => quoteStock.refreshNow(),
    clearCustomer: () => app.quote.customer.clearCustomer(),
    convertQuoteAssembly: mode => {
      // A mode outside the list is dropped without a message.
      if (isOneOf(QuoteAssemblyMode.allCases, mode)) app.quote.lines.convertAssembly(mode);
    },
    removeLine: withText(lineID => app.quote.lines.removeLine(lineID)),
    moveLine: (lineID, offset) => {
      // Passes on the direction, not the distance: 3 becomes 1, -2 becomes -1, and 0 stays 0.
      if (typeof lineID === "string" && typeof offset === "number") app.quote.lines.moveLine(lineID, Math.sign(offset));
    },
    setQuantity: withTexts((lineID, typed) => {
      const quantity = parseQuantity(typed);
      if (quantity) app.quote.lines.setQuantity(quantity, lineID);
      else refuse(typed, "quantity");
    }),
    setRate: withTexts((lineID, typed) => {
      // Blank text is a valid entry for a rate, unlike for a quantity. `setRate` then gets
      // whatever `parseNumber` made of it.
      const rate = parseNumber(typed);
      if (rate || trim(typed) === "") app.quote.lines.setRate(rate, lineID);
      else refuse(typed, "rate");
    }),
    selectPriceList: withText(id => app.quote.prices.selectPriceList(id)),
    setDiscountKind: withText(kind =>
      app.quote.charges.setDiscountKind(kind === "amount" || kind === "percentage" ? kind : "none"),
    ),
    setDiscountText: withText(text => app.quote.charges.setDiscountText(text)),
    setTaxMode: mode => {
      // "picture" is handled apart from the listed modes, because it is the picture's part of the
      // quote that takes over the tax, not `quote.tax`.
      if (isOneOf(QuoteTaxMode.allCases, mode)) app.quote.tax.setTaxMode(mode);
      else if (mode === "picture") app.quote.picture.usePictureTax();
    },
    setPictureTax: withTexts((field, text) => {
      if (field === "name" || field === "percentageText") app.quote.picture.updatePictureTax({ [field]: text });
    }),
    selectTax: withText(id => app.quote.tax.selectTax(id)),
    selectExemption: withText(id => app.quote.tax.selectTaxExemption(id)),
    setShippingText: withText(text => app.quote.shipping.setShippingText(text)),
    finishShipping: () => app.quote.shipping.finishEditingShipping(),
    prepareShipping: () => app.quote.shipping.prepareShippingCalculator(),
    closeShipping: () => app.quote.shipping.closeShippingCalculator(),
    setShippingDestination: withText(text => app.quote.shipping.setShippingDestination(text)),
    finishShippingDestination: () => app.quote.shipping.leaveDestination(),
    calculateShipping: () => app.quote.shipping.calculateShipping(),
    selectLocation: withText(id => app.quote.tax.selectLocation(id)),
    setSheet: withTexts((field, text) => {
      // The field name becomes a property key of the update, so a name has to be in SHEET_TEXTS to
      // get through.
      if (isOneOf(SHEET_TEXTS, field)) app.quote.picture.updateSheet({ [field]: text });
    }),
    takeOfferedDetails: () => app.quote.picture.takeOffered(),
    // Brings no arguments, so the message can't quote the typed text as `refuse` does.
    refuseFigure: () => toast.show("That figure isn't a number. Check it, then try again.", true),
    copyQuoteDraft: () => actions.copyQuoteDraft(),
    copyQuoteSimpleText: () => actions.copyQuoteSimpleText(),
    requestQuoteImport: () => actions.requestQuoteImport(),
    copyCreatedQuoteLink: () => actions.copyCreatedQuoteLink(),
    openCreatedInZoho: () => app.quote.creation.openCreatedInZoho(),
    openQuoteInPlandrel: () => app.quote.plandrel.openInPlandrel(),
    openDesign: () => app.quote.design.openDesign(),
    clearQuote: () => app.quote.clear(),
    undoQuote: () => app.quote.undo(),
    redoQuote: () => app.quote.redo(),
    // Same call as Ctrl+Enter in COMPOSER_KEYS, but without the check for figures that are still
    // being typed.
    createOrOpenQuoteDraft: () => app.quote.creation.createOrOpen(),
    takeOffInherited: () => app.quote.lines.takeOffInherited(),
    showQuoteBefore: () => app.quoteActions.showQuoteBefore(),
  };
}
