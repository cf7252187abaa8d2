import type { AppModel } from "../appModel";
import type { Landing } from "../quote/lines/quotePrices";

/** What became of a change of the quote, which may wait for Books' prices. A late one never lands. */
export function landed(start: (landing: Landing) => void, signal: AbortSignal): Promise<"landed" | "refused" | "late"> {
  return new Promise(resolve => {
    signal.addEventListener("abort", () => resolve("late"), { once: true });
    start({
      done: hasLanded => resolve(hasLanded ? "landed" : "refused"),
      stillValid: () => !signal.aborted,
    });
  });
}

/** Waits until something is so in the app. False: the signal aborted first. */
export function cameTrue(app: Pick<AppModel, "subscribe">, isSo: () => boolean, signal: AbortSignal): Promise<boolean> {
  return new Promise(resolve => {
    const look = () => {
      if (!signal.aborted && !isSo()) return;
      unsubscribe();
      resolve(!signal.aborted);
    };
    const unsubscribe = app.subscribe(look);
    signal.addEventListener("abort", look, { once: true });
    look();
  });
}
