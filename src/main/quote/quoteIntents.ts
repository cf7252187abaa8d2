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

export function quoteIntents({ quote, quoteStock, quoteActions: actions, toast }: AppModel): IntentTable<QuoteIntents> {
  const { lines, prices, charges, shipping, tax, picture, creation } = quote;
  /** The field shows the figure from before again. */
  const refuse = (typed: string, what: "quantity" | "rate") => {
    const problem = trim(typed) === "" ? "A line needs a quantity." : `“${excerpt(typed, 30)}” isn't a number.`;
    toast.show(`${problem} The ${what} is as it was.`, true);
  };
  return {
    toggleQuoteComposer: () => actions.toggleQuoteComposer(),
    hideQuoteComposer: () => actions.hideQuoteComposer(),
    addSelectedToQuote: () => actions.addSelectedToQuote(),
    syncQuoteChoices: () => quote.syncChoices(),
    refreshQuoteStock: () => quoteStock.refreshNow(),
    clearCustomer: () => quote.customer.clearCustomer(),
    convertQuoteAssembly: mode => {
      if (isOneOf(QuoteAssemblyMode.allCases, mode)) lines.convertAssembly(mode);
    },
    removeLine: withText(lineID => lines.removeLine(lineID)),
    moveLine: (lineID, offset) => {
      if (typeof lineID === "string" && typeof offset === "number") lines.moveLine(lineID, Math.sign(offset));
    },
    setQuantity: withTexts((lineID, typed) => {
      const quantity = parseQuantity(typed);
      if (quantity) lines.setQuantity(quantity, lineID);
      else refuse(typed, "quantity");
    }),
    setRate: withTexts((lineID, typed) => {
      const rate = parseNumber(typed);
      if (rate || trim(typed) === "") lines.setRate(rate, lineID);
      else refuse(typed, "rate");
    }),
    selectPriceList: withText(id => prices.selectPriceList(id)),
    setDiscountKind: withText(kind =>
      charges.setDiscountKind(kind === "amount" || kind === "percentage" ? kind : "none"),
    ),
    setDiscountText: withText(text => charges.setDiscountText(text)),
    setTaxMode: mode => {
      if (isOneOf(QuoteTaxMode.allCases, mode)) tax.setTaxMode(mode);
      else if (mode === "picture") picture.usePictureTax();
    },
    setPictureTax: withTexts((field, text) => {
      if (field === "name" || field === "percentageText") picture.updatePictureTax({ [field]: text });
    }),
    selectTax: withText(id => tax.selectTax(id)),
    selectExemption: withText(id => tax.selectTaxExemption(id)),
    setShippingText: withText(text => shipping.setShippingText(text)),
    finishShipping: () => shipping.finishEditingShipping(),
    prepareShipping: () => shipping.prepareShippingCalculator(),
    setShippingDestination: withText(text => shipping.setShippingDestination(text)),
    finishShippingDestination: () => shipping.leaveDestination(),
    calculateShipping: () => shipping.calculateShipping(),
    selectLocation: withText(id => tax.selectLocation(id)),
    setSheet: withTexts((field, text) => {
      if (isOneOf(SHEET_TEXTS, field)) picture.updateSheet({ [field]: text });
    }),
    refuseFigure: () => toast.show("That figure isn't a number. Check it, then try again.", true),
    copyQuoteDraft: () => actions.copyQuoteDraft(),
    copyQuoteSimpleText: () => actions.copyQuoteSimpleText(),
    requestQuoteImport: () => actions.requestQuoteImport(),
    copyCreatedQuoteLink: () => actions.copyCreatedQuoteLink(),
    openCreatedInZoho: () => creation.openCreatedInZoho(),
    openQuoteInPlandrel: () => quote.plandrel.openInPlandrel(),
    openDesign: () => quote.design.openDesign(),
    clearQuote: () => quote.clear(),
    undoQuote: () => quote.undo(),
    redoQuote: () => quote.redo(),
    createOrOpenQuoteDraft: () => creation.createOrOpen(),
  };
}
