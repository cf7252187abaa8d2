export const UNCHANGED = "The quote wasn't changed. Look at it, then try again.";

/** Callbacks for a requested change of the quote. The change may have to wait for Books. */
export interface Landing {
  /** Called exactly once: with null after success, or with the reason why the quote wasn't changed. */
  readonly done?: (refusal: string | null) => void;
  /** Called right before the quote is changed. If it returns false, the change is cancelled. */
  readonly stillValid?: () => boolean;
}

/**
 * Calls `start` and waits until the quote is changed. Resolves to null, or to the reason why it wasn't changed.
 * Aborting resolves to `late`.
 */
export function refusalOf(start: (landing: Landing) => void, signal: AbortSignal, late = UNCHANGED) {
  return new Promise<string | null>(resolve => {
    signal.addEventListener("abort", () => resolve(late), { once: true });
    start({ done: resolve, stillValid: () => !signal.aborted });
  });
}
