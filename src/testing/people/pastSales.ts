import type { AppModel } from "../../app/appModel";
import { panelIntents } from "../../main/panel/panelIntents";
import { nextTurn } from "../computer/timers";
import { testWindows } from "./models";

/** Simulated user of a list of past sales. */
export function pastSales(app: AppModel, name: "shopifyOrders" | "salesHistory") {
  const { list } = app[name];
  const send = panelIntents(app, testWindows());
  return {
    app,
    send,
    /** Waits for the account, does something, and waits until the list is loaded. */
    async act(action: (intents: typeof send) => void): Promise<void> {
      while (app.payments.account.isLoading) await nextTurn();
      action(send);
      do await nextTurn();
      while (list.isReading);
    },
  };
}
