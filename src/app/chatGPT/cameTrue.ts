import type { AppModel } from "../appModel";

/** Waits until `isSo` returns true, checking after each change of the app. False if the signal aborted first. */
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
