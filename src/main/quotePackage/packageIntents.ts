/*
 * Connects the page's intents for a quote package to `quotePackage`, with one call per intent.
 * Text arguments pass through `withText` or `withTexts`.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { PackageIntents } from "../../core/quotePackage/packageView";
import { withText, withTexts } from "../bridge/arguments";

export function packageIntents({ quotePackage }: AppModel): IntentTable<PackageIntents> {
  return {
    beginPackage: () => quotePackage.begin(),
    closePackage: () => quotePackage.close(),
    toggleQuoteInPackage: withText(id => quotePackage.toggleQuote(id)),
    // Checked inline because it takes a text and a number. Unlike `moveLine` of the quote, it
    // doesn't reduce an offset to its sign: 2 is ignored, not treated as 1.
    moveQuoteInPackage: (id, offset) => {
      if (typeof id === "string" && (offset === 1 || offset === -1)) quotePackage.moveQuote(id, offset);
    },
    refreshPackage: () => quotePackage.read(),
    toggleDeduction: withText(id => quotePackage.toggleDeductible(id)),
    moveDeduction: withTexts((id, quoteID) => quotePackage.moveDeduction(id, quoteID)),
    setGiftCardNumber: withText(text => quotePackage.setGiftCardNumber(text)),
    findGiftCard: () => quotePackage.findGiftCard(),
    setPackageCharge: withTexts((quoteID, text) => quotePackage.typeCharge(quoteID, text)),
    createPackageLink: () => quotePackage.createLink(),
  };
}
