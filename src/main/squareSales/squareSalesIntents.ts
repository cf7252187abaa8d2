/*
 * Turns messages from the Square sales view into calls on `squareSales` in the app model.
 * Arguments have unchecked types here, so they are narrowed before the model sees them. An unknown
 * tab becomes "sales", while a review action with a wrong argument is dropped without an answer.
 */
import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import { ReviewAction } from "../../core/squareSales/review/reviewAction";
import type { SquareSalesIntents, SquareTab } from "../../core/squareSales/squareSalesView";
import { withText } from "../bridge/arguments";

export function squareSalesIntents({ squareSales }: AppModel): IntentTable<SquareSalesIntents> {
  return {
    showSquareSales: tab => squareSales.open(tabOf(tab)),
    closeSquareSales: () => squareSales.close(),
    setSquareTab: tab => squareSales.showTab(tabOf(tab)),
    refreshSquareSales: () => squareSales.refresh(),
    moreSquareSales: tab => squareSales.more(tabOf(tab)),
    toggleSquareResolved: () => squareSales.toggleResolved(),
    openSquareClaim: () => squareSales.openClaim(),
    closeSquareClaim: () => squareSales.closeClaim(),
    claimSquareSale: withText(id => squareSales.claim(id)),
    actOnSquareReview: (itemID, action, reason, booksRecord, isConfirmed) => {
      const areTexts = typeof itemID === "string" && typeof reason === "string" && typeof booksRecord === "string";
      // One wrong argument drops the whole request, so `act` is never called with part of a
      // review.
      if (!areTexts || !ReviewAction.is(action)) return;
      // Only `true` itself confirms. A missing argument, 1 or "true" gives `noSalesOrder: false`.
      squareSales.act(itemID, { action, reason, booksRecord, noSalesOrder: isConfirmed === true });
    },
    retrySquareOperation: withText(key => squareSales.retry(key)),
    forgetSquareOperation: withText(key => squareSales.forgetOperation(key)),
  };
}

/**
 * Anything but exactly "review" means "sales", so a missing tab still opens one.
 */
function tabOf(value: unknown): SquareTab {
  return value === "review" ? "review" : "sales";
}
