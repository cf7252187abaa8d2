import { TessanError } from "../../core/values/errors";
import type { AppModel } from "../appModel";

const REPLACED = "Another quote has taken this one's place, and was left as it is.";

/** Maximum wait for Zoho in each step of applying a draft, in ms. */
export const draftApplyTiming = { zohoWait: 20_000 };

/**
 * Waits until the quote can be edited. Resolves to false after a timeout. The result is valid only until the caller's
 * next `await`.
 */
export function quoteEditable(app: Pick<AppModel, "quote" | "subscribe">, signal: AbortSignal): Promise<boolean> {
  const { quote } = app;
  const { quoteIdentity } = quote.edits;
  if (quote.hasLeft) return Promise.reject(TessanError.message(REPLACED));
  if (quote.canEditNow) return Promise.resolve(!signal.aborted);
  return new Promise((resolve, reject) => {
    const end = () => {
      clearTimeout(timer);
      signal.removeEventListener("abort", end);
      unsubscribe();
      if (quote.edits.quoteIdentity === quoteIdentity && !quote.hasLeft) resolve(quote.canEditNow && !signal.aborted);
      else reject(TessanError.message(REPLACED));
    };
    const timer = setTimeout(end, draftApplyTiming.zohoWait);
    signal.addEventListener("abort", end);
    const unsubscribe = app.subscribe(() => {
      if (quote.canEditNow) end();
    });
  });
}
