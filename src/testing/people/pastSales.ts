import type { AppModel } from "../../app/appModel";
import { panelIntents } from "../../main/panel/panelIntents";
import { nextTurn } from "../computer/timers";
import { testWindows } from "./models";

/** Somebody in front of one of the lists of past sales. */
export function pastSales(app: AppModel, name: "shopifyOrders" | "salesHistory") {
  const { list } = app[name];
  const send = panelIntents(app, testWindows());
  return {
    app,
    send,
    /** Done when the list has been read. The account is read first. */
    async act(action: (intents: typeof send) => void): Promise<void> {
      while (app.payments.account.isLoading) await nextTurn();
      action(send);
      do await nextTurn();
      while (list.isReading);
    },
  };
}
