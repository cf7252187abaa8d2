import type { AppModel } from "../appModel";

/** The longest that a step of a draft waits, in milliseconds. */
export const draftApplyTiming = { zohoWait: 20_000 };

/** Whether the quote can be edited, at once or after what it waits for. The answer holds until the caller gives way. */
export function quoteEditable(app: AppModel, signal: AbortSignal): Promise<boolean> {
  const { quote } = app;
  if (quote.canEditDraft) return Promise.resolve(true);
  return new Promise(resolve => {
    const end = () => {
      clearTimeout(timer);
      signal.removeEventListener("abort", end);
      unsubscribe();
      resolve(quote.canEditDraft && !signal.aborted);
    };
    const timer = setTimeout(end, draftApplyTiming.zohoWait);
    signal.addEventListener("abort", end);
    const unsubscribe = app.subscribe(() => {
      if (quote.canEditDraft) end();
    });
  });
}
