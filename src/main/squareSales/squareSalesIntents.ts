import type { AppModel } from "../../app/appModel";
import type { IntentTable } from "../../core/bridge/intents";
import type { SquareSalesIntents } from "../../core/squareSales/squareSalesView";

export function squareSalesIntents({ squareSales }: AppModel): IntentTable<SquareSalesIntents> {
  const nothing = () => {};
  return {
    showSquareSales: tab => squareSales.open(tab === "review" ? "review" : "sales"),
    closeSquareSales: () => squareSales.close(),
    setSquareTab: nothing,
    refreshSquareSales: nothing,
    moreSquareSales: nothing,
    toggleSquareResolved: nothing,
    openSquareClaim: () => squareSales.openClaim(),
    closeSquareClaim: nothing,
    claimSquareSale: nothing,
    actOnSquareReview: nothing,
    retrySquareOperation: nothing,
    forgetSquareOperation: nothing,
  };
}
